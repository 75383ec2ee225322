/*
 * Plays the game as a patient customer would, by reading the client's data and sending the
 * requests its windows would send. Each call of playOn() is one round: tidy up, grow stronger,
 * follow habits, then fight the stage that choose() picks, or rest. Battles are worked out at
 * once, and only their length is passed on as time through pass_, which also follows most
 * requests. What he did is counted in deeds, and defeats_ keeps him from stages he cannot win yet.
 */
#include "tests/ordinaryPlayer.h"

#include <algorithm>
#include <set>

#include "client/activities/activityData.h"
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
#include "engine/random.h"
#include "model/growthRules.h"
#include "model/itemRules.h"
#include "model/smeltingRules.h"

namespace {

std::uint32_t numberOf(const Partner& partner) { return static_cast<std::uint32_t>(partner.partnerID); }
std::uint32_t kindOf(const Partner& partner) { return partner.partnerItemInfo->fuid; }

// The smaller value is subtracted so that the unsigned result cannot wrap: with 120 of 100 points
// it is 0.
std::uint32_t missingExp(const Partner& partner) {
    return partner.upgradeNeedExp - std::min(partner.currExp, partner.upgradeNeedExp);
}

// That brings such a one from level 1 to that level.
std::uint32_t expUpTo(int level, std::uint8_t quality) {
    std::uint32_t exp = 0;
    // Adds the steps from 1 up to level - 1, so level 4 costs three steps and level 1 nothing. A
    // step without an entry counts as 0.
    for (int below = 1; below < level; ++below)
        exp += partnerInfoData.getUpGradNeedExpBy(static_cast<std::uint16_t>(below), quality).value_or(0);
    return exp;
}

}  // namespace

std::vector<std::shared_ptr<Partner>> OrdinaryPlayer::fighters() const {
    std::vector<std::shared_ptr<Partner>> fighters;
    // Places whose partner cannot be found are left out, so there may be fewer fighters than
    // places.
    for (const auto& [place, partnerID] : formationData.getFormationInfoAry())
        if (const auto partner = playerInfo.getPartner(partnerID)) fighters.push_back(partner);
    return fighters;
}

std::shared_ptr<Partner> OrdinaryPlayer::lowestFighter() const {
    const auto team = fighters();
    // Among equals the first in the line-up is taken; without any fighter the result is null.
    const auto lowest = std::ranges::min_element(team, {}, [](const auto& partner) { return partner->level; });
    return lowest == team.end() ? nullptr : *lowest;
}

// Notes that a system was used and lets the time for it pass. playOn() compares these counts to
// see whether a round was idle.
void OrdinaryPlayer::use(int system, double seconds) {
    ++deeds.uses[system];
    pass_(seconds);
}

void OrdinaryPlayer::playOn() {
    // The order matters: claimed chests can be opened in the same round, newcomers are there when
    // the line-up is made, and only then is it clear who is spare.
    claimChests();
    emptyBag();
    recruit();
    lineUp();
    offerSpareOnes();
    equip();
    partWithSpareOnes();
    giveGifts();
    constexpr int patience = 1000;
    const auto spend = [this] {
        // Stops at the first thing that could be done, and the next tap starts again from
        // advance(). So dearer wishes further back get only what the earlier ones leave.
        return advance() || raiseLowest() || feedTreasure() || refineTreasure() || setGem() || strengthenLowest() ||
               reforge();
    };
    // Ends when nothing more can be done; patience bounds it should a step keep reporting success.
    for (int taps = 0; taps < patience && spend(); ++taps) pass_(moment);
    // Copied after the tidying, so that only the habits count as something done in this round.
    const auto usedBefore = deeds.uses;
    followHabits();
    const auto goal = choose();
    if (goal && hasStamina(*goal->stage)) return fight(*goal);
    // The habits have already let time pass. Without them and without a fight he has to rest, or
    // the clock might stand still.
    if (deeds.uses != usedBefore) return;
    constexpr double rest = 1800;
    deeds.rested += rest;
    pass_(rest);
}

// ---- What he owns

