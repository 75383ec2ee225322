/*
 * Plays out a whole fight between two sides of up to three and returns it as one packet, bout by
 * bout. fightGuards puts the team on places 0 to 2 and the guards on 3 to 5, then calls fightBout
 * until a side has nobody living or BattleRoundLimit is reached. A bout first sums up what
 * everybody suffers and only then subtracts it, so a lower place gives no advantage. The Field
 * lives for one call; wounds and victories are carried in it from bout to bout.
 */
#include "server/guildBattle.h"

#include <algorithm>
#include <array>

#include "engine/random.h"
#include "model/battle/fight.h"
#include "model/enumerations.h"
#include "server/playerWord.h"

using packet::XianMengBattle;

namespace {

// What is shown stays as it was at the start; only `life` falls. The default of 0 makes a place
// that nobody takes count as dead.
struct Fighter {
    XianMengBattle::Player shown;
    std::int64_t life = 0;
    int victories = 0;
    bool lives() const { return life > 0; }
};
using Field = std::array<Fighter, 6>;  // three places on each side

// Whoever stands opposite, else the first who still stands there.
Fighter* opponentOf(Field& field, std::size_t place) {
    // Place 1 faces (1 + 3) % 6 = 4, and place 4 faces (4 + 3) % 6 = 1.
    constexpr std::size_t side = 3;
    if (Fighter& opposite = field[(place + side) % field.size()]; opposite.lives()) return &opposite;
    const auto others = field.begin() + (place < side ? side : 0);
    const auto found = std::find_if(others, others + side, [](const Fighter& fighter) { return fighter.lives(); });
    return found == others + side ? nullptr : &*found;
}

bool anybodyLives(const Field& field, std::size_t first) {
    return std::any_of(field.begin() + first, field.begin() + first + 3,
                       [](const Fighter& each) { return each.lives(); });
}

// All strike at once.
XianMengBattle::HuiHe fightBout(Field& field) {
    XianMengBattle::HuiHe huiHe;
    std::array<std::int64_t, 6> hurt{};
    std::array<Fighter*, 6> firstStriker{};
    for (std::size_t place = 0; place < field.size(); ++place) {
        if (!field[place].lives()) continue;
        huiHe.xianMengPlayerAry.push_back(field[place].shown);
        Fighter* const struck = opponentOf(field, place);
        // Strength comes from the HP shown, which never falls, so a wounded fighter strikes as
        // hard as a fresh one.
        const std::int64_t strength = field[place].shown.HP;
        // There is somebody to strike: fightGuards begins a bout only while both sides live, and
        // nobody dies within this loop.
        const auto at = static_cast<std::size_t>(struck - field.data());
        // A strength of 12000 hurts for 2640 to 5040, so against an equal it takes three to five
        // strokes.
        hurt[at] += strength * engine::chance.between(22, 42) / 100;
        // If several strike the same one, the victory goes to the lowest place among them, whoever
        // hurt more.
        if (!firstStriker[at]) firstStriker[at] = &field[place];
    }
    for (std::size_t place = 0; place < field.size(); ++place) {
        if (!hurt[place]) continue;
        Fighter& struck = field[place];
        struck.life -= hurt[place];
        huiHe.hurtInfoAry.push_back({struck.shown.Pos, 1, static_cast<std::uint32_t>(hurt[place])});
        if (!struck.lives()) ++firstStriker[place]->victories;
    }
    // Victories add up over the whole fight, so this is a running total and not that of the bout.
    // Whoever fell just now is left out.
    for (const Fighter& fighter : field)
        if (fighter.lives() && fighter.victories)
            huiHe.winInfoAry.push_back({fighter.shown.Pos, static_cast<std::uint8_t>(fighter.victories)});
    return huiHe;
}

void place(Field& field, std::size_t at, const GuildFighter& fighter, bool isPartner) {
    // Places count from 0 here, but from 1 in the packet. Power serves both as life and as
    // strength.
    field[at] = {{static_cast<std::uint8_t>(at + 1), fighter.name, fighter.power, fighter.imageID, isPartner},
                 fighter.power};
}

}  // namespace

XianMengBattle fightGuards(const std::vector<GuildFighter>& team, const XMFuBenRow& fuBen) {
    Field field;
    for (std::size_t i = 0; i < team.size() && i < 3; ++i) place(field, i, team[i], true);
    constexpr const char* names[] = {"守门小妖", "巡山妖将", "镇洞大王"};
    for (std::size_t i = 0; i < 3 && i < fuBen.shuliang; ++i)
        place(field, 3 + i, {names[i], fuBen.power, fuBen.guards.at(i)}, false);

    XianMengBattle battle;
    // An empty team never gets a bout and loses at once.
    while (anybodyLives(field, 0) && anybodyLives(field, 3) && battle.huiHeInfoAry.size() < BattleRoundLimit)
        battle.huiHeInfoAry.push_back(fightBout(field));
    // Guards who still stand when the rounds run out have won. If the last of both sides fall in
    // the same bout, the team wins.
    battle.battleResult = anybodyLives(field, 3) ? BattleResult::Lose : BattleResult::Win;
    return battle;
}

// `server guildBattle won` sends one to everybody who plays; `lost` another.
static const PlayerWord guildBattleWord("guildBattle", [](Account& account, const auto& words) {
    const std::uint32_t power = !words.empty() && words[0] == "won" ? 30000 : 5000;
    const std::vector<GuildFighter> team{{"青山客", power, 13}, {"采荷", power, 22}};
    const XMFuBenRow gate{.shuliang = 3, .power = 12000, .guards = {58, 41, 14}};
    account.send(fightGuards(team, gate));
});
