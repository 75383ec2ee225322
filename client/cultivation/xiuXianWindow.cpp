/*
 * Shows what the cushions yield and lets the player swap his cushion, pay for a blessing, summon
 * with charms and set off. A tap changes nothing here by itself: it sends a request through
 * xiuXianData, and showData reads the result back from playerInfo, the bag and the tables. The
 * handlers are attached once the layout is open, because they are tied to its buttons.
 */
#include "client/cultivation/xiuXianWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/timesCDConfigData.h"
#include "client/cultivation/xiuXianData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/sprite.h"

using namespace TimesCDType;

XiuXianWindow xiuXianWindow;
XiuXianShuoMingWindow xiuXianShuoMingWindow;

constexpr int charms = 3;

// A charm in the bag goes before ingots: the price is asked only when there is none. In the
// request, the charm's item ID stands for paying with it and 0 for paying with ingots.
static void drawAnother() {
    if (const auto charm = playerInfo.getBag().getPlayerItemByTemplateID(cushionCharm))
        return alert.show(GameString::XiuXian_RefreshZuoDian2, Alert::OK_And_CANCEL,
                          [itemID = charm->ItemID] { xiuXianData.sendRefreshZuoDian(itemID); });
    alert.ConsumePrompt(timesCDConfigData.getUseCost(TCDT_XiuXianRefreshCushion), PlayerPoint::PT_YuanBao,
                        GameString::XiuXian_RefreshZuoDian1, [] { xiuXianData.sendRefreshZuoDian(0); });
}

void XiuXianWindow::pushWindow() {
    if (!open("xiuxianWindows")) return;
    onTap("btnRefresh", drawAnother);
    onTap("btnZhuFu", [] {
        alert.ConsumePrompt(
            timesCDConfigData.getUseCost(TCDT_XiuXianWish), PlayerPoint::PT_YuanBao,
            GameString::XiuXian_ZhuFu + ("\n按现在的坐垫，是" + xiuXianData.tenthOf(playerInfo.getCurXiuXianID())),
            [] { xiuXianData.sendZhuFu(); });
    });
    onTap("btnXiuXian", [this] {
        xiuXianData.sendStartXiuXian(playerInfo.getCurXiuXianID());
        close();
    });
    // The handler keeps its own copy of seat, as it runs long after the loop has ended.
    for (int seat = 1; seat <= charms; ++seat)
        onTap(fmt::format("btnZhaoHuan{}", seat), [seat] {
            // The bag is searched again at the tap, so a charm that has gone since the last
            // drawing sends nothing.
            if (const auto charm = playerInfo.getBag().getPlayerItemByTemplateID(charmFor(seat)))
                xiuXianData.sendZhaoHuanZuoDian(charm->ItemID);
        });
}

void XiuXianWindow::showData() {
    // The amounts below hold the blessing, but not what the Buddha adds.
    const auto buddhas = std::ranges::count_if(xiuXianData.foZuList(),
                                               [](const auto& buddha) { return secondsLeft(buddha.endTime) > 0; });
    // Two Buddhas still teaching make 20%, three make 30%; those whose time has run out don't
    // count.
    setText("labNote",
            buddhas ? fmt::format("佛祖正在讲法，所得再多{}%；收获到礼物盒里领", buddhas * 10) : "收获到礼物盒里领");
    const int chosen = playerInfo.getCurXiuXianID();
    const PartnerItemInfo* const head = partnerInfoData.getPartnerItemInfo(playerInfo.getPlayerHeadImg());
    for (int cushion = 1; cushion <= bestCushion; ++cushion) {
        get(fmt::format("selected{}", cushion))->setVisible(cushion == chosen);
        // Without a row for the player's portrait the frame is cleared.
        get<Sprite>(fmt::format("imgPlayer{}", cushion))
            ->setFrame(head ? actionManage.createAvatarFrame(head->image) : nullptr);
        // Nobody pays for a better one without knowing what it is worth.
        if (const XiuXianRow* const row = xiuXianData.xiuXianInfoAry.find(static_cast<std::uint32_t>(cushion))) {
            setText(fmt::format("labCoins{}", cushion), fmt::format("+{}", row->tongQian));
            setText(fmt::format("labJade{}", cushion), fmt::format("+{}", row->yuPai));
        }
    }
    // With the best cushion there is nothing left to draw for.
    get<MenuItem>("btnRefresh")->setEnabled(chosen < bestCushion);
    setText("btnRefresh", playerInfo.getBag().getPlayerItemByTemplateID(cushionCharm) ? "用换垫符" : "换一换");
    for (int seat = 1; seat <= charms; ++seat)
        get(fmt::format("charm{}", seat))
            ->setVisible(playerInfo.getBag().getPlayerItemByTemplateID(charmFor(seat)) != nullptr);
    if (const XiuXianRow* const row = xiuXianData.xiuXianInfoAry.find(static_cast<std::uint32_t>(chosen))) {
        setText("labTime", fmt::format("{}分钟", row->useTime));
        // The product is taken in 64 bits, so a large amount can't overflow before the division.
        // The division drops fractions: 155 with a blessing of 10 gives 155 * 110 / 100 = 170.
        const auto blessed = [](std::uint32_t amount) {
            return fmt::to_string(std::int64_t{amount} * (100 + xiuXianData.blessing()) / 100);
        };
        setText("labTongQian", blessed(row->tongQian));
        setText("labYuPai", blessed(row->yuPai));
    }
    setText("labZhuFu", fmt::format("{}%", xiuXianData.blessing()));
    // Once the blessing has reached its limit, no more can be bought.
    get<MenuItem>("btnZhuFu")->setEnabled(xiuXianData.blessing() < mostBlessing);
}
