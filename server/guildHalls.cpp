// What members do in their guild's hall and temple, and its roll call.
#include <algorithm>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "model/guildRules.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/guild.h"
#include "server/others.h"
#include "server/times.h"

using namespace packet;

namespace {

const engine::GameTable<&JianSheRow::id> constructions{"xml/jianshe.xml"};
const engine::GameList<NvWaDianRow> worshipAwards{"xml/nvwadian.xml"};
const engine::GameList<SignAwardRow> checkinAwards{"xml/signaward.xml"};

// The day is compared, so nothing has to be cleared at midnight. Type 0 means that he has never
// built.
bool hasBuilt(const Guild::Member& member) { return member.jianSheType && member.jianSheDay == gameDay(); }

// ---- The hall

void tellBuilders(Account& account, const RequestDaTingJianShe& = {}) {
    DaTingJianShe answer;
    if (const Guild* const guild = guildOf(account))
        for (const auto& [playerID, member] : guild->members)
            // Who came today and has given nothing here, built elsewhere.
            if (const auto player = hasBuilt(member) && member.contribution ? findAnybody(playerID) : std::nullopt)
                answer.builders.push_back({player->playerName, member.jianSheType});
    // The greatest first: few of them show.
    std::ranges::stable_sort(answer.builders, std::greater{}, &DaTingJianShe::Builder::type);
    account.send(answer);
}
const Serves<tellBuilders> servesBuilders;

bool mayBuild(Account& account, int kind) {
    // Follows memberOf() without a check, so the caller must know that the player has a guild.
    return constructions.find(static_cast<std::uint32_t>(kind)) &&
           account.of<Player>().info.vipLevel >= vipLevelOfJianShe(kind) && !hasBuilt(*memberOf(account));
}

void build(Account& account, const JianShe& request) {
    Guild* const guild = guildOf(account);
    if (!guild) return account.send(JianSheDone{});
    Guild::Member& self = guild->members.at(account.playerID);
    if (mayBuild(account, request.jianSheType)) {
        const JianSheRow& row = *constructions.find(request.jianSheType);
        // The price is taken last, after all checks, and nothing is recorded unless it was paid.
        if (take(account, {row.itemtype, row.itemid, row.itemnum})) {
            self.jianSheType = row.id;
            self.jianSheDay = gameDay();
            account.of<Construction>() = {self.jianSheType, self.jianSheDay};
            // The same amount goes two ways: into his lasting count in the guild, and as points
            // that he can spend, for instance on worship().
            countContribution(account, row.gongxian);
            givePoint(account, PlayerPoint::PT_GongXian, row.gongxian);
            addConstruction(*guild, row.jianshe);
            // Only after his contribution is counted, since tellBuilders() leaves out members who
            // have none.
            for (Account* const member : playingMembers(*guild)) tellBuilders(*member);
        }
    }
    // Tells what he has built today, also if this request was refused because of it; 0 if he has
    // built nothing.
    account.send(JianSheDone{hasBuilt(self) ? self.jianSheType : std::uint8_t{0}});
}
const Serves<build> servesConstruction;

// ---- The temple

constexpr int worships = TimesCDType::TCDT_XianMengNvWaDian;

bool payWorship(Account& account) {
    // Only the first worship costs points; the ones after it just use up a time.
    if (timesUsed(account, worships) > 0) return useTimes(account, worships);
    return useTimes(account, worships, points(PlayerPoint::PT_GongXian, worshipContribution));
}

void worship(Account& account, const RequestNvWaDian& request) {
    constexpr int opens = 6;
    const auto start = static_cast<std::uint32_t>(atHour(gameDay(), opens));
    const Guild* const guild = guildOf(account);
    // payWorship() stands last because it takes something; guild, action and hour have to be right
    // before.
    if (guild && request.action == RequestNvWaDian::worship && isWorshipTime(start, engine::clock::now()) &&
        payWorship(account)) {
        std::vector<Reward> awards;
        // The temple's level picks the rows; all that match are given.
        for (const NvWaDianRow& row : *worshipAwards)
            if (row.buildlevel == guild->info.nvWaDianLv) awards.push_back({row.itemtype, row.itemid, row.item_mum});
        grant(account, awards, "参拜女娲");
    }
    account.send(NvWaDian{static_cast<std::uint16_t>(timesLeft(account, worships)), start});
}
const Serves<worship> servesWorship;

// ---- Banner and roll call

void carry(Account& account, const KangDaQi& request) {
    // Kinds count from 1, the array from 0. A kind outside of it is dropped without an answer.
    if (!guildOf(account) || request.kind < 1 || request.kind > std::size(banners)) return;
    const Banner& banner = banners[request.kind - 1];
    // The VIP level is checked first, since useTimes() spends both the time and the price.
    if (account.of<Player>().info.vipLevel >= banner.vipLevel &&
        useTimes(account, TimesCDType::TCDT_KangDaQi, points(banner.pointType, banner.price)))
        givePoint(account, PlayerPoint::PT_YuPai, banner.yuPai);
}
const Serves<carry> servesBanners;

struct CheckinChests {
    int day = 0;
    std::uint8_t claimed = 0;  // a bit for each
};
CheckinChests& chestsOf(Account& account) {
    CheckinChests& chests = account.of<CheckinChests>();
    // Stores today and compares the day that was there before. On the first call of a new day they
    // differ, and yesterday's chests are forgotten.
    if (std::exchange(chests.day, gameDay()) != gameDay()) chests.claimed = 0;
    return chests;
}

// Those whom the server plays answer the call when they come to build.
std::uint8_t checkinsOf(const Guild& guild) {
    return static_cast<std::uint8_t>(std::ranges::count_if(guild.members, [&](const auto& each) {
        // Goes through the present members, so the entry of somebody who has left doesn't count,
        // nor does one of an earlier day.
        const int* const last = engine::lookUp(guild.checkins, each.first);
        return findOther(each.first) ? hasBuilt(each.second) : last && *last == gameDay();
    }));
}

void checkIn(Account& account, const GuildCheckin&) {
    Guild* const guild = guildOf(account);
    if (!guild) return;
    // Fails when he has no time left. The count still goes out to all, so a repeated call does no
    // harm.
    if (useTimes(account, TimesCDType::TCDT_XianMengCheckin)) guild->checkins[account.playerID] = gameDay();
    tellMembers(*guild, GuildCheckins{checkinsOf(*guild)});
}
const Serves<checkIn> servesCheckins;

void openChest(Account& account, const ClaimGuildCheckinAward& request) {
    const Guild* const guild = guildOf(account);
    CheckinChests& chests = chestsOf(account);
    std::vector<Reward> awards;
    int need = 0;
    for (const SignAwardRow& row : *checkinAwards) {
        if (row.chest_type != request.chest) continue;
        need = row.sign_num;
        awards.push_back({row.item_type, row.item_id, row.num});
    }
    // Chest 1 has bit 1 and chest 3 has 1 << 2 = 4; with both opened `claimed` is 5. A chest that
    // the table doesn't know has no awards, gets bit 0 and is refused below.
    const int bit = awards.empty() ? 0 : 1 << (request.chest - 1);
    if (guild && bit && !(chests.claimed & bit) && checkinsOf(*guild) >= need) {
        chests.claimed = static_cast<std::uint8_t>(chests.claimed | bit);
        grant(account, awards, "点卯宝箱");
    }
    account.send(GuildCheckinAwards{chests.claimed});
}
const Serves<openChest> servesChests;

}  // namespace

void sendCheckins(Account& account) {
    const Guild* const guild = guildOf(account);
    if (!guild) return;
    account.send(GuildCheckins{checkinsOf(*guild)});
    // Through chestsOf() and not from the stored bits, which may still be yesterday's.
    account.send(GuildCheckinAwards{chestsOf(account).claimed});
}
