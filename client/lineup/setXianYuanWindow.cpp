/*
 * Lists the active bonds that lend an assistant, with up to five members each, and sends the
 * player's choice through formationData. showData collects the bonds and finds the player's
 * partner for each place; showMember then decides whether he fights, assists or can be chosen. The
 * race rules of a trial are kept in mayAssist.
 */
#include "client/lineup/setXianYuanWindow.h"

#include <fmt/format.h>

#include "client/bonds/juXianTaiData.h"
#include "client/common/rewardSlot.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/dataList.h"

SetXianYuanWindow setXianYuanWindow;

namespace {

// The row has member places 1 to 5. The loop in showData visits all of them even for a shorter
// bond, so that unused places are hidden.
constexpr std::size_t mostMembers = 5;

bool lendsAssistant(std::uint16_t bondID) {
    const int status = juXianTaiData.getXianYuanStatus(bondID);
    return status == XianYuanStatus::CanSetAssist || status == XianYuanStatus::CanUseAssist;
}

// A trial takes only certain races.
bool mayAssist(const Partner& partner) {
    // Nobody can fight and assist at once.
    if (formationData.partnerIsFormation(partner.partnerID)) return false;
    const int race = partner.partnerItemInfo->type;
    // The Fo trial takes two races, Ren and Fo, and the other two trials one each. A partner of
    // race Ren is therefore refused in the Yao and Xian trials and accepted in the Fo trial and
    // outside trials.
    switch (formationData.getCurrShiLianType()) {
        case ShiLianType::Yao:
            return race == PartnerType::Yao;
        case ShiLianType::Xian:
            return race == PartnerType::Xian;
        case ShiLianType::Fo:
            return race == PartnerType::Ren || race == PartnerType::Fo;
        default:
            return true;
    }
}

}  // namespace

void SetXianYuanWindow::pushWindow() { open("setxianyuanwin"); }

void SetXianYuanWindow::showData() {
    // Keeps pointers to the bond rows themselves, because showMember recognises the current bond
    // by its address; copies would never match.
    std::vector<const XianYuanRow*> bonds;
    for (const auto& [bondID, bond] : playerInfo.getActivedXianYuanAry())
        if (lendsAssistant(bondID)) bonds.push_back(bond);
    get("labHint")->setVisible(!bonds.empty());
    get<KXDataList>("xianYuanList_scrollview")->showRows(bonds, [](Layout& row, const XianYuanRow* bond) {
        row.setText("labXianYuanName", bond->name);
        const auto& kinds = bond->PartnerTemplateTable;
        for (std::size_t index = 0; index < mostMembers; ++index) {
            const auto partner = index < kinds.size() ? playerInfo.getPartnerByFuID(kinds[index]) : nullptr;
            showMember(row, static_cast<int>(index) + 1, *bond, partner.get());
        }
    });
}

// Whom the player doesn't have leaves his place empty.
void SetXianYuanWindow::showMember(const Layout& row, int place, const XianYuanRow& bond, const Partner* partner) {
    row.get(fmt::format("member{}", place))->setVisible(partner != nullptr);
    if (!partner) return;
    const bool fights = formationData.partnerIsFormation(partner->partnerID);
    // Both conditions are needed: a partner may belong to several bonds, and only the one he
    // assists through gets the tick.
    const bool assists = playerInfo.getXianYuanItem() == &bond && formationData.partnerIsYuanZhu(partner->partnerID);
    // The ids are copied, since the tap comes after this call has returned.
    const auto choose = [bondID = bond.xianyuanID, partnerID = static_cast<std::uint32_t>(partner->partnerID)] {
        formationData.sendSetXianYuan(bondID, partnerID);
    };
    // Who assists already can't be chosen again, so his head doesn't react and his check is ticked
    // but disabled.
    const bool free = mayAssist(*partner) && !assists;
    showReward(row.get(fmt::format("btnAvatarHead{}", place)),
               {GetGameItemType::Partner, partner->partnerItemInfo->itemID, 1},
               free ? std::function<void()>(choose) : nullptr);
    row.get(fmt::format("imgZhan{}", place))->setVisible(fights);
    auto* const check = row.get<ToggleMenuItem>(fmt::format("btnCheck{}", place));
    // Who fights shows the imgZhan mark in place of a check. Who is refused for his race keeps a
    // check, but an empty and disabled one.
    check->setVisible(!fights);
    check->setSelectedIndex(assists ? 1 : 0);
    check->setEnabled(free);
    onTap(check, choose);
}
