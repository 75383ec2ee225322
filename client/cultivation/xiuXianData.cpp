/*
 * Keeps the client's picture of the valley and exchanges its packets with the server. The send
 * methods ask, and each Receives object ties one kind of answer to the method that stores it or
 * tells the player. Where the reaction depends on the question, the send method leaves a callback
 * in player_ before it sends. Starting, raiding and cursing put up the loading sign, which their
 * answers take down.
 */
#include "client/cultivation/xiuXianData.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"

XiuXianDataModule xiuXianData;

// Looks at the player's own record first, then at the others; null if he is in neither. The
// pointer holds only until that record or list is replaced.
const XiuXianPlayer* XiuXianDataModule::getXiuXianPlayerInfo(std::uint64_t playerID) const {
    if (player_->self && player_->self->PlayerID == playerID) return &*player_->self;
    return lookUp(player_->others, playerID, &XiuXianPlayer::PlayerID);
}

bool XiuXianDataModule::getSelfIsXiuXian() const {
    // The record stays after its time is up, so its presence alone proves nothing. At EndTime
    // itself he has already finished.
    return player_->self && playerInfo.getNowForServerTime() < player_->self->EndTime;
}

std::string XiuXianDataModule::tenthOf(std::uint32_t cushion) const {
    const XiuXianRow* const row = xiuXianInfoAry.find(cushion);
    // Whole numbers, rounded down: 1259 gives 125. An unknown cushion gives an empty text.
    return row ? fmt::format("{}铜钱和{}玉牌", row->tongQian / 10, row->yuPai / 10) : "";
}

// ---- The valley. What is paid for costs more each time, so the next question waits for the new price.

void XiuXianDataModule::sendXiuXianPlayerList(packet::QueryXiuXianPlayers::Mode mode) {
    clientNet.send(packet::QueryXiuXianPlayers{mode});
    // Only the request for others is priced; the one made on entering the scene needn't wait.
    if (mode == packet::QueryXiuXianPlayers::others) timesCDConfigData.waitFor(TimesCDType::TCDT_XiuXianPlayerList);
}

const Receives<&XiuXianDataModule::receiveXiuXianPlayerList> receivesList{xiuXianData};

// The client itself reports that the time is up.
const Receives<&XiuXianDataModule::receiveUpdateXiuXianPlayerInfo> receivesSelf{xiuXianData};
void XiuXianDataModule::receiveUpdateXiuXianPlayerInfo(const packet::UpdateXiuXianPlayer& self) {
    // The packet leaves out who he is, so id, name and level come from playerInfo. The record then
    // has the same shape as those of the others, and the same windows can show it.
    player_->self = {playerInfo.getPlayerID(),
                     playerInfo.getPlayerName(),
                     static_cast<std::uint16_t>(playerInfo.getPlayerLv()),
                     self.partner,
                     self.XiuXianID,
                     self.RemainDJTimes,
                     self.RemainZZTimes,
                     self.EndTime};
    // Stopped even if no new timer follows: a record whose time is already up sets none, and the
    // old timer would still report an end.
    player_->end.stop();
    const std::int64_t left = secondsLeft(self.EndTime);
    // With 90 seconds left the report goes out after 90 seconds; with 0 or fewer none is sent from
    // here.
    if (left > 0)
        player_->end = scheduler.after(static_cast<float>(left), [] { clientNet.send(packet::CompleteXiuXian{}); });
}

// ---- Cushion and blessing

void XiuXianDataModule::sendRefreshZuoDian(std::uint32_t itemID) {
    // Remembers the cushion as it was when he asked, to compare it with the one in use when the
    // answer has come.
    player_->cushionDrawn = [before = playerInfo.getCurXiuXianID()] {
        if (playerInfo.getCurXiuXianID() == before) alert.show("运气差了一点，坐垫还是这一个");
    };
    clientNet.send(packet::RefreshZuoDian{itemID});
    // Without an item the draw is counted and priced by timesCDConfigData, so the next one waits
    // for the new state. With an item there is no such wait.
    if (!itemID) timesCDConfigData.waitFor(TimesCDType::TCDT_XiuXianRefreshCushion);
}
// Also unasked: whoever has cultivated begins again on the plainest one.
const Receives<&XiuXianDataModule::receiveRefreshZuoDian> receivesCushion{xiuXianData};
void XiuXianDataModule::receiveRefreshZuoDian(const packet::ZuoDianRefreshed& answer) {
    // Has to come before cushionDrawn, which compares the cushion now in use with the earlier one;
    // the other way round it would report bad luck every time.
    playerInfo.setCurXiuXianID(answer.XiuXianID);
    player_->cushionDrawn();
}

