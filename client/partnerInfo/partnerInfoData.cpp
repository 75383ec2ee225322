/*
 * Loads the tables about partners, monsters, levels, steps, affinity and talents, and answers
 * questions about them. Each parse method empties its own tables first, so it can run again. Bonds
 * have to be loaded before the partner templates, which copy their names. Templates are kept by id
 * and, as pointers, by kind in the order of the file; many answers about a kind come from its
 * first template. Where nothing is found, the getters give null, no value, an empty list or a
 * plain default.
 */
#include "client/partnerInfo/partnerInfoData.h"

#include <algorithm>

#include "client/juXianTai/juXianTaiData.h"
#include "engine/error.h"
#include "engine/lookUp.h"
#include "engine/table.h"
#include "model/enumerations.h"

namespace {

// The highest step for which getAdvanceDataByCount asks the table.
constexpr int lastJinJie = 7;

}  // namespace

// Reads the kinds first and the templates after them, because each template takes its type and
// bonds from its kind.
void PartnerInfoDataModule::parsePartnertemplateXML() {
    partnerTypeInfoAry.clear();
    for (PartnerTypeRow& row : readTable<PartnerTypeRow>("xml/partnertype.xml")) {
        PartnerTypeInfo& kind = partnerTypeInfoAry[row.itemID] = {std::move(row), {}};
        // A bond that juXianTaiData doesn't know is left out, so whoever goes through this table
        // finds a row for each id.
        for (std::uint16_t bondID : kind.xianyuanid)
            if (const XianYuanRow* bond = juXianTaiData.getXianYuanItem(bondID)) kind.XiaYuanTable[bondID] = bond->name;
    }

    partnerItemInfoAry.clear();
    partnerItemAdvanceInfoAry.clear();
    // Collects the ids of all templates without a kind, so that one complaint names them together
    // while the others are loaded.
    std::string unknown;
    for (PartnerTemplateRow& row : readTable<PartnerTemplateRow>("xml/partnertemplate.xml")) {
        const PartnerTypeInfo* kind = lookUp(partnerTypeInfoAry, row.fuid);
        if (!kind) {
            unknown += " " + std::to_string(row.itemID);
            continue;
        }
        PartnerItemInfo& info = partnerItemInfoAry[row.itemID];
        // Assigns just the part that comes from the table; the fields added by PartnerItemInfo
        // follow below. From here on the texts are in info, as row has been moved from.
        static_cast<PartnerTemplateRow&>(info) = std::move(row);
        info.shredName = info.name + "碎片";
        info.type = kind->type;
        // Points into partnerTypeInfoAry, so the kinds mustn't be replaced without reading the
        // templates again.
        info.XiaYuanTable = &kind->XiaYuanTable;
        // These pointers are kept while partnerItemInfoAry still grows, so its entries have to
        // stay where they are. The order of the file becomes the order of the steps.
        partnerItemAdvanceInfoAry[info.fuid].push_back(&info);
    }
    if (!unknown.empty()) complain("xml/partnertemplate.xml: partners of no known kind:" + unknown);
}

void PartnerInfoDataModule::parseMonsterXML() {
    monsters_.clear();
    for (MonsterRow& row : readTable<MonsterRow>("xml/monster.xml")) monsters_[row.itemID] = std::move(row);
}

void PartnerInfoDataModule::parsePartnerKaExpXML() {
    levelExp_.clear();
    for (const PartnerKaExpRow& row : readTable<PartnerKaExpRow>("xml/kaexp.xml")) levelExp_[row.level] = row;
}

void PartnerInfoDataModule::parseAdvanceXML() {
    advances_.clear();
    for (const AdvanceRow& row : readTable<AdvanceRow>("xml/advance.xml")) {
        // Quality and step together are the key, so each quality has its own list of needs.
        AdvanceInfo& info = advances_[{row.quality, row.cishu}] = {{}, row.level, row.is_myself == 1};
        // The type, id and number of a need stand at the same index of three lists; an id of 0
        // marks no need and is passed over.
        for (std::size_t i = 0; i < row.itemid.size(); ++i)
            if (row.itemid[i] != 0) info.needItemSet.push_back({row.type[i], row.itemid[i], row.number[i]});
    }
}

