/*
 * Makes up the players whom the server itself plays, and finds them and real players alike.
 * Everything about a made-up player follows from his game server and his number: his id, name,
 * level and team are computed when he is first asked for and then kept. A low number means a high
 * level. His partners' values are scaled to a fixed strength for his level, and both his power and
 * his fighters come from these scaled values. Real players are turned into the same Other, with
 * number left out, so that callers can treat both alike.
 */
#include "server/others.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <numeric>

#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/battle/fighters.h"
#include "model/formationRules.h"
#include "model/lineUpText.h"
#include "model/partnerValues.h"
#include "model/roleNames.h"
#include "model/roleRules.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/lineup.h"
#include "server/partner.h"
#include "server/player.h"

namespace {

const engine::GameList<PartnerTemplateRow> partnerTemplates{"xml/partnertemplate.xml"};
const engine::GameList<TianFuRow> talents{"xml/tianfu.xml"};

// Real players have lower ids, from 1 << 32 on.
constexpr std::uint64_t firstOther = std::uint64_t{2} << 32, idsOfServer = 10000;

double between(double from, double to, double share) { return from + (to - from) * share; }

// Between two holders the level falls with the logarithm of the number. For 3, the neighbours are
// {1, 60} and {10, 46}: share is log 3 / log 10 = 0.477, and 60 - 14 * 0.477 = 53.3 gives level
// 53. The number must be at least 1, or there would be no holder before it; from otherCount on it
// is the last level.
int levelOf(int number) {
    struct Holder {
        int number, level;
    };
    // Must stay sorted by number for upper_bound, and start at 1.
    constexpr Holder holders[] = {{1, 60}, {10, 46}, {100, 31}, {500, 21}, {1000, 17}, {otherCount, 12}};
    const auto* const below = std::ranges::upper_bound(holders, number, {}, &Holder::number);
    if (below == std::end(holders)) return holders[std::size(holders) - 1].level;
    const Holder &better = below[-1], &worse = *below;
    const double share = std::log(double(number) / better.number) / std::log(double(worse.number) / better.number);
    return static_cast<int>(std::lround(between(better.level, worse.level, share)));
}

// What the whole line-up has. An ordinary player beats those of his own level, and half of those two to eight levels
// above him; from level 60 on he beats everybody.
struct Strength {
    double level, HP, Attack, Defense;
};
// Values between two rows are interpolated. Level 12 lies 0.4 of the way from 10 to 15, so HP is
// 6500 + 0.4 * 3700 = 7980, Attack 1870 and Defense 704. From level 60 on the last row holds. The
// level must be at least 1.
Strength strengthAt(int level) {
    constexpr Strength ordinary[] = {{1, 1500, 330, 150},      {10, 6500, 1530, 560},    {15, 10200, 2380, 920},
                                     {20, 14900, 3300, 1360},  {25, 21000, 4600, 1950},  {30, 29600, 6300, 2770},
                                     {35, 34100, 7400, 3500},  {40, 39000, 8200, 4000},  {45, 58900, 12100, 5000},
                                     {50, 77000, 15900, 6600}, {55, 89000, 17900, 7750}, {60, 97800, 21100, 8800}};
    const auto* const above = std::ranges::upper_bound(ordinary, double(level), {}, &Strength::level);
    if (above == std::end(ordinary)) return ordinary[std::size(ordinary) - 1];
    const Strength &from = above[-1], &to = *above;
    const double share = (level - from.level) / (to.level - from.level);
    return {double(level), between(from.HP, to.HP, share), between(from.Attack, to.Attack, share),
            between(from.Defense, to.Defense, share)};
}

// Heroes whose advances fit the level: a golden one first, silver ones, then copper. One of them heals.
std::vector<const PartnerTemplateRow*> teamOf(int level, engine::Random& random) {
    constexpr std::uint8_t qualities[FormationSlotCount] = {PartnerQuality::gold,   PartnerQuality::silver,
                                                            PartnerQuality::silver, PartnerQuality::silver,
                                                            PartnerQuality::copper, PartnerQuality::copper};
    // Counted from 0: the second place, a silver one, takes the healer, and the others take none.
    constexpr int healer = 1;
    // Compared with jinjie below: 0 up to level 19, 1 up to 30, 2 up to 41, then 3.
    const int step = level < 20 ? 0 : level < 31 ? 1 : level < 42 ? 2 : 3;
    std::vector<const PartnerTemplateRow*> team;
    for (int place = 0; place < openSlots(formationLevels, level); ++place) {
        std::vector<const PartnerTemplateRow*> fitting;
        // Nobody of a kind that is already in the team fits. The table must have a fitting row for
        // each open place, as there has to be one to pick.
        for (const PartnerTemplateRow& row : *partnerTemplates)
            if (row.quality == qualities[place] && row.jinjie == step &&
                (row.zhiYe == ZhiYe::NaiMa) == (place == healer) &&
                std::ranges::none_of(team, [&](const auto* member) { return member->fuid == row.fuid; }))
                fitting.push_back(&row);
        team.push_back(random.pick(fitting));
    }
    return team;
}

struct Member {
    const PartnerTemplateRow* info;
    PartnerValues values;
};
// First adds up what the partners have by themselves, then scales each by the same factor, so that
// their shares in the team stay the same. With 300 and 100 HP at level 10, where the whole is
// 6500, they get 4875 and 1625. Fractions are cut off, so the sum may fall a little short.
std::vector<Member> membersOf(const Other& other) {
    std::vector<Member> members;
    Strength sum{};
    for (const std::uint16_t templateID : other.partnerIDs) {
        const PartnerTemplateRow* const info = findPartnerTemplate(templateID);
        members.push_back({info, partnerValues(*info, other.playerLv, *talents)});
        sum.HP += members.back().values.HP;
        sum.Attack += members.back().values.Attack;
        sum.Defense += members.back().values.Defense;
    }
    // Whoever they are, together they are as strong as others of that level.
    const Strength whole = strengthAt(other.playerLv);
    // This needs the finished sums, hence a second loop.
    for (Member& member : members) {
        member.values.HP = static_cast<std::uint32_t>(member.values.HP * whole.HP / sum.HP);
        member.values.Attack = static_cast<std::uint32_t>(member.values.Attack * whole.Attack / sum.Attack);
        member.values.Defense = static_cast<std::uint32_t>(member.values.Defense * whole.Defense / sum.Defense);
    }
    return members;
}

// Any two numbers have different names.
std::string nameOf(std::uint16_t serverID, int number) {
    // As stride shares no factor with names, the multiplication only shuffles the numbers: two of
    // them meet only if they differ by a multiple of names. Neighbours on the ladder thus get
    // names that lie far apart.
    constexpr std::size_t names = std::size(familyNames) * std::size(givenNames), stride = 7919;
    static_assert(std::gcd(names, stride) == 1);
    const std::size_t name =
        (static_cast<std::size_t>(serverID) * otherCount + static_cast<std::size_t>(number)) * stride % names;
    // Remainder and quotient together give each name its own pair. With 10 family names, say, 37
    // would be family name 7 and given name 3.
    return std::string(familyNames[name % std::size(familyNames)]) + givenNames[name / std::size(familyNames)];
}

Other makeOther(std::uint16_t serverID, int number) {
    // Seeded with server and number, so that the same player gets the same team whenever he is
    // made.
    engine::Random random(serverID * idsOfServer + static_cast<std::uint64_t>(number));
    Other other{.number = number,
                .playerID = firstOther + serverID * idsOfServer + static_cast<std::uint64_t>(number),
                .playerName = nameOf(serverID, number),
                .playerLv = static_cast<std::uint16_t>(levelOf(number))};
    for (const PartnerTemplateRow* const info : teamOf(other.playerLv, random))
        other.partnerIDs.push_back(info->itemID);
    other.headImageID = other.partnerIDs.front();
    // Comes last, because the power is computed from the partners and the level set above.
    return atLevel(other, other.playerLv);
}

}  // namespace

