#include "client/lineup/outfit.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <set>
#include <tuple>
#include <utility>

#include "client/bag/itemTemplateData.h"
#include "client/lineup/formationData.h"
#include "client/lineup/wear.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "model/itemRules.h"

namespace {

// Some pieces are kept for what is made of them.
bool isToWear(const PlayerItem& item, int kind) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    return info.type == ItemType::Equipment && info.subType == kind && !isTreasureMaterial(info);
}

bool heals(const Partner& partner) { return partner.partnerItemInfo->zhiYe == ZhiYe::NaiMa; }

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

// What the bag has that makes him stronger than what he wears, but for what is kept, by its place.
using Pieces = std::vector<packet::YiJianZhuangBei::Piece>;
Pieces betterPiecesExcept(const Partner& partner, const std::set<int>& kept) {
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

}  // namespace

bool bagHolds(int kind) {
    return std::ranges::any_of(playerInfo.getBag().PlayerItemTable,
                               [=](const auto& place) { return isToWear(*place.second, kind); });
}

bool isMadeFor(const Partner& partner, const PlayerItem& item) {
    return std::ranges::count(partner.partnerItemInfo->SpecialEqupmentAdditions, item.ItemTemplateID,
                              &SpecialEquipmentAddition::itemID) > 0;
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

// An assistant seldom fights.
bool lacksTreasure(const Partner& partner, int kind) {
    return formationData.partnerIsFormation(partner.partnerID) && !heals(partner) &&
           !partner.EquipmentBar.getPlayerItemByPos(kind);
}
bool leavesToOthers(const Partner& partner, int kind) {
    return kind >= EquipmentType::FaBao && heals(partner) &&
           std::ranges::any_of(playerInfo.getSortPartnerAry(),
                               [=](const auto& other) { return lacksTreasure(*other, kind); });
}

std::vector<packet::YiJianZhuangBei::Piece> betterPieces(const Partner& partner) {
    std::set<int> kept;
    const auto& bag = playerInfo.getBag();
    for (const auto& [bagPos, item] : bag.PlayerItemTable)
        if (leavesToOthers(partner, item->ItemTemplateInfo.subType)) kept.insert(bagPos);
    for (const auto& other : playerInfo.getSortPartnerAry()) {
        const auto isHis = [&](const PlayerItem& item) { return isMadeFor(*other, item) && !isMadeFor(partner, item); };
        if (!fights(*other) ||
            std::ranges::none_of(bag.PlayerItemTable, [&](const auto& place) { return isHis(*place.second); }))
            continue;
        for (const auto& piece : betterPiecesExcept(*other, {}))
            if (const int pos = static_cast<int>(piece.pos); isHis(*bag.getPlayerItemByPos(pos))) kept.insert(pos);
    }
    return betterPiecesExcept(partner, kept);
}

std::string whyNothingIsBetter(const Partner& partner) {
    if (const std::string own = ownPieceOfAnother(partner); !own.empty()) return own;
    if (!betterPiecesExcept(partner, {}).empty()) return "更好的留给了更用得上的伙伴，要穿请点格子挑选";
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
