/*
 * Registers the guild's entrance, which leads to its scene and counts as waiting while a guild
 * member can check in or has TCDT_KangDaQi turns left.
 */
#include "client/menu/wayIn.h"

#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"

static bool guildWaits() {
    return playerInfo.getGuildID() > 0 && (timesCDConfigData.canUse(TimesCDType::TCDT_XianMengCheckin) ||
                                           timesCDConfigData.getRemainTimes(TimesCDType::TCDT_KangDaQi) > 0);
}
static const WayIn wayIn({.system = SysytemID::XianMeng,
                          .door = enters(SceneID::XianMengSceneID),
                          .waits = guildWaits});