// They are made one by one: few are ever met.
const Other& otherOn(std::uint16_t serverID, int number) {
    static std::map<std::pair<std::uint16_t, int>, Other> known;
    // A map doesn't move its entries, so the returned reference stays valid when others are added.
    const auto [other, isNew] = known.try_emplace({serverID, number});
    if (isNew) other->second = makeOther(serverID, number);
    return other->second;
}

const Other* findOther(std::uint64_t playerID) {
    // Has to come before the subtraction, which would wrap round for a smaller id.
    if (playerID < firstOther) return nullptr;
    // Undoes the sum in makeOther: firstOther + 30017 is number 17 on server 3. This works only
    // while otherCount is below idsOfServer.
    const std::uint64_t serverID = (playerID - firstOther) / idsOfServer,
                        number = (playerID - firstOther) % idsOfServer;
    // Checked before the cast, which would cut a larger server number down to another one.
    if (serverID > 0xFFFF || number < 1 || number > otherCount) return nullptr;
    return &otherOn(static_cast<std::uint16_t>(serverID), static_cast<int>(number));
}

const Other* findOtherByName(std::uint16_t serverID, std::string_view playerName) {
    // Only names are computed on the way; the player himself is made once his name matches.
    for (int number = 1; number <= otherCount; ++number)
        if (nameOf(serverID, number) == playerName) return &otherOn(serverID, number);
    return nullptr;
}

