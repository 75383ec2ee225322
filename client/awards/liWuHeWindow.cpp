/*
 * Lists the gifts that awardData holds and has playerInfoData ask for the one that is tapped. A
 * gift that was received stays in the list, marked as claimed, until closed() has awardData forget
 * it.
 */
#include "client/awards/liWuHeWindow.h"

#include "client/awards/awardData.h"
#include "client/awards/awardRow.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"

LiWuHeWindowModule LiWuHeWindow;

// Five kinds of award have a fixed text in the client. Any other kind shows the title that came
// with the award itself.
static std::string titleOf(const packet::PlayerAwardList::Award& award) {
    switch (award.awardType) {
        case AwardType::AwardType_Area:
            return GameString::LiWuHeWindow_AreaTitle;
        case AwardType::AwardType_FSB:
            return GameString::LiWuHeWindow_FSBTitle;
        case AwardType::AwardType_DTT:
            return GameString::LiWuHeWindow_DTTTitle;
        case AwardType::AwardType_WB:
            return GameString::LiWuHeWindow_WBTitle;
        case AwardType::AwardType_KillWB:
            return GameString::LiWuHeWindow_KillWBTitle;
        default:
            return award.title;
    }
}

void LiWuHeWindowModule::showData() {
    get<KXDataList>("giftList")->showRows(awardData.getGifts(), [](Layout& row, const auto& entry) {
        const auto& [awardID, gift] = entry;
        showGain(row.get("reward"), gift.reward);
        row.setText("labTitle", titleOf(gift));
        // The ID is copied into the callback, which runs at a later tap, when the reference to
        // this entry may no longer hold.
        showAward(row, gift.yiLingQu ? AwardState::claimed : AwardState::waits, [id = awardID] {
            if (hasRoomForGains()) playerInfoData.sendReceiveAward(id);
        });
    });
}

// What was claimed stays to be seen until here.
void LiWuHeWindowModule::closed() { awardData.forgetClaimedGifts(); }

// Claimed gifts count here too until they are forgotten, so the button can outlast the last claim
// while the window is open.
static bool hadGift() { return !awardData.getGifts().empty(); }
static const WayIn liWuHeWayIn(
    {.button = "btnLiWuHe", .door = opens(LiWuHeWindow), .waits = hadGift, .shown = hadGift});
