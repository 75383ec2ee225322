/*
 * Runs the fair, a bar of buttons with the panel of one chosen activity. The type picks a fixed
 * list; build() chooses its first entry on offer, and showData() fills the bar from the same list.
 * choose() closes the old panel and opens the new one through ActivityPanel, whose objects link
 * themselves into a chain as they are constructed. The same chain tells which buttons get a dot.
 * The type has to be set before build() runs, and disposing() resets it.
 */
#include "client/activities/activityScene.h"

#include <fmt/format.h>

#include <algorithm>
#include <span>
#include <vector>

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/needs.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/caiShenWindow.h"
#include "client/lib/centreItems.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/recharge/rechargeData.h"
#include "engine/dataList.h"
#include "engine/digital.h"

using namespace ActivityID;

ActivityScene activityScene;

namespace {

// In their order on the bar.
constexpr int allYear[] = {CaiShen,    LimitDiscounts, XuYuanChi,      VipGift,       Checkin,
                           VelMorText, ZhaiFan,        AID_YaoQianShu, AID_MonthCard, AID_ShuangBeiFanhuan};
constexpr int midAutumn[] = {AID_ZhongQiuSongLi, AID_ZhongQiuJuBaoPeng, AID_ZhongQiuDuiHuan};

// Any other type gives an empty span, with which build() chooses nothing. The spans view static
// arrays, so iterators from separate calls may be compared, as build() does.
std::span<const int> activitiesOf(int type) {
    switch (type) {
        case ActivityType::ActivityAll:
            return allYear;
        case ActivityType::ActivityZhongQiu:
            return midAutumn;
        default:
            return {};
    }
}

bool isOffered(int activity) {
    if (activityData.checkActivityOpening(static_cast<std::uint8_t>(activity))) return true;
    // What the wishing pool gives back is claimed after its end.
    return activity == XuYuanChi && timesCDConfigData.canUse(TimesCDType::TCDT_ReceiveXuYuanAward);
}

}  // namespace

// Walks the chain from the panel constructed last. Its head is null before any constructor runs,
// so panels in several files may register in whatever order their statics come. Nothing unlinks a
// panel, so it has to outlive every use of the chain.
const ActivityPanel* ActivityPanel::of(int activity) {
    for (const ActivityPanel* each = first; each; each = each->next_)
        if (each->activity_ == activity) return each;
    return nullptr;
}

// What waits behind another button of the hub has its dot there.
bool ActivityScene::checkTiShi() const {
    return std::ranges::any_of(allYear,
                               [](int activity) { return isOffered(activity) && ActivityPanel::waitsAt(activity); });
}

void ActivityScene::build() {
    readLayout("activityContainer", *layer(1));
    offsetNodeByDirection(*get("imgLeft"), 1);
    offsetNodeByDirection(*get("imgRight"), 2);
    onTap("btnClose", [this] { popScene(); });
    onTap("btnBuyTiLi", [] { buyTiLi(); });
    onTap("btnChongZhi", [this] { showRecharge(layer(1)); });

    const auto first = std::ranges::find_if(activitiesOf(type_), isOffered);
    if (first != activitiesOf(type_).end()) choose(*first);
}

void ActivityScene::showData() {
    get<Digital>("digital_tongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("digital_tiLi")->SetNumber(playerInfo.getTiLi());
    // Ingots still rolling in caiShenWindow are held back: with 500 owned and 80 rolling, the
    // counter reads 420.
    get<Digital>("digital_yuanbao")->SetNumber(playerInfo.getYuanBao() - caiShenWindow.rollingYuanBao());
    // The player isn't sent away from a panel whose time ends.
    std::vector<int> offered;
    // The copy keeps the order of the array. A chosen activity that has ended loses its button at
    // the first showData() after another has been chosen.
    std::ranges::copy_if(activitiesOf(type_), std::back_inserter(offered),
                         [this](int activity) { return activity == *chosen_ || isOffered(activity); });
    get<KXDataList>("scrollviewMenu")->showRows(offered, [this](Layout& row, int activity) {
        auto* const button = row.get<MenuItem>("bgBtn");
        button->setNormalImage(fmt::format("common_activityMenuItem_{}.png", activity));
        onTap(button, [this, activity] { choose(activity); });
        row.get("chosen")->setVisible(activity == *chosen_);
        row.get("imgTiShi")->setVisible(ActivityPanel::waitsAt(activity));
    });
    centreItems(*get<KXDataList>("scrollviewMenu"), 26);
}

void ActivityScene::choose(int activity) {
    sceneManage.playTurnPage();
    if (activity == *chosen_) return;
    // The old panel is found through *chosen_, so it has to be closed before the new ID is stored.
    // An activity without a panel can be chosen too; then nothing opens below the bar.
    if (const ActivityPanel* const open = ActivityPanel::of(*chosen_)) open->close();
    *chosen_ = activity;
    if (const ActivityPanel* const panel = ActivityPanel::of(activity)) panel->open(&layout());
}

void ActivityScene::disposing() {
    if (const ActivityPanel* const open = ActivityPanel::of(*chosen_)) open->close();
    type_ = 0;
}

// ---- The hub's ways in: to the fair as it always is, and to that of the moon festival

static Door showing(ActivityType::Value type) {
    // The type is set when the door is used, not when it is made, and before enters() runs,
    // because build() already reads it.
    return [type](const Visit& visit) {
        activityScene.setActivityType(type);
        return enters(SceneID::ActivitySceneID)(visit);
    };
}
static const WayIn fair({.button = "btnActivity", .door = showing(ActivityType::ActivityAll), .waits = [] {
                             return activityScene.checkTiShi();
                         }});
static const WayIn moonFestival({.button = "btnZhongQiuJiaJie",
                                 .door = showing(ActivityType::ActivityZhongQiu),
                                 .waits = [] { return std::ranges::any_of(midAutumn, ActivityPanel::waitsAt); },
                                 .shown = [] { return activityData.checkActivityOpening(AID_ZhongQiuSongLi); }});