void OrdinaryPlayer::claimChests() {
    // Parts and chests are numbered from 1, as the requests want them. The parts end where
    // chapter.part() gives null.
    for (const auto& [chapterID, chapter] : campaign->chapters)
        for (int child = 1; const SubChapter* const part = chapter.part(child); ++child)
            for (int chest = 1; const StarChest& prizes : part->chests) {
                if (instanceData.getStars(*part) >= prizes.starNum &&
                    !instanceData.chestIsClaimed(chapterID, child, chest)) {
                    instanceData.sendReceiveStarAward(chapterID, child, chest);
                    pass_(moment);
                }
                // Has to run for chests that are not claimed too, or the later ones would get
                // wrong numbers.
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
    // A copy, because opening and using things changes the bag while the loop runs.
    const auto bag = playerInfo.getBag().PlayerItemTable;
    for (const auto& [place, item] : bag) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        const auto pos = static_cast<std::uint8_t>(place);
        // An earlier step may have emptied or refilled this place; the request names only the
        // place, so it would hit something else.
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
        // Reached only after a request; whatever is left alone takes no time.
        pass_(moment);
    }
}

// All gifts go to the first of those who fight whom they can still please.
void OrdinaryPlayer::giveGifts() {
    // Without gifts nothing is sent and no use is counted, so the round can still pass for idle.
    const bool any = std::ranges::any_of(playerInfo.getBag().PlayerItemTable, [](const auto& place) {
        const ItemTemplate& info = place.second->ItemTemplateInfo;
        return info.type == ItemType::ConsumableItem && info.subType == ConsumableItemType::Gifts;
    });
    if (!any) return;
    for (const auto& partner : fighters()) {
        const MingJiang* const general = lookUp(partnerInfoData.getMingJiangListAry(), kindOf(*partner));
        // Skips those who have no entry among the generals and those who are already at the
        // highest level.
        if (!general || partnerInfoData.isMingJiangFullLv(general->fuid, general->haoGanLevel)) continue;
        partnerInfoData.sendAddPartnerHaoGan(general->fuid, 0, true, nullptr);
        return use(SysytemID::MingJiang);
    }
}

// Whoever comes for nothing or for a token; for ingots once there are more than stamina takes.
void OrdinaryPlayer::recruit() {
    using namespace XianGuanHuoBanType;
    // Held back on top of the price: if a draw cost 280, he would wait until he had 380.
    constexpr std::uint32_t keptForStamina = 100;
    const auto wants = [](int kind) {
        // Tokens are used whenever there are any. Of the other two only YuanBao288 is ever paid
        // for; YuanBao88 has to be free.
        return kind == ZhaoMuLing ? recruitTokens() > 0
                                  : drawIsFree(kind) || (kind == YuanBao288 &&
                                                         playerInfo.getYuanBao() >= drawPrice(kind) + keptForStamina);
    };
    for (const int kind : {YuanBao88, YuanBao288, ZhaoMuLing})
        if (wants(kind) && canDraw(kind)) {
            draw(kind);
            pass_(moment);
        }
    // Looped over as a copy, since putting a partner together uses up shreds.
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
    // What he has and what 30 victories in the last completed stage would bring: 500 points and 20
    // for each victory make 1100. Before the first victory only what he has counts.
    const std::uint32_t affordable = playerInfo.getDaoHun() + (last ? soon * last->difficulties.front().daohun : 0);
    auto waiting = playerInfo.getSortPartnerAry();
    // Takes out those who serve as food and those who may not be deleted.
    std::erase_if(waiting, [](const auto& partner) {
        return partner->MobileItemID == feedingPartner || !partnerInfoData.partnerCanDelete(partner->partnerID);
    });
    // The best come first, by quality and then by level, so a free place is not given to a weaker
    // one.
    std::ranges::stable_sort(waiting, std::greater{}, [](const auto& partner) {
        return std::pair(partner->partnerItemInfo->quality, partner->level);
    });
    for (const auto& comer : waiting) {
        // Read anew for each comer, because the one before may have changed the line-up.
        const auto team = fighters();
        // Nobody joins whose kind already fights.
        if (std::ranges::count(team, kindOf(*comer), [](const auto& partner) { return kindOf(*partner); })) continue;
        const auto places = formationData.getFormationInfoAry();
        // An empty place counts as quality 0, so it is found before one that is held by somebody
        // better than that.
        const auto qualityOn = [](const auto& place) {
            const auto holder = playerInfo.getPartner(place.second);
            return holder ? holder->partnerItemInfo->quality : 0;
        };
        const auto worst = std::ranges::min_element(places, {}, qualityOn);
        if (const auto holder = playerInfo.getPartner(worst->second)) {
            const std::uint8_t quality = comer->partnerItemInfo->quality;
            // Equal quality is no reason to change. The price is reckoned from level 1 up to the
            // holder's level, even if the comer has already risen.
            if (qualityOn(*worst) >= quality || expUpTo(holder->level, quality) > affordable) continue;
        }
        formationData.sendChangeFormation(0, worst->first, numberOf(*comer));
        pass_(moment);
    }
}

