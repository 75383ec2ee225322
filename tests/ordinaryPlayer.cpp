#include "tests/ordinaryPlayer.h"

#include <algorithm>
#include <set>

#include "client/altar/xianJiData.h"
#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/battle/pveBattleSceneData.h"
#include "client/bonds/juXianTaiData.h"
#include "client/campaign/instanceData.h"
#include "client/common/timesCDConfigData.h"
#include "client/inn/draws.h"
#include "client/lineup/formationData.h"
#include "client/menu/menuData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/smelting/lianHuaLuData.h"
#include "engine/lookUp.h"
#include "model/growthRules.h"
#include "model/itemRules.h"
#include "model/smeltingRules.h"

namespace {

// What a tap and a look at its answer take.
constexpr double moment = 2;

std::uint32_t idOf(const Partner& partner) { return static_cast<std::uint32_t>(partner.partnerID); }
std::uint32_t kindOf(const Partner& partner) { return partner.partnerItemInfo->fuid; }

std::uint32_t missingExp(const Partner& partner) {
    return partner.upgradeNeedExp - std::min(partner.currExp, partner.upgradeNeedExp);
}

// That brings such a one from level 1 to that level.
std::uint32_t expUpTo(int level, std::uint8_t quality) {
    std::uint32_t exp = 0;
    for (int below = 1; below < level; ++below)
        exp += partnerInfoData.getUpGradNeedExpBy(static_cast<std::uint16_t>(below), quality).value_or(0);
    return exp;
}

}  // namespace

std::vector<std::shared_ptr<Partner>> OrdinaryPlayer::fighters() const {
    std::vector<std::shared_ptr<Partner>> fighters;
    for (const auto& [place, partnerID] : formationData.getFormationInfoAry())
        if (const auto partner = playerInfo.getPartner(partnerID)) fighters.push_back(partner);
    return fighters;
}

void OrdinaryPlayer::playOn() {
    claimChests();
    emptyBag();
    recruit();
    lineUp();
    offerSpareOnes();
    equip();
    partWithSpareOnes();
    giveGifts();
    constexpr int patience = 1000;
    for (int taps = 0; taps < patience && (advance() || raiseLowest() || strengthenLowest()); ++taps) pass_(moment);
    const auto goal = choose();
    if (goal && hasStamina(*goal->stage)) return fight(*goal);
    constexpr double rest = 1800;
    pass_(rest);
}

// ---- What he owns

void OrdinaryPlayer::claimChests() {
    for (const auto& [chapterID, chapter] : campaign->chapters)
        for (int child = 1; const SubChapter* const part = chapter.part(child); ++child)
            for (int chest = 1; const StarChest& prizes : part->chests) {
                if (instanceData.getStars(*part) >= prizes.starNum &&
                    !instanceData.chestIsClaimed(chapterID, child, chest)) {
                    instanceData.sendReceiveStarAward(chapterID, child, chest);
                    pass_(moment);
                }
                ++chest;
            }
    for (const auto& [bondID, bond] : juXianTaiData.xianYuanInfoAry.rows()) {
        if (!juXianTaiData.rewardWaits(bond.xianyuanID)) continue;
        juXianTaiData.sendReceiveXianYuanAward(static_cast<std::uint8_t>(bond.xianyuanID));
        pass_(moment);
    }
}

// Chests and purses are opened, pieces put together.
void OrdinaryPlayer::emptyBag() {
    const auto bag = playerInfo.getBag().PlayerItemTable;
    for (const auto& [place, item] : bag) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        const auto pos = static_cast<std::uint8_t>(place);
        if (playerInfo.getBag().getPlayerItemByPos(place) != item) continue;
        if (isContainer(info) && itemData.mostUsable(*item) > 0)
            itemData.sendOpenChest(pos, static_cast<std::uint8_t>(itemData.mostUsable(*item)));
        else if (info.type == ItemType::ConsumableItem &&
                 (info.subType == ConsumableItemType::TongQian || info.subType == ConsumableItemType::YuanBao))
            itemData.sendUseItem(pos, static_cast<std::uint8_t>(item->Count));
        else if (info.type == ItemType::Shred && info.subType == ShredType::ShredType_Equipment &&
                 item->Count >= static_cast<int>(info.getPointCount))
            itemData.sendItemShredComposite(pos);
        else
            continue;
        pass_(moment);
    }
}

