// How both sides come onto the field, wave by wave.
#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleMap.h"
#include "client/battle/battlePlayer.h"
#include "client/battle/battleScene.h"
#include "client/battle/battleTalk.h"
#include "client/battle/steps.h"
#include "client/common/actionManage.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/actions.h"
#include "engine/digital.h"
#include "engine/director.h"
#include "engine/progressTimer.h"
#include "engine/random.h"
#include "engine/sprite.h"

namespace {
// Used by both ways of coming on; in walkOn() it also sets how long the heroes walk before the
// foes enter.
constexpr float scrollSeconds = 4;
}

// Runs for each wave. The left side is built anew from places 1 to 6 of the record, while places 7
// to 12 stay empty until foesEnter(), so the heroes arrive before a foe is to be seen.
void BattleScene::goBattleScene() {
    get("roundCounter")->setVisible(false);
    // Leans on the order of BattleSource: sources up to FSB show both powers, so an enumerator
    // moved across FSB changes who sees them.
    const bool powers = !getIsPVE() && (armed_->source <= BattleSource::FSB);
    for (const char* const panel : {"leftPowerPanel", "rightPowerPanel"}) get(panel)->setVisible(powers);
    get<Digital>("leftPower")->SetNumber(record().leftBattlePower);
    get<Digital>("rightPower")->SetNumber(record().rightBattlePower);
    setText("labLeftName", playerInfo.getPlayerName());
    setText("labRightName", armed_->rightName);

    BattleMap& map = *now_->map;
    // Clears the right side too, where the last wave's foes may still lie.
    map.removeAllPlayer();
    for (int pos = 1; pos <= 6; ++pos)
        if (const auto& fighter = record().mobilesInfoAry[static_cast<std::size_t>(pos)]) map.addPlayer(fighter);
    // From the second wave on there is no cloud, and the controls stay as the player left them.
    if (now_->wave > 1) return walkOn();
    showControls(false);
    // Nothing waits for this scroll: the foes' entry hangs on the leaps in flyIn().
    map.scrollPosition(scrollSeconds, {map.scrollStep(), 0});
    flyIn();
}

// The heroes come on a cloud, the fastest in front, and leap from there to their places.
void BattleScene::flyIn() {
    BattleMap& map = *now_->map;
    std::vector<BattlePlayer*> heroes;
    map.eachPlayer([&](BattlePlayer& player) {
        heroes.push_back(&player);
        // Hidden until his leap has ended; till then a sprite on the cloud stands for him.
        player.setVisible(false);
    });
    // With nobody to carry, the cloud is left out and the foes enter at once.
    if (heroes.empty()) return landed();
    // Falling speed, and equals keep the order of their places: speeds 30, 50, 50 on places 1, 2,
    // 3 put places 2, 3, 1 on ranks 0, 1, 2.
    std::ranges::stable_sort(heroes, std::greater{},
                             [](BattlePlayer* player) { return player->getMobile()->AtkSpeed; });

    const auto cloud = Layout::read("battlefeitang");
    cloud->setPosition((director.size().width - cloud->size().width) / 2, 0);
    map.startAnimationLayer()->addChild(cloud);
    // The layout has six sprites, counted from 1, so rank 0 takes battlePlayer_1; those beyond the
    // number of heroes are hidden.
    for (std::size_t rank = 0; rank < 6; ++rank) {
        auto* const sprite = cloud->get<Sprite>(fmt::format("battlePlayer_{}", rank + 1));
        sprite->setVisible(rank < heroes.size());
        if (!sprite->visible()) continue;
        const auto* const partner = partnerInfoData.getPartnerItemInfo(heroes[rank]->getMobile()->MobileItemID);
        if (partner) sprite->setFrame(actionManage.createAvatarFrame(partner->image));
    }
    // Serves two timelines in turn: the end of "enter" starts the leaps, the end of "exit" removes
    // the cloud. It holds a bare pointer, as an owning one inside the cloud's own handler would
    // keep the cloud alive.
    cloud->onTimelineEnd([this, heroes, cloud = cloud.get()](const std::string& timeline) {
        if (timeline == "exit") return cloud->removeFromParent();
        const Steps leaps([this] { landed(); });
        for (std::size_t rank = 0; rank < heroes.size(); ++rank) {
            auto* const sprite = cloud->get<Sprite>(fmt::format("battlePlayer_{}", rank + 1));
            BattlePlayer* const hero = heroes[rank];
            // Hero and sprite hang in different parents, so his point, 120 above his foot, goes
            // through screen space into the space in which the sprite moves.
            const Point place = sprite->parent()->toNodeSpace(hero->toScreenSpace({hero->size().width / 2, 120}));
            const Point from = sprite->position();
            // Midway between both ends and 400 higher, which bends the path into a leap: from
            // (100, 200) to (300, 100) it is (200, 550).
            const Point above{(from.x + place.x) / 2, (from.y + place.y) / 2 + 400};
            // Sprite and hero change places in one call, so neither both nor none are seen. The
            // step ends only with the hero's own timeline, not at his touchdown.
            const auto land = [hero, sprite, ended = leaps.begin()] {
                sprite->setVisible(false);
                hero->setVisible(true);
                hero->prepareAction(2, ended);
            };
            // The wait is at most 0.3 s, the shrinking 0.2 s and the flight 0.4 s, so the last one
            // lands after 0.9 s at the latest.
            sprite->runAction(sequence(delay(0.05f * static_cast<float>(chance.between(1, 6))), scaleTo(0.2f, 0.5f),
                                       bezierTo(0.4f, {from, above, place}), call(land)));
        }
        leaps.close();
        // It goes once everybody has jumped off.
        cloud->runAction(sequence(delay(0.7f), call([cloud] { cloud->run("exit"); })));
    });
    cloud->run("enter");
}

