/*
 * Plays the server's records of guild battles one at a time. A record waits in a queue until
 * showNext can open the scene; build sets up the map and loads the pictures, then startHuiHePlay,
 * fight and endHuiHePlay follow one another until the bouts run out and end shows the result. Each
 * of these phases hangs on a Steps, which goes on once all movements begun in it have ended. Queue
 * and current record are kept in player_, the map, the members and the bout counter in now_.
 */
#include "client/battle/xianMengBattleScene.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "client/battle/battleMap.h"
#include "client/battle/heroes.h"
#include "client/battle/instanceSettlementWindow.h"
#include "client/battle/steps.h"
#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/loading/loadingWindow.h"
#include "client/net/netEventListeners.h"
#include "engine/actions.h"
#include "engine/scheduler.h"
#include "model/battle/fight.h"

XianMengBattleScene xianMengBattleScene;

namespace {
const Receives<&XianMengBattleScene::receiveXianMengBattle> receivesBattle{xianMengBattleScene};

// Where the left team stands; the right one mirrors it. Lower ones are drawn in front.
constexpr Point places[] = {{60, 380}, {200, 210}, {60, 30}};
// In the middle of the screen they are an arm's length apart.
constexpr float reach = 92;
constexpr float rowsApart = 0.5f;  // seconds, so that one pair after the other is seen
}  // namespace

void XianMengBattleScene::receiveXianMengBattle(const packet::XianMengBattle& battle) {
    // The rewards told beforehand are taken out as they are attached, so a battle for which none
    // were told doesn't inherit those of the one before.
    player_->waiting.push_back({battle, std::exchange(player_->rewards, {})});
    showNext();
}

void XianMengBattleScene::showNext() {
    if (isOpen() || sceneOf(SceneID::BattleSceneID) || player_->waiting.empty()) return;
    // Moved over before the scene opens, because build reads the record from shown.
    player_->shown = std::move(player_->waiting.front());
    player_->waiting.pop_front();
    sceneManage.gotoScene(SceneID::XianMengBattleSceneID);
}

void XianMengBattleScene::giveWay() {
    if (!isOpen()) return;
    // The counter goes up as a bout begins, so a record counts as seen from the start of its last
    // bout. Of five bouts, giving way in the third puts the record back at the head of the queue,
    // in the fifth it doesn't. This has to be worked out before the record is moved.
    const bool seen = now_->huiHe == player_->shown.battle.huiHeInfoAry.size();
    if (!seen) player_->waiting.push_front(std::move(player_->shown));
    popScene();
}

void XianMengBattleScene::build() {
    // Chance chooses the place, and the same one for all who were there.
    std::uint32_t hurt = 0;
    for (const HuiHe& huiHe : player_->shown.battle.huiHeInfoAry)
        for (const auto& hit : huiHe.hurtInfoAry) hurt += hit.hurt;
    // The remainder gives maps 4 to 14: a total hurt of 250 leaves 250 % 11 = 8, hence
    // battleMap_12. Should the unsigned sum overflow, it wraps and still gives one of these.
    now_->map = layer(1)->add(make<BattleMap>(fmt::format("battleMap_{}", 4 + hurt % 11)));
    readLayout("battleSceneTip", *layer(2));
    for (const char* const control : {"leftPowerPanel", "rightPowerPanel", "bossPanel", "chkBattleSpeed",
                                      "chkBattleSpeed3", "autoRelease", "btnSkip", "roundCounter"})
        get(control)->setVisible(false);
    setText("totalHuiHe", fmt::to_string(BattleRoundLimit));

    std::vector<std::string> pictures{"skillnew/2.png", "battle/battle_battleshuzi.png"};
    for (const HuiHe& huiHe : player_->shown.battle.huiHeInfoAry)
        for (const auto& member : huiHe.xianMengPlayerAry)
            pictures.push_back(fmt::format("fighter/{}.png", imageOf(member)));
    // No bout begins before the loading window reports, so the members' pictures are there when
    // they enter.
    const std::function<void()> loaded = whileOpen([this] { startHuiHePlay(); });
    openOver(layer(2), loadingWindow, pictures, loaded);
    sceneManage.JugdePlayBgMusic();
}

void XianMengBattleScene::disposing() {
    // Once the scene has gone, the next fight begins, or the music of the screen below goes on.
    scheduler.after(0, [this] {
        // showNext does nothing while the scene is open, which is why it is put off.
        showNext();
        sceneManage.JugdePlayBgMusic();
    });
}

void XianMengBattleScene::startHuiHePlay() {
    if (now_->huiHe == player_->shown.battle.huiHeInfoAry.size()) return end();
    // The callbacks below hold this bout by reference, so the record in shown has to stay in place
    // while it plays. After the increment the counter is the bout's number from 1 on, as fight
    // shows it.
    const HuiHe& huiHe = player_->shown.battle.huiHeInfoAry[now_->huiHe++];
    const Steps entering([this, &huiHe] { fight(huiHe); });
    for (const auto& member : huiHe.xianMengPlayerAry) {
        // The array has seven entries so that places 1 to 6 index it directly; entry 0 stays
        // unused.
        if (member.Pos < 1 || member.Pos > 6) continue;
        const auto& there = now_->players[member.Pos];
        // The same member doesn't enter twice while he stands, nor after a fall, which would bring
        // him back in full health. One who withdrew neither stands nor fell, so he does enter
        // again.
        const bool stays = there && there->member().name == member.name && (there->stands() || there->fell());
        if (!stays) place(member.Pos)->enter(member, entering.begin());
    }
    // Steps counts itself as open until closed, so the fight can't begin in the middle of the
    // loop. If nobody is new, this call starts it.
    entering.close();
}