// All gifts go to the first of those who fight whom they can still please.
void OrdinaryPlayer::giveGifts() {
    const bool any = std::ranges::any_of(playerInfo.getBag().PlayerItemTable, [](const auto& place) {
        const ItemTemplate& info = place.second->ItemTemplateInfo;
        return info.type == ItemType::ConsumableItem && info.subType == ConsumableItemType::Gifts;
    });
    if (!any) return;
    for (const auto& partner : fighters()) {
        const MingJiang* const general = lookUp(partnerInfoData.getMingJiangListAry(), kindOf(*partner));
        if (!general || partnerInfoData.isMingJiangFullLv(general->fuid, general->haoGanLevel)) continue;
        partnerInfoData.sendAddPartnerHaoGan(general->fuid, 0, true, nullptr);
        return pass_(moment);
    }
}

// What was taken off gives back what it has cost; the rest lies there until the bag is nearly full. Plain pieces are
// sold, the others go into the furnace.
void OrdinaryPlayer::partWithSpareOnes() {
    const bool nearlyFull = playerInfo.getBag().Count() > GameContainer::Capacity * 3 / 4;
    std::vector<std::uint8_t> sold;
    LianHuaChoice smelted{LianHuaKind::zhuangBei, {}};
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        if (info.type != ItemType::Equipment || isTreasure(info) || !(nearlyFull || item->StrengthenLv > 0)) continue;
        if (info.quality < PartnerQuality::copper)
            sold.push_back(static_cast<std::uint8_t>(pos));
        else if (smelted.ids.size() < mostSmelted)
            smelted.ids.push_back(item->ItemID);
    }
    if (!sold.empty()) {
        itemData.sendSellItem(sold);
        pass_(moment);
    }
    if (!smelted.ids.empty() && menuData.systemOpened(SysytemID::BaGuaLu)) {
        lianHuaLuData.sendLianHua(smelted, nullptr);
        pass_(moment);
    }
}

// Whoever comes for nothing or for a token; for ingots once there are more than stamina takes.
void OrdinaryPlayer::recruit() {
    using namespace XianGuanHuoBanType;
    constexpr std::uint32_t keptForStamina = 100;
    const auto wants = [](int kind) {
        return kind == ZhaoMuLing ? recruitTokens() > 0
                                  : drawIsFree(kind) || (kind == YuanBao288 &&
                                                         playerInfo.getYuanBao() >= drawPrice(kind) + keptForStamina);
    };
    for (const int kind : {YuanBao88, YuanBao288, ZhaoMuLing})
        if (wants(kind) && canDraw(kind)) {
            draw(kind);
            pass_(moment);
        }
    const auto shreds = playerInfo.getPartnerShred();
    for (const auto& [templateID, count] : shreds) {
        const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(templateID);
        if (!info || count < static_cast<int>(shredsNeeded(*info)) || !playerInfo.checkPartnerCount(1)) continue;
        partnerInfoData.sendCompositePartner(templateID);
        pass_(moment);
    }
}

// ---- Those who fight

// A free place goes to the best who waits. Who stands there leaves for a better one who can soon rise as high.
void OrdinaryPlayer::lineUp() {
    const Stage* const last = instanceData.lastCompleted();
    constexpr std::uint32_t soon = 30;  // victories
    const std::uint32_t affordable = playerInfo.getDaoHun() + (last ? soon * last->difficulties.front().daohun : 0);
    auto waiting = playerInfo.getSortPartnerAry();
    std::erase_if(waiting, [](const auto& partner) {
        return partner->MobileItemID == feedingPartner || !partnerInfoData.partnerCanDelete(partner->partnerID);
    });
    std::ranges::stable_sort(waiting, std::greater{}, [](const auto& partner) {
        return std::pair(partner->partnerItemInfo->quality, partner->level);
    });
    for (const auto& comer : waiting) {
        const auto team = fighters();
        if (std::ranges::count(team, kindOf(*comer), [](const auto& partner) { return kindOf(*partner); })) continue;
        const auto places = formationData.getFormationInfoAry();
        const auto qualityOn = [](const auto& place) {
            const auto holder = playerInfo.getPartner(place.second);
            return holder ? holder->partnerItemInfo->quality : 0;
        };
        const auto worst = std::ranges::min_element(places, {}, qualityOn);
        if (const auto holder = playerInfo.getPartner(worst->second)) {
            const std::uint8_t quality = comer->partnerItemInfo->quality;
            if (qualityOn(*worst) >= quality || expUpTo(holder->level, quality) > affordable) continue;
        }
        formationData.sendChangeFormation(0, worst->first, idOf(*comer));
        pass_(moment);
    }
}

