/*
 * Shows the gains of a won fight as a chain of animations. pushWindow() arranges the groups by
 * what the settlement contains and lets the heroes land; then strikeStars() runs if stars were
 * won, and both ways end in reveal(), which counts the numbers up and pops the rewards out.
 * showData() may refill texts and list at any point of this, and `revealed` tells it whether the
 * experience bar may already show its value.
 */
#include "client/battle/instanceSettlementWindow.h"

#include <fmt/format.h>

#include "client/battle/heroes.h"
#include "client/common/countUp.h"
#include "client/common/sceneManage.h"
#include "client/lib/centreItems.h"
#include "client/player/playerInfo.h"
#include "engine/actions.h"
#include "engine/dataList.h"
#include "engine/progressTimer.h"
#include "model/campaign.h"
#include "model/duelRules.h"

InstanceSettlementWindow instanceSettlementWindow;

namespace {
constexpr float openingSeconds = 0.7f;  // until the heroes have landed
constexpr float flightSeconds = 0.28f, countingSeconds = 0.7f;

// The factor 100ull makes the product 64 bits wide, so large values don't overflow. 50 of 200
// gives 25, more than the whole is cut to 100, and a maximum of 0 counts as full instead of
// dividing by it.
int expPercent() {
    const std::uint64_t whole = playerInfo.getMaxExp();
    return whole ? static_cast<int>(std::min<std::uint64_t>(playerInfo.getExp() * 100ull / whole, 100)) : 100;
}
}  // namespace

// A stage gives experience alone, and two sources give no fixed numbers, so all three groups stay
// hidden for them. Any other source is settled as a won duel, so a new kind of fight with other
// gains needs a case here.
Settlement settlementOf(BattleSource::Value source, int level) {
    switch (source) {
        case BattleSource::Instance:
            return {.exp = stageExp(level)};
        case BattleSource::YaoQianShu:
        case BattleSource::DTT:
            return {};
        default: {
            const DuelGains gains = duelGains(level, true);
            return {.exp = gains.exp, .copper = gains.coins};
        }
    }
}

void InstanceSettlementWindow::pushWindow(const Settlement& settlement) {
    if (!open("jiesuanwin")) return;
    now_->settlement = settlement;
    if (settlement.title) setText("windowTitle", settlement.title);
    sceneManage.playSkillEffect("victory");
    for (const char* const button : {"btnComplete", "btnLots"}) onTap(button, [this] { close(); });
    showHeroes(*get("heroes"), settlement.heroes);
    heroesArrive();

    const bool stars = settlement.possibleStars > 0;
    get("stars")->setVisible(stars);
    // Beside the stars they move together.
    if (stars) {
        for (const char* const moved : {"heroes", "light"})
            get(moved)->setPosition(get(moved)->position() - Point{84, 0});
        get("heroes")->setScale(0.86f);
    }
    // What is left of the line moves into the middle.
    for (const auto& [group, number] : {std::pair{"expGroup", settlement.exp},
                                        {"copperGroup", settlement.copper},
                                        {"daohunGroup", settlement.daohun}}) {
        get(group)->setVisible(number.has_value());
        // Half the width of the absent group plus its gap of 10: a missing group 110 wide moves
        // the others by 60. Two missing groups add up their shifts.
        const Point half{(get(group)->size().width + 10) / 2, 0};
        if (!number)
            for (const char* const part : {"who", "numbers"}) get(part)->setPosition(get(part)->position() + half);
    }
    get("damageGroup")->setVisible(settlement.damage != nullptr);
    // Makes room for the damage; this comes on top of the shifts above.
    if (settlement.damage) get("who")->setPosition(get("who")->position() - Point{105, 0});

    get("list")->setVisible(false);
    get("lots")->setVisible(settlement.lotsFollow);
    get("withoutRewards")->setVisible(!settlement.lotsFollow);
    setText("withoutRewards", settlement.withoutRewards);
    // The window must stay as it is until the heroes stand; the stars then delay reveal() until
    // their own timeline has ended.
    layout().runAction(sequence(delay(openingSeconds), call([this] {
                                    if (now_->settlement.stars > 0)
                                        strikeStars();
                                    else
                                        reveal();
                                })));
}

// One after another.
void InstanceSettlementWindow::heroesArrive() {
    // Hero 1 starts at 0.20 s and hero 6 at 0.55 s, so the last one starts before `openingSeconds`
    // is over. A change of these delays has to keep to that limit.
    for (int hero = 1; hero <= 6; ++hero) {
        auto* const place = get<Layout>(fmt::format("place{}", hero));
        place->runAction(sequence(delay(0.13f + 0.07f * static_cast<float>(hero)), call([place] {
                                      place->run("Default Timeline");
                                      place->get<Layout>("joy")->run("Default Timeline");
                                  })));
    }
}