void XiuXianDataModule::sendZhaoHuanZuoDian(std::uint32_t itemID) { clientNet.send(packet::ZhaoHuanZuoDian{itemID}); }
const Receives<&XiuXianDataModule::receiveZhaoHuanZuoDian> receivesSummoned{xiuXianData};
void XiuXianDataModule::receiveZhaoHuanZuoDian(const packet::ZuoDianSummoned& answer) {
    // Compared before the new value is stored, or the two would always be equal.
    if (answer.XiuXianID == playerInfo.getCurXiuXianID()) alert.show("现在的坐垫不比它差，这道符先留着");
    playerInfo.setCurXiuXianID(answer.XiuXianID);
}

const Receives<&XiuXianDataModule::receiveZhuFu> receivesBlessing{xiuXianData};
void XiuXianDataModule::sendZhuFu() {
    clientNet.send(packet::ZhuFu{});
    timesCDConfigData.waitFor(TimesCDType::TCDT_XiuXianWish);
}

const Receives<&XiuXianDataModule::receiveStartXiuXian> receivesStart{xiuXianData};
// The player's own record tells the rest.
void XiuXianDataModule::receiveStartXiuXian(const packet::XiuXianStarted&) { smallLoading.endLoading(); }
void XiuXianDataModule::sendStartXiuXian(int cushion) {
    clientNet.send(packet::StartXiuXian{static_cast<std::uint8_t>(cushion)});
    smallLoading.startLoading();  // or he would buy another cushion for one that has begun
}

// ---- What is done to all, and to others

void XiuXianDataModule::sendZhaoHuanFoZu(std::function<void()> came) {
    // Stored before the request is sent, so that the answer finds it. It runs only if the result
    // is came; the other results bring a message at most.
    player_->foZuCame = std::move(came);
    clientNet.send(packet::ZhaoHuanFoZu{});
}

const Receives<&XiuXianDataModule::receiveFoZuList> receivesBuddhas{xiuXianData};
const Receives<&XiuXianDataModule::receiveZhaoHuanFoZu> receivesBuddha{xiuXianData};
void XiuXianDataModule::receiveZhaoHuanFoZu(const packet::FoZuSummoned& answer) {
    if (answer.result == packet::FoZuSummoned::came) player_->foZuCame();
    if (answer.result == packet::FoZuSummoned::preaches) alert.show(GameString::XiuXian_FoZu2);
    if (answer.result == packet::FoZuSummoned::noTimes) alert.show(GameString::XiuXian_FoZu3);
}

void XiuXianDataModule::sendDaJie(std::uint64_t playerID) {
    clientNet.send(packet::DaJie{playerID});
    smallLoading.startLoading();
}

const Receives<&XiuXianDataModule::receiveDaJie> receivesRaid{xiuXianData};
void XiuXianDataModule::receiveDaJie(const packet::DaJieAnswer& answer) {
    // Taken down first, whatever the result, or the player would stay behind the loading sign.
    smallLoading.endLoading();
    if (answer.result == packet::DaJieAnswer::isOver) alert.show(GameString::XiuXian_DaJie1);
    if (answer.result == packet::DaJieAnswer::tooOften) alert.show(GameString::XiuXian_DaJie2);
    // He may have gone from the list meanwhile; then there is no count to renew. Otherwise the
    // open raid window takes the new count from here.
    if (XiuXianPlayer* const robbed = lookUp(player_->others, answer.playerID, &XiuXianPlayer::PlayerID))
        robbed->RemainDJTimes = answer.RemainDJTimes;
}

void XiuXianDataModule::sendZuZhou(std::uint64_t playerID) {
    clientNet.send(packet::ZuZhou{playerID});
    smallLoading.startLoading();
}

const Receives<&XiuXianDataModule::receiveZuZhou> receivesCurse{xiuXianData};
void XiuXianDataModule::receiveZuZhou(const packet::ZuZhouAnswer& answer) {
    smallLoading.endLoading();
    // One value of the count field is no count but says that his time is over. It is stored as 0,
    // so that the raid window refuses further curses instead of showing that value as a number.
    const bool isOver = answer.RemainZZTimes == packet::ZuZhouAnswer::isOver;
    if (isOver) alert.show(GameString::XiuXian_zuzhou);
    if (XiuXianPlayer* const cursed = lookUp(player_->others, answer.playerID, &XiuXianPlayer::PlayerID))
        cursed->RemainZZTimes = isOver ? std::uint8_t{0} : answer.RemainZZTimes;
}