// The altar takes whom nobody needs, also as a twin for an advance. While there are soul points enough, the furnace
// does, for what the little shop has.
void OrdinaryPlayer::offerSpareOnes() {
    if (!menuData.systemOpened(SysytemID::XianJi)) return;
    std::set<std::uint32_t> needed;
    for (const auto& partner : fighters()) needed.insert(kindOf(*partner));
    std::vector<std::uint32_t> spare;
    // Spare is who may be deleted, wears nothing, is not meant to be consumed and is of no kind
    // that fights. Consumable ones are left for raiseLowest().
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (partnerInfoData.partnerCanDelete(partner->partnerID) && !partner->EquipmentBar.Count() &&
            !isConsumable(*partner->partnerItemInfo) && !needed.contains(kindOf(*partner)))
            spare.push_back(numberOf(*partner));
    if (spare.empty()) return;
    const auto lowest = lowestFighter();
    // The furnace is chosen only if the soul points exceed what the lowest fighter misses: with
    // 300 missing, 301 go to the furnace and 300 to the altar.
    if (menuData.systemOpened(SysytemID::BaGuaLu) && lowest && playerInfo.getDaoHun() > missingExp(*lowest)) {
        // The furnace takes no more than mostSmelted at once; the others wait for a later round.
        spare.resize(std::min(spare.size(), mostSmelted));
        lianHuaLuData.sendLianHua({LianHuaKind::huoBan, spare}, nullptr);
        return use(SysytemID::BaGuaLu);
    }
    xianJiData.sendImmolatePartner(spare, nullptr);
    use(SysytemID::XianJi);
}

bool OrdinaryPlayer::advance() {
    // A need is either an amount of points or another partner who can be used up for this one.
    const auto isMet = [](const Partner& partner, const AdvanceInfo::Need& need) {
        return need.type == GetGameItemType::Point ? playerInfo.isPointEnough(need.itemid, need.number)
                                                   : playerInfo.getJinJieCanUserPartner(partner) > 0;
    };
    for (const auto& partner : fighters()) {
        // Gives nothing if there is no further step. Level, coins and all needs have to be met
        // before the request goes out.
        const auto step = partnerInfoData.getAdvanceDataByCount(*partner->partnerItemInfo);
        if (!step || partner->level < step->level || playerInfo.getGold() < advanceCoins(partner->getJinJie()) ||
            !std::ranges::all_of(step->needItemSet, [&](const auto& need) { return isMet(*partner, need); }))
            continue;
        partnerInfoData.sendImmolateAdvance(numberOf(*partner), nullptr);
        return true;
    }
    return false;
}

