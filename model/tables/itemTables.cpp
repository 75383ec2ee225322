/*
 * Lists what a recipe takes, in slot order, passing over slots whose item is 0.
 */
#include "model/tables/itemTables.h"

#include <algorithm>

std::vector<EquipmentCompositeInfo::Material> EquipmentCompositeInfo::materials(bool merged) const {
    const int counts[] = {requirecount, requirecount2, requirecount3, requirecount4};
    std::vector<Material> found;
    for (std::size_t slot = 0; slot < requireitem.size(); ++slot) {
        if (!requireitem[slot]) continue;
        const auto known = std::find_if(found.begin(), found.end(),
                                        [&](const Material& material) { return material.itemID == requireitem[slot]; });
        // Counts 2 and 3 of one item become a single 5 at the first one's place; unmerged, they
        // stay two entries.
        if (merged && known != found.end())
            known->count += counts[slot];
        else
            found.push_back({requireitem[slot], counts[slot]});
    }
    return found;
}
