#include "client/boss/worldBossWindow.h"

#include <fmt/format.h>

#include "client/battle/battleScene.h"
#include "client/boss/worldBossData.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/lib/colorLib.h"
#include "client/lib/ownTimer.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/ranking/areaPaiHangBanWindow.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/progressTimer.h"
#include "engine/random.h"
#include "engine/textLabel.h"
#include "model/bossRules.h"

using namespace TimesCDType;

WorldBossWindow worldBossWindow;
WorldBossEndedWindow worldBossEndedWindow;
WorldBossRankWindow worldBossRankWindow;
using packet::WBGuWu;

void WorldBossWindow::pushWindow() {
    if (!open("worldBoss")) return;
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("btnClose"), 2);
    onTap("btnRank", [this] { openOver(getWindow(), worldBossRankWindow); });
    onTap("btnEnter", [] { worldBossData.sendEnterWB(); });
    onTap("btnAttack", [this] { attack(false); });
    onTap("btnFuHuo", [this] { attack(true); });
    onTap("btnTongQian", [this] { encourage(WBGuWu::forCoins); });
    onTap("btnYuanBao", unhurried([this] { encourage(WBGuWu::forIngots); }));
    onTap("btnAutoAttack", [] { alert.show(GameString::WorldBossGuWu8); });
    get<MenuItem>("btnAutoAttack")->setRefusing(true);
    for (const char* const button : {"btnQueDing", "btnResultClose"})
        onTap(button, [this] { get("nodeAward")->setVisible(false); });
    // Whoever pays for more blows shall know what they are good for.
    setText("labPay", fmt::format("出过手的人，战后都得{}铜钱和{}玉牌\n不论次数、伤害和名次；最后一击另得{}元宝",
                                  coinsForBoss, yuPaiForBoss, ingotsForKill));
    worldBossData.otherStruck = whileOpen([this](const packet::BroadcastHurt& hurt) { showBlow(hurt); });
    askFor(layout(), [] {
        const auto& boss = worldBossData.getWBInfo();
        if (!boss || boss->startTime <= clock::now()) worldBossData.sendWBInfo();
        if (worldBossData.isInFight()) worldBossData.sendEnterWB();
    });
}

void WorldBossWindow::closed() { worldBossData.otherStruck = nullptr; }

void WorldBossWindow::showData() {
    const auto& boss = worldBossData.getWBInfo();
    const bool fights = worldBossData.isInFight();
    const bool started = boss && boss->startTime <= clock::now();
    // Who comes late is in the fight at once; who has waited for it says when.
    now_->waited |= boss && !started;
    if (started && !fights && !now_->waited && !worldBossData.killer() && !std::exchange(now_->entering, true))
        worldBossData.sendEnterWB();
    if (fights) now_->entering = now_->waited = false;
    get("fight")->setVisible(boss && (fights || worldBossData.killer()));
    get("waiting")->setVisible(boss && !get("fight")->visible());
    if (get("waiting")->visible())
        showWaiting();
    else
        stopCountDown(get<TextLabel>("labTime"));  // it would take away how the fight has ended
    if (get("fight")->visible()) showFight();
}

void WorldBossWindow::showWaiting() {
    const auto& boss = *worldBossData.getWBInfo();
    get<Digital>("digitalLv")->SetNumber(boss.bossLv);
    const auto orNobody = [](const std::string& names) { return names.empty() ? "无人" : names; };
    setText("labMaxHurtPlayers", orNobody(boss.maxHurtPlayers));
    setText("labKillPlayer", orNobody(boss.lastKillPlayer));
    const std::int64_t left = boss.startTime - clock::now();
    get("btnEnter")->setVisible(left <= 0);
    get("remainingTimeText")->setVisible(left > 0);
    // Unseen, the same label counts until he has gone: then he comes another time.
    auto* const time = get<TextLabel>("labTime");
    if (left > 0)
        countDown(time, left, dataChanged);
    else
        countDown(time, left + bossStays, [] { worldBossData.sendWBInfo(); });
}

// Told before what would have to be waited or paid for in vain.
static std::string whyNotEncourage(WBGuWu::Kind kind) {
    if (worldBossData.getWBSelfInfo().guWuVale >= mostGuWu) return GameString::WorldBossGuWu7;
    const bool waits = kind == WBGuWu::forCoins && !timesCDConfigData.coolDownIsOver(TCDT_WBGuWu);
    return waits ? GameString::WorldBossGuWu3 : "";
}

