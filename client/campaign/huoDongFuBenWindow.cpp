#include "client/campaign/huoDongFuBenWindow.h"

#include <fmt/format.h>

#include <array>

#include "client/battle/battleScene.h"
#include "client/campaign/instanceData.h"
#include "client/campaign/stageBattle.h"
#include "client/common/alert.h"
#include "client/common/needs.h"
#include "client/common/timesCDConfigData.h"
#include "client/lineup/formationWindow.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/digital.h"

using namespace TimesCDType;

HuoDongFuBenWindow huoDongFuBenWindow;
YaoQianShuAwardWindow yaoQianShuAwardWindow;

namespace {

namespace TapBtnType {
enum Value { YaoQianShu = 1, JingYanBaoWu = 2, RenShenGuo = 3 };
}

struct Trial {
    const char* button;
    const char* number;  // of the fights that are left
    int times;           // their counter
    int purchases = 0;   // and that of buying more
    int stage = 0;       // none for the tree
    int level = 0;       // from which it is open
    const char* lock = nullptr;
};
constexpr std::array<Trial, 4> trials{{
    {},
    {"btnYaoQianShu", "digital_yaoQianShuNum", TCDT_YaoQianShuBattleTimes, TCDT_BuyYaoQianShuBattleTimes},
    {"btnJingYanBaoWu", "digital_jingYanBaoWuNum", TCDT_JingYanBaoWuBattleTimes, TCDT_BuyJingYanBaoWuBattleTimes, 2003,
     30, "30级开启经验宝物活动副本"},
    {"btnRenShenGuo", "digital_renShenGuoNum", TCDT_RenShenGuoBattleTimes, 0, 2002, 35, "35级开启人参果活动副本"},
}};
int timesLeft(int trial) { return timesCDConfigData.getRemainTimes(trials[static_cast<std::size_t>(trial)].times); }

std::string whyNotFight(int trial) { return timesLeft(trial) > 0 ? "" : GameString::errorTip_noTimes; }

// On Tuesdays, Thursdays, Saturdays and Sundays from ten o'clock.
bool ginsengIsRipe() {
    const clock::Date now = clock::localDate(playerInfo.getNowForServerTime());
    return now.weekday % 2 == 1 && now.hour >= 10;
}

std::string damageText(std::uint32_t damage) {
    if (damage >= 100000000) return fmt::format("{}亿", damage / 100000000);
    return damage < 10000 ? fmt::to_string(damage) : fmt::format("{}万", damage / 10000);
}

}  // namespace

void HuoDongFuBenWindow::pushWindow() {
    if (!open("huodongfubenwin")) return;
    onTap("btnClose2", [this] { popWindow(); });
    onTap("btnFormation", [this] { openOver(getWindow(), formationWindow); });
    onTap("btnBattle", [this] { battle(); });
    for (const int trial : {TapBtnType::YaoQianShu, TapBtnType::JingYanBaoWu, TapBtnType::RenShenGuo})
        onTap(trials[static_cast<std::size_t>(trial)].button, [this, trial] { choose(trial); });
    for (const char* const button : {"btnBuyYaoQianShu", "btnBuyJingYanBaoWu"})
        onTap(button, [this] {
            const Trial& trial = trials[static_cast<std::size_t>(now_->trial)];
            buyTries(trial.times, trial.purchases, GameString::HuoDongFuBenBuyTip);
        });
    choose(TapBtnType::YaoQianShu);
}

void HuoDongFuBenWindow::choose(int number) {
    const Trial& trial = trials[static_cast<std::size_t>(number)];
    if (playerInfo.getPlayerLv() < trial.level) return alert.show(trial.lock);
    now_->trial = number;
}

void HuoDongFuBenWindow::showData() {
    constexpr std::uint16_t charm = 458;
    const int charms = playerInfo.getBag().getPlayerItemNumByItemTemplateID(charm);
    get("charms")->setVisible(charms > 0);
    get<Digital>("digital_itemNum")->SetNumber(charms);
    for (int trial = 1; trial <= 3; ++trial) {
        get<Digital>(trials[static_cast<std::size_t>(trial)].number)->SetNumber(timesLeft(trial));
        get(fmt::format("tabGroup{}", trial))->setVisible(trial == now_->trial);
        auto* const button = get<MenuItem>(trials[static_cast<std::size_t>(trial)].button);
        button->setSelected(trial == now_->trial);
        button->setEnabled(trial != now_->trial);
    }
    for (const int trial : {TapBtnType::JingYanBaoWu, TapBtnType::RenShenGuo}) {
        const int level = trials[static_cast<std::size_t>(trial)].level;
        get(fmt::format("locked{}", trial))->setVisible(playerInfo.getPlayerLv() < level);
        setText(fmt::format("labOpens{}", trial), fmt::format("{}级", level));
    }
    const bool open = now_->trial != TapBtnType::RenShenGuo || ginsengIsRipe();
    get<MenuItem>("btnBattle")->setEnabled(open && !now_->fighting);
    // The money tree tells its awards even when it has been shaken enough.
    refuseWhile("btnBattle", [this] { return now_->trial == TapBtnType::YaoQianShu ? "" : whyNotFight(now_->trial); });
}

void HuoDongFuBenWindow::battle() {
    if (now_->trial == TapBtnType::YaoQianShu) return openOver(getWindow(), yaoQianShuAwardWindow);
    const Stage* const stage = instanceData.getInstanceSubItemInfo(trials[static_cast<std::size_t>(now_->trial)].stage);
    if (!stage || !hasRoomForGains()) return;
    now_->fighting = true;
    fightStage(*stage, 1, [this](BattleResult::Value) {
        if (isOpen()) now_->fighting = false;
        dataChanged();
    });
}

void YaoQianShuAwardWindow::pushWindow() {
    if (!open("yaoQianShuAwardWin")) return;
    for (const auto& [id, tier] : instanceData.yaoqianshuInfoAry.rows()) {
        setText(fmt::format("labHurtValue{}", id), damageText(tier.shanghai));
        setText(fmt::format("labGetTongQian{}", id), fmt::to_string(tier.jiangli));
    }
    onTap("btnStartBattle", [this] { shake(); });
}

void YaoQianShuAwardWindow::showData() {
    refuseWhile("btnStartBattle", [] { return whyNotFight(TapBtnType::YaoQianShu); });
}

void YaoQianShuAwardWindow::shake() {
    if (!hasRoomForGains()) return;
    const auto fallen = [] {
        std::vector<Reward> coins;
        if (const auto count = instanceData.getHurtAward())
            coins.push_back({GetGameItemType::Point, PlayerPoint::PT_GameToken, count});
        return coins;
    };
    const Settlement copper{.damage = [] { return instanceData.getHurt(); },
                            .rewards = fallen,
                            .withoutRewards = "树没怎么晃，伙伴再练强些就有铜钱落下"};
    battleScene.setBattleSource(BattleSource::YaoQianShu, [this](BattleResult::Value, bool) { popWindow(); }, "",
                                {.settlement = copper});
    instanceData.sendYaoQianShuBattle();
}

static const WayIn wayIn({.system = SysytemID::ActivityInstance, .door = opens(huoDongFuBenWindow)});
