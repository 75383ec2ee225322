/*
 * Holds the table of the hub's buildings, with what a tap opens and what makes a red dot show. The
 * small functions above the table answer whether something waits, from the cooldowns, the uses
 * left and the player's data. They are asked anew at each call and keep nothing.
 */
#include "client/home/homeBuildings.h"

#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"
#include "client/version/announcement.h"

using namespace TimesCDType;

namespace {

// The stored time is the moment when the cooldown ends, in server time, so it must be compared
// with the server's clock and not the device's.
bool coolDownIsOver(int times) { return timesCDConfigData.getCDTime(times) <= playerInfo.getNowForServerTime(); }
bool usesAreLeft(int times) { return timesCDConfigData.getRemainTimes(times) > 0; }

// One reason is enough: a token in the bag, or either of the two cooldowns being over.
bool innWaits() {
    constexpr int recruitToken = 205;
    return playerInfo.getBag().getPlayerItemNumByItemTemplateID(recruitToken) > 0 || coolDownIsOver(TCDT_SuHeXiang) ||
           coolDownIsOver(TCDT_TianMuXiang);
}
// Without a guild nothing waits, whatever the counters say.
bool guildWaits() {
    return playerInfo.getGuildID() > 0 &&
           (timesCDConfigData.canUse(TCDT_XianMengCheckin) || usesAreLeft(TCDT_KangDaQi));
}

// Fields left out keep the defaults of Building: no door, no dot, and a level needed. The
// conditions are plain function pointers, so a lambda here can't capture anything.
const Building buildings[] = {
    {.system = SysytemID::XianGuan, .hidesHub = true, .waits = innWaits, .needsLevel = false},
    {.system = SysytemID::Area,
     .hidesHub = true,
     .waits = [] { return timesCDConfigData.canUse(TCDT_ArenaChallenge); }},
    {.system = SysytemID::JuBaoPen, .hidesHub = true},
    {.system = SysytemID::XiuXian,
     .door = enters(SceneID::XiuXianSceneID),
     .waits = [] { return usesAreLeft(TCDT_XiuXianStart); }},
    {.system = SysytemID::ChanYuan},
    {.system = SysytemID::BaGuaLu, .hidesHub = true},
    {.system = SysytemID::DuoBao, .hidesHub = true},
    {.system = SysytemID::XianJi, .door = enters(SceneID::XianJiSceneID)},
    {.system = SysytemID::XianMeng, .door = enters(SceneID::XianMengSceneID), .waits = guildWaits, .needsLevel = false},
    {.system = SysytemID::FengShenBang,
     .door = enters(SceneID::FengshenbangSceneID),
     .waits = [] { return usesAreLeft(TCDT_FSBChallenge); }},
    {.system = SysytemID::XianYou, .needsLevel = false},
    {.system = SysytemID::DaNaoTianGong, .hidesHub = true},
    {.system = SysytemID::ShiLian,
     .door = enters(SceneID::DengTianTaSceneID),
     .waits = [] { return timesCDConfigData.canUse(TCDT_ShiLianChallengerTimes); }},
    {.system = SysytemID::RefreshShop},
    {.system = SysytemID::Announcement, .door = opens(announcement)},
    {.system = SysytemID::WorldBoss, .hidesHub = true},
};

}  // namespace

// The span only points at the table, which lives as long as the program.
std::span<const Building> homeBuildings() { return buildings; }
