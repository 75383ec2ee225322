/*
 * Lists partners on four tabs and passes the id of the tapped one to pick. pushWindow prepares the
 * tabs and the line about the excluded race; fill builds the list of a single tab. In a trial both
 * take their data from formationData, otherwise the list comes from playerInfo.
 */
#include "client/lineup/partnerSelectWindow.h"

#include <fmt/format.h>

#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/textLabel.h"

PartnerSelectWindow partnerSelectWindow;

// Counted from 0, while the layout names its tabs and lists from 1: this one fills scroll4.
constexpr std::size_t everybody = 3;  // the tab after those of the three classes

void PartnerSelectWindow::pushWindow() {
    if (!open("partnerselectwin")) return;
    // Outside a trial the race isn't asked for, and 0 leaves the line empty.
    const int excluded = formationData.getCurrShiLianType() ? formationData.getExcludedRace() : 0;
    setText("labExcluded", excluded ? fmt::format("{}族不能出战", GameString::PartnerType[excluded]) : "");
    std::vector<Tab> tabs;
    for (std::size_t tab = 1; tab <= everybody + 1; ++tab)
        tabs.push_back({fmt::format("btnTap{}", tab), fmt::format("scroll{}", tab)});
    showTabs(tabs, everybody, [this](std::size_t tab) { fill(tab); });
}

void PartnerSelectWindow::fill(std::size_t tab) {
    const bool trial = formationData.getCurrShiLianType() != 0;
    const auto all = trial ? formationData.getCurrShiLianPartnerAry() : playerInfo.getSortPartnerAry();
    std::vector<std::shared_ptr<Partner>> shown;
    // zhiYe starts at 1, so tab 0 shows those with 1 and tab 2 those with 3.
    for (const auto& partner : all)
        if (tab == everybody || partner->partnerItemInfo->zhiYe == tab + 1) shown.push_back(partner);
    get<KXDataList>(fmt::format("scroll{}", tab + 1))->showRows(shown, [this](Layout& row, const auto& partner) {
        showPartnerCard(row, *partner);
        onTap(row.get<MenuItem>("btnAvatarHead"), [this, id = partner->partnerID] { pick(id); });
    });
}