void XianMengBattleScene::fight(const HuiHe& huiHe) {
    get("roundCounter")->setVisible(true);
    setText("currHuiHe", fmt::to_string(now_->huiHe));

    const Steps clashing([this, &huiHe] { endHuiHePlay(huiHe); });
    std::set<int> struck, rows;
    for (const auto& hit : huiHe.hurtInfoAry) {
        auto* const player = standing(hit.Pos);
        // Only the first hit for a place counts in a bout, as a second run would cut off the
        // first.
        if (!player || !struck.insert(hit.Pos).second) continue;
        // Places 1 and 4 share row 0, 2 and 5 row 1, 3 and 6 row 2.
        const int row = (hit.Pos - 1) % 3;
        // The middle of the member's own picture: on a screen 960 wide, 388 for the left one and
        // 572 for the right one.
        const float middle = getSceneSize().width / 2 + (hit.Pos <= 3 ? -reach : reach);
        // Any isCut other than 1 heals, which clash takes as a negative hurt. The amount is
        // widened before its sign changes, so that an unsigned one can't wrap.
        const std::int64_t hurt = hit.isCut == 1 ? std::int64_t{hit.hurt} : -std::int64_t{hit.hurt};
        const float wait = rowsApart * static_cast<float>(row);
        // begin is called now and not after the delay, so the rows that still wait already hold
        // back the end of the bout.
        player->runAction(sequence(delay(wait), call([player, middle, hurt, ended = clashing.begin()] {
                                       player->clash(middle - player->size().width / 2, hurt, ended);
                                   })));
        // Both members of a pair come through here, but their row gets one impact.
        if (rows.insert(row).second)
            now_->map->runAction(sequence(delay(wait + 0.1f), call([this, row] { showImpact(row); })));
    }
    clashing.close();
}

void XianMengBattleScene::showImpact(int row) {
    sceneManage.playSkillEffect("cut_atk");
    now_->map->goShake(0.2f, 30, 0.5f);
    actionManage
        .createCCBAction("buff/pengzhuang", now_->map->skillLayer(),
                         Point{getSceneSize().width / 2, places[row].y + 130})
        ->setScale(0.6f);
}

void XianMengBattleScene::endHuiHePlay(const HuiHe& huiHe) {
    // Victories are written before anybody leaves, so that those who withdraw still show their
    // last count.
    for (const auto& win : huiHe.winInfoAry)
        if (auto* const player = standing(win.Pos)) player->setWinNum(win.winNum);
    const Steps leaving([this] { startHuiHePlay(); });
    // Those who fell no longer stand and are passed over. With nobody to leave, close goes
    // straight on to the next bout.
    for (const int pos : huiHe.removePlayerAry)
        if (auto* const player = standing(pos)) player->leave(leaving.begin());
    leaving.close();
}

void XianMengBattleScene::end() {
    std::vector<std::uint16_t> heroes;
    // Whoever held the place last is shown, also if he fell or left; a place never taken is left
    // out.
    for (const std::size_t pos : {2, 1, 3})  // the second stands in front
        if (const auto& player = now_->players[pos]) heroes.push_back(imageOf(player->member()));
    if (player_->shown.battle.battleResult == BattleResult::Win) {
        Settlement settlement;
        settlement.heroes = heroes;
        settlement.rewards = [this] { return player_->shown.rewards; };
        instanceSettlementWindow.setEndFun([this] { popScene(); });
        return openOver(layer(2), instanceSettlementWindow, settlement);
    }
    sceneManage.playSkillEffect("defeat");
    showHeroes(*actionManage.createCCBAction("battleLose_1", layer(2), {}, [this] { popScene(); })->get("heroes"),
               heroes);
}

XianMengBattlePlayer* XianMengBattleScene::standing(int pos) const {
    // The record's lists are used with whatever places they name, so the range is checked here.
    // place has no such check and needs 1 to 6 from its caller.
    auto* const player = pos >= 1 && pos <= 6 ? now_->players[static_cast<std::size_t>(pos)].get() : nullptr;
    return player && player->stands() ? player : nullptr;
}

XianMengBattlePlayer* XianMengBattleScene::place(int pos) {
    auto& player = now_->players[static_cast<std::size_t>(pos)];
    // A place makes its member once; later ones enter into the same node.
    if (player) return player.get();
    const int row = (pos - 1) % 3;
    player = now_->map->playerLayer()->add(make<XianMengBattlePlayer>(pos, *now_->map->numberLayer()), row);
    now_->map->shineOn(*player);
    const Point left = places[row];
    // Mirrored by the near edge: on a screen 960 wide, a picture 200 wide at place 4 stands at 960
    // - 60 - 200 = 700.
    player->setPosition(pos <= 3 ? left.x : getSceneSize().width - left.x - player->size().width, left.y);
    return player.get();
}