// The altar takes whom nobody needs, also as a twin for an advance.
void OrdinaryPlayer::offerSpareOnes() {
    if (!menuData.systemOpened(SysytemID::XianJi)) return;
    std::set<std::uint32_t> needed;
    for (const auto& partner : fighters()) needed.insert(kindOf(*partner));
    std::vector<std::uint32_t> spare;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partnerInfoData.partnerCanDelete(partner->partnerID) && !partner->EquipmentBar.Count() &&
            !isConsumable(*partner->partnerItemInfo) && !needed.contains(kindOf(*partner)))
            spare.push_back(idOf(*partner));
    if (spare.empty()) return;
    xianJiData.sendImmolatePartner(spare, nullptr);
    pass_(moment);
}

bool OrdinaryPlayer::advance() {
    const auto isMet = [](const Partner& partner, const AdvanceInfo::Need& need) {
        return need.type == GetGameItemType::Point ? playerInfo.isPointEnough(need.itemid, need.number)
                                                   : playerInfo.getJinJieCanUserPartner(partner) > 0;
    };
    for (const auto& partner : fighters()) {
        const auto step = partnerInfoData.getAdvanceDataByCount(*partner->partnerItemInfo);
        if (!step || partner->level < step->level || playerInfo.getGold() < advanceCoins(partner->getJinJie()) ||
            !std::ranges::all_of(step->needItemSet, [&](const auto& need) { return isMet(*partner, need); }))
            continue;
        partnerInfoData.sendImmolateAdvance(idOf(*partner), nullptr);
        return true;
    }
    return false;
}

// By those who are there to be consumed, else by soul points.
bool OrdinaryPlayer::raiseLowest() {
    const auto team = fighters();
    const auto lowest = std::ranges::min_element(team, {}, [](const auto& partner) { return partner->level; });
    if (lowest == team.end() || (*lowest)->level >= playerInfo.getPlayerLv() || missingExp(**lowest) == 0) return false;
    partnerInfoData.clearSelectedConsumePartnerSet();
    for (const auto& partner : playerInfo.getConsumePartnerAry((*lowest)->partnerID))
        partnerInfoData.setSelectedConsumePartnerSet(partner->partnerID);
    const std::uint32_t given = partnerInfoData.getConsumePartnerExpAndNeedTongQian();
    if (given && given <= playerInfo.getGold()) {
        partnerInfoData.sendStrengthenPartner(idOf(**lowest), partnerInfoData.getSelectedConsumePartnerIdSet(),
                                              nullptr);
        return true;
    }
    if (missingExp(**lowest) > std::min(playerInfo.getDaoHun(), playerInfo.getGold())) return false;
    partnerInfoData.sendStrengthenPartnerSoul(idOf(**lowest), 1, nullptr);
    return true;
}

// Each takes the best of the bag that beats what he wears.
void OrdinaryPlayer::equip() {
    const auto gradeOf = [](const GameContainer::Item& item) { return item ? item->ItemTemplateInfo.pinji : 0; };
    for (const auto& partner : fighters()) {
        std::map<int, GameContainer::Item> best;  // by slot
        for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
            const ItemTemplate& info = item->ItemTemplateInfo;
            const bool isFood = isTreasure(info) && !info.skill;
            if (info.type == ItemType::Equipment && !isFood && gradeOf(item) > gradeOf(best[info.subType]))
                best[info.subType] = item;
        }
        std::vector<packet::YiJianZhuangBei::Piece> pieces;
        for (const auto& [slot, item] : best)
            if (gradeOf(item) > gradeOf(partner->EquipmentBar.getPlayerItemByPos(slot)))
                pieces.push_back({static_cast<std::uint32_t>(item->Pos), static_cast<std::uint32_t>(slot)});
        if (pieces.empty()) continue;
        itemData.sendYiJianZhuangBei(idOf(*partner), pieces);
        pass_(moment);
    }
}

// With what the next level of a partner leaves.
bool OrdinaryPlayer::strengthenLowest() {
    std::uint32_t kept = 0;
    GameContainer::Item lowest;
    for (const auto& partner : fighters()) {
        kept = std::max(kept, partner->upgradeNeedExp);
        for (const auto& [slot, item] : partner->EquipmentBar.PlayerItemTable)
            if (!isTreasure(item->ItemTemplateInfo) && item->ItemTemplateInfo.quality > PartnerQuality::wood &&
                (!lowest || item->StrengthenLv < lowest->StrengthenLv))
                lowest = item;
    }
    if (!lowest || lowest->StrengthenLv >= playerInfo.getPlayerLv()) return false;
    const ItemTemplate& info = lowest->ItemTemplateInfo;
    if (itemData.getStrengthConsumptionCost(info.subType, lowest->StrengthenLv + 1, info.quality) + kept >
        playerInfo.getGold())
        return false;
    itemData.sendStrengthenItem(*lowest, packet::StrengthenItem::once);
    return true;
}

