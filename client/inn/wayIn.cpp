#include "client/menu/wayIn.h"

#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"

// A draw is free, or a token is there to pay it.
static bool innWaits() {
    constexpr int recruitToken = 205;
    return playerInfo.getBag().getPlayerItemNumByItemTemplateID(recruitToken) > 0 ||
           timesCDConfigData.coolDownIsOver(TimesCDType::TCDT_SuHeXiang) ||
           timesCDConfigData.coolDownIsOver(TimesCDType::TCDT_TianMuXiang);
}
static const WayIn wayIn({.system = SysytemID::XianGuan, .waits = innWaits, .hidesHub = true});