// Groups the rows by zhiYe and quality; within a group they keep the order of the file.
void PartnerInfoDataModule::parseFairyMagicXML() {
    affinity_.clear();
    for (const FairyMagicRow& row : readTable<FairyMagicRow>("xml/fairymagic.xml"))
        affinity_[{row.zhiYe, row.quality}].push_back(row);
}

void PartnerInfoDataModule::parseTianFuXML() {
    talents_.clear();
    for (TianFuRow& row : readTable<TianFuRow>("xml/tianfu.xml")) talents_[row.id] = std::move(row);
}

const PartnerItemInfo* PartnerInfoDataModule::getPartnerItemInfo(std::uint16_t templateID) const {
    return lookUp(partnerItemInfoAry, templateID);
}

const std::vector<PartnerItemInfo*>& PartnerInfoDataModule::getPartnerTemplateByTypeID(std::uint32_t fuid) const {
    // Static, so that the reference stays valid after the return and callers can loop without a
    // check.
    static const std::vector<PartnerItemInfo*> none;
    const auto* steps = lookUp(partnerItemAdvanceInfoAry, fuid);
    return steps ? *steps : none;
}

// Looks for exactly this step, so asking for one beyond the last gives null.
const PartnerItemInfo* PartnerInfoDataModule::getNextJinJiePartnertemplateData(std::uint32_t fuid, int jinjie) const {
    for (const PartnerItemInfo* info : getPartnerTemplateByTypeID(fuid))
        if (info->jinjie == jinjie) return info;
    return nullptr;
}

// The first template of the kind in the file. Name, image and quality of a kind are all taken from
// it.
const PartnerItemInfo* PartnerInfoDataModule::firstStep(std::uint32_t fuid) const {
    const auto& steps = getPartnerTemplateByTypeID(fuid);
    return steps.empty() ? nullptr : steps.front();
}

std::string PartnerInfoDataModule::getPartnerNameByFuID(std::uint32_t fuid) const {
    const PartnerItemInfo* info = firstStep(fuid);
    return info ? info->name : "";
}

std::uint16_t PartnerInfoDataModule::getPartnerImageByFuID(std::uint32_t fuid) const {
    const PartnerItemInfo* info = firstStep(fuid);
    return info ? info->image : 0;
}

// An unknown kind counts as wood.
std::uint8_t PartnerInfoDataModule::getPartnerQualityByID(std::uint32_t fuid) const {
    const PartnerItemInfo* info = firstStep(fuid);
    return info ? info->quality : static_cast<std::uint8_t>(PartnerQuality::wood);
}

const MonsterRow* PartnerInfoDataModule::getMonsterItemInfo(std::uint16_t monsterID) const {
    return lookUp(monsters_, monsterID);
}

const TianFuRow* PartnerInfoDataModule::getTianFuInfo(std::uint16_t talentID) const {
    return lookUp(talents_, talentID);
}

// Each level has one row with a column for every quality. No value means that the level isn't in
// the table or the quality isn't one of the five; the level window takes that as 0.
std::optional<std::uint32_t> PartnerInfoDataModule::getUpGradNeedExpBy(std::uint16_t level,
                                                                       std::uint8_t quality) const {
    const PartnerKaExpRow* row = lookUp(levelExp_, level);
    if (!row) return std::nullopt;
    switch (quality) {
        case PartnerQuality::wood:
            return row->whiteexp;
        case PartnerQuality::iron:
            return row->greenexp;
        case PartnerQuality::copper:
            return row->blueexp;
        case PartnerQuality::silver:
            return row->purpleexp;
        case PartnerQuality::gold:
            return row->yellowexp;
        default:
            return std::nullopt;
    }
}