// By those who are there to be consumed, else by soul points.
bool OrdinaryPlayer::raiseLowest() {
    const auto lowest = lowestFighter();
    // Nobody rises above the player's own level, and who misses nothing needs no help.
    if (!lowest || lowest->level >= playerInfo.getPlayerLv() || missingExp(*lowest) == 0) return false;
    // The selection is shared with the windows' data; without clearing it, somebody picked earlier
    // would be consumed as well.
    partnerInfoData.clearSelectedConsumePartnerSet();
    for (const auto& partner : playerInfo.getConsumePartnerAry(lowest->partnerID))
        partnerInfoData.setSelectedConsumePartnerSet(partner->partnerID);
    // One number stands for both the experience gained and the coins it costs. 0 means there is
    // nobody to consume.
    const std::uint32_t given = partnerInfoData.getConsumePartnerExpAndNeedTongQian();
    if (given && given <= playerInfo.getGold()) {
        partnerInfoData.sendStrengthenPartner(numberOf(*lowest), partnerInfoData.getSelectedConsumePartnerIdSet(),
                                              nullptr);
        return true;
    }
    // Each missing point costs a soul point and a coin, so the scarcer of the two decides: 300
    // missing with 500 soul points and 250 coins is refused.
    if (missingExp(*lowest) > std::min(playerInfo.getDaoHun(), playerInfo.getGold())) return false;
    partnerInfoData.sendStrengthenPartnerSoul(numberOf(*lowest), 1, nullptr);
    return true;
}

// ---- The campaign

// Elite stages count as a difficulty of their own. A defeat is remembered until everybody has grown a little.
int OrdinaryPlayer::difficultyOf(const Goal& goal) {
    // 0 is no difficulty that choose() asks for on common stages, so defeats in elite stages get
    // an entry of their own in defeats_.
    return goal.stage->instanceType == InstanceType::special ? 0 : goal.difficulty;
}
bool OrdinaryPlayer::isTooHard(const Goal& goal) const {
    const auto last = defeats_.find(difficultyOf(goal));
    constexpr double grown = 1.05;
    // After a defeat at stage 20 with power 1000, he waits for 1050. Until then stages from 20 on
    // are too hard at difficulty 1, and from 15 on at the higher ones.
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
    // Begins with the elite stage after the last completed one, or with the first if there is
    // none, and goes down to what he can win.
    if (menuData.systemOpened(SysytemID::JingYinFuBen) &&
        timesCDConfigData.canUse(TimesCDType::TCDT_EliteInstanceBattleTimes))
        for (int id = std::max<int>(firstElite, playerInfo.getCompleteEliteInstanceID() + 1); id >= firstElite; --id)
            if (const Stage* const elite = instanceData.getInstanceSubItemInfo(id); elite && mayWin({elite, 1}))
                return Goal{elite, 1};
    if (const Stage* const next = instanceData.next(); next && mayWin({next, 1})) return Goal{next, 1};
    std::optional<Goal> again;
    // Goes back from the newest stage. The first with a missing star he may win is taken at once,
    // with difficulty stars + 1; otherwise the newest that still has tries is repeated with the
    // stars he has.
    for (int id = playerInfo.getCompleteInstanceID(); id > 0; --id) {
        const Stage* const stage = instanceData.getInstanceSubItemInfo(id);
        const int stars = instanceData.getStars(*stage);
        if (instanceData.getRemainTimes(*stage) <= 0) continue;
        if (const Goal star{stage, stars + 1}; stage->difficulty(stars + 1) && !isTooHard(star)) return star;
        if (!again) again = {stage, stars};
    }
    return again;
}

// Does more than ask: if stamina is short, it uses up cards and may buy some. Call it only when
// the fight is really meant.
bool OrdinaryPlayer::hasStamina(const Stage& stage) {
    if (activityData.checkActivityOpening(ActivityID::AID_ActivityInstanceFree)) return true;
    constexpr std::uint32_t mostForMore = 40;  // ingots
    if (playerInfo.getTiLi() < stage.tiLi)
        for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
            const ItemTemplate& info = item->ItemTemplateInfo;
            if (info.type != ItemType::ConsumableItem || info.subType != ConsumableItemType::TiLiCard) continue;
            itemData.sendUseItem(static_cast<std::uint8_t>(pos));
            pass_(moment);
            // Leaves the loop at once, since the card changed the bag that is being walked
            // through. The call repeats until there is enough or no card is left.
            return hasStamina(stage);
        }
    const std::uint32_t price = timesCDConfigData.getUseCost(TimesCDType::TCDT_BuyTiLi);
    // Buys at most once, for no more than 40 ingots, and the last line checks whether that was
    // enough.
    if (playerInfo.getTiLi() < stage.tiLi && timesCDConfigData.canUse(TimesCDType::TCDT_BuyTiLi) &&
        price <= std::min(mostForMore, playerInfo.getYuanBao())) {
        playerInfoData.sendBuyTiLi();
        pass_(moment);
    }
    return playerInfo.getTiLi() >= stage.tiLi;
}

