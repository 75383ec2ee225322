/*
 * Registers the way in to cultivation, which waits while the player has starts left.
 */
#include "client/menu/wayIn.h"

#include "client/common/timesCDConfigData.h"

static const WayIn wayIn({.system = SysytemID::XiuXian, .waits = [] {
                              return timesCDConfigData.getRemainTimes(TimesCDType::TCDT_XiuXianStart) > 0;
                          }});