// Works on a copy. Partners, name and id stay the same; the power is added up anew from the values
// scaled to the new level.
Other atLevel(Other other, int level) {
    other.playerLv = static_cast<std::uint16_t>(level);
    other.power = 0;
    for (const Member& member : membersOf(other)) other.power += combatPower(member.values);
    return other;
}

// Levels never rise with the number, so the first one at or below the level is found by counting
// up. If nobody is that low, it is the last number.
int firstOtherOfLevel(int level) {
    int number = 1;
    while (number < otherCount && levelOf(number) > level) ++number;
    return number;
}

const Other& otherOfLevel(const Account& account, int level) {
    // Few have a high level: somebody a little below comes now and then. Nobody has the lowest levels.
    constexpr int enough = 5;
    // At level 46 the first is number 10, and number 11 is already at 45. So last is max(15, 11) -
    // 1 = 14, and one of 10 to 14 is drawn, with levels from 46 down to 44. Below the lowest
    // level, first is held back so that the last five numbers remain.
    const int first = std::min(firstOtherOfLevel(level), otherCount - enough + 1),
              last = std::min(otherCount, std::max(first + enough, firstOtherOfLevel(level - 1)) - 1);
    return otherOn(gameServerOf(account), static_cast<int>(engine::chance.between(first, last)));
}

std::vector<Account*> allPlayersOn(std::uint16_t serverID) {
    std::vector<Account*> players;
    // Includes those who aren't connected; an account without a playerID has no player yet.
    for (Account& account : GameServer::running().accounts())
        if (account.playerID && gameServerOf(account) == serverID) players.push_back(&account);
    return players;
}

std::vector<Account*> playersOn(std::uint16_t serverID) {
    std::vector<Account*> playing = allPlayersOn(serverID);
    std::erase_if(playing, [](const Account* account) { return !account->session; });
    return playing;
}

std::optional<Other> findAnybody(std::uint64_t playerID) {
    // Ids of made-up players have their own range, so asking for them first can't hide a real
    // player.
    if (const Other* const other = findOther(playerID)) return *other;
    Account* const account = GameServer::running().findPlayer(playerID);
    if (!account) return std::nullopt;
    const Player& player = account->of<Player>();
    Other other{.playerID = playerID,
                .playerName = account->playerName,
                .playerLv = player.info.playerLv,
                .headImageID = player.headImageID ? player.headImageID : baseHeads[0],
                .power = powerOf(*account)};
    for (const std::uint32_t partnerID : fighterIDs(*account))
        if (const OwnedPartner* const partner = findPartner(*account, partnerID))
            other.partnerIDs.push_back(partner->templateID);
    return other;
}

std::string headListOf(const Other& other) {
    // The head shown for him comes first and isn't repeated: head 5 with partners 7, 5, 9 gives 5,
    // 7, 9.
    std::vector<std::uint16_t> heads{other.headImageID};
    std::ranges::remove_copy(other.partnerIDs, std::back_inserter(heads), other.headImageID);
    return lineUpText(heads);
}

std::vector<Fight::Fighter> fightersOf(const Other& other) {
    std::vector<Fight::Fighter> fighters;
    // number tells the two sorts apart: without one he is a real player, whose fighters are taken
    // from his account as they are now.
    if (Account* const account = other.number ? nullptr : GameServer::running().findPlayer(other.playerID)) {
        fighters = fightersOf(*account);
        // They stand on the other side, whose places follow the first FormationSlotCount: place 2
        // becomes FormationSlotCount + 2.
        for (const auto& fighter : fighters)
            fighter->Pos = static_cast<std::uint8_t>(fighter->Pos + FormationSlotCount);
        return fighters;
    }
    // Raised before each use, so the first made-up fighter gets FormationSlotCount + 1 and the
    // rest follow without gaps.
    std::uint8_t place = FormationSlotCount;
    for (const Member& member : membersOf(other))
        fighters.push_back(partnerFighter({*member.info, member.values, partnerSpeed, 0, {}}, ++place));
    return fighters;
}
