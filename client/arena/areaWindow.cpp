/*
 * Lets the player choose a rival in the arena and shows his own rank, points and waiting time.
 * pushWindow wires the buttons and asks for the rivals; showData redraws all parts from areaData,
 * playerInfo and the challenge counter. A tap on a rival leads to challenge, which prepares for
 * the duel before it sends the request, then uses the answering list to find out whether the rank
 * has moved instead. The static objects at the end make the window reachable from scripts and from
 * the menu.
 */
#include "client/arena/areaWindow.h"

#include <fmt/format.h>

#include "client/arena/areaData.h"
#include "client/battle/duel.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/needs.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/ladder/looks.h"
#include "client/lib/askFor.h"
#include "client/lineup/formationData.h"
#include "client/lineup/formationWindow.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/ranking/areaPaiHangBanWindow.h"
#include "client/shops/shopWindow.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/script.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/duelRules.h"

AreaWindow areaWindow;

using TimesCDType::TCDT_ArenaChallenge;

namespace {

// The layout must have nodes player1 to player5. Rivals past the fifth are not shown.
constexpr std::size_t places = 5;

struct HelpWindow : Window {
    void pushWindow() { open("fengshenbanghelp", Mask::closing); }
} helpWindow;

// What the shared ranking window needs for the arena: how to ask for the rows, where to read them
// and how to make the player's own.
const Ranking heroes{.heading = "arenaHeading",
                     .ask = [] { areaData.sendHeroList(); },
                     .rows = []() -> const std::vector<RankingRow>& { return areaData.getHeroes(); },
                     .own =
                         [] {
                             const std::uint32_t rank = playerInfo.getAreaRank();
                             // The other fields of his own row keep their defaults.
                             return RankingRow{.rank = rank, .adwardSet = areaData.getAwardDataByRank(rank)};
                         },
                     .lucky = true};

}  // namespace

void AreaWindow::pushWindow() {
    if (!open("jingjichangwin")) return;
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    onTap("btnFormation", [this] { openOver(getWindow(), formationWindow); });
    onTap("btnRanking", [this] { openOver(getWindow(), areaPaiHangBanWindow, heroes); });
    onTap("btnShop", [this] { openOver(getWindow(), shopWindow, ShopWndType::jingJiChang); });
    onTap("btnHelp", [this] { openOver(getWindow(), helpWindow); });
    // Each successful opening asks anew, since other players' fights move the ranks meanwhile.
    askFor(layout(), [] { areaData.sendBattlePlayerList(); });
}

void AreaWindow::showData() {
    const auto& rivals = areaData.battlePlayerListAry();
    // The places are used again at each redraw, so the spare ones must be hidden: with three
    // rivals, player4 and player5 go. The same comparison guards the index.
    for (std::size_t place = 0; place < places; ++place) {
        auto* const shown = get<Layout>(fmt::format("player{}", place + 1));
        shown->setVisible(place < rivals.size());
        if (place < rivals.size()) showRival(*shown, rivals[place]);
    }
    showSelf();
    showWait();
}

// An empty text means that he may challenge. Used up tries are checked first, so with none left he
// is told that, even if the cool-down is still running.
static std::string whyNotChallenge() {
    if (timesCDConfigData.getRemainTimes(TCDT_ArenaChallenge) <= 0) return GameString::areaWindow_btnBattleHandler1;
    return timesCDConfigData.coolDownIsOver(TCDT_ArenaChallenge) ? "" : GameString::areaWindow_btnBattleHandler2;
}

void AreaWindow::showRival(Layout& place, const ArenaRival& rival) {
    const bool himself = rival.playerID == playerInfo.getPlayerID();
    place.get<Sprite>("imgPlayer")->setFrame(actionManage.createAvatarFrame(rival.image));
    place.setText("labName", rival.playerName);
    place.setText("level", fmt::format("Lv.{}", rival.lv));
    place.get<Digital>("rank")->SetNumber(rival.rank);
    place.setText("coins", fmt::to_string(rival.adwardSet.tongqian));
    place.setText("yuPai", fmt::to_string(rival.adwardSet.yuPai));
    place.get("own")->setVisible(himself);
    auto* const battle = place.get<MenuItem>("btnBattle");
    // The player is in the list too, but can't challenge himself.
    battle->setVisible(!himself);
    refuseWhile(battle, whyNotChallenge, hasRoomForGains);
    // Only the id is kept. A new list destroys the rivals of the old one, so challenge must look
    // him up again.
    onTap(battle, [this, id = rival.playerID] { challenge(id); });
    // He may have changed his own since the server told it.
    const auto team = himself ? formationData.getFormationPartnerTemplate() : rival.headListAry;
    // Team and name are copied into the handler for the same reason. The place is only referred
    // to, as it belongs to the layout and not to the list.
    onTap(place.get<MenuItem>("btnPlayer"),
          [this, &place, team, name = rival.playerName] { showTeamBeside(place, name, *getWindow(), team); });
}

