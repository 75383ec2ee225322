#pragma once
#include <functional>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/packets/havoc.h"
#include "model/packets/reward.h"
#include "model/tables/havocTables.h"

// Whom the player fights there, in words.
inline constexpr char havocGuards[] = "天宫守将";

// Havoc in heaven: which of the five games is played now, and how far the player is in it.
struct DaNaoTianGongDataModule {
    int getCurGuanQia() const { return player_->state.guanQia; }
    // What is done of a game: horses let out, turns played, gourds opened, bosses beaten. All of it of one that is
    // over.
    int getCurFinishTime(int guanQia) const;
    void setCurFinishTime(int times) { player_->state.finishTimes = static_cast<std::uint8_t>(times); }
    const std::vector<std::uint16_t>& getLingXiaoBossData() const { return player_->bosses; }
    int getLingXiaoZhanHun() const { return player_->zhanHun; }

    // What lies there for a place in a game's list; nothing for a place that it hasn't.
    std::vector<packet::Reward> awardAt(int guanQia, int place) const;
    const GameList<HavocAward> peachAwards{"xml/pantiaoyuan.xml"};
    const GameList<YaoChiRow> poolKinds{"xml/yaochi.xml"};
    const SkywarRow* getSkywarInfo(int floor) const;  // nullptr for one that there isn't
    int getDaNaoWarCurScence() const;                 // the field of the present game's fights

    // Fights come after their answer, and open the battle scene.
    using Prize = std::function<void(bool fights, int award)>;
    void sendQueryDNTG_info();
    void sendDNTG_YuMa(Prize answered);
    void sendDNTG_KaiShiTouTao();
    void sendDNTG_PanTao(Prize answered);  // told how many peaches he has
    void sendDNTG_JieShuTouTao(std::function<void()> answered);
    void sendDNTG_KaiShiYaoChi();
    void sendDNTG_YaoChi(const std::vector<int>& catches, std::function<void(std::vector<packet::Reward>)> answered);
    void sendDNTG_DouShuaiGong(Prize answered);
    void sendDNTG_LingXiaoBaoDian(std::function<void(int beaten, int zhanHun)> answered);
    void sendDNTG_DuiHuan(std::uint16_t partner);
    void sendDNTG_Challenge(int floor);
    void sendDNTG_Refresh();
    void setLingXiaoZhanHun(int zhanHun) { player_->zhanHun = zhanHun; }

    void receiveQueryDNTG_info(const packet::HavocState& state) { player_->state = state; }
    void receiveDNTG_LingXiaoInfo(const packet::LingXiaoState& state);
    void receiveDNTG_YuMa(const packet::HorseReleased& prize) { player_->prize(prize.fights == 1, prize.award); }
    void receiveDNTG_KaiShiTouTao(const packet::PeachesBegun&) {}
    void receiveDNTG_PanTao(const packet::PeachPicked& picked) { player_->prize(picked.fights == 1, picked.peaches); }
    void receiveDNTG_JieShuTouTao(const packet::PeachesEnded&) { player_->peachesEnded(); }
    void receiveDNTG_KaiShiYaoChi(const packet::PoolBegun&) {}
    void reveiveDNTG_YaoChi(const packet::PoolEnded& ended);
    void receiveDNTG_DouShuaiGong(const packet::GourdOpened& prize) { player_->prize(prize.fights == 1, prize.award); }
    void receiveDNTG_LingXiaoBaoDian(const packet::BossFought& fought);
    void receiveDNTG_Challenge(const packet::FloorNotFought& answer);
    void receiveDNTG_DuiHuan(const packet::BossExchanged& exchanged) { player_->zhanHun = exchanged.zhanHun; }

private:
    const GameList<HavocAward> horseAwards_{"xml/yumajian.xml"}, gourdAwards_{"xml/doulvgong.xml"};
    const GameList<SkywarRow> floors_{"xml/skywar.xml"};

    struct OfPlayer {
        packet::HavocState state;
        std::vector<std::uint16_t> bosses;
        int zhanHun = 0;
        OnAnswer<bool, int> prize;
        OnAnswer<> peachesEnded;
        OnAnswer<std::vector<packet::Reward>> poolEnded;
        OnAnswer<int, int> fought;
    };
    PerLogin<OfPlayer> player_;
};
extern DaNaoTianGongDataModule daNaoTianGongData;
