/*
 * Chooses whom a fighter acts on in his turn. A healer gets friends; for the others a range
 * becomes an order of the six enemy places, cut into groups, and the first group with a living foe
 * supplies the candidates. If the skill allows fewer than were found, chance picks among them. A
 * target given by beAttackerOfFaBao comes first and uses up one of the number.
 */
#include <algorithm>
#include <array>

#include "model/battle/fight.h"

namespace {

// The six places of the other side in the order in which a range looks at them, and how many it looks at together: the
// first group with somebody alive is struck.
struct Reach {
    std::array<std::uint8_t, 6> places;
    std::size_t group;
};

Reach reachOf(int range, std::uint8_t attackPos) {
    const std::uint8_t first = isLeft(attackPos) ? 7 : 1;
    const auto at = [first](int place) { return static_cast<std::uint8_t>(first + place); };
    const std::array<std::uint8_t, 6> frontFirst{at(0), at(1), at(2), at(3), at(4), at(5)};
    const std::array<std::uint8_t, 6> rearFirst{at(3), at(4), at(5), at(0), at(1), at(2)};
    // One's own lane, then the others, in each the one in front before the one behind.
    constexpr std::array<std::array<int, 3>, 3> lanes{{{0, 1, 2}, {1, 0, 2}, {2, 1, 0}}};
    // The attacker's lane, 0 to 2, so attackPos must be at least 1. From place 5 on the left the
    // lane is 1 and the order 8, 11, 7, 10, 9, 12.
    const auto& [a, b, c] = lanes[(attackPos - 1) % 3];
    const std::array<std::uint8_t, 6> laneByLane{at(a), at(a + 3), at(b), at(b + 3), at(c), at(c + 3)};
    switch (range) {
        case SkillAttackRange::FrontGroup:
            return {frontFirst, 3};
        case SkillAttackRange::RearGroup:
            return {rearFirst, 3};
        case SkillAttackRange::Horizontal:
            return {laneByLane, 2};
        case SkillAttackRange::All:
        case SkillAttackRange::Random:
            return {laneByLane, 6};
        default:
            return {laneByLane, 1};
    }
}

// MaxHP counts too, although it picks one foe: a healer with it draws at random, and beside
// beAttackerOfFaBao it becomes All.
bool picksSeveral(int range) { return range > SkillAttackRange::Single && range <= SkillAttackRange::MaxHP; }

}  // namespace

Fight::Fighters Fight::selectBeAttackerForRound(const Turn& turn) {
    const bool left = isLeft(turn.attacker.Pos);
    int range = turn.skill ? turn.skill->range : +SkillAttackRange::Single;
    std::size_t count = turn.skill ? turn.skill->number : 1;

    if (turn.attacker.ZhiYe == ZhiYe::NaiMa) {
        if (picksSeveral(range)) return randomBeAttackerPos(living(left), count);
        BattleMobilerData* friendInNeed = mostWounded(left);
        return friendInNeed ? Fighters{friendInNeed} : Fighters{};
    }

    Fighters targets;
    if (turn.beAttackerOfFaBao) {
        targets.push_back(turn.beAttackerOfFaBao);
        if (!picksSeveral(range)) return targets;
        range = SkillAttackRange::All;
        // The check keeps 0 from wrapping round to a huge count.
        count = count > 0 ? count - 1 : 0;
    }
    if (range == SkillAttackRange::MaxHP) {
        const Fighters foes = living(!left);
        const auto strongest = std::ranges::max_element(foes, {}, &BattleMobilerData::CurHP);
        return strongest == foes.end() ? targets : Fighters{*strongest};
    }

    const Reach reach = reachOf(range, turn.attacker.Pos);
    Fighters found;
    for (std::size_t i = 0; i < reach.places.size(); ++i) {
        // Stops at the start of a group once an earlier one gave somebody. For FrontGroup from the
        // left, with 9 and 10 alive, 9 is struck and 10 is not looked at.
        if (i % reach.group == 0 && !found.empty()) break;
        BattleMobilerData* foe = fighterAt(reach.places[i]);
        if (foe && foe->CurHP > 0 && foe != turn.beAttackerOfFaBao) found.push_back(foe);
    }
    if (count < found.size()) found = randomBeAttackerPos(std::move(found), count);
    targets.insert(targets.end(), found.begin(), found.end());
    return targets;
}

// As many as asked for, in the order drawn; a list that has fewer stays as it is.
Fight::Fighters Fight::randomBeAttackerPos(Fighters from, std::size_t count) {
    // A list of exactly this size is drawn through as well, which shuffles it.
    if (from.size() < count) return from;
    Fighters drawn;
    while (drawn.size() < count) {
        // Counts on draw giving 1 to the size, hence the 1 taken off. Erasing keeps anybody from
        // being drawn twice.
        const auto next = from.begin() + draw(static_cast<std::int64_t>(from.size())) - 1;
        drawn.push_back(*next);
        from.erase(next);
    }
    return drawn;
}

BattleMobilerData* Fight::mostWounded(bool left) const {
    const Fighters friends = living(left);
    // Points lost, not their share: 300 lost of 1000 outweigh 90 of 100. If nobody is hurt, the
    // first friend is found.
    const auto wounds = [](const BattleMobilerData* fighter) { return fighter->HP - fighter->CurHP; };
    const auto found = std::ranges::max_element(friends, {}, wounds);
    return found == friends.end() ? nullptr : *found;
}
