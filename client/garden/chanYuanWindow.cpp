/*
 * Shows the garden: where the player meditates, how full each hall is, the two partner seats and
 * his means. Opening it starts the repeated query for the places, and showData draws everything
 * from chanYuanData and playerInfo. Tapping a hall leads to zuoChanWindow, tapping a seat to the
 * partner list, whose choice is sent to the server. Hall 0 is the place where he sits alone.
 */
#include "client/garden/chanYuanWindow.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/garden/chanYuanData.h"
#include "client/garden/zuoChanWindow.h"
#include "client/lib/askFor.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerListWindow.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/sprite.h"

ChanYuanWindow chanYuanWindow;
ChanYuanHelp chanYuanHelp;

void ChanYuanWindow::pushWindow() {
    if (!open("chanyuanwin")) return;
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    for (int hall = 0; hall <= gardenHalls; ++hall)
        onTap(fmt::format("btnHall{}", hall), [this, hall] { openOver(getWindow(), zuoChanWindow, hall); });
    onTap("btnHelp", [this] { openOver(getWindow(), chanYuanHelp); });
    keepAsking(layout(), [] { chanYuanData.sendQueryChanYuanInfo(); });
}

void ChanYuanWindow::showData() {
    const packet::SelfChanYuan& self = chanYuanData.getSelfChanYuanInfo();
    const ChanYuanPlace* const own = chanYuanData.getDaXiongBaoDianPlaceForMyself();
    // The hall's number if he holds a place there, 0 if he meditates alone, and -1 otherwise,
    // which matches no hall and so hides every mark.
    const int here = own ? own->RoomID : chanYuanData.isMeditating() ? 0 : -1;
    // The first seat's partner stands for the player in all the pictures; with that seat empty the
    // frames are cleared.
    const auto partner = playerInfo.getPartner(self.partnerID1);
    for (int hall = 0; hall <= gardenHalls; ++hall) {
        get(fmt::format("here{}", hall))->setVisible(hall == here);
        get<Sprite>(fmt::format("imgPartner{}", hall))
            ->setFrame(partner ? actionManage.createAvatarFrame(partner->partnerItemInfo->image) : nullptr);
        // Hall 0 has no places, and getPlace must not be called with it.
        if (hall == 0) continue;
        int held = 0;
        // Counted by the time left, not by the holder, so a place whose time has run out counts as
        // free even before the next list arrives. Each comparison adds 0 or 1.
        for (int place = 1; place <= gardenPlaces; ++place)
            held += secondsLeft(chanYuanData.getPlace(hall, place).EndTime) > 0;
        setText(fmt::format("labHall{}", hall), fmt::format("{}/{}", held, gardenPlaces));
    }
    showSeat(1, self.partnerID1);
    showSeat(2, self.partnerID2);
    get("lock2")->setVisible(playerInfo.getVipLevel() < secondPartnerVipLevel);
    get<Digital>("digital_tongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("digital_yuanBao")->SetNumber(playerInfo.getYuanBao());
    get<Digital>("digital_yuPai")->SetNumber(playerInfo.getYuPai());
    get<Digital>("digital_tiLi")->SetNumber(playerInfo.getTiLi());
}

// Whoever has gone meanwhile leaves his seat empty.
void ChanYuanWindow::showSeat(int slot, std::int64_t partnerID) {
    // An id that finds no partner gives an empty reward, but the slot can still be tapped to
    // choose another.
    const auto partner = playerInfo.getPartner(partnerID);
    showReward(get(fmt::format("partner{}", slot)),
               partner ? Reward{GetGameItemType::Partner, partner->partnerItemInfo->itemID, 1} : Reward{},
               [this, slot] { choosePartner(slot); });
}

void ChanYuanWindow::choosePartner(int slot) {
    // Partners can't be changed during a meditation. The second seat also needs the VIP level,
    // which showData only hints at with the lock.
    if (chanYuanData.isMeditating()) return alert.show(GameString::ChanYuan_PleaseStopZuoChan);
    if (slot == 2 && playerInfo.getVipLevel() < secondPartnerVipLevel)
        return alert.show(format(GameString::Activity_vipGiftBagLevel, secondPartnerVipLevel));
    partnerListWindow.setEndFun(whileOpen([this, slot](std::optional<std::int64_t> partnerID) {
        if (!partnerID) return;
        // Both seats are searched, so one partner can't fill the two of them, and choosing the one
        // already sitting there sends nothing.
        if (chanYuanData.meditates(*partnerID)) return alert.show(GameString::ChanYuan_SetPartner1);
        // The effect waits for the server's answer, by which time the new partner is already
        // stored in chanYuanData.
        chanYuanData.sendSetZuoChanPartner(slot, *partnerID, whileOpen([this, slot] {
                                               auto* const added = get<Layout>(fmt::format("added{}", slot));
                                               added->setVisible(true);
                                               added->run("tl_addPartner");
                                           }));
    }));
    openOver(getWindow(), partnerListWindow);
}

// The entry counts as waiting whenever no meditation is running, by the same test that decides
// whether a new one may begin.
static const WayIn wayIn({.system = SysytemID::ChanYuan,
                          .door = opens(chanYuanWindow),
                          .waits = [] { return chanYuanData.getNewChanZuo(); },
                          .hidesHub = true});
