/*
 * Sorts the player's generals and lists those of one people at a time. showPeoples sets up the
 * tabs, and the chosen tab decides what showData lists. Both rely on offered, so the tab chosen at
 * the start agrees with its list. Derived windows narrow the list through offers and react to a
 * tap through chosen.
 */
#include "client/generals/generalsList.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/lib/centreItems.h"
#include "client/lib/colorLib.h"
#include "client/partner/portrait.h"
#include "engine/dataList.h"
#include "engine/lookUp.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

std::vector<MingJiang> generalsInOrder() {
    std::vector<MingJiang> generals;
    for (const auto& [fuid, general] : partnerInfoData.getMingJiangListAry()) generals.push_back(general);
    // Compares quality first and fuid second, both falling: (5, 12), (5, 7), (4, 30). The fuid
    // settles ties, so the order stays the same from call to call.
    std::ranges::sort(generals, std::greater{}, [](const MingJiang& general) {
        return std::pair(partnerInfoData.getPartnerQualityByID(general.fuid), general.fuid);
    });
    return generals;
}

std::vector<MingJiang> GeneralsList::offered(int people) const {
    std::vector<MingJiang> generals = generalsInOrder();
    // A general whose kind is unknown belongs to no people and is dropped before offers is asked.
    std::erase_if(generals, [=, this](const MingJiang& general) {
        const PartnerTypeInfo* const kind = lookUp(*partnerInfoData.partnerTypeInfoAry, general.fuid);
        return !kind || kind->type != people || !offers(general.fuid);
    });
    return generals;
}

// The first people that has any comes first.
void GeneralsList::showPeoples() {
    std::vector<Tab> peoples;
    std::size_t first = 0;
    // Runs backwards: inserting at the front still leaves the tabs in rising order, and the last
    // one found with somebody in it is the lowest. If nobody is offered at all, first stays 0.
    for (int people = PartnerType::Gui; people >= PartnerType::Yao; --people) {
        peoples.insert(peoples.begin(), {fmt::format("btnType{}", people)});
        if (!offered(people).empty()) first = static_cast<std::size_t>(people - PartnerType::Yao);
    }
    showTabs(peoples, first, [this](std::size_t tab) {
        list_->people = static_cast<int>(tab) + PartnerType::Yao;
        get<KXDataList>("generalList")->removeAll();  // each people begins at the edge
    });
}

void GeneralsList::showData() {
    const std::vector<MingJiang> generals = offered(list_->people);
    int sum = 0;
    auto* const list = get<KXDataList>("generalList");
    list->showRows(generals, [&](Layout& row, const MingJiang& general) {
        const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(general.fuid);
        if (steps.empty()) return;
        const PartnerItemInfo& first = *steps.front();
        showPortrait(row, "card", "imgAvatar", first);
        // The fuid is copied because generals is local and gone by the time of a tap.
        onTap(row.get<MenuItem>("btnPuTongAward"), [this, fuid = general.fuid] { chosen(fuid); });
        row.setText("labPartnerName", first.name);
        row.get("labPartnerName")->setColor(getColorByQuality(first.quality));
        row.setText("digital_haoGanLevel", std::to_string(general.haoGanLevel));
        sum += general.haoGanLevel;
    });
    centreItems(*list);
    setText("digital_haoGanValue", std::to_string(sum));
}
