/*
 * Runs guilds whose members are players and characters played by the server. The guilds lie in one
 * map held by the running GameServer, and serverID tells whose they are. A request usually passes
 * guildOf or officersGuild, which check membership or post, then changes the record and sends the
 * news to members in play. Time is made up for lazily: guildOf and guildsOn call grow, which
 * counts what happened since the last look. A player's guildID and the guild's members must agree,
 * so he joins through letIn and leaves through takeOut or disband.
 */
#include "server/guild.h"

#include <algorithm>
#include <ranges>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/guildRules.h"
#include "model/stopWords.h"
#include "server/gameServer.h"
#include "server/ladder.h"
#include "server/mail.h"
#include "server/others.h"
#include "server/playerWord.h"
#include "server/times.h"

using namespace packet;

namespace {

const engine::GameList<GuildLevelRow> levels{"xml/guildlevel.xml"};
const engine::GameList<BuildLevelRow> buildingLevels{"xml/buildlevel.xml"};
const engine::GameTable<&JianSheRow::id> constructions{"xml/jianshe.xml"};

struct Guilds {
    // A std::map, because pointers and references to guilds are handed out everywhere here: they
    // stay valid while other guilds are added or erased.
    std::map<std::uint32_t, Guild> all;
    // Raised before use, so the first guild gets 1. 0 stays free for "no guild", which takeOut and
    // disband write into a player's guildID.
    std::uint32_t lastID = 0;
};
Guilds& guilds() { return GameServer::running().of<Guilds>(); }

// The level isn't stored but follows from exp, so a guild that gains exp may have more places at
// once.
std::size_t capacityOf(const Guild& guild) { return guildLevelOf(*levels, guild.info.exp)->mem; }

// Looks up the row for the building at its present level and leaves the decision to the rule of
// the same name, which gets nullptr if there is no such row. Neither caller here subtracts
// anything from exp when a building is raised.
ShengJi mayRaise(Guild& guild, int post, int building) {
    const auto row = std::ranges::find_if(*buildingLevels, [&](const BuildLevelRow& each) {
        return each.buildtype == building && each.level == buildingLevel(guild.info, building);
    });
    return mayRaise(post, row == buildingLevels->end() ? nullptr : &*row, guild.info.daTingLv, guild.info.exp);
}

// ---- Those that the server plays

bool isPlayedByServer(const Guild& guild) { return findOther(guild.ownerID()); }

// Declared ahead because fill needs it; the default post can stand only here and not at the
// definition too.
void letIn(Guild& guild, std::uint64_t playerID, std::uint8_t post = GuildPost::GP_HuiYuan);

// Takes those without a guild in order of their numbers until the places are gone. If the range
// runs out first, the guild stays partly empty.
void fill(Guild& guild) {
    constexpr int first = 500, last = 1300;  // neither the strongest nor beginners
    for (int number = first; number <= last && guild.members.size() < capacityOf(guild); ++number)
        if (const std::uint64_t playerID = otherOn(guild.serverID, number).playerID; !findGuildOf(playerID))
            letIn(guild, playerID);
}

// Members build once a day, each at a time of his own. Only then does anybody look whether the guild has grown.
void grow(Guild& guild) {
    constexpr std::int64_t day = 86400;
    const std::int64_t now = engine::clock::now();
    // The new time is stored before anything else. Letting members in below can lead through
    // tellApplicants and guildOf back to grow, and that inner call must find nothing left to
    // count. After the clock was set back, this also moves lastGrowth back, so that growth goes on
    // from the new time.
    const std::int64_t before = std::exchange(guild.lastGrowth, now);
    if (before >= now) return;
    // Asked before exp grows, since a higher level may bring more places and the guild would then
    // no longer look full.
    const bool wasFull = guild.members.size() >= capacityOf(guild);
    for (auto& [playerID, member] : guild.members) {
        // Players build by themselves; here it is done just for those whom the server plays.
        if (!findOther(playerID)) continue;
        // The factor scatters neighbouring IDs over the day, and the same ID gives the same second
        // each time, so nothing about it has to be stored.
        const std::int64_t moment = static_cast<std::int64_t>(playerID * 7919 % day);
        // Counts how often his moment came between the two looks. With moment 1000, before at 500
        // seconds into day 10 and now at 1500 into it, the divisions give 10 and 9, so he builds
        // once. After three days without a look it gives 3.
        const std::int64_t times = (now - moment) / day - (before - moment) / day;
        if (times <= 0) continue;
        // Remainders 0 to 3 give row 1 and remainder 4 gives row 2, so one ID in five uses the
        // second row. Both rows must be in the table, as the result is used unchecked.
        const JianSheRow& usual = *constructions.find(1 + playerID % 5 / 4);  // few pay ingots
        guild.info.exp += usual.jianshe * static_cast<std::uint32_t>(times);
        member.contribution += usual.gongxian * static_cast<std::uint32_t>(times);
        member.jianSheType = usual.id;
        // The remainder is the time since his last moment. If that was 10 hours ago and midnight 6
        // hours ago, the comparison is true and takes 1 away: he built yesterday.
        member.jianSheDay = gameDay() - (now - (now - moment) % day < midnight(gameDay()));
    }
    // The hall first: the others wait for it.
    if (isPlayedByServer(guild))
        for (int building = XianMengBuildType::DaTing; building <= XianMengBuildType::FuBen; ++building)
            while (mayRaise(guild, GuildPost::GP_MengZhu, building) == ShengJi::allowed)
                ++buildingLevel(guild.info, building);
    // Where all places are taken, new ones are soon taken too.
    if (isPlayedByServer(guild) && wasFull) fill(guild);
}

// The strongest of them leads; after him come two of each post, as far as they go.
std::uint8_t postOfPlace(std::size_t place) {
    // Places 1 and 2 get GP_FuMengZhu, 3 and 4 the post below, 5 and 6 the next, and from 7 on it
    // is GP_HuiYuan. This counts on posts being consecutive numbers, as promote and demote do.
    if (place == 0) return GuildPost::GP_MengZhu;
    const std::size_t below = place < 7 ? (place - 1) / 2 : GuildPost::GP_FuMengZhu - GuildPost::GP_HuiYuan;
    return static_cast<std::uint8_t>(GuildPost::GP_FuMengZhu - below);
}

// Called by guildsOn when a server has no guild, so it would also run again after the last one
// there was disbanded.
void foundOthers(std::uint16_t serverID) {
    struct Known {
        const char* name;
        const char* des;
        std::uint32_t exp;
        int members;
    };
    constexpr Known known[] = {
        {"蓬莱仙盟", "海上有仙山，山中有我们。每天一起建大厅，一起打副本。", 68000, 30},
        {"天下无双", "只收高手，也收想当高手的人。", 45000, 28},
        {"花果山", "山中无老虎，猴子也称王。来了就是一家人！", 38000, 30},
        {"瑶池旧友", "蟠桃熟了几回，老朋友还在。", 30000, 26},
        {"清风明月楼", "白日修仙，夜里喝酒，两不耽误。", 19000, 29},
        {"不周山下", "山倒了，再扶起来就是。", 24000, 25},
        {"昆仑剑阁", "剑在手，问天下谁是英雄。", 14000, 22},
        {"东海渔村", "打鱼的，晒网的，都欢迎。", 11500, 19},
        {"灵山脚下", "每日参拜，心诚则灵。", 8000, 20},
        {"青丘小筑", "狐狸不骗人，狐狸只请客。", 6000, 17},
        {"一叶扁舟", "人不多，话也不多，事都做完。", 4200, 14},
        {"吃饱再说", "副本可以不打，包子不能不吃。", 1200, 18},
        {"北冥有鱼", "其名为鲲，一锅炖不下。", 2600, 12},
        {"初出茅庐", "刚刚开张，盟主亲自倒茶。", 300, 8},
    };
    // Runs on across the guilds, not anew in each, so that no two of them draw the same character.
    int next = 0;
    for (const Known& each : known) {
        const std::uint32_t guildID = ++guilds().lastID;
        Guild& guild = guilds().all[guildID];
        // Dated a day back, so that the first grow, which guildsOn calls right afterwards, lets
        // the members build once and they don't look idle.
        guild = {.serverID = serverID,
                 .info = {.guildID = guildID, .guildName = each.name, .exp = each.exp, .des = each.des},
                 .lastGrowth = engine::clock::now() - 86400};
        guild.info.announcement = "每日建设别忘记，贡献多多益善。";
        std::vector<const Other*> members;
        for (int i = 0; i < each.members; ++i) {
            // Places run 1, 632, 1263, 594 and so on. 631 shares no factor with 1300, so a number
            // would return only after 1300 draws, and the table asks for 298.
            constexpr int strongest = 1300, stride = 631;  // a prime: nobody is taken twice
            members.push_back(&otherOn(serverID, 1 + next++ * stride % strongest));
        }
        // Lower numbers are the stronger ones, so the first after sorting becomes the leader.
        std::ranges::sort(members, {}, &Other::number);
        // Contribution falls with the place: with 68000 exp the leader gets 68000 / 8 = 8500 and
        // the tenth 68000 / 17 = 4000.
        for (std::size_t place = 0; place < members.size(); ++place)
            guild.members[members[place]->playerID] = {
                .post = postOfPlace(place), .contribution = each.exp / (static_cast<std::uint32_t>(place) + 8)};
    }
}

// ---- What everybody is told

GuildMember told(std::uint64_t playerID, const Guild::Member& member) {
    // A member who can't be looked up is still told with ID and post, so that the list stays
    // complete.
    const auto player = findAnybody(playerID);
    if (!player) return {.playerID = playerID, .guildPost = member.post};
    // On day 100, one who built on day 100 is told with his type and 0 days, one who built on day
    // 97 with type 0 and 3 days. A jianSheDay of 0 or one that lies ahead is told as 1 day.
    const int days = gameDay() - member.jianSheDay;  // below 0 for who has travelled west since
    return {playerID,
            player->playerName,
            member.post,
            player->playerLv,
            member.contribution,
            days == 0 ? member.jianSheType : std::uint8_t{0},
            static_cast<std::uint16_t>(member.jianSheDay && days >= 0 ? days : 1),
            player->headImageID,
            player->power};
}

// The place among the server's guilds by exp, counted from 1. It goes through guildsOn, so asking
// for a rank lets those guilds grow first.
std::uint32_t rankOf(const Guild& guild) {
    const auto all = guildsOn(guild.serverID);
    return static_cast<std::uint32_t>(std::ranges::find(all, &guild) - all.begin() + 1);
}

// The entry as one particular player sees it: the last field says whether he has already applied
// there.
GuildInfo told(const Guild& guild, std::uint64_t to) {
    const auto owner = findAnybody(guild.ownerID());
    return {guild.info.guildID,
            guild.info.guildName,
            owner ? owner->playerName : "",
            levelOf(guild),
            static_cast<std::uint8_t>(guild.members.size()),
            rankOf(guild),
            std::ranges::count(guild.applicants, to) > 0};
}

void tellGuild(Guild& guild) {
    // The rank depends on the other guilds' exp too, so it is worked out afresh just before the
    // record goes out.
    guild.info.rank = rankOf(guild);
    tellMembers(guild, guild.info);
}

void sendMyGuild(Account& account) {
    Guild* const guild = guildOf(account);
    // He may have been sent away while his link was cut.
    if (!guild) return account.send(RemoveGuildMember{account.playerID});
    const UpdateGuildExp& info = guild->info;
    // Filled by position, so the order here must follow the fields of MyGuild.
    MyGuild answer{info.guildID, info.guildName, info.exp,         rankOf(*guild),  info.announcement,
                   info.des,     info.daTingLv,  info.shangDianLv, info.nvWaDianLv, info.fuBenLv};
    for (const auto& [playerID, member] : guild->members) answer.memberInfoAry.push_back(told(playerID, member));
    account.send(answer);
    account.send(PersonalGuildInfo{told(account.playerID, *memberOf(account))});
    sendCheckins(account);
}
// Rankings name the others' guilds before anybody has looked for one.
const AtLogin foundsOthers{[](Account&account) { guildsOn(gameServerOf(account)); }}, tellsAtLogin{sendMyGuild};
// Without the test, a player who has no guild would be told of his own removal by sendMyGuild.
const AtNewDay tellsAtMidnight{[](Account& account) {
    if (guildOf(account)) sendMyGuild(account);  // each may build again
}};
void answerMyGuild(Account& account, const RequestMyGuild&) { sendMyGuild(account); }
const Serves<answerMyGuild> servesMyGuild;

// The account must be in a guild, as the pointer isn't checked. The callers have looked at
// membership and post before.
void sendApplicants(Account& account) {
    const Guild& guild = *guildOf(account);
    Applications list;
    for (const std::uint64_t playerID : guild.applicants)
        if (const auto player = findAnybody(playerID); player && list.applicants.size() < 255)
            list.applicants.push_back(
                {playerID, player->playerLv, player->playerName, player->headImageID, officialPostOf(playerID)});
    account.send(list);
}
// Goes to members in play whose post lets them accept; the whole list is sent again instead of the
// difference.
void tellApplicants(const Guild& guild) {
    for (Account* const account : playingMembers(guild))
        if (mayAcceptMembers(guild.members.at(account->playerID).post)) sendApplicants(*account);
}

// ---- Coming and going

bool hasGuild(std::uint64_t playerID) { return findGuildOf(playerID); }

// One may ask several guilds at once, so all are searched. Officers hear of it only where a
// request was really removed.
void withdrawAll(std::uint64_t playerID) {
    for (auto& [guildID, guild] : guilds().all)
        if (std::erase(guild.applicants, playerID)) tellApplicants(guild);
}

// Who plays learns it by his guild's record, the others by his.
void letIn(Guild& guild, std::uint64_t playerID, std::uint8_t post) {
    // Comes first, so that officers no longer see a request from somebody who already has a guild.
    withdrawAll(playerID);
    // A fresh record: contribution from an earlier stay isn't taken over.
    Guild::Member& member = guild.members[playerID] = {.post = post};
    Account* const account = GameServer::running().findPlayer(playerID);
    // What he built today belongs to his account and outlasts a change of guild, so the new record
    // must show it as well.
    if (account && account->of<Construction>().day == gameDay()) {
        member.jianSheType = account->of<Construction>().type;
        member.jianSheDay = gameDay();
    }
    const AddGuildMember news{told(playerID, member)};
    for (Account* const other : playingMembers(guild))
        if (other != account) other->send(news);
    if (account) {
        // Must be set before sendMyGuild, which finds the guild by this ID and would otherwise
        // tell him that he has none.
        account->of<Player>().info.guildID = guild.info.guildID;
        sendMyGuild(*account);
    }
}

void takeOut(Guild& guild, std::uint64_t playerID) {
    // Sent before the erasure, while the one who goes still counts as a member.
    tellMembers(guild, RemoveGuildMember{playerID});
    guild.members.erase(playerID);
    if (Account* const account = GameServer::running().findPlayer(playerID)) {
        // Cleared before the callbacks, so that whoever they call already finds him without a
        // guild.
        account->of<Player>().info.guildID = 0;
        AtGuildLeft::callAll(*account);
    }
}

void setPost(Guild& guild, std::uint64_t playerID, std::uint8_t post) {
    // Throws if he isn't a member; the callers have made sure of it.
    guild.members.at(playerID).post = post;
    tellMembers(guild, PostInfoChange{playerID, post});
    // He hasn't heard who waits to be let in, or long ago.
    Account* const member = GameServer::running().findPlayer(playerID);
    if (member && mayAcceptMembers(post)) sendApplicants(*member);
}

// Who gets a guild or a post, or loses one, may not be there to see it.
void writeTo(std::uint64_t playerID, const std::string& news) {
    // Where no account is found, as for those whom the server plays, nothing is written.
    if (Account* const account = GameServer::running().findPlayer(playerID))
        deliverMail(*account, MailType::guild, {.mailContent = news, .title = "仙盟来信"});
}

// To whoever lost his guild without having wished it, or wasn't let in.
void comfort(std::uint64_t playerID, const std::string& loss) {
    writeTo(playerID, loss + "三界仙盟众多，总有一家等着您。");
}

// All whose requests end unheard. The list in which they made them may be open still.
void turnDown(const Guild& guild, const std::vector<std::uint64_t>& applicants,
              const std::string& why = "没有通过您的申请。") {
    // The applicants come as an argument because refuse and refuseAll have already removed them
    // from the guild's own list.
    for (const std::uint64_t playerID : applicants) {
        if (Account* const applicant = GameServer::running().findPlayer(playerID))
            applicant->send(CancelJoinRequest{guild.info.guildID});
        comfort(playerID, "仙盟“" + guild.info.guildName + "”" + why);
    }
}

void admit(Guild& guild, std::uint64_t applicantID) {
    // This also removes the request, so the callers needn't touch the list of applicants.
    letIn(guild, applicantID);
    writeTo(applicantID, "您的申请通过了，欢迎加入仙盟“" + guild.info.guildName + "”！");
}

// Leaders whom the server plays accept whoever asks, after a while.
constexpr double thinking = 10;  // seconds
void decideSoon(std::uint32_t guildID, std::uint64_t playerID) {
    // Keeps the ID and not a pointer, because the guild may be disbanded before the time is up.
    // Request and room are checked again then: he may have withdrawn, found another guild or been
    // accepted already, so two timers for the same request admit him once.
    GameServer::running().later(thinking, [=] {
        Guild* const guild = engine::lookUp(guilds().all, guildID);
        if (guild && std::ranges::count(guild->applicants, playerID) && guild->members.size() < capacityOf(*guild))
            admit(*guild, playerID);
    });
}
// Sets a new timer for requests still open at login. One that is still running does no harm, as
// decideSoon looks for the request again.
const AtLogin remindsLeaders{[](Account& account) {
    for (const auto& [guildID, guild] : guilds().all)
        if (std::ranges::count(guild.applicants, account.playerID) && isPlayedByServer(guild))
            decideSoon(guildID, account.playerID);
}};

// A player's guild is found by others, one after another, as long as he is there to let them in.
void knock(Account& account) {
    Guild* const guild = guildOf(account);
    // A regular wait is at most 300 seconds, so more than an hour ahead means that the clock has
    // gone back since. Without this nobody would come until it caught up.
    if (guild && guild->nextApplicant > engine::clock::now() + 3600) guild->nextApplicant = 0;  // the clock was ahead
    // Requests that wait count as taken places: with 25 members and 5 applicants, a guild of 30
    // gets no more until some are decided.
    if (!guild || guild->ownerID() != account.playerID || engine::clock::now() < guild->nextApplicant ||
        guild->members.size() + guild->applicants.size() >= capacityOf(*guild))
        return;
    // Set before the search, so that a search without result also waits for its next turn and
    // isn't repeated at the following heartbeat.
    guild->nextApplicant = engine::clock::now() + engine::chance.between(100, 300);
    const int level = std::max<int>(account.of<Player>().info.playerLv, 15);
    const int first = firstOtherOfLevel(level);
    // Draws at random from a stretch of about 400 numbers that starts at the leader's level,
    // counted as 15 at least. After twenty draws of characters who have a guild or have asked
    // already, it gives up for this time.
    for (int tries = 0; tries < 20; ++tries) {
        const int number = static_cast<int>(engine::chance.between(first, std::min(otherCount, first + 400)));
        const std::uint64_t playerID = otherOn(guild->serverID, number).playerID;
        if (hasGuild(playerID) || std::ranges::count(guild->applicants, playerID)) continue;
        guild->applicants.push_back(playerID);
        return tellApplicants(*guild);
    }
}
const AtHeartbeat knocks{knock};

// ---- Looking for a guild

void listGuilds(Account& account, const QueryGuildList& request) {
    constexpr std::size_t perPage = 6;
    const auto all = guildsOn(gameServerOf(account));
    // Rounded up: 14 guilds make (14 + 5) / 6 = 3 pages, the last with two entries. Without guilds
    // there is still one page, an empty one.
    GuildList answer{static_cast<std::uint8_t>(std::max<std::size_t>(1, (all.size() + perPage - 1) / perPage))};
    // Pages count from 1. Page 0 starts at the end of the list and a page too high starts behind
    // it, so both come out empty.
    const std::size_t first = request.page > 0 ? (request.page - 1u) * perPage : all.size();
    for (std::size_t i = first; i < std::min(all.size(), first + perPage); ++i)
        answer.guilds.push_back(told(*all[i], account.playerID));
    account.send(answer);
}
const Serves<listGuilds> servesList;

// The whole name first, then a part of it.
void search(Account& account, const SearchGuild& request) {
    const auto all = guildsOn(gameServerOf(account));
    // The list is sorted by exp, so of several names that contain the text the strongest guild is
    // found. An empty text is kept from the second search, because it is contained in every name.
    auto found = std::ranges::find(all, request.guildName, [](const Guild* guild) { return guild->info.guildName; });
    if (found == all.end() && !request.guildName.empty())
        found = std::ranges::find_if(all, [&](const Guild* guild) {
            return guild->info.guildName.find(request.guildName) != std::string::npos;
        });
    account.send(found == all.end() ? GuildFound{} : GuildFound{1, told(**found, account.playerID)});
}
const Serves<search> servesSearch;

void tellDetail(Account& account, const RequestGuildDetail& request) {
    const Guild* const guild = engine::lookUp(guilds().all, request.guildID);
    account.send(GuildDetail{guild ? guild->info.des : ""});
}
const Serves<tellDetail> servesDetail;

// size() counts bytes, not characters; a Chinese character takes three in UTF-8.
bool fits(std::string_view text, std::size_t longest) { return text.size() <= longest && !holdsStopWord(text); }

GuildCreated::Result found(Account& account, const CreateGuild& request) {
    if (guildOf(account) || request.guildName.empty() || !fits(request.guildName, longestGuildName) ||
        !fits(request.des, longestGuildDes))
        return GuildCreated::refused;
    const std::uint16_t serverID = gameServerOf(account);
    const auto isNamed = [&](const Guild* guild) { return guild->info.guildName == request.guildName; };
    // Names need to differ only within one server.
    if (std::ranges::any_of(guildsOn(serverID), isNamed)) return GuildCreated::nameTaken;
    // The price comes after everything else that can refuse, so nobody pays for a guild that he
    // doesn't get.
    if (!take(account, PlayerPoint::PT_GameToken, foundingPrice)) return GuildCreated::refused;
    const std::uint32_t guildID = ++guilds().lastID;
    Guild& guild = guilds().all[guildID];
    // Starts at the present time, since there is nothing to make up for as there is with guilds
    // that foundOthers makes.
    guild = {.serverID = serverID,
             .info = {.guildID = guildID, .guildName = request.guildName, .des = request.des},
             .lastGrowth = engine::clock::now()};
    letIn(guild, account.playerID, GuildPost::GP_MengZhu);
    constexpr double untilFirst = 20;
    // Keeps the player's ID, as he may have gone by then; knock itself checks again whether he
    // still leads a guild with room.
    GameServer::running().later(untilFirst, [playerID = account.playerID] {
        if (Account* const founder = GameServer::running().findPlayer(playerID); founder && founder->session)
            knock(*founder);
    });
    return GuildCreated::created;
}
// By the time this answer goes out, letIn has already sent the founder his new guild.
void create(Account& account, const CreateGuild& request) { account.send(GuildCreated{found(account, request)}); }
const Serves<create> servesCreation;

void apply(Account& account, const ApplyJoin& request) {
    Guild* const guild = engine::lookUp(guilds().all, request.guildID);
    // A repeated request is passed over, so he stands in the list once and no second timer starts.
    if (guild && std::ranges::count(guild->applicants, account.playerID)) return;
    if (!guild || guild->serverID != gameServerOf(account) || guildOf(account) ||
        guild->members.size() >= capacityOf(*guild)) {
        account.send(CancelJoinRequest{request.guildID});
        // The list before him is an old one: he reads that the guild has gone, or sees that it is full.
        return account.send(guild ? GuildFound{1, told(*guild, account.playerID)} : GuildFound{});
    }
    guild->applicants.insert(guild->applicants.begin(), account.playerID);  // before those whom the server plays
    if (isPlayedByServer(*guild)) return decideSoon(request.guildID, account.playerID);
    tellApplicants(*guild);
}
const Serves<apply> servesApplications;

void withdraw(Account& account, const CancelJoinRequest& request) {
    Guild* const guild = engine::lookUp(guilds().all, request.guildID);
    // Officers are told only if there was a request to remove.
    if (guild && std::erase(guild->applicants, account.playerID)) tellApplicants(*guild);
}
const Serves<withdraw> servesWithdrawals;

// ---- What officers do

// The guild in which the player may do that; nullptr if he may not.
Guild* officersGuild(Account& account, int post) {
    const Guild::Member* const self = memberOf(account);
    // Posts are ordered by number, so the leader may do whatever his deputies may.
    return self && self->post >= post ? guildOf(account) : nullptr;
}

void listApplicants(Account& account, const RequestApplications&) {
    if (officersGuild(account, GuildPost::GP_FuMengZhu)) return sendApplicants(account);
    // One without the right gets an empty list, not silence.
    account.send(Applications{});
}
const Serves<listApplicants> servesApplicants;

void accept(Account& account, const CheckPass& request) {
    Guild* const guild = officersGuild(account, GuildPost::GP_FuMengZhu);
    if (!guild) return account.send(PassChecked{});
    // Both are noted before admit, which removes the request and fills a place: asked afterwards,
    // they would give other answers.
    const bool asked = std::ranges::count(guild->applicants, request.playerID);
    const bool fits = guild->members.size() < capacityOf(*guild);
    if (asked && fits) admit(*guild, request.playerID);
    // Who has found a guild meanwhile has withdrawn his request.
    account.send(PassChecked{guild->members.contains(request.playerID) ? PassChecked::accepted
                             : hasGuild(request.playerID)              ? PassChecked::inAnotherGuild
                                                                       : PassChecked::refused});
    // The request stays when there is no room, so the officer gets the list as it stands now.
    if (asked && !fits) sendApplicants(account);
}
const Serves<accept> servesAcceptance;

void refuse(Account& account, const RefuseApplication& request) {
    Guild* const guild = officersGuild(account, GuildPost::GP_FuMengZhu);
    if (!guild || !std::erase(guild->applicants, request.playerID)) return;
    tellApplicants(*guild);
    turnDown(*guild, {request.playerID});
}
const Serves<refuse> servesRefusal;

void refuseAll(Account& account, const RefuseAllApplications&) {
    Guild* const guild = officersGuild(account, GuildPost::GP_FuMengZhu);
    if (!guild) return;
    // Empties the guild's list and keeps the names, so that officers see the empty list before the
    // applicants are written to.
    const auto applicants = std::exchange(guild->applicants, {});
    tellApplicants(*guild);
    turnDown(*guild, applicants);
}
const Serves<refuseAll> servesRefusals;

// The leader's guild, if the other one is a member of it too.
Guild* guildWith(Account& leader, std::uint64_t playerID) {
    Guild* const guild = officersGuild(leader, GuildPost::GP_MengZhu);
    // The leader himself is ruled out, so he can't promote, demote or expel himself; after this
    // check the callers may use members.at without a test.
    return guild && playerID != leader.playerID && guild->members.contains(playerID) ? guild : nullptr;
}

void promote(Account& account, const Promotion& request) {
    Guild* const guild = guildWith(account, request.playerID);
    if (!guild) return;
    const auto post = static_cast<std::uint8_t>(guild->members.at(request.playerID).post + 1);
    const auto holders = std::ranges::count(guild->members | std::views::values, post, &Guild::Member::post);
    // The leader's post can't be reached by promotion, only through changeOwner. The other posts
    // are refused once they have as many holders as mostOfPost allows.
    if (post >= GuildPost::GP_MengZhu || holders >= mostOfPost(post)) return;
    setPost(*guild, request.playerID, post);
    writeTo(request.playerID, "盟主提升了您在仙盟“" + guild->info.guildName + "”的职务，恭喜！");
}
const Serves<promote> servesPromotion;

void demote(Account& account, const Demotion& request) {
    Guild* const guild = guildWith(account, request.playerID);
    if (!guild) return;
    const std::uint8_t post = guild->members.at(request.playerID).post;
    if (post <= GuildPost::GP_HuiYuan) return;
    setPost(*guild, request.playerID, static_cast<std::uint8_t>(post - 1));
    writeTo(request.playerID, "盟主降低了您在仙盟“" + guild->info.guildName + "”的职务。");
}
const Serves<demote> servesDemotion;

void changeOwner(Account& account, const ChangeGuildOwner& request) {
    Guild* const guild = guildWith(account, request.playerID);
    if (!guild) return;
    // The old leader steps down first, so there are never two. Between the two calls the guild has
    // none, and ownerID gives 0.
    setPost(*guild, account.playerID, GuildPost::GP_HuiYuan);
    setPost(*guild, request.playerID, GuildPost::GP_MengZhu);
    writeTo(request.playerID,
            account.playerName + "把盟主之位让给了您，仙盟“" + guild->info.guildName + "”从此由您带领。");
    if (!isPlayedByServer(*guild)) return;
    // For a leader whom the server plays, requests are decided by timers, and those made under the
    // old leader have none yet.
    for (const std::uint64_t applicantID : guild->applicants) decideSoon(guild->info.guildID, applicantID);
}
const Serves<changeOwner> servesSuccession;

void expel(Account& account, const FireMember& request) {
    if (Guild* const guild = guildWith(account, request.playerID)) {
        takeOut(*guild, request.playerID);
        comfort(request.playerID, "您已被请出仙盟“" + guild->info.guildName + "”。");
    }
    // Answered even if nobody was expelled.
    account.send(MemberFired{});
}
const Serves<expel> servesExpulsion;

void quit(Account& account, const QuitGuild&) {
    Guild* const guild = guildOf(account);
    if (!guild) return;
    // A leader can't leave his guild without one: he must hand it on or disband it, and here just
    // gets its record again.
    if (guild->ownerID() == account.playerID) return sendMyGuild(account);
    takeOut(*guild, account.playerID);
}
const Serves<quit> servesQuitting;

void disband(Account& account, const DisbandGuild&) {
    Guild* const guild = officersGuild(account, GuildPost::GP_MengZhu);
    if (!guild) return sendMyGuild(account);
    // Takes the first member anew each time, since erasing him would invalidate an iterator that
    // stood on him.
    while (!guild->members.empty()) {
        const std::uint64_t playerID = guild->members.begin()->first;
        if (Account* const member = GameServer::running().findPlayer(playerID)) {
            member->send(RemoveGuildMember{playerID});
            // As in takeOut, cleared before the callbacks run.
            member->of<Player>().info.guildID = 0;
            AtGuildLeft::callAll(*member);
        }
        if (playerID != account.playerID) comfort(playerID, "仙盟“" + guild->info.guildName + "”已经解散。");
        guild->members.erase(playerID);
    }
    // Needs the guild's name and ID, so it comes before the erasure, after which the pointer must
    // not be used.
    turnDown(*guild, guild->applicants, "已经解散。");
    guilds().all.erase(guild->info.guildID);
}
const Serves<disband> servesDisbanding;

void changeInfo(Account& account, const UpdateGuildInfo& request) {
    Guild* const guild = officersGuild(account, GuildPost::GP_MengZhu);
    if (!guild) return;
    // If either text is too long, both stay as they were. The record is sent in either case, so
    // the leader sees what really holds.
    if (request.des.size() <= longestGuildDes && request.announcement.size() <= longestAnnouncement) {
        guild->info.des = request.des;
        guild->info.announcement = request.announcement;
    }
    tellGuild(*guild);
}
const Serves<changeInfo> servesSettings;

void raiseBuilding(Account& account, const RaiseBuilding& request) {
    Guild* const guild = guildOf(account);
    // Checked first, because the kind picks the building whose level is read and raised below.
    if (!guild || request.kind < XianMengBuildType::DaTing || request.kind > XianMengBuildType::FuBen)
        return account.send(BuildingRaised{request.kind});
    if (mayRaise(*guild, memberOf(account)->post, request.kind) == ShengJi::allowed) {
        ++buildingLevel(guild->info, request.kind);
        tellGuild(*guild);
    }
    // Carries the level as it now is, raised or not.
    account.send(BuildingRaised{request.kind, buildingLevel(guild->info, request.kind)});
}
const Serves<raiseBuilding> servesRaises;

// For scripts: `server guild join 花果山` lets everybody who plays into that guild, or without a name into the last
// one; `server guild expel` out of his own; `server guild points 5000` adds construction points to it, and `server
// guild uses` a check-in and a banner.
const PlayerWord guildWord("guild", [](Account& account, const auto& words) {
    Guild* const guild = guildOf(account);
    if (words.at(0) == "join" && !guild) {
        const auto all = guildsOn(gameServerOf(account));
        const auto named = std::ranges::find_if(
            all, [&](const Guild* each) { return words.size() > 1 && each->info.guildName == words[1]; });
        // The list runs from most to least exp, so without a name, or with one that nobody bears,
        // it is the weakest guild. guildsOn founds guilds where there are none, so there is a last
        // one.
        letIn(named == all.end() ? *all.back() : **named, account.playerID);
    }
    if (words.at(0) == "expel" && guild) takeOut(*guild, account.playerID);
    if (words.at(0) == "points" && guild) addConstruction(*guild, static_cast<std::uint32_t>(std::stoul(words.at(1))));
    if (words.at(0) == "uses")
        for (const int key : {TimesCDType::TCDT_XianMengCheckin, TimesCDType::TCDT_KangDaQi}) addTimes(account, key, 1);
});

}  // namespace

