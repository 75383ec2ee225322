/*
 * Shows one fighter and turns blows, healing and buffs into timelines, numbers and effects. The
 * view counts life for itself, because the shared fighter's data may already hold the outcome
 * while the hits are still being shown. Movements go through one container with a single callback
 * waiting on it; a new movement sets off the callback that it replaces, so a caller's chain goes
 * on. Buffs are queued first and drawn when showBuf() is called.
 */
#include "client/battle/battlePlayer.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/battle/battleSceneData.h"
#include "client/battle/fighterLooks.h"
#include "client/common/actionManage.h"
#include "engine/actions.h"
#include "engine/bitmapLabel.h"
#include "engine/figure.h"
#include "engine/progressTimer.h"
#include "engine/random.h"
#include "engine/sprite.h"
#include "model/battle/record.h"
#include "model/enumerations.h"

// These are hidden and faded as one.
static constexpr const char* barParts[] = {"battle_hpBar_1", "angerGroup", "zhiYeIcon"};

// The number layer is held by reference and has to outlive the fighter. Life starts from the data
// as they are now.
BattlePlayer::BattlePlayer(std::shared_ptr<Mobile> mobile, Node& numberLayer, int bosses)
    : mobile_(std::move(mobile)), numberLayer_(numberLayer), curHP_(mobile_->CurHP) {
    setAnchor(0, 0);
    setSize(BattlePlayerBig::width, BattlePlayerBig::height);
    layout_ = add(Layout::read("battleplayernew"));
    container_ = layout_->get<Layout>("playerContainer");
    touchNode_ = layout_->get("touchNode");
    container_->onTimelineEnd([this](const std::string&) { ended(); });

    const FighterLooks looks = looksOf(*mobile_).value_or(FighterLooks{});
    // Written back into the shared data, so others who hold this fighter see it too.
    mobile_->ZhiYe = looks.zhiYe;
    // A boss alone stands at 1.3, one among several at 1.1, to leave room for the rest.
    if (looks.isBoss) setScale(bosses > 1 ? 1.1f : 1.3f);
    layout_->get<Figure>("battlePlayer_1")->setFigure(std::to_string(looks.image));
    // Quality 0 means none is given, and then the cloud is drawn by lot.
    const int quality = looks.quality ? looks.quality : static_cast<int>(chance.between(1, 3));
    layout_->get<Sprite>("battle_chessman_1")->setPicture(cloudPicture(quality));
    layout_->get<Sprite>("zhiYeIcon")->setPicture(classPicture(looks.zhiYe));

    if (isRight()) {
        // Turns him to face left; the texts are turned once more, or they would read backwards.
        layout_->setScale(-1, 1);
        for (const char* const text : {"dodge", "angerGroup"}) layout_->get(text)->setScale(-1, 1);
    }
    addAngerAction(mobile_->CurAnger);
    showHP();
    // Or all would breathe together.
    container_->runAction(sequence(delay(static_cast<float>(chance.fraction())), call([this] {
                                       // By now something else may have begun; standing would
                                       // break it off and set off its callback too early.
                                       if (!then_ && !walking_ && !isDie()) standAction();
                                   })));
}

// --- movements
void BattlePlayer::play(std::string_view timeline, std::function<void()> then) {
    walking_ = false;
    // The old callback is taken out before the new timeline starts and called last, because it may
    // itself call play(). Without that call, whoever waits for a movement broken off would wait
    // for ever.
    const auto replaced = std::exchange(then_, std::move(then));
    container_->run(timeline);
    if (replaced) replaced();
}

void BattlePlayer::ended() {
    // Emptied before the call, so that a callback may start a movement with a callback of its own.
    const auto then = std::exchange(then_, nullptr);
    if (walking_)
        container_->run("playerWalk");
    else if (!isDie())
        container_->run("playerStand");
    // Comes after the change of timeline, or standing would overwrite what the callback starts.
    // The fallen get no new timeline and stay lying.
    if (then) then();
}

void BattlePlayer::standAction() { play("playerStand"); }
void BattlePlayer::startWalk() {
    play("playerWalk");
    // Must follow play(), which clears the flag.
    walking_ = true;
}
// The stride goes on to its end, where ended() finds the flag cleared and lets him stand.
void BattlePlayer::endWalk() { walking_ = false; }

