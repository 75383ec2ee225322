/*
 * Fills the rows of item lists and turns an item's attributes into text. The functions that fill a
 * whole row share one helper for icon and name, then add what their sort of item needs; pieces are
 * described by looking up the item they become. Attribute text has one source, a capped list of
 * lines, from which the row's labels, the short summary and the gem text are made. Nothing is kept
 * between calls.
 */
#include "client/bag/itemRows.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/attributeRows.h"
#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/partner.h"
#include "client/text/gameString.h"
#include "engine/progressTimer.h"
#include "model/itemRules.h"

namespace {

// Has to match the labels labPropName1 to labPropName4 and their values in the row; attributeLines
// cuts its result to the same number.
constexpr std::size_t mostLines = 4;

// The tap handler copies the shared pointer, so the item lives as long as the handler does. The
// node is copied as a bare pointer and must still exist when the icon is tapped.
void showItem(Layout& row, const OwnedItem& item, Node* over) {
    const ItemTemplate& info = item->ItemTemplateInfo;
    const Reward shown{GetGameItemType::Item, info.itemID, static_cast<std::uint32_t>(item->Count)};
    showReward(row.get("imgHead"), shown, [=] { openOver(over, itemDetailedWindow, item); });
    row.setText("labName", info.itemName);
    row.get("labName")->setColor(getInkByQuality(info.quality));
}

const char* kindOf(const ItemTemplate& info) {
    using namespace ConsumableItemType;
    switch (info.subType) {
        case Gifts:
            return "礼物";
        // Needs its qualifier: the item tables declare a type Chest too, and the bare name would
        // be ambiguous under the using directive.
        case ConsumableItemType::Chest:
            return "宝箱";
        case Key:
            return "钥匙";
        case TiLiCard:
            return "食物";
        case HuoLiCard:
            return "药水";
        case ZaXiang:
            return "杂物";
        case Pack:
            return "礼包";
        case TongQian:
            return "铜钱";
        case YuanBao:
            return "元宝";
        default:
            // An unlisted kind leaves the label blank.
            return "";
    }
}

}  // namespace

// Reads the width of the name as it is now, so the name must be set first, as showItem does. With
// the name at x 100 and 60 wide, the kind lands at 174; its height stays.
void placeKind(const Layout& row) {
    constexpr float gap = 14;
    const Node& name = *row.get("labName");
    Node* const kind = row.get("kind");
    kind->setPosition(name.position().x + name.size().width + gap, kind->position().y);
}

void showEquipment(Layout& row, const OwnedItem& item, Node* over) {
    showItem(row, item, over);
    const ItemTemplate& info = item->ItemTemplateInfo;
    row.setText("labKind", GameString::itemDetailedWindow_EquipType[info.subType]);
    row.setText("digitalPinJi", std::to_string(info.pinji));
    row.setText("digitalLv", fmt::format("+{}", item->StrengthenLv));
    row.get("gems")->setVisible(!item->BaoShiTemplateIDAry.empty());
    // Locking gives null when nobody wears the item, and otherwise keeps the wearer alive while
    // its name is read.
    const auto wearer = item->Partner.lock();
    row.get("worn")->setVisible(wearer != nullptr);
    if (wearer) row.setText("labelEquipIn", fmt::format("装备于{}", wearer->partnerItemInfo->name));
    const auto attributes = attributeLines(*item);
    // Goes through every label, not just the used ones, so that a row filled before keeps no old
    // text. With two attributes, labels 3 and 4 become empty.
    for (std::size_t line = 0; line < mostLines; ++line) {
        const bool used = line < attributes.size();
        row.setText(fmt::format("labPropName{}", line + 1), used ? attributes[line].label : "");
        row.setText(fmt::format("labPropValue{}", line + 1), used ? attributes[line].text() : "");
    }
}

void showEquipmentShred(Layout& row, const OwnedItem& item, Node* over) {
    showItem(row, item, over);
    const ItemTemplate& info = item->ItemTemplateInfo;
    row.setText("labKind", kindOfShred(info));
    placeKind(row);
    row.setText("digitalPinJi", std::to_string(info.pinji));
    row.setText("labDes", describeShred(info));
    showPieces(row, static_cast<std::uint32_t>(item->Count), info.getPointCount);
}

