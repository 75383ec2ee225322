/*
 * Declares the one store for everything the client knows of cultivation, and the requests and
 * answers that change it. The scene and its windows read it through the accessors and ask through
 * the send methods; the receive methods are the ones that write the lists and the player's record.
 * Those lists are replaced whole, so a reference sees new contents after an answer and a pointer
 * to a row mustn't be kept across one.
 */
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/ownTimer.h"
#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/cultivationRules.h"
#include "model/packets/cultivation.h"

using XiuXianPlayer = packet::XiuXianPlayers::Row;

// Who cultivates in the valley: the player himself, and those whom he sees there.
struct XiuXianDataModule {
    // Loaded when the module is constructed, and keyed by the cushion's number, the XiuXianID of a
    // player's record.
    const GameTable<&XiuXianRow::xiuXianID> xiuXianInfoAry{"xml/xiuxiantemplate.xml"};

    const std::vector<XiuXianPlayer>& xiuXianPlayerAry() const { return player_->others; }
    const XiuXianPlayer* getXiuXianPlayerInfo(std::uint64_t playerID) const;  // himself too
    // A value here may be out of date: getSelfIsXiuXian also compares its EndTime with the
    // server's clock.
    const std::optional<XiuXianPlayer>& selfXiuXianInfo() const { return player_->self; }
    bool getSelfIsXiuXian() const;
    const std::vector<packet::FoZuList::Row>& foZuList() const { return player_->foZu; }
    int blessing() const { return player_->blessing; }  // percent
    std::string tenthOf(std::uint32_t cushion) const;   // what a blessing, or the Buddha, adds to it

    void sendXiuXianPlayerList(packet::QueryXiuXianPlayers::Mode mode);
    void sendRefreshZuoDian(std::uint32_t itemID);
    void sendZhaoHuanZuoDian(std::uint32_t itemID);
    void sendZhuFu();
    void sendStartXiuXian(int cushion);
    void sendZhaoHuanFoZu(std::function<void()> came);
    void sendDaJie(std::uint64_t playerID);
    void sendZuZhou(std::uint64_t playerID);

    void receiveXiuXianPlayerList(const packet::XiuXianPlayers& list) { player_->others = list.players; }
    void receiveUpdateXiuXianPlayerInfo(const packet::UpdateXiuXianPlayer& self);
    void receiveRefreshZuoDian(const packet::ZuoDianRefreshed& answer);
    void receiveZhaoHuanZuoDian(const packet::ZuoDianSummoned& answer);
    void receiveZhuFu(const packet::Blessing& blessing) { player_->blessing = blessing.percent; }
    void receiveStartXiuXian(const packet::XiuXianStarted&);
    void receiveZhaoHuanFoZu(const packet::FoZuSummoned& answer);
    void receiveFoZuList(const packet::FoZuList& list) { player_->foZu = list.list; }
    void receiveDaJie(const packet::DaJieAnswer& answer);
    void receiveZuZhou(const packet::ZuZhouAnswer& answer);

private:
    // What belongs to one player stands together here, apart from the table above, which is the
    // same for everybody.
    struct OfPlayer {
        std::vector<XiuXianPlayer> others;
        // Empty until the server has sent his own record for the first time.
        std::optional<XiuXianPlayer> self;
        std::vector<packet::FoZuList::Row> foZu;
        int blessing = 0;
        // Reports to the server when his time is up; each new record of his own stops it and may
        // set it again.
        OwnTimer end;
        OnAnswer<> cushionDrawn, foZuCame;
    };
    PerLogin<OfPlayer> player_;
};
extern XiuXianDataModule xiuXianData;