// ---- The campaign

// Elite stages count as a difficulty of their own. A defeat is remembered until everybody has grown a little.
int OrdinaryPlayer::difficultyOf(const Goal& goal) {
    return goal.stage->instanceType == InstanceType::special ? 0 : goal.difficulty;
}
bool OrdinaryPlayer::isTooHard(const Goal& goal) const {
    const auto last = defeats_.find(difficultyOf(goal));
    constexpr double grown = 1.05;
    const int alike = difficultyOf(goal) > 1 ? 6 : 1;  // so many stages up to that one were hardly easier
    return last != defeats_.end() && playerInfo.getPower() < last->second.power * grown &&
           goal.stage->instanceID > last->second.stageID - alike;
}

// An elite stage while there are tries, the next stage, the newest star that is missing, or what paid best.
std::optional<OrdinaryPlayer::Goal> OrdinaryPlayer::choose() const {
    const auto mayWin = [this](const Goal& goal) {
        return instanceData.instanceIsOpen(goal.stage->instanceID) && !isTooHard(goal);
    };
    constexpr int firstElite = 1001;
    if (menuData.systemOpened(SysytemID::JingYinFuBen) &&
        timesCDConfigData.canUse(TimesCDType::TCDT_EliteInstanceBattleTimes))
        for (int id = std::max<int>(firstElite, playerInfo.getCompleteEliteInstanceID() + 1); id >= firstElite; --id)
            if (const Stage* const elite = instanceData.getInstanceSubItemInfo(id); elite && mayWin({elite, 1}))
                return Goal{elite, 1};
    if (const Stage* const next = instanceData.next(); next && mayWin({next, 1})) return Goal{next, 1};
    std::optional<Goal> again;
    for (int id = playerInfo.getCompleteInstanceID(); id > 0; --id) {
        const Stage* const stage = instanceData.getInstanceSubItemInfo(id);
        const int stars = instanceData.getStars(*stage);
        if (instanceData.getRemainTimes(*stage) <= 0) continue;
        if (const Goal star{stage, stars + 1}; stage->difficulty(stars + 1) && !isTooHard(star)) return star;
        if (!again) again = {stage, stars};
    }
    return again;
}

bool OrdinaryPlayer::hasStamina(const Stage& stage) {
    constexpr std::uint32_t mostForMore = 40;  // ingots
    if (playerInfo.getTiLi() < stage.tiLi)
        for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
            const ItemTemplate& info = item->ItemTemplateInfo;
            if (info.type != ItemType::ConsumableItem || info.subType != ConsumableItemType::TiLiCard) continue;
            itemData.sendUseItem(static_cast<std::uint8_t>(pos));
            pass_(moment);
            return hasStamina(stage);
        }
    const std::uint32_t price = timesCDConfigData.getUseCost(TimesCDType::TCDT_BuyTiLi);
    if (playerInfo.getTiLi() < stage.tiLi && timesCDConfigData.canUse(TimesCDType::TCDT_BuyTiLi) &&
        price <= std::min(mostForMore, playerInfo.getYuanBao())) {
        playerInfoData.sendBuyTiLi();
        pass_(moment);
    }
    return playerInfo.getTiLi() >= stage.tiLi;
}

void OrdinaryPlayer::fight(const Goal& goal) {
    constexpr double around = 45, action = 1.2;  // seconds: to come and to go, and for each blow
    const bool first = instanceData.getStars(*goal.stage) <= 0;
    packet::PlayInstance report{goal.stage->instanceID, static_cast<std::uint8_t>(goal.difficulty), BattleResult::Win};
    double seconds = around;
    for (const Wave& wave : goal.stage->difficulty(goal.difficulty)->waves(!first)) {
        if (wave.isStory()) continue;  // how that ends is written
        pveBattleSceneData.initMobilesData(formationData.getFormationInfoAry(), wave.fighters,
                                           playerInfo.getXianYuanPartnerID());
        const BattleData& record = pveBattleSceneData.fight->toEnd();
        for (const auto& round : record.battleRoundAry) seconds += action * static_cast<double>(round.size());
        report.result = static_cast<std::uint8_t>(record.battleResult);
        if (report.result != BattleResult::Win) break;
    }
    instanceData.sendPlayInstance(report, nullptr);
    ++(report.result == BattleResult::Win ? wins : losses);
    if (report.result != BattleResult::Win)
        defeats_[difficultyOf(goal)] = {goal.stage->instanceID, static_cast<double>(playerInfo.getPower())};
    pass_(seconds);
}