std::optional<AdvanceInfo> PartnerInfoDataModule::getAdvanceDataByCount(const PartnerItemInfo& info) const {
    // From step 3 this asks for row 4; at step 7 it stays at 7, as 8 is cut down.
    const auto step = static_cast<std::uint8_t>(std::min(info.jinjie + 1, lastJinJie));
    const AdvanceInfo* found = lookUp(advances_, std::pair{info.quality, step});
    if (!found) return std::nullopt;
    // A copy, because the needs are changed below for this one partner and the table must stay as
    // it was read.
    AdvanceInfo advance = *found;
    if (advance.is_myself) {
        // The partners named by the table give way to one of the same template: for a partner with
        // itemID 205, the list ends with one partner 205, while its other items remain.
        std::erase_if(advance.needItemSet, [](const auto& need) { return need.type == GetGameItemType::Partner; });
        advance.needItemSet.push_back({GetGameItemType::Partner, info.itemID, 1});
    }
    return advance;
}

bool PartnerInfoDataModule::isMingJiang(std::uint32_t fuid) const {
    return getPartnerQualityByID(fuid) >= PartnerQuality::copper;
}

bool PartnerInfoDataModule::isMingJiangFullLv(std::uint32_t fuid, int level) const {
    // He is full if no row exists for the level above: with rows 1 to 10, level 10 asks for 11 and
    // is full, level 9 isn't. The first test keeps an unknown kind, which has no rows either, from
    // passing as full.
    return firstStep(fuid) && !getInfoByPartnerFidAndLv(fuid, level + 1);
}

const std::vector<FairyMagicRow>& PartnerInfoDataModule::affinity(std::uint8_t zhiYe, std::uint8_t quality) const {
    static const std::vector<FairyMagicRow> none;
    const auto* rows = lookUp(affinity_, ClassAndQuality{zhiYe, quality});
    return rows ? *rows : none;
}

const std::vector<FairyMagicRow>& PartnerInfoDataModule::getMingJiangShuXingByID(std::uint32_t fuid) const {
    const PartnerItemInfo* info = firstStep(fuid);
    return info ? affinity(info->zhiYe, info->quality) : affinity(0, 0);
}

// Finds the affinity row for a kind by the zhiYe and quality of its first template; null if the
// kind or the level is unknown.
const FairyMagicRow* PartnerInfoDataModule::getInfoByPartnerFidAndLv(std::uint32_t fuid, int level) const {
    const PartnerItemInfo* info = firstStep(fuid);
    return info ? getFairyMagicInfo(info->zhiYe, info->quality, level) : nullptr;
}

const FairyMagicRow* PartnerInfoDataModule::getFairyMagicInfo(std::uint8_t zhiYe, std::uint8_t quality,
                                                              int level) const {
    for (const FairyMagicRow& row : affinity(zhiYe, quality))
        if (row.level == level) return &row;
    return nullptr;
}

// Adds up what affinity gives to a partner. There is no value if the player has no general of this
// kind, or if the table has no row for the general's exact level.
std::optional<HaoGanJiaCheng> PartnerInfoDataModule::getHaoGanJiaChengAry(const PartnerItemInfo& info) const {
    const MingJiang* general = lookUp(player_->generals, info.fuid);
    if (!general || !getFairyMagicInfo(info.zhiYe, info.quality, general->haoGanLevel)) return std::nullopt;
    HaoGanJiaCheng sum;
    // Each row holds what its own level adds, so all up to his level are summed. With 10, 15 and
    // 20 attack for levels 1 to 3, a general at level 2 gives 25.
    for (const FairyMagicRow& row : affinity(info.zhiYe, info.quality))
        if (row.level <= general->haoGanLevel) {
            sum.atk += row.add_attack;
            sum.def += row.add_def;
            sum.hp += row.add_life;
        }
    return sum;
}
