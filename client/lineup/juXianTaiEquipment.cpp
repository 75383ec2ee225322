// The six things that the chosen partner wears.
#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <set>
#include <tuple>
#include <utility>

#include "client/bag/itemData.h"
#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/guide/guideWindow.h"
#include "client/lineup/formationData.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/selectItemWindow.h"
#include "client/lineup/wear.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "model/itemRules.h"
#include "model/partnerBonus.h"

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

// A healer never uses what a treasure can do: somebody else of the line-up who has none comes first, but no assistant,
// who seldom fights.
bool heals(const Partner& partner) { return partner.partnerItemInfo->zhiYe == ZhiYe::NaiMa; }
bool lacksTreasure(const Partner& partner, int kind) {
    return formationData.partnerIsFormation(partner.partnerID) && !heals(partner) &&
           !partner.EquipmentBar.getPlayerItemByPos(kind);
}
bool leavesToOthers(const Partner& partner, int kind) {
    return kind >= EquipmentType::FaBao && heals(partner) &&
           std::ranges::any_of(playerInfo.getSortPartnerAry(),
                               [=](const auto& other) { return lacksTreasure(*other, kind); });
}

auto worthOf(const PlayerItem& item) {
    return std::tuple(item.ItemTemplateInfo.pinji, item.ItemTemplateID, item.StrengthenLv);
}

// Something that he could wear, or wears already.
struct Choice {
    std::uint32_t bagPos;  // 0: he wears it
    PartnerBonus bonus;
};
using Choices = std::array<std::vector<Choice>, EquipmentType::JingShu + 1>;  // by kind

struct Outfit {
    PartnerValues own;  // what the partner has without any
    std::array<const Choice*, std::tuple_size_v<Choices>> pieces{};

    PartnerBonus bonus() const {
        PartnerBonus sum;
        for (const Choice* const piece : pieces)
            if (piece) sum.add(piece->bonus);
        return sum;
    }
    std::uint32_t power() const { return combatPower(bonus().addedTo(own)); }

    // Takes whatever makes him stronger, until nothing does.
    void improve(const Choices& choices) {
        std::uint32_t most = power();
        for (bool better = true; std::exchange(better, false);)
            for (std::size_t kind = 0; kind < pieces.size(); ++kind)
                for (const Choice& choice : choices[kind]) {
                    const Choice* const before = std::exchange(pieces[kind], &choice);
                    if (const std::uint32_t now = power(); now > most)
                        most = now, better = true;
                    else
                        pieces[kind] = before;
                }
    }
};

// What the bag has that makes him stronger than what he wears, other than what is kept for others.
using Pieces = std::vector<packet::YiJianZhuangBei::Piece>;
Pieces betterPieces(const Partner& partner, const std::set<int>& kept) {
    Choices choices;
    std::set<std::uint16_t> suits{0};
    for (int kind = EquipmentType::Weapon; kind <= EquipmentType::JingShu; ++kind) {
        auto& ofKind = choices[static_cast<std::size_t>(kind)];
        const auto worn = partner.EquipmentBar.getPlayerItemByPos(kind);
        if (worn) ofKind.push_back({0, bonusOf(*worn, partner)});
        for (const auto& [bagPos, item] : playerInfo.getBag().PlayerItemTable) {
            if (!isToWear(*item, kind) || kept.contains(bagPos)) continue;
            ofKind.push_back({static_cast<std::uint32_t>(bagPos), bonusOf(*item, partner)});
            suits.insert(item->ItemTemplateInfo.tzid);
        }
    }
    Outfit outfit;
    for (std::size_t kind = 0; kind < choices.size(); ++kind)
        if (!choices[kind].empty() && !choices[kind].front().bagPos) outfit.pieces[kind] = &choices[kind].front();
    outfit.own = outfit.bonus().takenFrom(valuesOf(partner));
    // The pieces of a suit are worth more together: each suit is tried as a whole, too.
    for (bool better = true; std::exchange(better, false);)
        for (const std::uint16_t suit : suits) {
            Outfit tried = outfit;
            for (std::size_t kind = 0; kind < choices.size(); ++kind)
                for (const Choice& choice : choices[kind])
                    if (choice.bonus.suits.contains(suit)) tried.pieces[kind] = &choice;
            tried.improve(choices);
            if (tried.power() > outfit.power()) outfit = tried, better = true;
        }
    Pieces pieces;
    for (std::size_t kind = 0; kind < choices.size(); ++kind)
        if (const Choice* const piece = outfit.pieces[kind]; piece && piece->bagPos)
            pieces.push_back({piece->bagPos, static_cast<std::uint32_t>(kind)});
    return pieces;
}

