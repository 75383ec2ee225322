/*
 * Plays one BattleRound on the map as a chain of steps, each begun when the one before is through.
 * After newcomers, buffs and wounds, act chooses between attack, castSkill, assist and rest; blows
 * lead on through counter and goBack to rest and end. Steps ties animations that run side by side
 * to the one step that follows them. The callbacks share ownership of the Show, so its fields stay
 * valid between the steps.
 */
#include "client/battle/battleAction.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/battle/battleMap.h"
#include "client/battle/battlePlayer.h"
#include "client/battle/battleSceneData.h"
#include "client/battle/cutIn.h"
#include "client/battle/steps.h"
#include "client/common/sceneManage.h"
#include "engine/actions.h"
#include "engine/layout.h"
#include "engine/random.h"
#include "model/enumerations.h"

namespace {

// When a blow lands, and when the power of a skill leaves its caster (battleplayernew.xml).
constexpr float blow = 0.2f, release = 0.3f;

void after(Node& node, float seconds, std::function<void()> what) {
    node.runAction(sequence(delay(seconds), call(std::move(what))));
}

// Blows sound a little different each time. One that everybody dodges only cuts the air.
void soundBlow(bool lands) {
    constexpr const char* blows[] = {"atk", "atk2", "atk3"};
    sceneManage.playSkillEffect(lands ? chance.pick(blows) : "dodge");
}

// An effect over the whole field reaches the middle one in front first.
float fieldOrder(int pos) {
    // Indexed by the place within a side; places from 7 on repeat the pattern. Place 2 gives 0 and
    // is reached first, place 1 gives 1, place 5 gives 5 and is last; place 8 gives 0 again.
    constexpr float order[] = {1, 0, 2, 3, 5, 4};
    return order[(pos - 1) % 6];
}

// One action on its way over the screen. What still moves holds it.
class Show : public std::enable_shared_from_this<Show> {
public:
    Show(BattleMap& map, const BattleRound& action, std::function<void()> ended)
        : map_(map), action_(action), ended_(std::move(ended)) {}

    void start();

private:
    using Step = void (Show::*)();
    // What struck one fighter, in the order of the record.
    struct Struck {
        BattlePlayer* player;
        std::vector<BeAttackInfo> hits;
    };

    // The callback takes a shared pointer of its own, so the Show must already be owned by one:
    // shared_from_this throws bad_weak_ptr otherwise.
    std::function<void()> then(Step step) {
        return [self = shared_from_this(), step] { (self.get()->*step)(); };
    }

    void buffsAndWounds();
    bool showWounds(bool afterBlow);
    void act();
    void attack();
    void castSkill();
    void letGo();
    void strikeAll(const Steps& all);
    void assist();
    void strike(const Struck& struck, std::size_t hit, std::function<void()> ended);
    void land(BattlePlayer& player, const BeAttackInfo& hit, const std::function<void()>& ended);
    void standBeside(BattlePlayer& player, const BattlePlayer& foe);
    void clearFaces();
    void counter();
    void goBack();
    void rest();
    void end();

