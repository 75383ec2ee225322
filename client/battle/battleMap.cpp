/*
 * Builds the field as a stack of layers and keeps up to twelve fighters on mirrored places. The
 * player layer owns the fighters, while the table by place only watches them, so taking one off
 * the layer is enough to free his place. Adding anybody tidies the whole field, which resets
 * positions, depths and visibility. Scrolling moves the picture alone, whereas shaking moves the
 * map with everything on it.
 */
#include "client/battle/battleMap.h"

#include <algorithm>
#include <cmath>

#include "client/battle/battlePlayer.h"
#include "client/common/actionManage.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "engine/gameTable.h"
#include "engine/layout.h"
#include "engine/random.h"
#include "engine/sprite.h"
#include "engine/utils.h"

namespace {

// Where the left side stands, in the design's area; lower ones are drawn in front. The right side mirrors it.
struct Slot {
    // The left and lower edge of a fighter on the left side, before inset() is added.
    float x, y;
    int depth;
};
// The first three are the column nearer the foe, the last three the one behind it.
constexpr std::array<Slot, 6> slots{
    {{190, 380, 0}, {260, 210, 1}, {190, 30, 2}, {30, 380, 0}, {-45, 220, 1}, {30, 30, 2}}};

// What art/lands says of a battlefield.
struct Field {
    std::string name, light;
};
const GameList<Field> fields{"xml/battlefields.xml"};

// Places count from 1 and both sides share the table: 1 and 7 give index 0, 6 and 12 give index 5.
// A place below 1 would index outside it.
const Slot& slotOf(const BattlePlayer& player) {
    return slots[static_cast<std::size_t>((player.getMobile()->Pos - 1) % 6)];
}

}  // namespace

BattleMap::BattleMap(std::string_view mapImgPath, SpecialInstanceType::Value weatherType) {
    setAnchor(0, 0);
    const auto map = Layout::read(mapImgPath);
    map->setAnchor(0, 0);
    mapImg_ = add(map);
    // A picture that isn't listed leaves the light at its default.
    const auto field = std::ranges::find(*fields, mapImgPath, &Field::name);
    if (field != fields->end()) parseColor(field->light, light_);

    blackLayer_ = add(make<ColorLayer>(Color{0, 0, 0}));
    // Reaches 50 beyond each edge, so that a shaken field shows no bright rim until the shift
    // exceeds that.
    blackLayer_->setSize(mapImg_->size().width + 100, mapImg_->size().height + 100);
    blackLayer_->setPosition(-50, -50);
    blackLayer_->setOpacity(0);

    // The depths set the order from back to front: fighters, the cloud, skills of a whole side,
    // numbers.
    playerLayer_ = add(make<Layer>(), 100);
    startAnimationLayer_ = add(make<Layer>(), 101);
    skillLayer_ = add(make<Layer>(), 102);
    numberLayer_ = add(make<Layer>(), 103);
    if (weatherType == SpecialInstanceType::rain) add(Layout::read("battleTianQi_rain1"));
    // It snows ever harder.
    for (int second = 0; second < 3 && weatherType == SpecialInstanceType::snow; ++second)
        runAction(
            sequence(delay(static_cast<float>(second)), call([this] { add(Layout::read("battleTianQi_snow1")); })));
}

// Whoever is to come on hidden must be hidden after this call, since tidy() shows everybody. The
// pointer returned doesn't own the fighter.
BattlePlayer* BattleMap::addPlayer(const std::shared_ptr<Mobile>& mobile, int bosses) {
    removePlayer(mobile->Pos);
    const auto player = make<BattlePlayer>(mobile, *numberLayer_, bosses);
    shineOn(*player);
    playerLayer_->addChild(player);
    players_.at(mobile->Pos) = player;
    tidy();
    return player.get();
}

void BattleMap::shineOn(Node& fighter) const { fighter.get("battlePlayer_1")->setColor(light_); }

void BattleMap::removePlayer(int pos) {
    if (BattlePlayer* const gone = player(pos)) gone->removeFromParent();
}

void BattleMap::removeAllPlayer() {
    for (int pos = 1; pos <= 12; ++pos) removePlayer(pos);
}

// Entry 0 is never used, so that places serve as indices; any place outside 1 to 12 gives null.
BattlePlayer* BattleMap::player(int pos) const {
    return pos >= 1 && pos <= 12 ? players_[static_cast<std::size_t>(pos)].get() : nullptr;
}

// On wide screens both sides come closer, or there would be a meadow between them.
float BattleMap::inset() const { return std::max(0.f, size().width - 1024) / 4; }

// Reckons with the middle, mirrors that for the right side and then steps back to the left edge.
// On a field 1424 wide the inset is 100; a fighter 200 wide on place 1 has his middle at 390 and x
// 290, his counterpart on place 7 has 1034 and 934.
Point BattleMap::home(const BattlePlayer& player) const {
    const Slot& slot = slotOf(player);
    const float middle = slot.x + inset() + player.size().width / 2;
    return {(player.isRight() ? size().width - middle : middle) - player.getWidth() / 2, slot.y};
}

void BattleMap::tidy() {
    eachPlayer([&](BattlePlayer& player) {
        player.setPosition(home(player));
        player.setDepth(slotOf(player).depth);
        player.setVisible(true);
    });
}

Layout* BattleMap::showSkill(std::string_view file, bool onRight, std::function<void()> ended) {
    const float x = 230 + inset();
    Layout* const effect =
        actionManage.createCCBAction(file, skillLayer_, Point{onRight ? size().width - x : x, 240}, std::move(ended));
    if (!onRight) effect->setScale(-1, 1);
    return effect;
}

// Negative, as the picture moves left. One 2530 wide on a screen of 1024 moves 500 each time;
// three steps leave 6 to spare, so its right edge stays off the screen.
float BattleMap::scrollStep() const { return -(mapImg_->size().width - size().width - 6) / 3; }

void BattleMap::scrollPosition(float seconds, Point by, std::function<void()> ended) {
    mapImg_->runAction(sequence(moveBy(seconds, by), call([ended = std::move(ended)] {
                                    if (ended) ended();
                                })));
}

void BattleMap::goDark(float seconds, std::uint8_t opacity) {
    // Two fades at once would pull the opacity both ways.
    blackLayer_->stopAllActions();
    blackLayer_->runAction(fadeTo(seconds, opacity));
}

// The frequency must be above 0, as the timer's interval is its inverse. A shake still running is
// broken off and its shift undone first.
void BattleMap::goShake(float seconds, float frequency, float strength) {
    shakeTimer_.stop();
    setPosition(0, 0);
    // Half a second at 30 gives 15 ticks: 14 shift the field, the 15th stops and puts it back. A
    // count of 0 stops at the first tick.
    const auto tick = [this, strength, left = std::lround(seconds * frequency)]() mutable {
        if (--left > 0)
            return setPosition(strength * 25 * static_cast<float>(chance.fraction() - 0.5),
                               strength * 5 * static_cast<float>(chance.fraction() - 0.5));
        shakeTimer_.stop();
        setPosition(0, 0);
    };
    shakeTimer_ = scheduler.every(1 / frequency, tick, Scheduler::Pace::scaled);
}
