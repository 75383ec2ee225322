/*
 * Tells the menu that the arena waits while a challenge can be used.
 */
#include "client/menu/wayIn.h"

#include "client/common/timesCDConfigData.h"

static const WayIn wayIn({.system = SysytemID::Area,
                          .waits = [] { return timesCDConfigData.canUse(TimesCDType::TCDT_ArenaChallenge); },
                          .hidesHub = true});