    BattleMap& map_;
    // A copy, since the steps run on after showBattleAction has returned. The map is only referred
    // to and has to be there as long as they run.
    const BattleRound action_;
    std::function<void()> ended_;
    BattlePlayer* actor_ = nullptr;  // nothing if he isn't there, or lies down
    // Filled in act and left unchanged afterwards: the callbacks keep references to its elements,
    // and a later push_back could invalidate them.
    std::vector<Struck> struck_;
    const SkillRow* skill_ = nullptr;
    // Strikes of a normal attack begun so far; skills don't use it.
    std::size_t strikes_ = 0;
    std::uint32_t struckBack_ = 0;  // what the actor has taken already from those who blocked
    bool heals_ = false;
};

void Show::start() {
    Steps entries(then(&Show::buffsAndWounds));
    for (const auto& newcomer : action_.juQingPartnerAry) map_.addPlayer(newcomer)->prepareAction(2, entries.begin());
    // Closed after the loop, so that the next step waits for all entries, and still comes when
    // there was no newcomer.
    entries.close();
}

void Show::buffsAndWounds() {
    for (const BufInfo& buf : action_.addBufInfoAry)
        if (auto* const player = map_.player(buf.Pos)) player->addBufAction(buf.bufId);
    for (const BufInfo& buf : action_.removeBufInfoAry)
        if (auto* const player = map_.player(buf.Pos)) player->removeBufAction(buf.bufId);
    // So that these numbers don't mix with those of the action.
    after(map_, showWounds(false) ? 0.4f : 0, then(&Show::act));
}

// What buffs take and give. The actor's own wounds come before his blow; heals follow it, and so does what the last
// deed of a fallen foe costs, or he would strike when he lies down already.
bool Show::showWounds(bool afterBlow) {
    const bool strikes = !action_.beAttackInfoAry.empty();
    bool any = false;
    for (const DotInfo& dot : action_.dotInfoAry) {
        BattlePlayer* const player = map_.player(dot.Pos);
        if (!player) continue;
        const bool lastDeed = dot.Pos != action_.attackPos || player->getMobile()->CurHP <= 0;
        // Sorts a wound into one of the two calls. In an action with hits, the actor's own wound
        // comes in the first, unless it leaves him at 0; that one and those of other fighters come
        // in the second. Without hits, the first call shows them all.
        if ((strikes && lastDeed) != afterBlow) continue;
        player->dotAction(dot.hurt);
        any = true;
    }
    for (const HealInfo& hot : action_.hotInfoAry) {
        BattlePlayer* const player = map_.player(hot.Pos);
        if (!player || strikes != afterBlow) continue;
        player->hotAction(hot.addHp);
        any = true;
    }
    return any;
}

void Show::act() {
    actor_ = map_.player(action_.attackPos);
    // Worked out before a fallen actor is dropped on the next line, because land still has to know
    // whether the hits heal.
    heals_ = actor_ && actor_->getMobile()->ZhiYe == ZhiYe::NaiMa;
    if (actor_ && actor_->isDie()) actor_ = nullptr;
    for (const BeAttackInfo& hit : action_.beAttackInfoAry) {
        BattlePlayer* const player = map_.player(hit.Pos);
        if (!player) continue;
        // Groups the hits by fighter and keeps their order: hits on places 7, 8, 7 become two for
        // 7 and one for 8.
        const auto known = std::ranges::find(struck_, player, &Struck::player);
        if (known == struck_.end())
            struck_.push_back({player, {hit}});
        else
            known->hits.push_back(hit);
    }
    // A skillId of 0 leaves this null, which makes an action with hits a normal attack.
    skill_ = action_.skillId ? battleSceneData.getSkillItemInfo(action_.skillId) : nullptr;
    if (struck_.empty()) return action_.assistInfoAry.empty() ? rest() : assist();
    skill_ ? castSkill() : attack();
}

// --- a normal attack: as many strikes as somebody takes hits
void Show::attack() {
    // Counted up at once, so strikes_ includes this strike. With fighters who take 2 and 1 hits,
    // the first call has strikes_ at 1 and leads to attack again; the second has it at 2 and leads
    // to counter.
    const std::size_t strike = strikes_++;
    const bool last = std::ranges::all_of(struck_, [&](const Struck& one) { return one.hits.size() <= strikes_; });
    Steps both(then(last ? &Show::counter : &Show::attack));
    float lands = 0;
    if (actor_ && heals_) {
        lands = release;
        sceneManage.playSkillEffect("tianmosan");
        actor_->play("zhiliao", both.begin());
    } else if (actor_) {
        lands = blow;
        standBeside(*actor_, *struck_.front().player);
        clearFaces();
        // A fighter whose hits have run out counts like one who dodges; otherwise a strike that
        // the remaining ones dodge would sound as if it landed.
        soundBlow(!std::ranges::all_of(struck_, [&](const Struck& one) {
            return strike >= one.hits.size() || (one.hits[strike].stateValue & HitState::dodged);
        }));
        actor_->play("playerAttack", both.begin());
    }
    for (const Struck& one : struck_) {
        if (strike >= one.hits.size()) continue;
        // both.begin() is called now and not after the delay, so the step stays open until the
        // blow has landed.
        after(*one.player, lands, [self = shared_from_this(), &one, strike, ended = both.begin()] {
            self->land(*one.player, one.hits[strike], ended);
        });
    }
    both.close();
}

// --- a skill
void Show::castSkill() {
    // Without an actor, or with a lesser skill, the field just darkens and the skill leaves at
    // once. A great one waits for its cut-in.
    if (!actor_ || !isGreatSkill(*actor_->getMobile(), *skill_)) {
        map_.goDark(0.3f, 180);
        return letGo();
    }
    showCutIn(map_, *actor_, *skill_, [self = shared_from_this()] {
        self->map_.eachPlayer([&](BattlePlayer& player) {
            // Whoever gets a buff from this action stays in sight too, even if he neither acts nor
            // is struck.
            const bool takesPart =
                &player == self->actor_ || std::ranges::count(self->struck_, &player, &Struck::player) ||
                std::ranges::count(self->action_.addBufInfoAry, player.getMobile()->Pos, &BufInfo::Pos);
            if (!takesPart) player.setVisible(false);
        });
        self->letGo();
    });
}

void Show::letGo() {
    // Otherwise a struck fighter's buffs appear in strike, after his last hit; here they come
    // before the skill leaves.
    if (skill_->buffJieDian == 1) map_.eachPlayer([](BattlePlayer& player) { player.showBuf(); });
    sceneManage.playSkillEffect(skill_->music);
    Steps all(then(&Show::counter));
    if (actor_) {
        actor_->setDepth(3);
        actor_->play("playerSkill", all.begin());
    }
    // released holds the step open over the delay. Without an actor nothing else would, and
    // counter could come before strikeAll has begun.
    after(map_, actor_ ? release : 0, [self = shared_from_this(), all, released = all.begin()] {
        self->strikeAll(all);
        released();
    });
    all.close();
}

void Show::strikeAll(const Steps& all) {
    if (skill_->isShake && action_.attackPos <= 6) map_.goShake(0.04f, 1000, 4);
    const std::string effect = "skill/" + skill_->image;
    const auto hit = [&](const Struck& one, float seconds) {
        after(*one.player, seconds,
              [self = shared_from_this(), &one, ended = all.begin()] { self->strike(one, 0, ended); });
    };
    // One effect covers the field, and its blows land in the order of fieldOrder. With hit at 0.5
    // and step at 0.1, place 2 is struck after 0.5 seconds and place 5 after 0.5 + 0.1 * 5 = 1.0.
    if (skill_->kongzhi == 1) {
        const Layout* const over = map_.showSkill(effect, struck_.front().player->isRight(), all.begin());
        for (const Struck& one : struck_)
            hit(one,
                over->timelineLength("hit") + over->timelineLength("step") * fieldOrder(one.player->getMobile()->Pos));
    } else {
        // Outlives the single pass, because with kongzhi 2 only the first fighter gets the effect
        // and the others are struck at the time read from it.
        float seconds = 0;
        for (const Struck& one : struck_) {
            if (skill_->kongzhi != 2 || &one == &struck_.front())
                seconds = one.player->showEffect(effect, all.begin())->timelineLength("hit");
            hit(one, seconds);
        }
    }
}

// Calls itself again when a hit has been shown, so the hits on one fighter follow each other while
// other fighters are struck alongside. With two hits it runs for 0 and 1, and the call with 2
// shows his buffs and reports the end.
void Show::strike(const Struck& struck, std::size_t hit, std::function<void()> ended) {
    if (hit == struck.hits.size()) {
        struck.player->showBuf();
        return ended();
    }
    land(*struck.player, struck.hits[hit],
         [self = shared_from_this(), &struck, hit, ended] { self->strike(struck, hit + 1, ended); });
}

void Show::land(BattlePlayer& player, const BeAttackInfo& hit, const std::function<void()>& ended) {
    if (heals_) return player.addHpAction(hit.hurt, hit.stateValue, ended);
    // Read before injuredAction, to tell the blow that fells him from one that meets him when he
    // lies down already.
    const bool lived = !player.isDie();
    player.injuredAction(hit.hurt, hit.stateValue, ended);
    // Whom a blow fells that he has blocked strikes back at that moment, not from the ground.
    if (!hit.blockValue || !lived || !player.isDie() || !actor_) return;
    struckBack_ += hit.blockValue;
    actor_->dotAction(hit.blockValue);
}

// A skill that only supports.
void Show::assist() {
    Steps all(then(&Show::rest));
    if (actor_) actor_->play("zhiliao", all.begin());
    if (skill_) sceneManage.playSkillEffect(skill_->music);
    for (const HealInfo& help : action_.assistInfoAry) {
        BattlePlayer* const player = map_.player(help.Pos);
        if (!player || player->isDie()) continue;
        // Without a skill there is no effect to wait for, and the help arrives at once.
        const float lands =
            skill_ ? player->showEffect("skill/" + skill_->image, all.begin())->timelineLength("hit") : 0;
        after(*player, lands,
              [player, addHp = help.addHp, ended = all.begin()] { player->addHpAction(addHp, 0, ended); });
    }
    all.close();
}

// --- what follows
void Show::counter() {
    std::uint32_t sum = 0;
    BattlePlayer* blocker = nullptr;
    for (const Struck& one : struck_)
        for (const BeAttackInfo& hit : one.hits) {
            sum += hit.blockValue;
            // The last one in the list who blocked and still stands strikes back for all. If none
            // stands, the actor takes the sum without a blow being shown.
            if (hit.blockValue && !one.player->isDie()) blocker = one.player;
        }
    // Leaves out what land has taken from the actor already: blocks of 30 and 20, with the 30
    // struck back on the spot, leave 20.
    sum -= struckBack_;
    if (!sum || !actor_) return goBack();
    Steps both(then(&Show::goBack));
    if (blocker) {
        // castSkill leaves the caster on his own place, so the blocker has to come to him.
        if (skill_) standBeside(*blocker, *actor_);
        soundBlow(true);
        blocker->showEffect("buff/buff_gongji")->setScale(blocker->isRight() ? -1 : 1, 1);
        blocker->play("playerAttack", both.begin());
    }
    after(*actor_, blocker ? blow : 0,
          [self = shared_from_this(), sum, ended = both.begin()] { self->actor_->injuredAction(sum, 0, ended); });
    both.close();
}

void Show::standBeside(BattlePlayer& player, const BattlePlayer& foe) {
    // As far as a weapon reaches; from the middle of a large one it is further to his edge.
    const float distance =
        210 + (foe.getWidth() - foe.size().width) / 2 + (player.getWidth() - player.size().width) / 2;
    // Positions are left edges, distances run between middles. With the foe's middle at 400 and a
    // distance of 210, a right-hand fighter 100 wide has his middle at 610 and his position at
    // 560; a left-hand one has them at 190 and 140.
    const float back = player.isRight() ? 1 : -1, middle = foe.middle().x + distance * back;
    player.setPosition(middle - player.getWidth() / 2, foe.position().y);
    player.setDepth(foe.depth());
    // Whom he would hide there steps back.
    constexpr float seconds = 0.1f, closest = 0.54f;  // of their width
    map_.eachPlayer([&](BattlePlayer& other) {
        // The least distance between two middles. Two fighters 200 wide need 0.54 * 400 / 2 = 108,
        // so one who is 40 behind moves 68 further back.
        const float room = closest * (player.getWidth() + other.getWidth()) / 2;
        const float behind = (other.middle().x - middle) * back;
        if (&other == &player || other.isRight() != player.isRight() || other.depth() != player.depth() ||
            std::abs(behind) >= room)
            return;
        other.runAction(moveBy(seconds, {(room - behind) * back, 0}));
    });
}

// The bars of those in front don't lie across the two who fight.
void Show::clearFaces() {
    // May be called only while there is an actor, because hides dereferences actor_. The bars
    // faded here come back in end.
    map_.eachPlayer([&](BattlePlayer& player) {
        const auto hides = [&](const BattlePlayer* one) { return player.barCovers(*one); };
        const bool fights = &player == actor_ || std::ranges::count(struck_, &player, &Struck::player);
        if (!fights && (hides(actor_) || std::ranges::any_of(struck_, hides, &Struck::player))) player.fadeBar(0);
    });
}

void Show::goBack() {
    Steps all(then(&Show::rest));
    map_.eachPlayer([&](BattlePlayer& player) {
        const Point home = map_.home(player);
        // The fallen stay where they lie, and who is at home already adds nothing to wait for.
        if (player.isDie() || player.position() == home) return;
        player.runAction(sequence(jumpTo(0.2f, home, 36, 1), call(all.begin())));
    });
    all.close();
}

void Show::rest() {
    const bool read = showWounds(true);
    bool comes = false;
    // With |= showBuf runs for every fighter; a short-circuiting || would stop at the first who
    // has something to show.
    map_.eachPlayer([&](BattlePlayer& player) { comes |= player.showBuf(); });
    // New buffs get the longest pause, numbers alone a little less.
    after(map_, comes ? 0.8f : read ? 0.7f : 0.3f, then(&Show::end));
}

void Show::end() {
    map_.goDark(0.2f, 0);
    hideCutIn(map_);
    map_.tidy();
    map_.eachPlayer([](BattlePlayer& player) {
        player.fadeBar(255);
        player.agree();
    });
    for (const AngerChange& anger : action_.angerChangeAry)
        if (auto* const player = map_.player(anger.Pos); player && !player->isDie())
            player->addAngerAction(anger.CurAnger);
    Steps entries(ended_);
    // Kept apart from the loop below, which can tell who holds a place only when all have been
    // added.
    for (const auto& newcomer : action_.helpPartnerAry) map_.addPlayer(newcomer);
    // Of two who come to one place only the later one is there.
    for (const auto& newcomer : action_.helpPartnerAry)
        if (BattlePlayer* const player = map_.player(newcomer->Pos); player->getMobile() == newcomer)
            player->prepareAction(2, entries.begin());
    entries.close();
}

}  // namespace

void showBattleAction(BattleMap& map, const BattleRound& action, std::function<void()> ended) {
    std::make_shared<Show>(map, action, std::move(ended))->start();
}