void BattlePlayer::prepareAction(int kind, std::function<void()> entered) {
    play(kind == 1 ? "playerPrepare1" : "playerPrepare2", std::move(entered));
}

// --- life
void BattlePlayer::injuredAction(std::uint32_t hurt, std::uint8_t stateValue, std::function<void()> ended) {
    if (isDie()) {
        // Nothing is shown on the fallen, yet the caller still hears at once that it is over.
        if (ended) ended();
        return;
    }
    // A dodged blow costs no life, whatever the damage says.
    if (stateValue & HitState::dodged) return play("shanbi", std::move(ended));
    // Widened before the sign changes: negated as 32 bits without sign, 5 would become 4294967291.
    if (!changeHP(-std::int64_t{hurt}, false, stateValue)) return play("playerDie", std::move(ended));
    showEffect(stateValue & HitState::blocked ? "buff/buff_gedang" : "buff/buff_quxue");
    play("playerInjured", std::move(ended));
}

void BattlePlayer::addHpAction(std::uint32_t addHp, std::uint8_t stateValue, std::function<void()> ended) {
    if (isDie()) {
        if (ended) ended();
        return;
    }
    changeHP(addHp, true, stateValue);
    showEffect("buff/buff_zhiliao");
    play("playerAddHp", std::move(ended));
}

// Damage over time has no movement of its own unless it kills.
void BattlePlayer::dotAction(std::uint32_t hurt) {
    if (!isDie() && !changeHP(-std::int64_t{hurt}, false, 0)) play("playerDie");
}

// Tells whether he still stands. With 100 left, a blow of 150 leaves 1 if the data say that he
// lives on, and 0 if they don't. Healing isn't capped here.
bool BattlePlayer::changeHP(std::int64_t by, bool heals, std::uint8_t stateValue) {
    if (isDie()) return false;
    // Who is to live on doesn't fall half-way, whatever the hits add up to.
    curHP_ = std::max<std::int64_t>(curHP_ + by, mobile_->CurHP > 0 ? 1 : 0);
    showHP();
    if (heals && !by) return true;  // a share of no damage, say
    setVisible(true);               // a great skill hides those whom it doesn't strike

    // A block says so above the number.
    const bool critical = stateValue & HitState::critical, bursts = critical && !heals;
    // The height goes with his scale, so a large boss has his numbers further up.
    Point place = middle() + Point{0, (stateValue & HitState::blocked ? 15 : 70) * scaleX()};
    place.y = std::min(place.y, numberLayer_.size().height - (critical ? 190 : 110));  // it rises from there
    // One that comes while others of his still rise stands below them.
    const auto row = std::min(std::ranges::find(numbers_, nullptr), std::prev(numbers_.end()));
    // The third number at once is in row 2 and stands 104 lower, or 300 if it bursts. When all
    // rows are taken, the last one serves again.
    place.y -= static_cast<float>(row - numbers_.begin()) * (bursts ? 150 : 52);
    // Hangs in the map's number layer and not in the fighter, so it lies above everybody and isn't
    // hidden along with him.
    auto* const number =
        actionManage.createCCBAction(bursts ? "buff/buff_baoji" : "battleNumber", &numberLayer_, place);
    *row = number;
    auto* const digits = number->get<BitmapLabel>("digital_number");
    if (heals) digits->setFont("battle/healing");
    if (heals && critical) {
        number->setScale(1.25f);
        number->get("critical")->setVisible(true);
    }
    // As far as his neighbour stands: whose digits would be whose?
    digits->setMaxWidth(165 / (digits->scaleX() * number->scaleX()));
    // A healing of 120 reads +120, a blow -120, and a critical blow 120 without a sign.
    digits->setText(fmt::format("{}{}", heals ? "+" : bursts ? "" : "-", std::abs(by)));
    if (isDie()) removeAllBufAction();
    return !isDie();
}

void BattlePlayer::showHP() {
    // A fighter without a maximum gets an empty bar instead of a division by zero; 300 of 1200
    // gives 25.
    layout_->get<ProgressTimer>("battle_hpBar_1")
        ->setPercentage(mobile_->HP ? 100 * static_cast<float>(curHP_) / static_cast<float>(mobile_->HP) : 0);
    for (const char* const part : barParts) layout_->get(part)->setVisible(barVisible_ && !isDie());
}

