/*
 * Lists the privileges that come with VIP: some open at a fixed level, the others set how often
 * something may be done in a day.
 */
#include "client/text/gameString.h"
#include "model/enumerations.h"

namespace {

using GameString::Privilege;
using namespace TimesCDType;

// A row sets either level or times, and the other keeps its default. Rows with times have one %d
// in content for the count, which isn't kept here; rows with level have none. Names may repeat, as
// 仙盟建设 does for levels 2 and 5.
constexpr Privilege privileges[] = {
    // From a level on
    {.name = "仙盟建设", .content = "开启第三档建设", .level = 2},
    {.name = "坐禅", .content = "开启第二个坐禅位", .level = 4},
    {.name = "仙盟建设", .content = "开启第四档建设", .level = 5},
    {.name = "祭坛", .content = "传承时可以留住高品者的八成经验", .level = 5},
    {.name = "修仙", .content = "可以召唤佛祖为众人加持", .level = 7},
    // More uses a day
    {.name = "体力购买", .content = "每天可以购买%d次体力", .times = TCDT_BuyTiLi},
    {.name = "耐力购买", .content = "夺宝时每天可以购买%d次耐力", .times = TCDT_BuyNaiLi},
    {.name = "摇钱树", .content = "每天可以摇%d次摇钱树", .times = TCDT_YaoQianShu},
    {.name = "仙家小店", .content = "每天可以免费刷新%d次", .times = TCDT_RefreshShopRefreshNum},
    {.name = "小店购买刷新", .content = "每天可以购买%d次刷新", .times = TCDT_RefreshShopRefresh},
    {.name = "封神榜挑战", .content = "每天可以购买%d次封神榜挑战", .times = TCDT_BuyChallengerTimes},
    {.name = "精英副本", .content = "每天可以购买%d次精英副本挑战", .times = TCDT_BuyEliteInstanceBattleTimes},
    {.name = "摇钱树副本", .content = "每天可以购买%d次摇钱树副本挑战", .times = TCDT_BuyYaoQianShuBattleTimes},
    {.name = "经验宝物副本", .content = "每天可以购买%d次经验宝物副本挑战", .times = TCDT_BuyJingYanBaoWuBattleTimes},
    {.name = "登天塔重置", .content = "每天可以购买%d次登天塔重置", .times = TCDT_BuyResetCountDTT},
    {.name = "仙盟副本", .content = "每天可以购买%d次仙盟副本挑战", .times = TCDT_GuildBuyAtkCount},
    {.name = "关卡次数", .content = "每个关卡每天可以多挑战%d次", .times = TCDT_Instance},
};

}  // namespace

constinit const Table<Privilege> GameString::VipWindow_vipAry = privileges;
