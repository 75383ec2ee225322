// The six things that the chosen partner wears.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <tuple>

#include "client/bag/itemData.h"
#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/guide/guideWindow.h"
#include "client/lineup/formationData.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/selectItemWindow.h"
#include "client/lineup/wear.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "model/itemRules.h"

namespace {

constexpr double secondsBetween = 3;  // one request for the best equipment and the next

// Some pieces are kept for what is made of them.
bool isToWear(const PlayerItem& item, int kind) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    return info.type == ItemType::Equipment && info.subType == kind && !isTreasureMaterial(info);
}

bool bagHolds(int kind) {
    return std::ranges::any_of(playerInfo.getBag().PlayerItemTable,
                               [=](const auto& place) { return isToWear(*place.second, kind); });
}

auto worthOf(const PlayerItem& item) {
    return std::tuple(item.ItemTemplateInfo.pinji, item.ItemTemplateID, item.StrengthenLv);
}

// Of the same grade he prefers what was made for him.
auto worthTo(const Partner& partner, const PlayerItem& item) {
    return std::tuple(item.ItemTemplateInfo.pinji, isMadeFor(partner, item), worthOf(item));
}

// Life, attack and defence.
using Strength = std::array<double, 3>;

// What it adds, with the gems in it and what only he gets from it.
Strength addedBy(const PlayerItem& item, const Partner& wearer) {
    Strength sum{};
    for (const AttributeRow& row : xiLianJingLianData.getItemAllAtt(item))
        if (row.kind <= XiLianAddProType::Def) sum[static_cast<std::size_t>(row.kind - 1)] += row.value;
    const auto add = [&](double life, double attack, double defence) {
        sum = {sum[0] + life, sum[1] + attack, sum[2] + defence};
    };
    for (const std::uint16_t gemID : item.BaoShiTemplateIDAry)
        if (const auto* const gem = itemTemplateData.getItemTemplate(gemID)) add(gem->hp, gem->atk, gem->def);
    for (const SpecialEquipmentAddition* const made : wearer.partnerItemInfo->SpecialEqupmentAdditions) {
        const auto of = [=](int property) { return made->propType == property ? made->propValue : 0; };
        if (made->itemID == item.ItemTemplateID)
            add(of(PlayerProperty::HP), of(PlayerProperty::Attack), of(PlayerProperty::Defence));
    }
    return sum;
}

// Treasures also make all that he has greater by a share.
Strength sharedBy(const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    const auto share = [&](int first, int growth) { return (first + growth * item.StrengthenLv) / 10000.; };
    return {share(info.hpp, info.hpp_v), share(info.atkk, info.atkk_v), share(info.deff, info.deff_v)};
}

// What he has without his treasures.
Strength ownOf(const Partner& partner) {
    Strength own{static_cast<double>(partner.HP), static_cast<double>(partner.Attack),
                 static_cast<double>(partner.Defense)};
    Strength added{}, shares{};
    for (const int kind : {EquipmentType::FaBao, EquipmentType::JingShu})
        if (const auto worn = partner.EquipmentBar.getPlayerItemByPos(kind))
            for (std::size_t i = 0; i < own.size(); ++i) {
                added[i] += addedBy(*worn, partner)[i];
                shares[i] += sharedBy(*worn)[i];
            }
    for (std::size_t i = 0; i < own.size(); ++i) own[i] = own[i] / (1 + shares[i]) - added[i];
    return own;
}

// Chooses for a partner who has so much without his treasures.
struct Choice {
    const Partner& partner;
    Strength own = ownOf(partner);

    // By how much it makes him stronger. Four points of life count as one of attack or defence.
    double strengthOf(const PlayerItem& item) const {
        const Strength added = addedBy(item, partner), shares = sharedBy(item);
        const auto gain = [&](std::size_t i) { return added[i] + shares[i] * (own[i] + added[i]); };
        return gain(0) / 4 + gain(1) + gain(2);
    }
    // Whether a piece that the player has improved makes him stronger than another one, which is better by nature.
    bool outgrows(const PlayerItem& improved, const PlayerItem& other) const {
        return (improved.StrengthenLv > 0 || xiLianJingLianData.hasGained(improved) ||
                !improved.BaoShiTemplateIDAry.empty()) &&
               strengthOf(improved) > strengthOf(other);
    }
    bool beats(const PlayerItem& item, const PlayerItem& other) const {
        return outgrows(item, other) || (worthTo(partner, item) > worthTo(partner, other) && !outgrows(other, item));
    }
};

// What the bag has that is better than what he wears.
std::vector<packet::YiJianZhuangBei::Piece> betterPieces(const Partner& partner) {
    std::vector<packet::YiJianZhuangBei::Piece> pieces;
    Choice choice{partner};
    for (std::uint32_t kind = EquipmentType::Weapon; kind <= EquipmentType::JingShu; ++kind) {
        const auto worn = partner.EquipmentBar.getPlayerItemByPos(static_cast<int>(kind));
        auto best = worn;
        int pos = 0;
        for (const auto& [bagPos, item] : playerInfo.getBag().PlayerItemTable) {
            if (!isToWear(*item, static_cast<int>(kind)) ||
                (worn && worthTo(partner, *item) <= worthTo(partner, *worn)) || (best && !choice.beats(*item, *best)))
                continue;
            best = item;
            pos = bagPos;
        }
        if (!pos) continue;
        pieces.push_back({static_cast<std::uint32_t>(pos), kind});
        // The treasures come last: their share is one of what he has by then.
        for (std::size_t i = 0; kind < EquipmentType::FaBao && i < choice.own.size(); ++i)
            choice.own[i] += addedBy(*best, partner)[i] - (worn ? addedBy(*worn, partner)[i] : 0);
    }
    return pieces;
}