// The leader is known by his post alone and is stored nowhere else. Without one the answer is 0.
std::uint64_t Guild::ownerID() const {
    const auto owner =
        std::ranges::find(members, GuildPost::GP_MengZhu, [](const auto& each) { return each.second.post; });
    return owner == members.end() ? 0 : owner->first;
}

std::uint8_t levelOf(const Guild& guild) { return guildLevelOf(*levels, guild.info.exp)->lv; }

Guild* guildOf(Account& account) {
    Guild* const guild = engine::lookUp(guilds().all, account.of<Player>().info.guildID);
    // The ID in the account may be out of date, for example when the guild is gone or has sent him
    // away; the guild's own list of members decides.
    if (!guild || !guild->members.contains(account.playerID)) return nullptr;
    // Time passes for the guild here, so a mere look may raise its exp and buildings, let members
    // in and send news.
    grow(*guild);
    return guild;
}

// The pointer leads into the guild's record and holds until he is taken out.
Guild::Member* memberOf(Account& account) {
    Guild* const guild = guildOf(account);
    return guild ? &guild->members.at(account.playerID) : nullptr;
}

// Goes by the guilds' lists and needs no account, so it also serves for those whom the server
// plays. Unlike guildOf, it doesn't let the guild grow.
const Guild* findGuildOf(std::uint64_t playerID) {
    for (const auto& [guildID, guild] : guilds().all)
        if (guild.members.contains(playerID)) return &guild;
    return nullptr;
}

