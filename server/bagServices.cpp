// What the player does with his bag: discards, sells, uses, opens, composes.
#include <algorithm>
#include <map>

#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/enumerations.h"
#include "model/growthRules.h"
#include "model/itemRules.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/lineup.h"
#include "server/luck.h"
#include "server/partner.h"
#include "server/player.h"

namespace {

const engine::GameList<ChestRow> chestRows{"xml/chest.xml"};
const engine::GameList<SpecialEquipmentAddition> exclusivePieces{"xml/specialequipmentaddition.xml"};

// The client was out of step: it hears how things are, and then the answer that it waits for.
template <class Answer>
void refuse(Account& account, const Answer& answer) {
    sendBag(account);
    account.send(answer);
}

// What lies at a position, if there are so many of it.
const ItemTemplateRow* stackAt(Account& account, int pos, std::uint32_t count) {
    const BagItem* const row = itemAt(account, pos);
    return row && count && row->item.count >= count ? findItemTemplate(row->item.templateID) : nullptr;
}

void discard(Account& account, const packet::RemoveItem& request) {
    if (!request.partnerID) takeAt(account, request.pos, 255);
}
const Serves<discard> servesDiscard;

// The player gets back what strengthening cost, and the gems.
void sell(Account& account, const packet::SellItem& request) {
    packet::ItemsSold sold;
    std::map<int, std::uint32_t> units;
    for (const int pos : request.positions) {
        const BagItem* const row = itemAt(account, pos);
        const ItemTemplateRow* const item = row ? findItemTemplate(row->item.templateID) : nullptr;
        if (!item || !units.emplace(pos, row->item.count).second) continue;
        sold.price += (item->price + strengthenCostAll(*item, row->item.strengthenLv)) * row->item.count;
    }
    if (!useUp(account, units)) return;
    givePoint(account, PlayerPoint::PT_GameToken, sold.price);
    account.send(sold);
}
const Serves<sell> servesSell;

// The point that such a thing is made of; 0 for what can't be used.
int pointIn(const ItemTemplateRow& item) {
    if (item.type != ItemType::ConsumableItem) return 0;
    switch (item.subType) {
        case ConsumableItemType::TiLiCard:
            return PlayerPoint::PT_TiLi;
        case ConsumableItemType::HuoLiCard:
            return PlayerPoint::PT_NaiLi;
        case ConsumableItemType::TongQian:
            return PlayerPoint::PT_GameToken;
        case ConsumableItemType::YuanBao:
            return PlayerPoint::PT_YuanBao;
        default:
            return 0;
    }
}

void use(Account& account, const packet::UseItem& request) {
    const ItemTemplateRow* const item = stackAt(account, request.pos, request.count);
    const int point = item ? pointIn(*item) : 0;
    if (!point) return refuse(account, packet::ItemUsed{});
    takeAt(account, request.pos, request.count);
    givePoint(account, point, item->getPointCount * request.count);
    account.send(packet::ItemUsed{item->itemID});
}
const Serves<use> servesUse;

// How much the player misses a piece that was made for somebody: most for who fights, then for others whom he has. Not
// at all, if he has one in the bag or on anybody.
int missed(Account& account, std::uint16_t itemID) {
    const auto made = std::ranges::find(*exclusivePieces, itemID, &SpecialEquipmentAddition::itemID);
    if (made == exclusivePieces->end() || countItem(account, itemID)) return 0;
    int need = 1;
    for (const OwnedPartner& partner : partnersOf(account)) {
        if (std::ranges::count(partner.equipment, itemID, &packet::PartnerList::Equipment::templateID)) return 0;
        if (findPartnerTemplate(partner.templateID)->fuid == made->partnerTypeID)
            need = std::max(need, fights(account, partner.partnerID) ? 3 : 2);
    }
    return need;
}

// Of a chest that needs a key comes one thing, of a pack everything. Pieces that were made for somebody look for him,
// unless they lay in a chest `before` this one.
std::vector<packet::Reward> whatLiesIn(Account& account, const ItemTemplateRow& chest,
                                       const std::vector<packet::Reward>& before) {
    std::vector<packet::Reward> things, wanted;
    for (const ChestRow& row : *chestRows)
        if (row.chestID == chest.itemID) things.push_back({row.type, row.itemID, row.number});
    if (!chest.hechengwu || things.empty()) return things;
    int most = 0;
    for (const packet::Reward& thing : things) {
        const bool came = std::ranges::count(before, thing.itemID, &packet::Reward::itemID) > 0;
        const int need = thing.type == GetGameItemType::Item && !came ? missed(account, thing.itemID) : 0;
        if (need > most) wanted.clear();
        most = std::max(most, need);
        if (need == most) wanted.push_back(thing);
    }
    return {engine::chance.pick(wanted)};
}

packet::OpenChestResult::Value open(Account& account, const packet::OpenChest& request,
                                    std::vector<packet::Reward>& gains) {
    using namespace packet::OpenChestResult;
    const ItemTemplateRow& chest = *stackAt(account, request.pos, request.count);
    const packet::Reward keys{GetGameItemType::Item, chest.hechengwu, request.count};
    if (chest.hechengwu && !has(account, keys)) return OC_NoKey;
    for (int i = 0; i < request.count; ++i)
        for (const packet::Reward& thing : whatLiesIn(account, chest, gains)) addTo(gains, thing);
    if (!partnersHaveRoom(account, gains)) return OC_PartnerFull;
    if (!bagHasRoom(account, gains)) return OC_BagFull;
    if (chest.hechengwu) take(account, keys);
    takeAt(account, request.pos, request.count);
    give(account, gains, false);
    for (const packet::Reward& gain : gains) tellLuck(account, LuckKind::fromChest, gain);
    return OC_Success;
}

void openChest(Account& account, const packet::OpenChest& request) {
    const ItemTemplateRow* const item = stackAt(account, request.pos, request.count);
    if (!item || !isContainer(*item)) return refuse(account, packet::ChestOpened{});
    std::vector<packet::Reward> gains;
    packet::ChestOpened answer{open(account, request, gains)};
    answer.gains.value.assign(gains.begin(), gains.end());
    account.send(answer);
}
const Serves<openChest> servesChest;

// Equipment from its pieces, a partner from his portraits.
void composite(Account& account, const packet::CompositeShred& request) {
    const ItemTemplateRow* const shred = stackAt(account, request.pos, 1);
    if (!shred || shred->type != ItemType::Shred || shred->subType == ShredType::ShredType_BaoWu)
        return refuse(account, packet::ShredComposited{});
    const bool isPartner = shred->subType == ShredType::ShredType_Partner;
    const packet::Reward made{isPartner ? GetGameItemType::Partner : GetGameItemType::Item, shred->hechengwu};
    const packet::Reward pieces{GetGameItemType::Item, shred->itemID, shred->getPointCount};
    if (!has(account, pieces) || !partnersHaveRoom(account, {made})) return refuse(account, packet::ShredComposited{});
    if (!bagTakes(account, {made})) return;
    take(account, pieces);
    give(account, made);
    account.send(packet::ShredComposited{});
}
const Serves<composite> servesComposite;

// A partner from his pieces. The answer is what is left of them.
void compositePartner(Account& account, const packet::CompositePartner& request) {
    const PartnerTemplateRow* const info = findPartnerTemplate(request.templateID);
    const std::uint32_t held = shredsOf(account, request.templateID);
    const packet::Reward made{GetGameItemType::Partner, request.templateID};
    const bool possible = info && held >= shredsNeeded(*info) && partnersHaveRoom(account, {made});
    if (!possible) return account.send(packet::UpdatePartnerShred{request.templateID, static_cast<std::uint8_t>(held)});
    give(account, made);
    setShreds(account, request.templateID, held - shredsNeeded(*info));
}
const Serves<compositePartner> servesCompositePartner;

}  // namespace
