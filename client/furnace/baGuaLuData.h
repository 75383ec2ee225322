#pragma once
#include <memory>
#include <vector>

#include "model/forgeRules.h"

struct Partner;
struct PlayerItem;

// What furnace and forge choose from, and the tables that they go by. A row that is missing is nullptr.
struct BaGuaLuDataModule {
    const StrengthExpInfo* getStrengthEquipExp(int level) const;
    const EquipMaterialExp* getEquipMaterialExp(int quality) const;
    const EmbedgemLvInfo* getEmbedgemLvInfo(int gemLv) const;
    const EmbedgemInfo* getEmbedgemInfo(std::uint16_t gemTemplateID) const;
    std::vector<const EmbedgemInfo*> getEmbedgemInfoByLv(int gemLv) const;

    // Partners who wear anything, in their usual order.
    std::vector<std::shared_ptr<Partner>> getEquipPartnerAry() const;

    using Items = std::vector<std::shared_ptr<PlayerItem>>;
    // Of the bag: equipment with gems, the best first; gems, the plainest first.
    Items getBagBaoShiEquipAry() const;
    Items getBaoShiAry() const;
    // A piece takes one gem of each kind.
    bool takes(const PlayerItem& piece, const PlayerItem& gem) const;
    // Whether the bag has a gem that anything takes that somebody wears.
    bool anyGemFits() const;
    // Whetstones, then equipment of a kind; or all there is, equipment by kind.
    Items getBagEquipTypeAry(int subType) const;
    Items getBaGuaLuBagData() const;
};
extern BaGuaLuDataModule baGuaLuData;
