// What an ordinary player wears, and how he makes it better.
#include <algorithm>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/forge/faBaoJingShuSelectWindow.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "client/smelting/lianHuaLuData.h"
#include "model/forgeRules.h"
#include "model/itemRules.h"
#include "model/smeltingRules.h"
#include "tests/ordinaryPlayer.h"

namespace {

// A treasure without a skill counts as food: equip passes over it when it picks from the bag, so
// no fighter puts it on.
bool isFood(const ItemTemplate& info) { return isTreasure(info) && !info.skill; }

// Of all who fight, the one of which this says least; nullptr if they wear nothing of the kind.
template <class Measure>
GameContainer::Item least(const OrdinaryPlayer& player, bool treasures, Measure measure) {
    // The comparison is strict, so of equal pieces the first one met stays. A caller may pass a
    // measure whose pair begins with a flag for unsuitable pieces; false sorts before true, so
    // such a piece comes out only when nothing suitable is worn. The caller must therefore check
    // what it gets.
    GameContainer::Item found;
    for (const auto& partner : player.fighters())
        for (const auto& [slot, item] : partner->EquipmentBar.PlayerItemTable)
            if (isTreasure(item->ItemTemplateInfo) == treasures && (!found || measure(*item) < measure(*found)))
                found = item;
    return found;
}

// How much of what reforging can give it has: 1 for all of it, or for a piece that can't be reforged.
double reforgedPart(const PlayerItem& item) {
    // A null here means that no limits are known for the piece. The loop is then skipped, kinds
    // stays 0 and the answer is 1.
    const XiLianShangXian* const caps = xiLianJingLianData.getXiLianShangXInfoByLvAndType(item);
    const packet::Reforged gained = xiLianJingLianData.recordOf(item);
    double parts = 0;
    int kinds = 0;
    // Attributes whose limit is 0 are left out, which also avoids a division by zero. With limits
    // of 100 and 50 and 50 kept of each, the parts are 0.5 and 1, and the answer is 0.75.
    for (std::size_t i = 0; caps && i < caps->most.size(); ++i)
        if (caps->most[i]) parts += double(gained.attributes[i].kept) / caps->most[i], ++kinds;
    return kinds ? parts / kinds : 1;
}

}  // namespace

// Each takes the best of the bag that beats what he wears.
void OrdinaryPlayer::equip() {
    // An empty slot has grade 0, so anything of a higher grade beats it.
    const auto gradeOf = [](const GameContainer::Item& item) { return item ? item->ItemTemplateInfo.pinji : 0; };
    for (const auto& partner : fighters()) {
        std::map<int, GameContainer::Item> best;  // by slot
        for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
            const ItemTemplate& info = item->ItemTemplateInfo;
            // Looking up best[subType] adds an empty entry for a slot not seen before. That does
            // no harm: an empty entry has grade 0 and can't exceed what is worn, so the loop below
            // doesn't dereference it.
            if (info.type == ItemType::Equipment && !isFood(info) && gradeOf(item) > gradeOf(best[info.subType]))
                best[info.subType] = item;
        }
        std::vector<packet::YiJianZhuangBei::Piece> pieces;
        for (const auto& [slot, item] : best)
            if (gradeOf(item) > gradeOf(partner->EquipmentBar.getPlayerItemByPos(slot)))
                pieces.push_back({static_cast<std::uint32_t>(item->Pos), static_cast<std::uint32_t>(slot)});
        if (pieces.empty()) continue;
        // All pieces for one partner go in a single request, which therefore takes a single
        // moment.
        itemData.sendYiJianZhuangBei(static_cast<std::uint32_t>(partner->partnerID), pieces);
        pass_(moment);
    }
}

