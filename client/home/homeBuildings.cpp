#include "client/home/homeBuildings.h"

#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"
#include "client/version/announcement.h"

using namespace TimesCDType;

namespace {

bool coolDownIsOver(int times) { return timesCDConfigData.getCDTime(times) <= playerInfo.getNowForServerTime(); }
bool usesAreLeft(int times) { return timesCDConfigData.getRemainTimes(times) > 0; }

bool innWaits() {
    constexpr int recruitToken = 205;
    const GameContainer* const bag = playerInfo.getBag();
    return (bag && bag->getPlayerItemNumByItemTemplateID(recruitToken) > 0) || coolDownIsOver(TCDT_SuHeXiang) ||
           coolDownIsOver(TCDT_TianMuXiang);
}
bool guildWaits() {
    return playerInfo.getGuildID() > 0 &&
           (timesCDConfigData.canUse(TCDT_XianMengCheckin) || usesAreLeft(TCDT_KangDaQi));
}

const Building buildings[] = {
    {.system = SysytemID::XianGuan,
     .hidesHub = true,
     .checksHints = true,
     .checksDots = true,
     .waits = innWaits,
     .needsLevel = false},
    {.system = SysytemID::Area,
     .hidesHub = true,
     .checksDots = true,
     .waits = [] { return timesCDConfigData.canUse(TCDT_ArenaChallenge); }},
    {.system = SysytemID::JuBaoPen, .hidesHub = true, .checksHints = true},
    {.system = SysytemID::XiuXian,
     .door = enters(SceneID::XiuXianSceneID),
     .checksDots = true,
     .waits = [] { return usesAreLeft(TCDT_XiuXianStart); }},
    {.system = SysytemID::ChanYuan, .checksDots = true},
    {.system = SysytemID::BaGuaLu, .hidesHub = true},
    {.system = SysytemID::DuoBao, .hidesHub = true, .checksHints = true, .checksDots = true},
    {.system = SysytemID::XianJi, .door = enters(SceneID::XianJiSceneID), .checksDots = true},
    {.system = SysytemID::XianMeng,
     .door = enters(SceneID::XianMengSceneID),
     .checksDots = true,
     .waits = guildWaits,
     .needsLevel = false},
    {.system = SysytemID::FengShenBang,
     .door = enters(SceneID::FengshenbangSceneID),
     .checksDots = true,
     .waits = [] { return usesAreLeft(TCDT_FSBChallenge); }},
    {.system = SysytemID::XianYou, .checksDots = true, .needsLevel = false},
    {.system = SysytemID::DaNaoTianGong, .hidesHub = true},
    {.system = SysytemID::ShiLian,
     .door = enters(SceneID::DengTianTaSceneID),
     .checksDots = true,
     .waits = [] { return timesCDConfigData.canUse(TCDT_ShiLianChallengerTimes); }},
    {.system = SysytemID::RefreshShop},
    {.system = SysytemID::Announcement, .door = opens(announcement)},
    {.system = SysytemID::WorldBoss, .hidesHub = true},
};

}  // namespace

std::span<const Building> homeBuildings() { return buildings; }
