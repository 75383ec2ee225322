#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "model/packets/guild.h"
#include "server/player.h"

// Guilds belong to their game server. Some are led by players whom the server itself plays; a player who founds his own
// gets such members too.
struct Guild {
    struct Member {
        std::uint8_t post = GuildPost::GP_HuiYuan;
        std::uint32_t contribution = 0;  // all that he has ever earned here
        std::uint8_t jianSheType = 0;    // what he built last, and when
        int jianSheDay = 0;
    };
    std::uint16_t serverID = 0;
    packet::UpdateGuildExp info;  // all that members are told of it; the rank is reckoned when it is asked for
    std::map<std::uint64_t, Member> members;
    std::vector<std::uint64_t> applicants;
    std::map<std::uint64_t, int> checkins;                 // the day of a player's last one
    std::map<std::uint32_t, std::uint32_t> treasuresSold;  // by goods of the shop, since `shopDay`
    int shopDay = 0;
    std::int64_t lastGrowth = 0;  // up to when its members' constructions are counted
    std::int64_t nextApplicant = 0;

    std::uint64_t ownerID() const;
};

// What a player built last, for whichever guild: nobody builds twice a day by changing it.
struct Construction {
    std::uint8_t type = 0;
    int day = 0;
};

// The player's own; nullptr if he has none.
Guild* guildOf(Account& account);
Guild::Member* memberOf(Account& account);         // himself in it
const Guild* findGuildOf(std::uint64_t playerID);  // the same for anybody
std::string guildNameOf(std::uint64_t playerID);   // "" for none
// All on one game server, the best first.
std::vector<Guild*> guildsOn(std::uint16_t serverID);
std::uint8_t levelOf(const Guild& guild);

std::vector<Account*> playingMembers(const Guild& guild);
template <class Packet>
void tellMembers(const Guild& guild, const Packet& packet) {
    for (Account* const account : playingMembers(guild)) account->send(packet);
}

// What a member does for his guild.
void addConstruction(Guild& guild, std::uint32_t points);
// The list of members tells it. His points are given besides.
void countContribution(Account& account, std::uint32_t points);

// The roll call of today, and which of its chests the player has opened.
void sendCheckins(Account& account);

// For what members do together: the player has just left his guild, or was made to.
struct AtGuildLeft : AccountMoment<AtGuildLeft> {
    using AccountMoment::AccountMoment;
};