// Takes over the life in the data without a number. A movement starts only if he falls or rises by
// it, which is why his former state is kept first.
void BattlePlayer::agree() {
    const bool lay = isDie();
    curHP_ = std::max<std::int64_t>(mobile_->CurHP, 0);
    showHP();
    if (isDie() == lay) return;
    removeAllBufAction();
    isDie() ? play("playerDie") : standAction();
}

void BattlePlayer::showHpBar(bool visible) {
    barVisible_ = visible;
    showHP();
}

// Compared on the screen, where scale and mirroring are already reckoned in. Boxes that merely
// touch don't count.
bool BattlePlayer::barCovers(const BattlePlayer& other) const {
    const Rect both = layout_->get("battle_hpBar_1")->screenBox().intersection(other.touchNode_->screenBox());
    return both.width > 0 && both.height > 0;
}

// Changes the opacity only; whether the parts are visible remains with showHP().
void BattlePlayer::fadeBar(std::uint8_t opacity) {
    for (const char* const part : barParts) layout_->get(part)->runAction(fadeTo(0.15f, opacity));
}

void BattlePlayer::addAngerAction(int anger) {
    mobile_->CurAnger = static_cast<std::uint8_t>(anger);
    // Four pips at most: anger 3 lights three, anger 6 lights all four and writes X6.
    for (int pip = 1; pip <= 4; ++pip) layout_->get(fmt::format("imgNuQi{}", pip))->setVisible(pip <= anger);
    layout_->setText("labNuQi", anger > 4 ? fmt::format("X{}", anger) : "");
}

// --- effects
Layout* BattlePlayer::showEffect(std::string_view file, std::function<void()> ended) {
    // A child of the fighter, so it moves, scales and hides with him.
    Layout* const effect =
        actionManage.createCCBAction(file, this, Point{size().width / 2, size().height / 2}, std::move(ended));
    // Those of skills come from the left, where the foe of somebody on the right stands.
    if (file.starts_with("skill/") && !isRight()) effect->setScale(-1, 1);
    return effect;
}

void BattlePlayer::addBufAction(std::uint8_t bufId) {
    const BuffRow* const row = battleSceneData.getBufItemInfo(bufId);
    const bool known =
        std::ranges::count(bufs_, bufId, &Buf::bufId) || std::ranges::count(newBufs_, bufId, &Buf::bufId);
    // Only queued here. Unknown buffs, those without a picture, those already waiting or shown and
    // those on the fallen are dropped; one that doesn't last plays once.
    if (row && !row->image.empty() && !known && !isDie()) newBufs_.push_back({bufId, !row->isChixu});
}

void BattlePlayer::removeBufAction(std::uint8_t bufId) {
    // One still waiting isn't dropped but plays a single time, so that a buff which came and went
    // is seen after all.
    for (Buf& buf : newBufs_)
        if (buf.bufId == bufId) buf.onePlay = true;
    std::erase_if(bufs_, [&](const Buf& buf) {
        if (buf.bufId != bufId) return false;
        if (buf.bufMC) buf.bufMC->removeFromParent();
        return true;
    });
}

bool BattlePlayer::showBuf() {
    // The queue is emptied first, so a buff that arrives during the loop waits for the next call.
    const auto coming = std::exchange(newBufs_, {});
    for (Buf buf : coming) {
        buf.bufMC = showEffect("buff/" + battleSceneData.getBufItemInfo(buf.bufId)->image);
        if (buf.onePlay) continue;
        // Takes away the handler that would remove the effect at the end of its timeline; a
        // lasting one goes through removeBufAction() or removeAllBufAction().
        buf.bufMC->onTimelineEnd(nullptr);
        bufs_.push_back(buf);
    }
    // True also when only buffs that play once have started.
    return !coming.empty();
}

void BattlePlayer::removeAllBufAction() {
    newBufs_.clear();
    // The list is emptied before the effects go, so nothing can reach them through it meanwhile.
    for (const Buf& buf : std::exchange(bufs_, {}))
        if (buf.bufMC) buf.bufMC->removeFromParent();
}
