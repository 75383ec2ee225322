/*
 * Reads a story fight from its text, line by line. Small readers bite what they know off the front
 * of a shared Line and report nothing themselves; text still left when a line is done makes the
 * whole fight fail. Fighters and rounds go straight into the record, while talks and newcomers
 * wait in a pending action until the line of the action they precede.
 */
#include "model/battle/storyBattle.h"

#include <charconv>

#include "engine/error.h"
#include "engine/files.h"
#include "engine/utils.h"
#include "model/enumerations.h"

namespace {

// A line that is read from its front. What can't be read stays there.
struct Line {
    std::string_view rest;

    bool take(std::string_view sign) {
        if (!rest.starts_with(sign)) return false;
        rest.remove_prefix(sign.size());
        return true;
    }
    template <class Number = std::uint32_t>
    Number number() {
        // Without digits this stays 0 and nothing is removed. A number too big for its type gives
        // 0 as well, but its digits are gone.
        Number value = 0;
        rest.remove_prefix(std::from_chars(rest.data(), rest.data() + rest.size(), value).ptr - rest.data());
        return value;
    }
    std::uint8_t place() {
        const std::string_view before = rest;
        const auto pos = number<std::uint8_t>();
        // What is out of range goes back onto the line but is still returned, so a caller can't
        // take it for a valid place.
        if (pos < 1 || pos > 12) rest = before;
        return pos;
    }
};

// For example 7:m311/500*3@4 is monster 311 at place 7 with 500 HP, xingJi 3 and anger 4.
std::shared_ptr<Mobile> readFighter(Line& line) {
    const auto fighter = std::make_shared<Mobile>();
    fighter->Pos = line.place();
    line.take(":");
    fighter->MobileType = line.take("m") ? MobileType::Monster : MobileType::Player;
    fighter->MobileItemID = line.number<std::uint16_t>();
    line.take("/");
    fighter->HP = line.number();
    fighter->CurHP = fighter->HP;
    fighter->xingJi = line.take("*") ? line.number<std::uint8_t>() : 1;
    fighter->CurAnger = line.take("@") ? line.number<std::uint8_t>() : 2;
    return fighter;
}

BattleTalk readTalk(Line& line) {
    BattleTalk talk;
    talk.image = line.number<std::uint16_t>();
    line.take("/");
    talk.seconds = line.number<std::uint8_t>();
    line.take(" ");
    talk.dialog = std::exchange(line.rest, {});
    return talk;
}

void readAction(Line& line, BattleRound& action) {
    action.attackPos = line.place();
    // 2>7:120c,8:0d s31 gives two hits, a critical 120 at place 7 and a dodge at 8, with skill 31.
    for (bool more = line.take(">"); more; more = line.take(",")) {
        BeAttackInfo& hit = action.beAttackInfoAry.emplace_back();
        hit.Pos = line.place();
        line.take(":");
        hit.hurt = line.number();
        if (line.take("c")) hit.stateValue = HitState::critical;
        if (line.take("d")) hit.stateValue = HitState::dodged;
    }
    if (line.take(" s")) action.skillId = line.number<std::uint16_t>();
}

}  // namespace

std::optional<BattleData> createBattData(std::string_view name) {
    const std::string path = "story/" + std::string(name) + ".txt";
    const auto text = engine::files.read(path);
    if (!text) return std::nullopt;

    BattleData battle{BattleResult::Win, 10'000, 10'000, {}, {}};
    BattleRound next;  // gathers what comes before its action
    for (const std::string& written : engine::split(*text, '\n')) {
        Line line{written};
        if (line.rest.empty() || line.take("#")) continue;
        if (line.take("fighters")) {
            while (line.take(" ")) {
                const auto fighter = readFighter(line);
                // The remainder keeps the index inside the 13 entries even for a bad place: 200
                // lands at 5.
                battle.mobilesInfoAry[fighter->Pos % battle.mobilesInfoAry.size()] = fighter;
            }
        } else if (line.take("round")) {
            battle.battleRoundAry.emplace_back();
        } else if (line.take("say ")) {
            next.talks.push_back(readTalk(line));
        } else if (line.take("+")) {
            next.juQingPartnerAry.push_back(readFighter(line));
        } else if (!battle.battleRoundAry.empty()) {
            readAction(line, next);
            // Leaves next empty, lest its talks be said again before the following action. What is
            // gathered after the last action is dropped.
            battle.battleRoundAry.back().push_back(std::exchange(next, {}));
        }
        if (!line.rest.empty()) {
            engine::complain(path + ": can't read \"" + std::string(line.rest) + "\" of \"" + written + '"');
            return std::nullopt;
        }
    }
    return battle;
}