// The left side tells what his present rank earns a day, by the same rule as for the rivals; the
// right side tells what he owns now. So ownCoins and coins are different amounts.
void AreaWindow::showSelf() const {
    const Node& left = *get("nodeLeft");
    const ArenaAward award = areaData.getAwardDataByRank(playerInfo.getAreaRank());
    left.get<Digital>("ownRank")->SetNumber(playerInfo.getAreaRank());
    left.get<Digital>("power")->SetNumber(playerInfo.getPower());
    left.get<Digital>("naiLi")->SetNumber(playerInfo.getNaiLi());
    left.get<Digital>("ownCoins")->SetNumber(award.tongqian);
    left.get<Digital>("ownYuPai")->SetNumber(award.yuPai);
    const Node& right = *get("nodeRight");
    right.get<Digital>("coins")->SetNumber(playerInfo.getGold());
    right.get<Digital>("yuanbao")->SetNumber(playerInfo.getYuanBao());
    right.get<Digital>("yuPai")->SetNumber(playerInfo.getYuPai());
}

// Until the next challenge; or that there is none today.
void AreaWindow::showWait() const {
    // With tries left and 90 seconds to go, the countdown shows; with tries left and no wait,
    // neither part does. With none left the wait counts as 0, whatever the cool-down says, and
    // only the reset button shows.
    const bool anyLeft = timesCDConfigData.getRemainTimes(TCDT_ArenaChallenge) > 0;
    const std::int64_t wait = anyLeft ? secondsLeft(timesCDConfigData.getCDTime(TCDT_ArenaChallenge)) : 0;
    get("nextTry")->setVisible(wait > 0);
    get("ccmenu_btnReset")->setVisible(!anyLeft);
    if (wait > 0) countDown(get<TextLabel>("labTime"), wait, dataChanged, "%s 后可再战");
}

void AreaWindow::challenge(std::uint64_t playerID) {
    const ArenaRival* const rival = areaData.getBattlePlayer(playerID);
    // The list may have been replaced since the row was drawn, and he may have dropped out of it.
    if (!rival) return;
    if (!playerInfo.isPointEnough(PlayerPoint::PT_NaiLi, energyOfDuel, true)) return;
    // Set up before the request goes out, so that the fight can't arrive unexpected. The name is
    // read here while the pointer still holds.
    awaitDuel(BattleSource::Area, rival->playerName, [this](BattleResult::Value, bool) {
        if (playerInfoData.isLevelUp()) popWindow();  // its notice follows
    });
    // Somebody may have been quicker: then no fight comes, and nothing that says why. Or the rank is his already, and
    // only the fight got lost with the link.
    areaData.sendStartBattle(
        playerID, whileOpen([playerID, rank = rival->rank] {
            // The rank was copied before sending, because the answer has replaced the list by now.
            // Say the rival was 8th: if he is now 6th or gone, no battle is open and the player is
            // not 8th himself, the alert comes. If the rival is still 8th, or the player has taken
            // the 8th rank, it stays silent.
            const ArenaRival* const now = areaData.getBattlePlayer(playerID);
            if (!battleScene.isOpen() && (!now || now->rank != rank) && playerInfo.getAreaRank() != rank)
                alert.show(GameString::areaWindow_rankChanged);
        }));
}

void AreaWindow::buyTimes() const {
    timesCDConfigData.BuyTimes(GameString::FSB_BuyTimes, TimesCDType::TCDT_BuyAreaChallengeTimes);
}

// Lets a script reach the purchase.
static const SampleWindow purchase("arenaPurchase", [] { areaWindow.buyTimes(); });

// Must stay below areaWindow, which it refers to: objects of one file are built from top to
// bottom. The entry counts as waiting while a challenge can be used.
static const WayIn wayIn({.system = SysytemID::Area,
                          .door = opens(areaWindow),
                          .waits = [] { return timesCDConfigData.canUse(TCDT_ArenaChallenge); },
                          .hidesHub = true});
