/*
 * Shows the player's standing on the ladder and the challengers of one strength, and leads to the
 * windows around it and to a duel. build wires the buttons and asks for the standing once;
 * showData then draws everything from fengshenbangData and timesCDConfigData. The chosen strength
 * and the players now on the cards are kept in now_. A tap on a card goes through challenge, which
 * checks everything again before it changes to the ready scene.
 */
#include "client/ladder/fengshenbangScene.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/ladder/fengshenbangData.h"
#include "client/ladder/fsbReadyScene.h"
#include "client/ladder/fsbWeekEnemyWindow.h"
#include "client/ladder/looks.h"
#include "client/lib/askFor.h"
#include "client/lib/ownTimer.h"
#include "client/lineup/formationWindow.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/ranking/areaPaiHangBanWindow.h"
#include "client/shops/shopWindow.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/textLabel.h"
#include "model/duelRules.h"

using namespace TimesCDType;

FengshenbangScene fengshenbangScene;

namespace {

// The written return type of rows hands out the stored list itself; without it the lambda would
// return a copy.
const Ranking heroes{
    .heading = "node_fengshen",
    .ask = [] { fengshenbangData.sendFSB_HeroList(); },
    .rows = []() -> const std::vector<RankingRow>& { return fengshenbangData.getHeroes(); },
    .own = [] { return RankingRow{.rank = fengshenbangData.getRank(), .lingQi = playerInfo.getLingQi()}; }};

// Used twice: build wires the buttons with it, and showChallengers marks the chosen one.
constexpr std::pair<const char*, int> tabs[] = {{"btnRuo", ChallengerStrength::weak},
                                                {"btnZhong", ChallengerStrength::medium},
                                                {"btnQiang", ChallengerStrength::strong}};

// The server settles the price, but its answer doesn't say what was missing.
void findOthers() {
    constexpr int paid = TCDT_FSB_ChallengerListForYuanBao;
    // A free refresh goes straight to the request. The checks below concern only a paid one.
    if (!timesCDConfigData.canUse(TCDT_FSB_ChallengerListForFree)) {
        // With no duel left today new challengers would be of no use, so nothing is sent and
        // nothing paid.
        if (timesCDConfigData.getRemainTimes(TCDT_FSBChallenge) <= 0)
            return alert.show("今日挑战次数已用完，换了对手也打不了");
        if (timesCDConfigData.getRemainTimes(paid) <= 0)
            alert.show(GameString::errorTip_noTimes);
        else
            playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, timesCDConfigData.getUseCost(paid), true);
    }
    fengshenbangData.sendFSB_ChallengerList();
}

}  // namespace

void FengshenbangScene::build() {
    readLayout("newFSBScene", *layer(1));
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    onTap("btnPaiHangBan", [this] { openOver(layer(4), areaPaiHangBanWindow, heroes); });
    onTap("btnShop", [this] { openOver(layer(4), shopWindow, ShopWndType::fengShengBang); });
    onTap("btnWeekEnemy", [this] { openOver(layer(4), fsbWeekEnemyWindow); });
    // The awards and tiersAhead are read at the tap and not in build, so a rank that arrived in
    // the meantime counts.
    onTap("btnAwardPre", [this] {
        openOver(layer(4), awardPreviewWindow, AwardPreview::ladder, fengshenbangData.getFSBAwardDataSet(),
                 fengshenbangData.tiersAhead());
    });
    onTap("btnFormation", [this] { openOver(layer(4), formationWindow); });
    onTap("btnQuit", [this] { popScene(); });
    onTap("btnBuyTimes",
          [] { buyTries(TCDT_FSBChallenge, TCDT_BuyChallengerTimes, GameString::DTT_BuyTimesNoFinshing); });
    onTap("btnRefresh", unhurried(findOthers));
    for (const auto& [button, strength] : tabs)
        onTap(button, [this, strength = strength] { now_->strength = strength; });
    askFor(layout(), [] { fengshenbangData.sendFSBInfo(); });
}

void FengshenbangScene::showData() {
    get<Digital>("myrank")->SetNumber(fengshenbangData.getRank());
    get<Digital>("myJifen")->SetNumber(playerInfo.getLingQi());
    get<Digital>("myLive")->SetNumber(playerInfo.getNaiLi());
    get<Digital>("myLiveBase")->SetNumber(fullEnergy);
    showPurse(get("ingots"), PlayerPoint::PT_YuanBao);
    showRefresh();
    showChallengers();
}

