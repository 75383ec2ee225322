/*
 * Reads the partner tables and answers questions about them. Kinds are read first, templates are
 * joined to their kind by fuid, and steps then group the templates by kind; the later tables hold
 * pointers into the earlier ones, which therefore must not change once they are read. Questions
 * about a kind as a whole go to its first step, and those about affinity go on from there to the
 * rows for its class and quality. What isn't found comes back as null, nullopt, an empty list or a
 * plain default, so callers have to expect that.
 */
#include "client/partner/partnerInfoData.h"

#include <algorithm>

#include "client/bag/itemTemplateData.h"
#include "client/bonds/juXianTaiData.h"
#include "engine/error.h"
#include "engine/lookUp.h"
#include "model/enumerations.h"
#include "model/tables/monsters.h"

PartnerInfoDataModule partnerInfoData;

namespace {

constexpr int lastJinJie = 7;

const GameTable<&PartnerKaExpRow::level> levelExp{"xml/kaexp.xml"};
const GameTable<&TianFuRow::id> talents{"xml/tianfu.xml"};

// By quality and step.
const FromTables<std::map<std::pair<std::uint8_t, std::uint8_t>, AdvanceInfo>> advances{+[] {
    std::map<std::pair<std::uint8_t, std::uint8_t>, AdvanceInfo> found;
    for (const AdvanceRow& row : readTable<AdvanceRow>("xml/advance.xml")) {
        // A second row with the same quality and step replaces the first altogether, needs
        // included.
        AdvanceInfo& info = found[{row.quality, row.cishu}] = {{}, row.level, row.is_myself == 1};
        // itemid, type and number are parallel columns, and an itemid of 0 marks an unused place:
        // {12, 0, 15} gives two needs, with type and number taken from places 0 and 2.
        for (std::size_t i = 0; i < row.itemid.size(); ++i)
            if (row.itemid[i] != 0) info.needItemSet.push_back({row.type[i], row.itemid[i], row.number[i]});
    }
    return found;
}};

using ClassAndQuality = std::pair<std::uint8_t, std::uint8_t>;
// Rows stay in the order of the file. The searches below compare the level in each row, so they
// don't depend on that order.
const FromTables<std::map<ClassAndQuality, std::vector<FairyMagicRow>>> affinityLevels{+[] {
    std::map<ClassAndQuality, std::vector<FairyMagicRow>> found;
    for (const FairyMagicRow& row : readTable<FairyMagicRow>("xml/fairymagic.xml"))
        found[{row.zhiYe, row.quality}].push_back(row);
    return found;
}};

}  // namespace

PartnerInfoDataModule::Kinds PartnerInfoDataModule::readKinds() {
    Kinds kinds;
    for (PartnerTypeRow& row : readTable<PartnerTypeRow>("xml/partnertype.xml")) {
        // The row is moved in the same statement that uses its itemID as key; the id keeps its
        // value only because it is a plain number.
        PartnerTypeInfo& kind = kinds[row.itemID] = {std::move(row), {}};
        for (std::uint16_t bondID : kind.xianyuanid)
            if (const XianYuanRow* bond = juXianTaiData.getXianYuanItem(bondID)) kind.XiaYuanTable[bondID] = bond->name;
    }
    return kinds;
}

// Needs the kinds and the special equipment. readKinds must therefore never ask for a template, or
// the two would wait for each other.
PartnerInfoDataModule::Templates PartnerInfoDataModule::readTemplates() {
    Templates templates;
    std::string unknown;
    for (PartnerTemplateRow& row : readTable<PartnerTemplateRow>("xml/partnertemplate.xml")) {
        const PartnerTypeInfo* kind = lookUp(*partnerInfoData.partnerTypeInfoAry, row.fuid);
        if (!kind) {
            // Such a row gets no template, so no lookup finds it. The ids are gathered for a
            // single complaint after the loop.
            unknown += " " + std::to_string(row.itemID);
            continue;
        }
        PartnerItemInfo& info = templates[row.itemID];
        // Only the columns of the table are assigned, through the base class; the other fields are
        // worked out below. From here on read `info`, since the strings of `row` have been moved
        // away.
        static_cast<PartnerTemplateRow&>(info) = std::move(row);
        info.shredName = info.name + "碎片";
        info.type = kind->type;
        // Points into the table of kinds, so all templates of a kind share one list of names.
        info.XiaYuanTable = &kind->XiaYuanTable;
        for (const SpecialEquipmentAddition& addition : *itemTemplateData.specialEquipmentAddition)
            if (addition.partnerTypeID == info.fuid) info.SpecialEqupmentAdditions.push_back(&addition);
    }
    if (!unknown.empty()) complain("xml/partnertemplate.xml: partners of no known kind:" + unknown);
    return templates;
}

PartnerInfoDataModule::Steps PartnerInfoDataModule::readSteps() {
    Steps steps;
    // Within a kind the order is the one in which the template table is walked, and firstStep
    // relies on it by taking the front.
    for (const auto& [templateID, info] : *partnerInfoData.partnerItemInfoAry) steps[info.fuid].push_back(&info);
    return steps;
}