void InstanceSettlementWindow::showData() {
    setText("label_playerName", playerInfo.getPlayerName());
    setText("digital_lv", fmt::to_string(playerInfo.getPlayerLv()));
    setText("labExpPer", fmt::format("{}%", expPercent()));
    // Before reveal() the bar is left alone, since it is to grow from 0 there.
    if (now_->revealed) get<ProgressTimer>("progressExp")->setPercentage(static_cast<float>(expPercent()));

    const auto& askRewards = now_->settlement.rewards;
    // Without a function to ask, the list is simply empty.
    const std::vector<Reward> rewards = askRewards ? askRewards() : std::vector<Reward>();
    auto* const list = get<KXDataList>("list");
    list->showRows(rewards, [](Layout& row, const Reward& reward) { showGain(&row, reward); });
    get("nothing")->setVisible(now_->revealed && rewards.empty());
    centreItems(*list);
}

void InstanceSettlementWindow::strikeStars() {
    // The index below is count - 1, so at least one star is needed; pushWindow() calls this for
    // more than 0. More than three are cut to three.
    static constexpr const char* timelines[] = {"Onestar", "Twostar", "Threestar"};
    auto* const stars = get<Layout>("instanceStar");
    const int possible = now_->settlement.possibleStars, count = std::min(now_->settlement.stars, 3);
    // As many as can be won stand in the middle.
    for (int star = 1; star <= 3; ++star) get(fmt::format("hole{}", star))->setVisible(star <= possible);
    // Holes are hidden from the right, so the row moves right by 50 for each: 0 for three possible
    // stars, 50 for two, 100 for one.
    stars->setPosition(stars->position() + Point{50 * static_cast<float>(3 - possible), 0});
    get("starMaskLayer")->runAction(fadeTo(0.12f, 170));
    stars->setVisible(true);
    stars->run(timelines[count - 1]);
    // One sound for each star won, at 0.24, 0.54 and 0.84 s, to fall in with the timeline.
    for (int star = 1; star <= count; ++star)
        stars->runAction(sequence(delay(0.3f * static_cast<float>(star) - 0.06f),
                                  call([] { sceneManage.playSkillEffect("star"); })));
    // The stars fly to their places while reveal() already starts the counting. The grey stars
    // mark all that were possible, also those not won.
    stars->onTimelineEnd([this, count](const std::string&) {
        get("starMaskLayer")->runAction(fadeTo(0.3f, 0));
        get("holes")->setVisible(false);
        for (int star = 1; star <= 3; ++star) {
            get(fmt::format("imgStarHui{}", star))->setVisible(star <= now_->settlement.possibleStars);
            if (star <= count) landStar(star);
        }
        reveal();
    });
}

// Star and place have different parents, so the target goes through screen space into the
// coordinates of the star's parent. The star also shrinks or grows to the scale of the place's
// parent, which makes the exchange at the end go unnoticed. Star 3 leaves 0.2 s after star 1.
void InstanceSettlementWindow::landStar(int number) {
    Node* const star = get(fmt::format("S{}", number));
    Node* const place = get(fmt::format("imgStar{}", number));
    const Point target = star->parent()->toNodeSpace(place->parent()->toScreenSpace(place->position()));
    const float wait = 0.1f * static_cast<float>(number - 1);
    star->runAction(sequence(
        delay(wait), spawn(easeIn(moveTo(flightSeconds, target), 2), scaleTo(flightSeconds, place->parent()->scaleX())),
        call([star, place] {
            // The flown star gives way to the one that belongs to the place, which settles from
            // 1.5 to its usual size.
            star->setVisible(false);
            place->setVisible(true);
            place->setScale(1.5f);
            place->runAction(easeBackOut(scaleTo(0.2f, 1)));
        })));
}

void InstanceSettlementWindow::reveal() {
    // From now on showData() sets the bar and may show the note that nothing was won.
    now_->revealed = true;
    const Settlement& settlement = now_->settlement;
    // An absent number counts to 0 in a group that pushWindow() has hidden. The damage is asked
    // for here, not at the opening.
    countUp(*get<Digital>("digital_exp"), settlement.exp.value_or(0), countingSeconds);
    countUp(*get<Digital>("digital_tongQiang"), settlement.copper.value_or(0), countingSeconds);
    countUp(*get<Digital>("digital_daoHun"), settlement.daohun.value_or(0), countingSeconds);
    if (settlement.damage) countUp(*get<Digital>("digital_damage"), settlement.damage(), countingSeconds);
    get("progressExp")->runAction(progressFromTo(countingSeconds, 0, static_cast<float>(expPercent())));

    auto* const list = get<KXDataList>("list");
    list->setVisible(true);
    get("nothing")->setVisible(list->count() == 0);
    for (std::size_t index = 0; index < list->count(); ++index) {
        // Scales what lies in the row, not the row itself, so each row needs at least one child.
        // The rewards pop out 0.07 s apart, the fourth after 0.21 s.
        Node& reward = *list->item(index)->children().front();
        reward.setScale(0);
        reward.runAction(sequence(delay(0.07f * static_cast<float>(index)), easeBackOut(scaleTo(0.25f, 1))));
    }
}