// Showing the controls also brings back the player's chosen speed, so the foes already enter at
// that pace.
void BattleScene::landed() {
    showControls(true);
    foesEnter();
}

// Later waves wait further on.
void BattleScene::walkOn() {
    BattleMap& map = *now_->map;
    // Each one sets off up to a second late, so that they don't march in step.
    map.eachPlayer([](BattlePlayer& player) {
        player.showHpBar(false);
        player.runAction(
            sequence(delay(0.2f * static_cast<float>(chance.between(0, 5))), call([&player] { player.startWalk(); })));
    });
    // The foes are called from the end of the scroll. endWalk() only clears a flag: the stride
    // under way finishes, and then the fighter stands.
    map.scrollPosition(scrollSeconds, {map.scrollStep(), 0}, [this, &map] {
        map.eachPlayer([](BattlePlayer& player) {
            player.endWalk();
            player.showHpBar(true);
        });
        foesEnter();
    });
}

void BattleScene::foesEnter() {
    std::vector<BattlePlayer*> foes;
    for (int pos = 7; pos <= 12; ++pos)
        if (const auto& fighter = record().mobilesInfoAry[static_cast<std::size_t>(pos)])
            foes.push_back(now_->map->addPlayer(fighter, bosses()));
    // The title waits for every foe's entry, the delayed boss included.
    const Steps entries([this] { showTitle(); });
    for (BattlePlayer* const foe : foes) {
        // The step is opened here, when the lambda is made, and not when it runs; a boss who
        // enters later is therefore counted before close().
        const auto enter = [foe, ended = entries.begin()] {
            foe->setVisible(true);
            foe->prepareAction(1, ended);
        };
        // Only monsters are looked up, so null stands for other fighters as well as for an unknown
        // monster.
        const MonsterRow* const monster = foe->getMobile()->MobileType == MobileType::Monster
                                              ? partnerInfoData.getMonsterItemInfo(foe->getMobile()->MobileItemID)
                                              : nullptr;
        if (armed_->source != BattleSource::Instance || !monster || !monster->isBoss) {
            enter();
            continue;
        }
        // The boss lets himself be waited for.
        foe->setVisible(false);
        // The wait runs on the map, and hiding him comes after addPlayer(), which shows everybody.
        now_->map->runAction(sequence(delay(0.5f), call(enter)));
    }
    entries.close();
}

void BattleScene::showTitle() {
    const BattleSource::Value source = armed_->source;
    if (source != BattleSource::Instance && source != BattleSource::ShiLian && source != BattleSource::DNTG)
        return startBattlePlay();
    const auto title = Layout::read("fight");
    centre(*title);
    // A plan without waves counts as one, so the picture's name never ends in 0.
    const std::size_t waves = std::max<std::size_t>(1, armed_->plan.waves.size());
    // For two waves the picture that the layout brings along is kept.
    if (waves != 2) title->get<Sprite>("battle_battle_3")->setPicture(fmt::format("battle_battle_{}.png", waves));
    title->onTimelineEnd([this, title = title.get()](const std::string&) {
        title->removeFromParent();
        talk();
    });
    layer(1)->addChild(title, titleDepth);
    title->run(fmt::format("round{}", now_->wave));
}

// The waves are read only for a fight against the computer, and the plan must then hold the
// present one: wave counts from 1, so wave 1 reads index 0.
void BattleScene::talk() {
    if (!getIsPVE()) return startBattlePlay();
    const auto& talks = armed_->plan.waves[static_cast<std::size_t>(now_->wave) - 1].talks;
    if (talks.empty()) return startBattlePlay();
    showTalks(*getScene(), talks, [this] { startBattlePlay(); });
}

// The last step of every way in; from here nextAction() keeps the fight going.
void BattleScene::startBattlePlay() {
    showBossLife();
    get("roundCounter")->setVisible(true);
    nextAction();
}

void BattleScene::showBossLife() {
    get("bossPanel")->setVisible(armed_->plan.bossLife != nullptr);
    if (!armed_->plan.bossLife) return;
    // The exchange stores whether the boss stands and yields what was stored before, so the skip
    // is set only on the change: 500 left at one look and 0 at the next sets it, 0 twice doesn't.
    const auto [remains, whole] = armed_->plan.bossLife();
    // Nobody goes on striking whom somebody else has felled. Who fells him himself sees it all.
    now_->skips |= std::exchange(now_->bossStood, remains > 0) && remains == 0;
    // Without a whole the bar is full, which also avoids dividing by zero; 250 of 1000 gives 25.
    get<ProgressTimer>("progressHp")
        ->setPercentage(whole ? 100 * static_cast<float>(remains) / static_cast<float>(whole) : 100);
    setText("labCurrHp", fmt::format("{}/{}", remains, whole));
    // The panel stands in for the bars over the right side. This is repeated before each action,
    // so a bar that came back goes again.
    for (int pos = 7; pos <= 12; ++pos)
        if (BattlePlayer* const boss = now_->map->player(pos)) boss->showHpBar(false);
}