// A piece that was made for another fighter stays in the bag, if he would put it on.
Pieces betterPieces(const Partner& partner) {
    std::set<int> kept;
    const auto& bag = playerInfo.getBag();
    for (const auto& [bagPos, item] : bag.PlayerItemTable)
        if (leavesToOthers(partner, item->ItemTemplateInfo.subType)) kept.insert(bagPos);
    for (const auto& other : playerInfo.getSortPartnerAry()) {
        const auto isHis = [&](const PlayerItem& item) { return isMadeFor(*other, item) && !isMadeFor(partner, item); };
        if (!fights(*other) ||
            std::ranges::none_of(bag.PlayerItemTable, [&](const auto& place) { return isHis(*place.second); }))
            continue;
        for (const auto& piece : betterPieces(*other, {}))
            if (const int pos = static_cast<int>(piece.pos); isHis(*bag.getPlayerItemByPos(pos))) kept.insert(pos);
    }
    return betterPieces(partner, kept);
}

// Whether he would be stronger with it in its place. His suits count, too.
bool makesStronger(const Partner& partner, const PlayerItem& piece) {
    PartnerBonus before, after = bonusOf(piece, partner);
    for (const auto& [kind, item] : partner.EquipmentBar.PlayerItemTable) {
        const PartnerBonus bonus = bonusOf(*item, partner);
        before.add(bonus);
        if (kind != piece.ItemTemplateInfo.subType) after.add(bonus);
    }
    const PartnerValues now = valuesOf(partner);
    return combatPower(after.addedTo(before.takenFrom(now))) > combatPower(now);
}

// What was made for him, where another fighter wears the only one and he would be stronger with it.
std::string ownPieceOfAnother(const Partner& partner) {
    for (const auto& other : playerInfo.getSortPartnerAry())
        for (const auto& [kind, item] : other->EquipmentBar.PlayerItemTable)
            if (other->partnerID != partner.partnerID && fights(*other) && isMadeFor(partner, *item) &&
                !playerInfo.getBag().getPlayerItemByTemplateID(item->ItemTemplateID) && makesStronger(partner, *item))
                return fmt::format("专属的{}穿在{}身上，卸下才能换来", item->ItemTemplateInfo.itemName,
                                   other->partnerItemInfo->name);
    return "";
}

std::string whyNothingIsBetter(const Partner& partner) {
    if (const std::string own = ownPieceOfAnother(partner); !own.empty()) return own;
    if (!betterPieces(partner, {}).empty()) return "更好的留给了更用得上的伙伴，要穿请点格子挑选";
    const auto rank = [&](const PlayerItem& item) {
        return std::pair(item.ItemTemplateInfo.pinji, isMadeFor(partner, item));
    };
    const bool plain = std::ranges::any_of(playerInfo.getBag().PlayerItemTable, [&](const auto& place) {
        const PlayerItem& item = *place.second;
        const auto worn = partner.EquipmentBar.getPlayerItemByPos(item.ItemTemplateInfo.subType);
        if (!worn || !isToWear(item, item.ItemTemplateInfo.subType) || rank(item) <= rank(*worn)) return false;
        PlayerItem asGood = item;  // he gets the worn one's levels and gems back for it
        asGood.StrengthenLv = std::max(item.StrengthenLv, worn->StrengthenLv);
        asGood.BaoShiTemplateIDAry = worn->BaoShiTemplateIDAry;
        return makesStronger(partner, asGood);
    });
    return plain ? "背包里有更好的：先换上，旧的炼化或喂给它，强化不会白费" : GameString::JuXianTai_NoYiJianZhuangB;
}

}  // namespace

