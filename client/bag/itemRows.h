#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/layout.h"

struct ItemTemplateRow;
struct PlayerItem;

// What lists of items have in common: the rows "equipmentListItem", "equipmentShredItem" and "beibaoItem". A tap on the
// icon tells all about the item, over a window.
using OwnedItem = std::shared_ptr<PlayerItem>;
void showEquipment(engine::Layout& row, const OwnedItem& item, engine::Node* over);
void showEquipmentShred(engine::Layout& row, const OwnedItem& item, engine::Node* over);
void showThing(engine::Layout& row, const OwnedItem& item, engine::Node* over);

// What a thing is stands right behind its name, however long that is.
void placeKind(const engine::Layout& row);
// How many pieces of something there are, and whether that is enough.
void showPieces(engine::Layout& row, std::uint32_t have, std::uint32_t needed);
// What becomes of pieces of equipment: its kind, and in a sentence.
const char* kindOfShred(const ItemTemplateRow& shred);
std::string describeShred(const ItemTemplateRow& shred);

// An attribute of a piece of equipment with all that it has gained. Treasures also add a share of what a partner has.
struct AttributeLine {
    std::string label;  // "攻击:"
    std::int32_t value = 0;
    bool percent = false;
    std::string text() const;  // "120", "+5%"
};
// The first four of them: no screen has room for more.
std::vector<AttributeLine> attributeLines(const PlayerItem& item);
// The first of them alone, "攻击:120"; nothing for what has none.
std::string firstAttribute(const PlayerItem& item);
// All that a gem adds: some add two.
std::string gemAttributes(const PlayerItem& gem, std::string_view between);