// With his own equipment: the assistant, too.
bool fights(const Partner& partner) {
    return formationData.partnerIsFormation(partner.partnerID) || formationData.partnerIsYuanZhu(partner.partnerID);
}

}  // namespace

bool isMadeFor(const Partner& partner, const PlayerItem& item) {
    return std::ranges::count(partner.partnerItemInfo->SpecialEqupmentAdditions, item.ItemTemplateID,
                              &SpecialEquipmentAddition::itemID) > 0;
}

bool hasMoreToWear(const Partner& partner) {
    for (int kind = EquipmentType::Weapon; kind <= EquipmentType::JingShu; ++kind)
        if (!partner.EquipmentBar.getPlayerItemByPos(kind) && bagHolds(kind)) return true;
    return false;
}

bool anythingToWear() {
    return std::ranges::any_of(playerInfo.getSortPartnerAry(),
                               [](const auto& partner) { return fights(*partner) && hasMoreToWear(*partner); });
}

// Whether one of those who fight wants it in place of what he wears, and nothing better lies in the bag for him.
template <class Wants>
static bool isWanted(const PlayerItem& item, Wants wants) {
    const int kind = item.ItemTemplateInfo.subType;
    if (!isToWear(item, kind)) return false;
    const auto wanting = std::ranges::count_if(playerInfo.getSortPartnerAry(), [&](const auto& partner) {
        return fights(*partner) && wants(partner->EquipmentBar.getPlayerItemByPos(kind));
    });
    const auto before = std::ranges::count_if(playerInfo.getBag().PlayerItemTable, [&](const auto& place) {
        const PlayerItem& other = *place.second;
        return isToWear(other, kind) && std::pair(worthOf(other), other.ItemID) > std::pair(worthOf(item), item.ItemID);
    });
    return before < wanting;
}

bool isBetterThanWorn(const PlayerItem& item) {
    return isWanted(
        item, [&](const auto& worn) { return !worn || worn->ItemTemplateInfo.pinji < item.ItemTemplateInfo.pinji; });
}

bool fillsEmptyPlace(const PlayerItem& item) {
    return isWanted(item, [](const auto& worn) { return !worn; });
}

void JuXianTaiWindow::showEquipment(const Partner* partner) {
    // Whoever wears the best already would only be told so.
    if (partner && betterPieces(*partner).empty()) guideWindow.endStep(MainStepType::ZhuangBeiQiangHua, 3);
    for (int kind = EquipmentType::Weapon; kind <= EquipmentType::JingShu; ++kind) {
        const auto worn = partner ? partner->EquipmentBar.getPlayerItemByPos(kind) : nullptr;
        const Reward shown = worn ? Reward{GetGameItemType::Item, worn->ItemTemplateID, 1} : Reward{};
        showReward(get(fmt::format("imgGrid{}", kind)), shown,
                   partner ? [=, this] { tapEquipment(kind); } : std::function<void()>());
        get(fmt::format("imgKind{}", kind))->setVisible(!worn);
        get(fmt::format("imgEquip{}", kind))->setVisible(partner && !worn && bagHolds(kind));
        get(fmt::format("starBg{}", kind))->setVisible(worn && worn->StrengthenLv > 0);
        if (worn) setText(fmt::format("labLv{}", kind), fmt::format("+{}", worn->StrengthenLv));
    }
}

void JuXianTaiWindow::tapEquipment(int kind) {
    const auto partner = getSelectedPartner();
    if (!partner) return;
    const auto worn = partner->EquipmentBar.getPlayerItemByPos(kind);
    if (!worn && bagHolds(kind)) return chooseEquipment(kind);
    // The tutorial has come for a treasure to put on, or for a weapon to strengthen, and there is none.
    if (guideWindow.isAt(MainStepType::DuoBao, 10) || (!worn && guideWindow.isAt(MainStepType::ZhuangBeiQiangHua, 5)))
        guideWindow.setIsGuide(false);
    if (!worn) return alert.show(fmt::format("背包里没有可用的{}", GameString::itemDetailedWindow_EquipType[kind]));
    itemDetailedWindow.setEndFun(whileOpen([=, this](bool change) {
        if (change) chooseEquipment(kind);
    }));
    openOver(getWindow(), itemDetailedWindow, worn, ItemDetailedWindow::Worn);
}

void JuXianTaiWindow::chooseEquipment(int kind) {
    selectItemWindow.setEndFun(whileOpen([this](std::optional<std::uint32_t> itemID) {
        const auto partner = getSelectedPartner();
        const auto item = itemID ? playerInfo.getBag().getPlayerItemByID(*itemID) : nullptr;
        if (partner && item) wear(*partner, *item);
    }));
    openOver(getWindow(), selectItemWindow, SelectItemWindow::Equipment, kind, getSelectedPartner());
}

void JuXianTaiWindow::equipBest() {
    const auto partner = getSelectedPartner();
    if (!partner) return;
    const double now = clock::seconds();
    if (equippedBest_ && now - *equippedBest_ <= secondsBetween) return alert.show("不要点击太快");
    equippedBest_ = now;
    const auto pieces = betterPieces(*partner);
    if (pieces.empty()) return alert.show(GameString::JuXianTai_NoYiJianZhuangB);
    itemData.sendYiJianZhuangBei(static_cast<std::uint32_t>(partner->partnerID), pieces);
}