bool isMadeFor(const Partner& partner, const PlayerItem& item) {
    return std::ranges::count(partner.partnerItemInfo->SpecialEqupmentAdditions, item.ItemTemplateID,
                              &SpecialEquipmentAddition::itemID) > 0;
}

bool hasMoreToWear(const Partner& partner) {
    for (int kind = EquipmentType::Weapon; kind <= EquipmentType::JingShu; ++kind)
        if (!partner.EquipmentBar.getPlayerItemByPos(kind) && bagHolds(kind) && !leavesToOthers(partner, kind))
            return true;
    return false;
}

bool anythingToWear() {
    return std::ranges::any_of(playerInfo.getSortPartnerAry(),
                               [](const auto& partner) { return fights(*partner) && hasMoreToWear(*partner); });
}

bool isBetterThanWorn(const PlayerItem& item) {
    const int kind = item.ItemTemplateInfo.subType;
    if (!isToWear(item, kind)) return false;
    const auto wanting = std::ranges::count_if(playerInfo.getSortPartnerAry(), [&](const auto& partner) {
        const auto worn = partner->EquipmentBar.getPlayerItemByPos(kind);
        return fights(*partner) && (!worn || worn->ItemTemplateInfo.pinji < item.ItemTemplateInfo.pinji);
    });
    const auto before = std::ranges::count_if(playerInfo.getBag().PlayerItemTable, [&](const auto& place) {
        const PlayerItem& other = *place.second;
        return isToWear(other, kind) && std::pair(worthOf(other), other.ItemID) > std::pair(worthOf(item), item.ItemID);
    });
    return before < wanting;
}

void JuXianTaiWindow::showEquipment(const Partner* partner) {
    // The tutorial puts a weapon on and strengthens it: for the strongest who wears one, or can have one.
    if (partner && guideWindow.isAt(MainStepType::ZhuangBeiQiangHua, 3)) {
        const auto worth = [this](std::int64_t fighter) {
            const auto his = playerInfo.getPartner(fighter);
            const bool armed =
                bagHolds(EquipmentType::Weapon) || (his && his->EquipmentBar.getPlayerItemByPos(EquipmentType::Weapon));
            return his && armed ? his->Pow : 0;
        };
        const auto pupil = std::ranges::max_element(now_->fighters, {}, worth);
        if (pupil != now_->fighters.end() && worth(*pupil) > worth(partner->partnerID)) return select(headOf(*pupil));
    }
    // The first treasure is for somebody who uses it.
    if (partner && guideWindow.isAt(MainStepType::DuoBao, 9) && leavesToOthers(*partner, EquipmentType::FaBao))
        for (const std::int64_t fighter : now_->fighters)
            if (const auto his = playerInfo.getPartner(fighter); his && lacksTreasure(*his, EquipmentType::FaBao))
                return select(headOf(fighter));
    // Whoever wears the best already would only be told so.
    const bool wearsBest = partner && betterPieces(*partner).empty();
    get<MenuItem>("btnYiJianZhuangBei")->setRefusing(wearsBest);
    if (wearsBest && guideWindow.isAt(MainStepType::ZhuangBeiQiangHua, 3)) guideWindow.goNextStep();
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
    if (!worn)
        return alert.show(
            fmt::format("背包里没有可用的{}，{}里有", GameString::itemDetailedWindow_EquipType[kind],
                        kind < EquipmentType::FaBao ? "西天取经" : openingLevel(SysytemID::DuoBao) + "夺宝"));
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
    if (pieces.empty()) return alert.show(whyNothingIsBetter(*partner));
    itemData.sendYiJianZhuangBei(static_cast<std::uint32_t>(partner->partnerID), pieces);
}
