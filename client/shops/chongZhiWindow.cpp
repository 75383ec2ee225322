/*
 * Shows up to six offers for money, with the ingots each one brings, and the ingots the player
 * has. What stays the same while the window is open, the amounts, prices and buttons, is filled in
 * once by pushWindow; showData writes the balance and the bonus lines, which depend on whether the
 * doubling activity is open. Both go through offerAt, so they agree on which row belongs to which
 * place.
 */
#include "client/shops/chongZhiWindow.h"

#include <fmt/format.h>

#include "client/activities/activityData.h"
#include "client/common/alert.h"
#include "client/lib/commonLib.h"
#include "client/lib/hyperLabel.h"
#include "client/login/device.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/shops/shopData.h"
#include "client/shops/vipWindow.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/format.h"

ChongZhiWindow chongZhiWindow;

constexpr std::uint32_t shownOffers = 6;
static const ChongZhiRow* offerAt(std::uint32_t place) {
    // Android's rows follow the first six: place 1 is row 1 elsewhere and row 7 there. Places
    // count from 1, as the names of the widgets do.
    return shopData.chongzhiInfoAry.find(onAndroid() ? shownOffers + place : place);
}

void ChongZhiWindow::pushWindow() {
    if (!open("chongzhiwin")) return;
    for (std::uint32_t place = 1; place <= shownOffers; ++place) {
        const ChongZhiRow* const offer = offerAt(place);
        get(fmt::format("offer{}", place))->setVisible(offer != nullptr);
        // The place is hidden by now, and there is no row to fill its numbers from.
        if (!offer) continue;
        get<Digital>(fmt::format("node_yuanBao{}", place))->SetNumber(offer->cz_yb);
        get<Digital>(fmt::format("node_money{}", place))->SetNumber(offer->cz_rmb);
        // Each number and its unit stand in the middle together.
        for (const char* const sum : {"amount", "price"}) showFirst(*get(fmt::format("{}{}", sum, place)), 2);
        onTap(fmt::format("btnBuy{}", place), [] { alert.show("暂未开放,敬请期待"); });
    }
    onTap("btnVip", [this] { openOver(getWindow(), vipWindow); });
}

void ChongZhiWindow::showData() {
    get<Digital>("playerYuBao")->SetNumber(playerInfo.getYuanBao());
    const bool doubled = activityData.checkActivityOpening(ActivityID::AID_ShuangBeiFanhuan);
    for (std::uint32_t place = 1; place <= shownOffers; ++place)
        if (const ChongZhiRow* const offer = offerAt(place))
            get<HyperLabel>(fmt::format("hSendYuanBao{}", place))
                ->setFontContent(format(GameString::ChongZhiWindow_SendYuanBao2, offer->onTop(doubled)));
}

static const WayIn wayIn({.button = "btnChongZhi", .door = opens(chongZhiWindow)});
