/*
 * Lists all bonds and shows the members, the gain and the reward of the chosen one. pushWindow
 * settles the order and the first choice at opening; showData fills the rows and ends with
 * showBond, which reads status and claims anew from juXianTaiData. Taps change the choice, open a
 * member's details or send a claim. The way in at the end asks the same data whether a reward
 * waits.
 */
#include "client/bonds/xianYuanWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bonds/juXianTaiData.h"
#include "client/common/actionManage.h"
#include "client/common/money.h"
#include "client/common/rewardDetails.h"
#include "client/lib/hyperLabel.h"
#include "client/menu/wayIn.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/traits.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/sprite.h"

XianYuanWindow xianYuanWindow;

namespace {

constexpr int mostMembers = 5;

// What the player can claim comes first, what he has claimed last.
int groupOf(std::uint16_t bondID) {
    // Asked first, because a claimed bond may still be active and would otherwise land in group 1
    // among those to claim.
    if (juXianTaiData.getLingQuStatusByID(bondID)) return 3;
    return juXianTaiData.isActive(bondID) ? 1 : 2;
}

}  // namespace

void XianYuanWindow::pushWindow() {
    if (!open("xianYuan")) return;
    for (const auto& [bondID, bond] : juXianTaiData.xianYuanInfoAry.rows()) now_->bonds.push_back(bond.xianyuanID);
    // Within a group the table's order stays. Sorting happens at opening only, so a bond claimed
    // meanwhile keeps its row.
    std::ranges::stable_sort(now_->bonds, {}, groupOf);
    // With an empty table the choice is 0, for which showBond finds no row and returns.
    now_->chosen = now_->bonds.empty() ? 0 : now_->bonds.front();
    // showBond shifts the group from this remembered position; starting from the current one, the
    // shifts would add up. With three members and slots 100 apart, it moves by 100 * (5 - 3) / 2 =
    // 100.
    now_->members = get("members")->position();
    // The choice is read at the tap, so one handler serves whichever bond is chosen by then.
    onTap("btnLingQu", [this] { juXianTaiData.sendReceiveXianYuanAward(static_cast<std::uint8_t>(now_->chosen)); });
}

void XianYuanWindow::showData() {
    get<KXDataList>("scrollView1")->showRows(now_->bonds, [this](Layout& row, std::uint16_t bondID) {
        // Used without a check, since these ids were taken from the same table.
        row.get<HyperLabel>("labName")->setFontContent(juXianTaiData.getXianYuanItem(bondID)->name);
        row.get("imgSelected")->setVisible(bondID == now_->chosen);
        row.get("imgTiShi")->setVisible(juXianTaiData.rewardWaits(bondID));
        row.get("imgYiDaCheng")->setVisible(juXianTaiData.isActive(bondID));
        onTap(row.get<MenuItem>("btnSelect"), [this, bondID] { now_->chosen = bondID; });
    });
    showBond();
}

void XianYuanWindow::showBond() {
    const XianYuanRow* const bond = juXianTaiData.getXianYuanItem(now_->chosen);
    if (!bond) return;
    // Counted from 1 in the sorted list, so it is the row's number and not the bond's id.
    const auto place = std::ranges::find(now_->bonds, now_->chosen) - now_->bonds.begin() + 1;
    setText("labIndex", fmt::format("第{}/{}段", place, now_->bonds.size()));
    get<HyperLabel>("labTitle")->setFontContent(bond->name);
    setText("labDes", bond->des);
    showMoney(get("award"), PlayerPoint::PT_YuanBao, bond->money);

    const auto& kinds = bond->PartnerTemplateTable;
    // The layout has five slots; members beyond the fifth aren't shown, though percentOf still
    // counts them.
    const int members = std::min(static_cast<int>(kinds.size()), mostMembers);
    for (int member = 1; member <= mostMembers; ++member) {
        Node* const slot = get(fmt::format("member{}", member));
        slot->setVisible(member <= members);
        if (member > members) continue;
        const std::uint16_t kind = kinds[static_cast<std::size_t>(member - 1)];
        // Any partner of the kind will do, whatever his template; without one the picture is grey.
        const bool isThere = playerInfo.getPartnerByFuID(kind) != nullptr;
        auto* const picture = slot->get<Sprite>("picture");
        picture->setFrame(actionManage.createAvatarFrame(partnerInfoData.getPartnerImageByFuID(kind)));
        picture->setGrey(!isThere);
        const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(kind);
        // A kind can have several templates; the details show the first, or get 0 if there is
        // none.
        const std::uint16_t templateID = steps.empty() ? std::uint16_t{0} : steps.front()->itemID;
        onTap(slot->get<MenuItem>("btnMember"), [this, templateID] {
            showDetails(getWindow(), {GetGameItemType::Partner, templateID, 1});
        });
    }
    // They stand in the middle, however many there are.
    const float room = get("member2")->position().x - get("member1")->position().x;
    get("members")->setPosition(now_->members + Point{room * static_cast<float>(mostMembers - members) / 2, 0});

    const bool active = juXianTaiData.isActive(now_->chosen);
    get("nodeYiJiHuo")->setVisible(active);
    get("labMissing")->setVisible(!active);
    setText("labMissing", "两位同在，便结成仙缘\n" + gainOf(*bond));
    if (active) {
        // The figure follows the partners he owns now, so it can be lower than the bond's full
        // value.
        setText("labJia", fmt::format("+{}%", juXianTaiData.percentOf(now_->chosen)));
        get<Sprite>("imgPropName")->setPicture(GameString::PropNameImages[bond->propType]);
    }
    const bool claimed = juXianTaiData.getLingQuStatusByID(now_->chosen);
    get("imgYiLingQu")->setVisible(claimed);
    get("btnLingQu")->setVisible(!claimed);
    // The button is visible for every unclaimed bond but works only once the bond is active and
    // the server's record has come.
    get<MenuItem>("btnLingQu")->setEnabled(juXianTaiData.rewardWaits(now_->chosen));
}

// The function asks on each call, so the answer follows new statuses and claims.
static const WayIn wayIn({.system = SysytemID::XianYuan, .door = opens(xianYuanWindow), .waits = [] {
                              return juXianTaiData.getXianYuanTiShi();
                          }});
