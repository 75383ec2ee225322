// When the hub shows the buttons of the activities, and what lights them. An activity that gets its window takes its
// line along into its own file.
#include "client/common/timesCDConfigData.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"

using namespace TimesCDType;

namespace {

bool always() { return true; }

const WayIn waysIn[] = {
    WayIn({.button = "btnActivity"}),
    WayIn({.button = "btnDengJiLiBao", .shown = [] { return playerInfo.getPlayerLv() < 70; }}),
    WayIn({.button = "btnLoginAward", .shown = [] { return timesCDConfigData.getUseTimes(TCDT_LoginAward) != 28; }}),
    WayIn({.button = "btnKaiFuQianDao", .shown = [] { return timesCDConfigData.getUseTimes(TCDT_Checkin) != 30; }}),
    WayIn({.button = "btnShouChong",
           .waits = always,
           .shown = [] { return timesCDConfigData.getRemainTimes(TCDT_FirstRecharge) != 0; }}),
    WayIn({.button = "btnZaiXian",
           // Its countdown may end within the last second.
           .waits =
               [] { return timesCDConfigData.getCDTime(TCDT_ZaiXianActivity) <= playerInfo.getNowForServerTime() + 1; },
           .shown = [] { return timesCDConfigData.getRemainTimes(TCDT_ZaiXianActivity) != 0; }}),
};

}  // namespace