void showThing(Layout& row, const OwnedItem& item, Node* over) {
    showItem(row, item, over);
    const ItemTemplate& info = item->ItemTemplateInfo;
    row.setText("labKind", kindOf(info));
    placeKind(row);
    row.setText("labDes", info.des);
    row.get("worth")->setVisible(info.price > 0);
    // A stack is sold as a whole.
    row.setText("labWorth", item->Count > 1 ? fmt::format("{}件售价", item->Count) : "售价");
    // The cost is for the whole stack: a price of 50 and a count of 3 show 150.
    showMoney(row.get("labCost"), PlayerPoint::PT_GameToken, info.price * static_cast<std::uint32_t>(item->Count));
}

void showPieces(Layout& row, std::uint32_t have, std::uint32_t needed) {
    row.setText("labCurCount", fmt::format("数量:{}/", have));
    row.setText("labRequireCount", std::to_string(needed));
    // 15 of 20 pieces give 75 percent, and more pieces than needed give over 100. The lower bound
    // of 1 keeps a need of 0 from dividing by zero.
    row.get<ProgressTimer>("progress")->setPercentage(have * 100.f / static_cast<float>(std::max(needed, 1u)));
    // One flag drives both images and the button, so exactly one image shows, and the button works
    // only along with the first.
    const bool enough = have >= needed;
    row.get("imgTextHeCheng")->setVisible(enough);
    row.get("imgTextWJQ")->setVisible(!enough);
    row.get<MenuItem>("btnHeCheng")->setEnabled(enough);
}

// Goes by the item that the pieces become, not by the shred's own subtype; blank if the tables
// don't have that item.
const char* kindOfShred(const ItemTemplateRow& shred) {
    const ItemTemplate* const whole = itemTemplateData.getItemTemplate(shred.hechengwu);
    return whole ? GameString::itemDetailedWindow_EquipType[whole->subType] : "";
}

std::string describeShred(const ItemTemplateRow& shred) {
    const ItemTemplate* const whole = itemTemplateData.getItemTemplate(shred.hechengwu);
    // Without a known result there is no kind or name to put in the sentence, so the shred's own
    // description stands in.
    if (!whole) return shred.des;
    return fmt::format("收集{}个碎片即可合成{}【{}】", shred.getPointCount,
                       GameString::itemDetailedWindow_EquipType[whole->subType], whole->itemName);
}

// The item's own attributes come first and a treasure's share last, an order that firstAttribute
// and the cut at the end both depend on.
std::vector<AttributeLine> attributeLines(const PlayerItem& item) {
    const ItemTemplate& info = item.ItemTemplateInfo;
    std::vector<AttributeLine> lines;
    for (const AttributeRow& row : xiLianJingLianData.getItemAllAtt(item)) lines.push_back({row.label, row.value});
    if (isTreasure(info)) {
        // Hundredths of a percent; the rest isn't told.
        const bool attacks = info.subType == EquipmentType::FaBao;
        // A base of 300 with 50 per level at level 4 makes 500, which the division below turns
        // into 5, shown as "+5%". A share of 550 shows the same.
        const int share = attacks ? info.atkk + info.atkk_v * item.StrengthenLv  //
                                  : info.hpp + info.hpp_v * item.StrengthenLv;
        if (share > 0) lines.push_back({attacks ? "攻击:" : "生命:", share / 100, true});
    }
    // Cutting happens after the share is added, so a treasure that already has four lines doesn't
    // show its share.
    if (lines.size() > mostLines) lines.resize(mostLines);
    return lines;
}

std::string AttributeLine::text() const { return percent ? fmt::format("+{}%", value) : fmt::to_string(value); }

std::string firstAttribute(const PlayerItem& item) {
    const auto lines = attributeLines(item);
    return lines.empty() ? "" : lines[0].label + lines[0].text();
}

std::string gemAttributes(const PlayerItem& gem, std::string_view between) {
    std::string text;
    // The text is empty only before the first line, so the separator stands between lines and
    // never at either end.
    for (const AttributeLine& line : attributeLines(gem))
        text.append(text.empty() ? "" : between).append(line.label + line.text());
    return text;
}
