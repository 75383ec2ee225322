/*
 * Registers a way in for the trials, which waits while a challenge can be used.
 */
#include "client/menu/wayIn.h"

#include "client/common/timesCDConfigData.h"

static const WayIn wayIn({.system = SysytemID::ShiLian,
                          .waits = [] { return timesCDConfigData.canUse(TimesCDType::TCDT_ShiLianChallengerTimes); }});