// What the next level of a partner leaves.
std::uint32_t OrdinaryPlayer::spareCoins() const {
    // The dearest next level is kept, not the sum of them: if two fighters need 300 and 500, 500
    // stays untouched.
    std::uint32_t kept = 0;
    for (const auto& partner : fighters()) kept = std::max(kept, partner->upgradeNeedExp);
    // The amount kept is cut down to what he owns, because the subtraction is unsigned. With 800
    // coins and 500 kept he may spend 300; with 200 coins the answer is 0 instead of a huge
    // number.
    return playerInfo.getGold() - std::min(kept, playerInfo.getGold());
}

bool OrdinaryPlayer::strengthenLowest() {
    // Wooden pieces sort behind all others, whatever their strength. If the least one is wooden,
    // so is everything else they wear, and there is nothing to strengthen.
    const auto lowest = least(*this, false, [](const PlayerItem& item) {
        return std::pair(item.ItemTemplateInfo.quality == PartnerQuality::wood, item.StrengthenLv);
    });
    if (!lowest || lowest->ItemTemplateInfo.quality == PartnerQuality::wood ||
        lowest->StrengthenLv >= playerInfo.getPlayerLv())
        return false;
    const ItemTemplate& info = lowest->ItemTemplateInfo;
    // The price is that of the level to be reached, hence the + 1.
    if (itemData.getStrengthConsumptionCost(info.subType, lowest->StrengthenLv + 1, info.quality) > spareCoins())
        return false;
    itemData.sendStrengthenItem(*lowest, packet::StrengthenItem::once);
    return true;
}

// Nobody needs what is left in the bag after everybody has chosen.
bool OrdinaryPlayer::feedTreasure() {
    for (const int slot : {EquipmentType::FaBao, EquipmentType::JingShu}) {
        // Treasures of the other slot sort last, so getting one means that nobody wears any in
        // this slot.
        const auto lowest = least(*this, true, [slot](const PlayerItem& item) {
            return std::pair(item.ItemTemplateInfo.subType != slot, item.StrengthenLv);
        });
        if (!lowest || lowest->ItemTemplateInfo.subType != slot) continue;
        auto eaten = FaBaoJingShuSelectWindow::candidates(*lowest);
        // The cut comes before the price is worked out, so that he reckons with just the pieces he
        // will send.
        if (eaten.size() > FaBaoJingShuSelectWindow::most) eaten.resize(FaBaoJingShuSelectWindow::most);
        // A treasure may reach twice the player's level: at level 20 it is fed while it stands
        // below 40. The price grows with its grade, so grade 4 and material worth 100 cost 400
        // coins. If this slot fails, the loop still tries the next.
        if (eaten.empty() || lowest->StrengthenLv >= 2 * playerInfo.getPlayerLv() ||
            lowest->ItemTemplateInfo.pinji * materialExp(eaten) > spareCoins())
            continue;
        std::vector<std::uint8_t> places;
        for (const auto& item : eaten) places.push_back(static_cast<std::uint8_t>(item->Pos));
        itemData.sendStrengthenFaBao(*lowest, places);
        return true;
    }
    return false;
}

bool OrdinaryPlayer::refineTreasure() {
    const auto treasure =
        least(*this, true, [](const PlayerItem& item) { return xiLianJingLianData.recordOf(item).jinglianNum; });
    if (!treasure || playerInfo.getPlayerLv() < refiningLevel) return false;
    const int level = xiLianJingLianData.recordOf(*treasure).jinglianNum;
    // The row describes the level to be reached. Coins, spare copies of the treasure itself and a
    // second item must all suffice, or nothing is sent.
    const BaoWuJingLianInfo* const step = xiLianJingLianData.getBaoWuJingLian(*treasure, level + 1);
    if (!step || step->item1num > spareCoins() ||
        xiLianJingLianData.spareItems(treasure->ItemTemplateID, *treasure) < step->selfnum ||
        xiLianJingLianData.spareItems(step->item2id, *treasure) < step->item2num)
        return false;
    xiLianJingLianData.sendJingLian(*treasure, nullptr);
    return true;
}