void WorldBossWindow::showFight() {
    const auto& boss = *worldBossData.getWBInfo();
    const packet::WBEntered& self = worldBossData.getWBSelfInfo();
    get<ProgressTimer>("progressHp")
        ->setPercentage(boss.maxHP ? 100 * static_cast<float>(boss.remainHP) / static_cast<float>(boss.maxHP) : 0);
    setText("labCurrHp", fmt::format("{}/{}", boss.remainHP, boss.maxHP));
    setText("labRank", self.rank ? fmt::to_string(self.rank) : "未上榜");
    setText("labHurt", fmt::to_string(self.totalHurt));
    setText("labBattleTimes", fmt::to_string(self.attackTimes));
    setText("labJiaCheng", fmt::format("{}%", self.guWuVale));
    showPurse(get("coins"), PlayerPoint::PT_GameToken);
    showPurse(get("ingots"), PlayerPoint::PT_YuanBao);
    showPrice(get<Digital>("digitalGWTongQian"), PlayerPoint::PT_GameToken, coinsForGuWu);
    showPrice(get<Digital>("digitalGWYuanBao"), PlayerPoint::PT_YuanBao, ingotsForGuWu);
    showPrice(get<Digital>("digitalFHYuanBao"), PlayerPoint::PT_YuanBao, timesCDConfigData.getUseCost(TCDT_WBRevive));
    showWait("waitGuWu", "labGuWu", timesCDConfigData.getCDTime(TCDT_WBGuWu));
    showWait("waitAttack", "labAttack", timesCDConfigData.getCDTime(TCDT_KillWB), "攻击CD时间");
    if (const std::int64_t left = boss.endTime - clock::now(); left > 0)
        countDown(get<TextLabel>("labTimeLeft"), left, dataChanged, "剩余时间:");

    const bool over = worldBossData.killer().has_value();
    for (const char* const button : {"btnFuHuo", "btnAttack", "btnAutoAttack", "btnYuanBao", "btnTongQian"})
        get<MenuItem>(button)->setEnabled(!over);
    refuseWhile("btnAttack",
                [] { return timesCDConfigData.coolDownIsOver(TCDT_KillWB) ? "" : GameString::WorldBossGuWu4; });
    refuseWhile("btnFuHuo",
                [] { return timesCDConfigData.coolDownIsOver(TCDT_KillWB) ? "现在就能出战，不必花元宝" : ""; });
    refuseWhile("btnTongQian", [] { return whyNotEncourage(WBGuWu::forCoins); });
    refuseWhile("btnYuanBao", [] { return whyNotEncourage(WBGuWu::forIngots); });
    if (!over || battleScene.getScene() || std::exchange(now_->showsEnd, true)) return;
    worldBossEndedWindow.setEndFun(whileOpen([this] { close(); }));
    openOver(getWindow(), worldBossEndedWindow);
}

void WorldBossWindow::showWait(const char* group, const char* label, std::uint32_t until, const char* text) {
    const std::int64_t left = secondsLeft(until);
    get(group)->setVisible(left > 0);
    if (left > 0) countDown(get<TextLabel>(label), left, dataChanged, text);
}

// Somebody else's blow, anywhere on the boss.
void WorldBossWindow::showBlow(const packet::BroadcastHurt& hurt) {
    std::shared_ptr<Layout> blow;
    Node* const boss = get("imgBoss");
    if (now_->blows.empty()) {
        blow = Layout::read("worldBossHurt");
        boss->addChild(blow);
        blow->onTimelineEnd([this, weak = std::weak_ptr(blow)](const std::string&) {
            const auto ended = weak.lock();
            if (!ended) return;
            ended->setVisible(false);
            now_->blows.push_back(ended);
        });
    } else {
        blow = now_->blows.front();
        now_->blows.erase(now_->blows.begin());
    }
    const Size size = boss->size();
    blow->setPosition({size.width / 2 + static_cast<float>(chance.between(-100, 100)),
                       size.height / 2 + static_cast<float>(chance.between(-30, 150))});
    blow->setText("labName", hurt.playerName);
    blow->get<Digital>("digitalHurt")->SetNumber(hurt.hurt);
    blow->setVisible(true);
    blow->run("Default Timeline");
}