std::string guildNameOf(std::uint64_t playerID) {
    const Guild* const guild = findGuildOf(playerID);
    return guild ? guild->info.guildName : "";
}

std::vector<Guild*> guildsOn(std::uint16_t serverID) {
    const auto isHere = [=](const auto& each) { return each.second.serverID == serverID; };
    if (std::ranges::none_of(guilds().all, isHere)) foundOthers(serverID);
    std::vector<Guild*> here;
    for (auto& each : guilds().all | std::views::filter(isHere)) {
        // Before sorting, because growth changes the exp by which they are ordered.
        grow(each.second);
        here.push_back(&each.second);
    }
    // Stable, so guilds with equal exp keep the order of their IDs and their ranks don't change
    // places from one call to the next.
    std::ranges::stable_sort(here, std::greater{}, [](const Guild* guild) { return guild->info.exp; });
    return here;
}

std::vector<Account*> playingMembers(const Guild& guild) {
    std::vector<Account*> playing;
    for (Account& account : GameServer::running().accounts())
        if (account.session && guild.members.contains(account.playerID)) playing.push_back(&account);
    return playing;
}

void addConstruction(Guild& guild, std::uint32_t points) {
    // More exp can mean a higher level and more places, so the whole record is sent to the
    // members, not just the points.
    guild.info.exp += points;
    tellGuild(guild);
}

void countContribution(Account& account, std::uint32_t points) {
    Guild* const guild = guildOf(account);
    // With no guild or 0 points there is nothing to tell. The points go to the member alone; the
    // guild's exp is raised by addConstruction.
    if (!guild || !points) return;
    Guild::Member& self = guild->members.at(account.playerID);
    self.contribution += points;
    tellMembers(*guild, AddGuildMember{told(account.playerID, self)});  // in place of what they know of him
}
