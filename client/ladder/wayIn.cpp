/*
 * Lets the ladder's way in count as waiting while challenges remain.
 */
#include "client/menu/wayIn.h"

#include "client/common/timesCDConfigData.h"

static const WayIn wayIn({.system = SysytemID::FengShenBang, .waits = [] {
                              return timesCDConfigData.getRemainTimes(TimesCDType::TCDT_FSBChallenge) > 0;
                          }});