const PartnerItemInfo* PartnerInfoDataModule::getPartnerItemInfo(std::uint16_t templateID) const {
    return lookUp(*partnerItemInfoAry, templateID);
}

const std::vector<const PartnerItemInfo*>& PartnerInfoDataModule::getPartnerTemplateByTypeID(std::uint32_t fuid) const {
    // Lets an unknown kind return a reference too; it is static because the reference must outlive
    // the call.
    static const std::vector<const PartnerItemInfo*> none;
    const auto* steps = lookUp(*partnerItemAdvanceInfoAry, fuid);
    return steps ? *steps : none;
}

// Null if the kind has no template at that step, as when asked for the one after its last.
const PartnerItemInfo* PartnerInfoDataModule::getNextJinJiePartnertemplateData(std::uint32_t fuid, int jinjie) const {
    for (const PartnerItemInfo* info : getPartnerTemplateByTypeID(fuid))
        if (info->jinjie == jinjie) return info;
    return nullptr;
}

// Stands for the kind wherever only a fuid is known. It is null for a kind without templates, and
// the three getters below then fall back on an empty name, image 0 and wood.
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

std::uint8_t PartnerInfoDataModule::getPartnerQualityByID(std::uint32_t fuid) const {
    const PartnerItemInfo* info = firstStep(fuid);
    return info ? info->quality : static_cast<std::uint8_t>(PartnerQuality::wood);
}

const MonsterRow* PartnerInfoDataModule::getMonsterItemInfo(std::uint16_t monsterID) const {
    return lookUp(*monsters, monsterID);
}

const TianFuRow* PartnerInfoDataModule::getTianFuInfo(std::uint16_t talentID) const { return talents.find(talentID); }

// The table has a row for each level and a column for each quality. Nullopt means that the level
// has no row or the quality is none of the five, which is not the same as needing 0.
std::optional<std::uint32_t> PartnerInfoDataModule::getUpGradNeedExpBy(std::uint16_t level,
                                                                       std::uint8_t quality) const {
    const PartnerKaExpRow* row = levelExp.find(level);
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
    // Rows are filed under the step they lead to: at step 3, row 4 is read. At 7 the minimum gives
    // row 7 again, so a result doesn't prove that another step exists.
    const auto step = static_cast<std::uint8_t>(std::min(info.jinjie + 1, lastJinJie));
    const AdvanceInfo* found = lookUp(*advances, std::pair{info.quality, step});
    if (!found) return std::nullopt;
    // Copied, because the needs are changed below for this partner while the table serves all of
    // them.
    AdvanceInfo advance = *found;
    // Here whatever partners the row names give way to one of his own template. They are erased
    // before he is added, or he would be erased with them.
    if (advance.is_myself) {
        std::erase_if(advance.needItemSet, [](const auto& need) { return need.type == GetGameItemType::Partner; });
        advance.needItemSet.push_back({GetGameItemType::Partner, info.itemID, 1});
    }
    return advance;
}

bool PartnerInfoDataModule::isMingJiang(std::uint32_t fuid) const {
    return getPartnerQualityByID(fuid) >= PartnerQuality::copper;
}

// Full means that the next level has no row: with rows 1 to 10, level 10 is full and 9 is not.
// firstStep comes first because an unknown kind has no rows either and would pass for full.
bool PartnerInfoDataModule::isMingJiangFullLv(std::uint32_t fuid, int level) const {
    return firstStep(fuid) && !getInfoByPartnerFidAndLv(fuid, level + 1);
}

const std::vector<FairyMagicRow>& PartnerInfoDataModule::affinity(std::uint8_t zhiYe, std::uint8_t quality) const {
    static const std::vector<FairyMagicRow> none;
    const auto* rows = lookUp(*affinityLevels, ClassAndQuality{zhiYe, quality});
    return rows ? *rows : none;
}

const std::vector<FairyMagicRow>& PartnerInfoDataModule::getMingJiangShuXingByID(std::uint32_t fuid) const {
    const PartnerItemInfo* info = firstStep(fuid);
    return info ? affinity(info->zhiYe, info->quality) : affinity(0, 0);
}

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

// Nullopt if the player has no such general or no row fits the general's present level.
std::optional<HaoGanJiaCheng> PartnerInfoDataModule::getHaoGanJiaChengAry(const PartnerItemInfo& info) const {
    const MingJiang* general = lookUp(player_->generals, info.fuid);
    if (!general || !getFairyMagicInfo(info.zhiYe, info.quality, general->haoGanLevel)) return std::nullopt;
    HaoGanJiaCheng sum;
    // Each row holds only what its own level adds, so all up to the present one are summed: with
    // attack 10, 15 and 20 for levels 1 to 3, level 2 gives 25.
    for (const FairyMagicRow& row : affinity(info.zhiYe, info.quality))
        if (row.level <= general->haoGanLevel) {
            sum.atk += row.add_attack;
            sum.def += row.add_def;
            sum.hp += row.add_life;
        }
    return sum;
}