namespace {
struct Outcome {
    bool won = true;
    double seconds = 0;
};
// Fights the waves in turn and stops at the first that is lost. Two waves with 10 and 20 blows
// take 45 + 30 * 1.2 = 81 seconds; without waves it is a victory after 45.
Outcome outcomeOf(const std::map<int, std::int64_t>& lineUp, const std::vector<std::string>& waves,
                  std::int64_t assistantID) {
    constexpr double around = 45, action = 1.2;  // seconds: to come and to go, and for each blow
    Outcome outcome{.seconds = around};
    for (const std::string& wave : waves) {
        // The fight is held in the shared pveBattleSceneData and replaced for each wave, so its
        // record has to be read before the next one.
        pveBattleSceneData.initMobilesData(lineUp, wave, assistantID);
        const BattleData& record = pveBattleSceneData.fight->toEnd();
        for (const auto& round : record.battleRoundAry) outcome.seconds += action * static_cast<double>(round.size());
        outcome.won = record.battleResult == BattleResult::Win;
        if (!outcome.won) break;
    }
    return outcome;
}
}  // namespace

bool OrdinaryPlayer::fightWaves(const std::map<int, std::int64_t>& lineUp, const std::vector<std::string>& waves,
                                std::int64_t assistantID) {
    // Only here do battles enter the counts and take time; outcomeOf() alone leaves both
    // untouched, which the trial fights for bosses rely on.
    const auto [won, seconds] = outcomeOf(lineUp, waves, assistantID);
    ++(won ? deeds.wins : deeds.losses);
    pass_(seconds);
    return won;
}

bool OrdinaryPlayer::playStage(const Stage& stage, int difficulty) {
    // Asked before the result is sent, because a victory changes the stars.
    const bool first = instanceData.getStars(stage) <= 0;
    std::vector<std::string> waves;
    for (const Wave& wave : stage.difficulty(difficulty)->waves(!first))
        if (!wave.isStory()) waves.push_back(wave.fighters);  // how a fight of the story ends is written
    const auto lineUp = formationData.getFormationInfoAry();
    const std::int64_t assistantID = playerInfo.getXianYuanPartnerID();
    if (first && stage.isBoss && stage.instanceType == InstanceType::common &&
        !deeds.bosses.contains(stage.instanceID)) {
        // A hundred trial fights measure how hard a boss is at the first meeting. Chance is put
        // back afterwards, so that the real fight runs as if they had not taken place.
        const engine::Random luck = engine::chance;
        // This makes the entry even if no trial is won, so a boss is measured only once.
        int& victories = deeds.bosses[stage.instanceID];
        for (int fight = 0; fight < 100; ++fight) victories += outcomeOf(lineUp, waves, assistantID).won;
        engine::chance = luck;
    }
    const bool won = fightWaves(lineUp, waves, assistantID);
    instanceData.sendPlayInstance({stage.instanceID, static_cast<std::uint8_t>(difficulty),
                                   static_cast<std::uint8_t>(won ? BattleResult::Win : BattleResult::Lose)},
                                  nullptr);
    pass_(moment);
    return won;
}

void OrdinaryPlayer::fight(const Goal& goal) {
    // Elite fights count as the use of a system, whatever their result.
    if (goal.stage->instanceType == InstanceType::special) ++deeds.uses[SysytemID::JingYinFuBen];
    if (!playStage(*goal.stage, goal.difficulty))
        defeats_[difficultyOf(goal)] = {goal.stage->instanceID, static_cast<double>(playerInfo.getPower())};
}