// ---- What the player does

void WorldBossWindow::attack(bool revive) {
    const bool free = timesCDConfigData.coolDownIsOver(TCDT_KillWB);
    revive &= !free;  // nobody pays for a wait that is over
    if (revive && !playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, timesCDConfigData.getUseCost(TCDT_WBRevive), true))
        return;
    battleScene.setBattleSource(
        BattleSource::WorldBoss, whileOpen([this](BattleResult::Value, bool) {
            dataChanged();
            if (worldBossData.killer()) return;
            setText("labHurtForThisTime", fmt::format("{}{}", GameString::WorldBossGuWu5, worldBossData.lastHurt()));
            get<Layout>("fight")->setText("labYuPai", fmt::format("{}{}", GameString::WorldBossGuWu6, yuPaiForAttack));
            get("nodeAward")->setVisible(true);
        }),
        "", {.bossLife = [] {
            const auto& boss = worldBossData.getWBInfo();
            return boss ? BattlePlan::Life{boss->remainHP, boss->maxHP} : BattlePlan::Life{};
        }});
    if (revive)
        worldBossData.sendRevive();
    else
        worldBossData.sendKillWB();
}

void WorldBossWindow::encourage(int kind) {
    const bool forCoins = kind == WBGuWu::forCoins;
    if (!playerInfo.isPointEnough(forCoins ? PlayerPoint::PT_GameToken : PlayerPoint::PT_YuanBao,
                                  forCoins ? coinsForGuWu : ingotsForGuWu, true))
        return;
    worldBossData.sendWBGuWu(WBGuWu::Kind(kind));
}

// ---- Its two popups

void WorldBossEndedWindow::pushWindow() {
    if (!open("worldBossEnded")) return;
    const packet::WBEntered& self = worldBossData.getWBSelfInfo();
    const std::string killer = worldBossData.killer().value_or("");
    if (killer.empty()) setText("windowTitle", "首领已去");
    setText("labKillPlayerName", "击杀情况:" + (killer.empty() ? std::string("时辰已到") : killer));
    setText("labTotalHurt", fmt::format("伤害总值:{}", self.totalHurt));
    setText("labRank", self.rank ? fmt::format("伤害排名:{}", self.rank) : "伤害排名:未上榜");
    get("pay")->setVisible(self.attackTimes > 0);
    get("noPay")->setVisible(self.attackTimes == 0);
    setText("labTongQian", fmt::format("获得铜钱:{}", coinsForBoss));
    setText("labYuPai", fmt::format("获得玉牌:{}", yuPaiForBoss));
    if (killer == playerInfo.getPlayerName())
        setText("labGiftBox", fmt::format("最后一击另得{}元宝，都已经放进礼物盒", ingotsForKill));
    for (const char* const button : {"btnQueDing", "btnResultClose"}) onTap(button, [this] { close(); });
}

void WorldBossRankWindow::pushWindow() {
    if (open("worldBossRank")) keepAsking(layout(), [] { worldBossData.sendHurtRank(); });
}

void WorldBossRankWindow::showData() {
    int rank = 0;
    get<KXDataList>("memberList_scrollview")
        ->showRows(worldBossData.getHurtRanks(), [&](Layout& row, const packet::HurtRank::Row& player) {
            ++rank;
            constexpr int medals = 3;
            for (int place = 1; place <= medals; ++place) {
                row.get(fmt::format("rankBg_{}", place))->setVisible(place == rank);
                row.get(fmt::format("medal{}", place))->setVisible(place == rank);
            }
            row.get("rankBg_4")->setVisible(rank > medals);
            row.get("digitalRank")->setVisible(rank > medals);
            row.get<Digital>("digitalRank")->SetNumber(rank);
            row.setText("labName", player.playerName);
            row.setText("labFengLv", fmt::format("Lv.{}", player.lv));
            showGuild(row, "labFengXianMeng", player.guildName, getInkByQuality(5));
            row.setText("labHurt", fmt::to_string(player.hurtValue));
        });
}

static const WayIn wayIn({.system = SysytemID::WorldBoss, .door = opens(worldBossWindow), .hidesHub = true});
static const WayIn alsoIn({.system = SysytemID::DaNaoTianGong, .door = opens(worldBossWindow), .hidesHub = true});
