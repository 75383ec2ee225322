/*
 * Lists the advances in xianJiData by the quality of the partner they lead to, one tab and one
 * paged list for each of copper, silver and gold. pushWindow() fills all three lists at once, and
 * the tabs only switch between them. Tapping an avatar shows details, while the other button picks
 * the advance's id for the caller. now_->tab decides which list the arrows and the page numbers
 * refer to.
 */
#include "client/altar/xianJiPartnerWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/altar/xianJiData.h"
#include "client/common/actionManage.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "engine/script.h"
#include "engine/sprite.h"
#include "model/enumerations.h"

XianJiPartnerWindow xianJiPartnerWindow;

void XianJiPartnerWindow::pushWindow() {
    if (!open("xianJiPartnerWindow")) return;
    const auto show = [this](Layout& row, const AltarAdvance& advance) {
        // Dereferenced without a check, because the loop below lets no advance into a list whose
        // template isn't found.
        const PartnerItemInfo& info = *partnerInfoData.getPartnerItemInfo(advance.partnerID);
        showPortrait(row, "imgQuality", "imgAvatar", info);
        actionManage.setPartnerZhiYeIcon(row.get<Sprite>("imgZhiYe"), info.itemID);
        row.setText("labName", info.name);
        row.get("labName")->setColor(getColorByQuality(info.quality));
        row.setText("labAttack", std::to_string(info.Attack));
        row.setText("labDefense", std::to_string(info.Defense));
        row.setText("labHp", std::to_string(info.HP));
        row.setText("labSpeed", std::to_string(info.atkSpeed));
        row.setText("labHun", std::to_string(advance.zhi));
        // The template's ID is copied into the handler, as the tap comes long after this row has
        // been filled.
        onTap(row.get<MenuItem>("btnAvatar"), [this, templateID = info.itemID] {
            showDetails(getWindow(), {GetGameItemType::Partner, templateID, 1});
        });
        onTap(row.get<MenuItem>("btnJinJie"), [this, id = advance.id] { pick(id); });
    };
    for (const int quality : {PartnerQuality::copper, PartnerQuality::silver, PartnerQuality::gold}) {
        std::vector<AltarAdvance> advances;
        for (const auto& [templateID, advance] : xianJiData.advanceInfoAry) {
            const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(advance.partnerID);
            // An advance to any other quality, such as iron, appears in no list.
            if (info && info->quality == quality) advances.push_back(advance);
        }
        // This needs copper, silver and gold to be consecutive numbers: silver lies one above
        // copper and so fills "scrollPartnerList2".
        get<KXDataList>(fmt::format("scrollPartnerList{}", quality - PartnerQuality::copper + 1))
            ->showRows(advances, show);
    }
    showTabs({{"btnQingTongContainer", "scrollPartnerList1"},
              {"btnBaiYinContainer", "scrollPartnerList2"},
              {"btnHuangJinContainer", "scrollPartnerList3"}},
             0, [this](std::size_t tab) {
                 // The tab has to be stored first, since list() finds the visible list by it. Each
                 // change of tab starts again at page 1.
                 now_->tab = tab;
                 list()->turnToPage(1, 0);
             });
    onTap("btnPre", [this] { list()->turnToPage(list()->page() - 1); });
    onTap("btnNext", [this] { list()->turnToPage(list()->page() + 1); });
    // Here tab counts from 1 like the nodes, while now_->tab counts from 0. A loaded page reports
    // changed data, so that showData() writes the new page number.
    for (std::size_t tab = 1; tab <= 3; ++tab)
        get<KXDataList>(fmt::format("scrollPartnerList{}", tab))->addEventPageLoad([](std::size_t) { dataChanged(); });
}

KXDataList* XianJiPartnerWindow::list() const {
    return get<KXDataList>(fmt::format("scrollPartnerList{}", now_->tab + 1));
}

void XianJiPartnerWindow::showData() {
    setText("digital1", std::to_string(list()->page()));
    // An empty list has no pages but is shown as having one.
    setText("digital2", std::to_string(std::max<std::size_t>(1, list()->pages())));
}

// Nothing leads here yet, and no table has an advance.
static const SampleWindow sample("xianJiPartnerWindow", [] {
    std::uint16_t id = 0;
    for (const std::uint16_t templateID : {177, 185, 193, 225, 265, 217, 576, 321})
        xianJiData.advanceInfoAry[++id] = {id, templateID, 100u * id};
    openOver(sceneManage.getCurrScene(), xianJiPartnerWindow);
});
