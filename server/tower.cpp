// The tower: ninety layers, each held by its guardian and the three below him.
#include "model/packets/tower.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "model/towerRules.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/guild.h"
#include "server/others.h"
#include "server/player.h"
#include "server/playerWord.h"
#include "server/times.h"

using namespace packet;
using namespace TimesCDType;

namespace {

const engine::GameTable<&DTTAvatarRow::id> guardians{"xml/dttavatar.xml"};
const engine::GameTable<&DTTAwardRow::layer> awards{"xml/dttaward.xml"};

struct Tower {
    // The layer he is to fight next, and the furthest he has stood on. Who has beaten layers 1 to
    // 4 stands on 5.
    std::uint16_t layer = 1, highest = 1;
    // A climb by itself pays when it ends, whoever is there. Until then `layer` is where it began.
    std::uint16_t target = 1;
    std::uint32_t climbEnds = 0;  // 0 while there is none
};

Tower& towerOf(Account& account) {
    Tower& tower = account.of<Tower>();
    // Whatever a saved game says, there are no other layers.
    for (std::uint16_t* const layer : {&tower.layer, &tower.highest, &tower.target})
        *layer = std::clamp<std::uint16_t>(*layer, 1, topLayer);
    // No climb takes longer than its layers, even if the clock was ahead when it began.
    const std::int64_t latest = engine::clock::now() + (tower.target - tower.layer) * secondsPerLayer;
    // The layers had to be brought into range first, as the longest time comes from them: from 5
    // to 8 it is three times secondsPerLayer.
    if (tower.climbEnds > latest) tower.climbEnds = static_cast<std::uint32_t>(latest);
    return tower;
}

int layerOf(const Tower& tower) {
    // During a climb the layer is worked out from the time left, since `layer` doesn't move until
    // arrive pays.
    return tower.climbEnds ? tower.target - layersLeft(tower.climbEnds - engine::clock::now()) : tower.layer;
}

void tell(Account& account) {
    const Tower& tower = towerOf(account);
    account.send(DTTInfo{tower.highest, static_cast<std::uint16_t>(layerOf(tower))});
    account.send(DTTWipeOutInfo{tower.climbEnds});
}

// ---- Fights

std::vector<Reward> gainsOf(int layer) {
    // The row is used unchecked, so the table needs one for each layer that can be won.
    const DTTAvatarRow& guardian = *guardians.find(static_cast<std::uint32_t>(layer));
    std::vector<Reward> gains{points(PlayerPoint::PT_GameToken, coinsOf(guardian)),
                              points(PlayerPoint::PT_YuPai, yuPaiOf(guardian))};
    if (const DTTAwardRow* const row = awards.find(static_cast<std::uint32_t>(awardedLayer(layer))))
        for (const Reward& award : awardsOf(*row)) addTo(gains, award);
    return gains;
}

std::string guardsOf(int layer) {
    constexpr int firstGuardian = 3000, guards = 4;
    constexpr int places[guards] = {1, 0, 2, 4};
    std::string wave;
    // Layer 5 gives 3005, 3004, 3003 and 3002 at places 1, 0, 2 and 4. Layer 2 has just two
    // guards, 3002 and 3001, as the numbers begin with 3001.
    for (int guard = 0; guard < guards && guard < layer; ++guard)
        wave += fmt::format("<{},{}>", places[guard], firstGuardian + layer - guard);
    return wave;
}

// Only a defeat uses up a try.
void fight(Account& account, const ChallengeDTT& request) {
    Tower& tower = towerOf(account);
    // The layer asked for has to be his own, so a request sent twice doesn't fight the next layer
    // after a victory. Who is refused gets the present state.
    if (tower.climbEnds || request.layer != tower.layer || tower.layer >= topLayer ||
        timesLeft(account, TCDT_ChallengeCountDTT) == 0)
        return tell(account);
    const Duel duel = fightMonsters(account, guardsOf(tower.layer));
    if (duel.won()) {
        giveWon(account, gainsOf(tower.layer));
        // The gains had to be given first, since this moves him up. He was below topLayer, so he
        // gets no further than topLayer.
        tower.highest = std::max(tower.highest, ++tower.layer);
    } else {
        useTimes(account, TCDT_ChallengeCountDTT);
    }
    tell(account);
    showDuel(account, duel);
}
const Serves<fight> servesFights;

void reset(Account& account, const ResetDTT&) {
    Tower& tower = towerOf(account);
    // The climb is checked first, or a reset would be used up in vain. `highest` stays, so he can
    // climb by himself again through what he has won.
    if (!tower.climbEnds && useTimes(account, TCDT_ResetCountDTT)) {
        tower.layer = 1;
        renewTimes(account, TCDT_ChallengeCountDTT);
    }
    tell(account);
}
const Serves<reset> servesResets;

// ---- Climbing by itself, through layers that were won before

void arrive(Account& account) {
    Tower& tower = towerOf(account);
    std::vector<Reward> gains;
    // The target itself isn't paid, as he only arrives there: from 5 to 8 pays for 5, 6 and 7.
    for (; tower.layer < tower.target; ++tower.layer)
        for (const Reward& gain : gainsOf(tower.layer)) addTo(gains, gain);
    tower.climbEnds = 0;
    grant(account, gains, "登天塔扫荡");
}

void payWhatIsOver(Account& account) {
    const std::uint32_t ends = towerOf(account).climbEnds;
    if (ends && ends <= engine::clock::now()) arrive(account);
    tell(account);
}

// Nobody is told of gains while he is away, so they wait for him.
void payAfter(Account& account, std::int64_t seconds) {
    // The timer keeps the ID and looks the player up when it runs, as he may have left by then. If
    // he has, it ends, and his next login starts another.
    GameServer::running().later(static_cast<double>(seconds), [playerID = account.playerID] {
        Account* const climber = GameServer::running().findPlayer(playerID);
        if (!climber || !climber->session) return;
        payWhatIsOver(*climber);
        // An older timer can meet a newer climb, and then waits for the rest of that one. Two
        // timers don't pay twice, because arrive sets climbEnds to 0.
        if (const std::uint32_t ends = towerOf(*climber).climbEnds) payAfter(*climber, ends - engine::clock::now());
    });
}
const AtLogin goesOn{[](Account& account) {
    tell(account);
    constexpr std::int64_t untilInHub = 10;  // the first place where he sees them
    const std::uint32_t ends = towerOf(account).climbEnds;
    const std::int64_t left = ends - engine::clock::now();
    if (ends) payAfter(account, left > 0 ? left : untilInHub);
}};

void climb(Account& account, const WipeOutDTT& request) {
    Tower& tower = towerOf(account);
    // With layer 1 and highest 30, targets from 2 to 29 are allowed.
    if (tower.climbEnds || request.trageLayer <= tower.layer || request.trageLayer >= tower.highest)
        return tell(account);
    tower.target = request.trageLayer;
    tower.climbEnds = static_cast<std::uint32_t>(engine::clock::now() + (tower.target - tower.layer) * secondsPerLayer);
    tell(account);
    payAfter(account, tower.climbEnds - engine::clock::now());
}
const Serves<climb> servesClimbs;

// An ingot for each layer that is still to go.
void finish(Account& account, const QuickWipeOutDTT&) {
    Tower& tower = towerOf(account);
    // Without a climb he goes at once to the layer below his highest: from 1 with highest 30 to
    // 29, for 28 ingots. In a climb to 20 that has come to 15 he pays 5, and arrive still gives
    // him the gains from its start.
    const int target = tower.climbEnds ? tower.target : tower.highest - 1, layers = target - layerOf(tower);
    if (layers > 0 && take(account, PlayerPoint::PT_YuanBao, static_cast<std::uint32_t>(layers))) {
        tower.target = static_cast<std::uint16_t>(target);
        arrive(account);
    }
    tell(account);
}
const Serves<finish> servesFinishes;

void answerInfo(Account& account, const RequestDTTInfo&) { payWhatIsOver(account); }
const Serves<answerInfo> servesInfo;

// ---- The ranking

// How far an ordinary player of that level gets, a little more or less.
int layerOf(const Other& other) {
    struct Mark {
        int level, layer;
    };
    constexpr Mark marks[] = {{27, 28}, {35, 39}, {45, 59}, {55, 70}, {70, 82}};
    // Begins at the second mark, so that there is one before it. The loop ends within the table
    // for levels up to 70.
    const Mark* to = std::begin(marks) + 1;
    while (to->level < other.playerLv) ++to;
    const Mark& from = to[-1];
    // A straight line between two marks: level 40 lies between 35 and 45, so 39 + 5 * 20 / 10 =
    // 49.
    const int layer = from.layer + (other.playerLv - from.level) * (to->layer - from.layer) / (to->level - from.level);
    // Adds -2 to 2 by the number: 5 gives -2, 9 gives 2.
    return layer + other.number % 5 - 2;
}

void tellRanking(Account& account, const RequestDTTRanking&) {
    struct Climber {
        std::uint64_t playerID;
        int layer;
    };
    std::vector<Climber> climbers;
    const std::uint16_t serverID = gameServerOf(account);
    for (Account* const player : allPlayersOn(serverID))
        climbers.push_back({player->playerID, towerOf(*player).highest});
    // The tower opens at level 27.
    for (int number = 1; otherOn(serverID, number).playerLv >= 27; ++number)
        climbers.push_back({otherOn(serverID, number).playerID, layerOf(otherOn(serverID, number))});
    // Stable, so on the same layer the accounts, which were added first, stand before the others.
    std::ranges::stable_sort(climbers, std::greater{}, &Climber::layer);

    const auto own = std::ranges::find(climbers, account.playerID, &Climber::playerID);
    // Counted before the list is cut, so that someone in place 73 still learns his place.
    DTTRanking ranking{static_cast<std::uint16_t>(own - climbers.begin() + 1), {}};
    constexpr std::size_t told = 50;
    if (climbers.size() > told) climbers.resize(told);
    for (const auto& [playerID, layer] : climbers) {
        const auto player = findAnybody(playerID);
        ranking.players.push_back(
            {playerID, static_cast<std::uint16_t>(layer), player->playerName, guildNameOf(playerID), player->playerLv});
    }
    account.send(ranking);
}
const Serves<tellRanking> servesRanking;

// `server tower 12 30`: whoever plays stands on layer 12, and has been on layer 30.
const PlayerWord towerWord("tower", [](Account& account, const auto& words) {
    const auto layer = [&](std::size_t word) { return static_cast<std::uint16_t>(std::stoi(words.at(word))); };
    // Both words are read before anything is assigned, so a missing one throws and leaves the
    // tower as it was. The other fields go back to their defaults, which drops a running climb
    // without paying it. tell then brings the layers into range.
    account.of<Tower>() = {layer(0), layer(1)};
    tell(account);
});

}  // namespace
