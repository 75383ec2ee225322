// What the player does with his bag: discards, sells, uses, opens, composes.
#include <algorithm>

#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/enumerations.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/player.h"

namespace {

const engine::GameList<ChestRow> chestRows{"xml/chest.xml"};

// The item at a position and its template, if that many units lie there.
struct Stack {
    Stack(Account& account, int pos, std::uint32_t count) {
        const BagItem* const row = itemAt(account, pos);
        if (row && count && row->item.count >= count) item = findItemTemplate(row->item.templateID);
    }
    const ItemTemplateRow* item = nullptr;
};

void discard(Account& account, const packet::RemoveItem& request) {
    if (!request.partnerID) takeAt(account, request.pos, 255);
}
const Serves<discard> servesDiscard;

void sell(Account& account, const packet::SellItem& request) {
    packet::ItemsSold sold;
    for (const std::uint8_t pos : request.positions) {
        const BagItem* const row = itemAt(account, pos);
        const ItemTemplateRow* const item = row ? findItemTemplate(row->item.templateID) : nullptr;
        if (!item) continue;
        sold.price += item->price * row->item.count;
        takeAt(account, pos, row->item.count);
    }
    givePoint(account, PlayerPoint::PT_GameToken, sold.price);
    account.send(sold);
}
const Serves<sell> servesSell;

void use(Account& account, const packet::UseItem& request) {
    const ItemTemplateRow* const item = Stack(account, request.pos, request.count).item;
    if (!item || item->type != ItemType::ConsumableItem || !item->getPointCount) return;
    int point = 0;
    switch (item->subType) {
        case ConsumableItemType::TiLiCard:
            point = PlayerPoint::PT_TiLi;
            break;
        case ConsumableItemType::HuoLiCard:
            point = PlayerPoint::PT_NaiLi;
            break;
        case ConsumableItemType::TongQian:
            point = PlayerPoint::PT_GameToken;
            break;
        case ConsumableItemType::YuanBao:
            point = PlayerPoint::PT_YuanBao;
            break;
        case ConsumableItemType::ZaXiang:  // books
            point = PlayerPoint::PT_Exp;
            break;
        default:
            return;
    }
    takeAt(account, request.pos, request.count);
    givePoint(account, point, item->getPointCount * request.count);
    if (point == PlayerPoint::PT_Exp)
        account.send(packet::ExpCardUsed{item->itemID});
    else
        account.send(packet::ItemUsed{item->itemID});
}
const Serves<use> servesUse;

// Of a chest that needs a key comes one thing, of a pack everything.
std::vector<packet::Reward> whatLiesIn(const ItemTemplateRow& chest) {
    std::vector<packet::Reward> things;
    for (const ChestRow& row : *chestRows)
        if (row.chestID == chest.itemID) things.push_back({row.type, row.itemID, row.number});
    if (chest.hechengwu && !things.empty()) things = {engine::chance.pick(things)};
    return things;
}

packet::OpenChestResult::Value open(Account& account, const packet::OpenChest& request,
                                    std::vector<packet::Reward>& gains) {
    using namespace packet::OpenChestResult;
    const ItemTemplateRow& chest = *Stack(account, request.pos, request.count).item;
    const packet::Reward keys{GetGameItemType::Item, chest.hechengwu, request.count};
    if (chest.hechengwu && !has(account, keys)) return OC_NoKey;
    for (int i = 0; i < request.count; ++i)
        for (const packet::Reward& thing : whatLiesIn(chest)) addTo(gains, thing);
    if (!partnersHaveRoom(account, gains)) return OC_PartnerFull;
    if (!bagHasRoom(account, gains)) return OC_BagFull;
    if (chest.hechengwu) take(account, keys);
    takeAt(account, request.pos, request.count);
    give(account, gains, false);
    return OC_Success;
}

void openChest(Account& account, const packet::OpenChest& request) {
    const ItemTemplateRow* const item = Stack(account, request.pos, request.count).item;
    if (!item || item->type != ItemType::ConsumableItem ||
        (item->subType != ConsumableItemType::Chest && item->subType != ConsumableItemType::Pack))
        return;
    std::vector<packet::Reward> gains;
    packet::ChestOpened answer{open(account, request, gains)};
    answer.gains.value.assign(gains.begin(), gains.end());
    account.send(answer);
}
const Serves<openChest> servesChest;

// Equipment from its pieces, a partner from his portraits.
void composite(Account& account, const packet::CompositeShred& request) {
    const ItemTemplateRow* const shred = Stack(account, request.pos, 1).item;
    if (!shred || shred->type != ItemType::Shred || shred->subType == ShredType::ShredType_BaoWu) return;
    const bool isPartner = shred->subType == ShredType::ShredType_Partner;
    const packet::Reward made{isPartner ? GetGameItemType::Partner : GetGameItemType::Item, shred->hechengwu};
    const packet::Reward pieces{GetGameItemType::Item, shred->itemID, shred->getPointCount};
    if (!has(account, pieces)) return;
    if (!bagHasRoom(account, {made})) return account.send(packet::BagNoEnough{1});
    if (!partnersHaveRoom(account, {made})) return;
    take(account, pieces);
    give(account, made);
    account.send(packet::ShredComposited{});
}
const Serves<composite> servesComposite;

}  // namespace