// The refresh button has three states: free now, paid, or waiting for the next free one. With free
// ones left and 30 seconds to go, the label counts down and the button is off; with none left,
// wait is 0 and the price shows at once.
void FengshenbangScene::showRefresh() {
    get<Digital>("digitalTimes")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_FSBChallenge));
    const bool free = timesCDConfigData.canUse(TCDT_FSB_ChallengerListForFree);
    // After the last free one of today nothing is worth waiting for.
    const bool anyFree = timesCDConfigData.getRemainTimes(TCDT_FSB_ChallengerListForFree) > 0;
    const std::int64_t wait = anyFree ? secondsLeft(timesCDConfigData.getCDTime(TCDT_FSB_ChallengerListForFree)) : 0;
    get("imgFreeRefresh")->setVisible(free);
    get("nodeRefreshCost")->setVisible(!free && wait <= 0);  // nobody pays while he waits for a free one
    showPrice(get("refreshCost"), PlayerPoint::PT_YuanBao,
              timesCDConfigData.getUseCost(TCDT_FSB_ChallengerListForYuanBao));
    get<MenuItem>("btnRefresh")->setEnabled(wait <= 0);
    get("labTime")->setVisible(wait > 0);
    // dataChanged goes along with the count, so that the button and the signs can be drawn anew
    // once the wait is over.
    if (wait > 0) countDown(get<TextLabel>("labTime"), wait, dataChanged, GameString::FSB_Refresh);
}

// Fills the cards from the left with the challengers of the chosen strength, in the order of the
// list, and hides the cards that remain.
void FengshenbangScene::showChallengers() {
    std::size_t place = 0;
    for (const Challenger& challenger : fengshenbangData.ChallengerList()) {
        // place counts only those shown, not those passed over, so the cards have no gaps. Once
        // all places are taken, further matches are dropped.
        if (challenger.strengthType != now_->strength || place == places) continue;
        const std::uint64_t playerID = challenger.PlayerID;
        auto* const card = get<Layout>(fmt::format("nodePlayer{}", place + 1));
        card->setVisible(true);
        showAvatar(*card, challenger.headImg);
        card->setText("labName", challenger.PlayerName);
        card->setText("labLv", fmt::to_string(challenger.lv));
        card->get("imgShouXiaBaiJiang")->setVisible(challenger.isBeated);
        // Captures the id and not the challenger, because the list may be replaced before the tap
        // comes; challenge looks him up anew.
        onTap(card->get<MenuItem>("btnPlayer"), [this, playerID] { challenge(playerID); });
        // shown remembers who was on this card. The timeline runs only if it is somebody else now,
        // so that a mere refresh of the data doesn't play it again. place moves on here, after its
        // last use for this card.
        if (std::exchange(now_->shown[place++], playerID) != playerID) card->run("yun");
    }
    const bool nobody = place == 0;
    for (; place < places; ++place) {
        get(fmt::format("nodePlayer{}", place + 1))->setVisible(false);
        // Forgets who was here, so the timeline runs again if the same player comes back to this
        // card.
        now_->shown[place] = 0;
    }

    for (const auto& [button, strength] : tabs) get<MenuItem>(button)->setSelected(strength == now_->strength);
    get("strength")->setVisible(!nobody);
    get("low")->setVisible(now_->strength == ChallengerStrength::weak);
    get("middle")->setVisible(now_->strength == ChallengerStrength::medium);
    get("high")->setVisible(now_->strength == ChallengerStrength::strong);
    get("nobody")->setVisible(nobody && fengshenbangData.getRank());  // not while the server is still to tell
    get("weak")->setVisible(now_->strength == ChallengerStrength::weak);
    get("strong")->setVisible(now_->strength == ChallengerStrength::strong);
}

// Someone who has left the list or is already beaten is passed over silently; a lack of duels is
// told by an alert. Energy is checked last, and only then does the scene change.
void FengshenbangScene::challenge(std::uint64_t playerID) {
    const Challenger* const challenger = fengshenbangData.getChallenger(playerID);
    if (!challenger || challenger->isBeated) return;
    if (timesCDConfigData.getRemainTimes(TCDT_FSBChallenge) <= 0) return alert.show(GameString::errorTip_noTimes);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_NaiLi, energyOfDuel, true)) return;
    // Must come before gotoScene, so that the ready scene knows its challenger when it opens.
    fsbReadyScene.setChallenger(*challenger);
    sceneManage.gotoScene(SceneID::FSBReadySceneID);
}

// Only the duels left today count here, not whether the player has the energy for one.
static const WayIn wayIn({.system = SysytemID::FengShenBang, .door = enters(SceneID::FengshenbangSceneID), .waits = [] {
                              return timesCDConfigData.getRemainTimes(TCDT_FSBChallenge) > 0;
                          }});