// Three that are alike become one; what is left goes into whatever has no such gem.
bool OrdinaryPlayer::setGem() {
    for (const auto& [pos, gem] : playerInfo.getBag().PlayerItemTable) {
        if (gem->ItemTemplateInfo.type != ItemType::EmbedGem) continue;
        const EmbedgemInfo* const kind = embedgemInfoAry.find(gem->ItemTemplateID);
        // A gem without a successor gets no rule and can only be set, not merged.
        const EmbedgemLvInfo* const rule = kind->nextGemTemplateID ? embedgemLvAry.find(kind->gemLv) : nullptr;
        // Both branches return right after their request, so the loop doesn't go on over a bag
        // that the request may have changed.
        if (rule && gem->Count >= rule->number && rule->tongqian <= spareCoins()) {
            itemData.sendBaoShiHeCheng(gem->ItemTemplateID, 1, false);
            return true;
        }
        // Used as a measure, this puts pieces without a gem of that kind first. If even the least
        // has one, they all do, and the next gem gets its turn.
        const auto hasSuchGem = [kind = gem->ItemTemplateInfo.subType](const PlayerItem& item) {
            return std::ranges::count(item.BaoShiTemplateIDAry, kind,
                                      [](auto gemID) { return itemTemplateData.getItemTemplate(gemID)->subType; }) > 0;
        };
        const auto piece = least(*this, false, hasSuchGem);
        if (!piece || hasSuchGem(*piece)) continue;
        itemData.sendBaoShiXiangQian(*piece, gem->ItemTemplateID);
        return true;
    }
    return false;
}

// In plain water, which takes nothing but stones.
bool OrdinaryPlayer::reforge() {
    constexpr int plainWater = 1;
    const auto piece = least(*this, false, reforgedPart);
    // The least reforged piece decides for all: at 0.75 it is worked on, above 0.9 nothing else is
    // worth the stones either.
    if (!piece || reforgedPart(*piece) > 0.9) return false;
    // Ten at once if the stones suffice for that, else a single one.
    for (const int times : {10, 1}) {
        if (reforgeCost(plainWater, times).front().number > playerInfo.getXiLianShi()) continue;
        xiLianJingLianData.sendXiLian(*piece, plainWater, times, nullptr);
        pass_(moment);
        // What counts is the sum over all attributes: +5 and -3 are accepted, +3 and -3 are not.
        // The record must be read after the request, since it holds the result that is then taken
        // or refused.
        int gain = 0;
        for (const auto& attribute : xiLianJingLianData.recordOf(*piece).attributes) gain += attribute.add;
        xiLianJingLianData.sendXiLianQuXiaoTiHuan(*piece, gain > 0);
        return true;
    }
    return false;
}

// What was taken off gives back what it has cost; the rest lies there until the bag is nearly full. Plain pieces are
// sold, the others go into the furnace.
void OrdinaryPlayer::partWithSpareOnes() {
    const bool nearlyFull = playerInfo.getBag().Count() > GameContainer::Capacity * 3 / 4;
    std::vector<std::uint8_t> sold;
    LianHuaChoice smelted{LianHuaKind::zhuangBei, {}};
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        // Treasures stay in any case. Other equipment goes if it was strengthened, or if the bag
        // is more than three quarters full.
        if (info.type != ItemType::Equipment || isTreasure(info) || !(nearlyFull || item->StrengthenLv > 0)) continue;
        // Pieces to be sold are named by their place, those for the furnace by their ItemID, and
        // at most mostSmelted of the latter are taken. The rest wait for another call.
        if (info.quality < PartnerQuality::copper)
            sold.push_back(static_cast<std::uint8_t>(pos));
        else if (smelted.ids.size() < mostSmelted)
            smelted.ids.push_back(item->ItemID);
    }
    if (!sold.empty()) {
        itemData.sendSellItem(sold);
        pass_(moment);
    }
    // While the furnace isn't open to him, the pieces chosen for it simply stay in the bag.
    if (!smelted.ids.empty() && menuData.systemOpened(SysytemID::BaGuaLu)) {
        lianHuaLuData.sendLianHua(smelted, nullptr);
        use(SysytemID::BaGuaLu);
    }
}
