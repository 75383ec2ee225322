/*
 * Fills the popup about one item, in a large layout for equipment and a small one for the rest.
 * pushWindow picks the layout and keeps the item and the kind of buttons in now_; showData then
 * writes the texts, the show methods fill or hide one card each, and arrange stacks the cards left
 * visible, so it has to run after them. Taking off and selling go through itemData and close the
 * window. Changing a piece sends nothing: it only sets change_, which the end function hands to
 * whoever opened the window.
 */
#include "client/bag/itemDetailedWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/itemData.h"
#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/whereFrom.h"
#include "client/battle/battleSceneData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/forge/growth.h"
#include "client/forge/partWith.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/scrollView.h"
#include "engine/sprite.h"
#include "model/forgeRules.h"
#include "model/itemRules.h"

ItemDetailedWindow itemDetailedWindow;

namespace {

// Attributes or growths past the fourth are not shown, and each step of a suit has to bring as
// many bonus entries.
constexpr int lines = 4;                                 // for attributes, and for what a suit adds
constexpr float gap = 8, partnersTitle = 44, row = 112;  // in the scrolled part
constexpr Color resting{138, 106, 69}, works{176, 72, 8}, title{200, 84, 8};

// What each level adds, in the order of the popup's lines.
std::vector<std::string> growthOf(const ItemTemplate& info) {
    // The order matters: when more than four of these grow, showAttributes has lines for the first
    // four only.
    const std::pair<const char*, std::int32_t> growths[] = {
        {"生命:+%d", info.hp_v},        {"攻击:+%d", info.atk_v},    {"防御:+%d", info.def_v},
        {"命中:+%d", info.mingzhong_v}, {"闪避:+%d", info.shanbi_v}, {"暴击:+%d", info.baoji_v},
        {"格挡:+%d", info.gedang_v},
    };
    std::vector<std::string> texts;
    // A growth of zero takes no line, so the later ones move up: with hp_v 0 and atk_v 5 the first
    // text is "攻击:+5".
    for (const auto& [text, growth] : growths)
        if (growth > 0) texts.push_back(format(text, growth));
    return texts;
}

// To be called after showReward has filled the slot. A frame whose normal image is no Sprite keeps
// its colours, and grey = false leaves the suit mark as it is.
void setGrey(Node& slot, bool grey) {
    slot.get<Sprite>("icon")->setGrey(grey);
    if (auto* frame = dynamic_cast<Sprite*>(slot.get<MenuItem>("frame")->normalImage())) frame->setGrey(grey);
    if (grey) slot.get("suit")->setVisible(false);
}

}  // namespace

// Shows a made-up item with id 0 that nobody owns. It goes in with Buttons::None, so showData
// never looks it up among the player's things.
void ItemDetailedWindow::pushWindow(std::uint16_t templateID, std::function<void()> buy) {
    // An open window keeps its item and its buy action; without this check the lines below would
    // rebind the button of the popup already on screen.
    if (isOpen()) return;
    pushWindow(std::make_shared<PlayerItem>(0, templateID));
    if (!isOpen()) return;
    get("nodeShop")->setVisible(buy != nullptr);
    // Moved only after the line above has tested it. Whether nodeShop is visible also tells
    // showData and showStory later that this is an offer.
    onTap("btnBuyGood", std::move(buy));
}

// A null item opens nothing. With buttons, equipment gets the large layout even if it has no
// attribute line; without them it needs at least one.
void ItemDetailedWindow::pushWindow(const std::shared_ptr<PlayerItem>& item, Buttons buttons) {
    if (!item) return;
    // What only makes others better has no attributes: it is told in a line, like other things.
    const bool equipment =
        item->ItemTemplateInfo.type == ItemType::Equipment && (buttons != None || !attributeLines(*item).empty());
    if (!open(equipment ? "equiptipwinnew" : "itemtipwinnew")) return;
    now_->item = item;
    now_->buttons = buttons;
    now_->equipment = equipment;
    // change_ lives outside now_, so it is reset by hand; else a change asked for in an earlier
    // opening would be reported again.
    change_ = false;
    if (equipment) bindButtons();
}

// change_ is read when the window ends, not when the function is set, so the answer covers what
// was tapped in between. An empty endFun is accepted.
void ItemDetailedWindow::setEndFun(std::function<void(bool)> endFun) {
    Window::setEndFun([this, endFun = std::move(endFun)] {
        if (endFun) endFun(change_);
    });
}

void ItemDetailedWindow::bindButtons() {
    const ItemTemplate& info = now_->item->ItemTemplateInfo;
    // Wood and iron can't be reforged.
    const bool plain = info.quality < PartnerQuality::copper;
    get("nodeWorn")->setVisible(now_->buttons == Worn && !plain);
    get("nodeWornPlain")->setVisible(now_->buttons == Worn && plain);
    get("nodeBag")->setVisible(now_->buttons == InBag);
    // The same three buttons exist under two sets of names, such as btnUnload and btnUnload2. Both
    // sets are bound, whichever group is visible.
    for (const char* const group : {"", "2"}) {
        onTap(fmt::format("btnUnload{}", group), [this] { takeOff(); });
        onTap(fmt::format("btnChange{}", group), [this] { change(); });
        // The handlers read now_->item when tapped, so they follow the exchange of the item that
        // showData may make.
        onTap(fmt::format("btnQiangHua{}", group), [this] { openStrengthening(getWindow(), *now_->item); });
    }
    setText("btnXiLian", isTreasure(info) ? "精 炼" : "洗 炼");
    onTap("btnXiLian", [this] { openReforging(getWindow(), *now_->item); });
    onTap("btnSale", [this] { sell(); });
}

void ItemDetailedWindow::showData() {
    // What the player can change here may have grown, or changed its place.
    if (now_->buttons != None)
        if (const auto owned = itemData.findItem(now_->item->ItemID)) now_->item = owned;
    // Taken after the exchange above, since a reference to the former item could outlive it. If
    // findItem found nothing, the item known before is shown on.
    const PlayerItem& item = *now_->item;
    const ItemTemplate& info = item.ItemTemplateInfo;
    showReward(get("imgItemIcon"), {GetGameItemType::Item, info.itemID, 1}, nullptr);
    setText("labItemName", info.itemName);
    get("labItemName")->setColor(getColorByQuality(info.quality));
    setText("labItemDes", info.des);
    // The small layout ends here. An offer leaves the source empty, as its buy button is the way
    // to get the thing.
    if (!now_->equipment)
        return setText("labSource", get("nodeShop")->visible() ? "" : tellSource({GetGameItemType::Item, info.itemID}));

    refuseWhile("btnXiLian", [this] { return whyNotReforge(*now_->item); });
    setText("labItemType", GameString::itemDetailedWindow_EquipType[info.subType]);
    setText("digital_pinJi", std::to_string(info.pinji));
    // The upper bound comes from the player's level, not from the piece, so the same piece can
    // show a higher one later.
    setText("labStrengthAtt",
            fmt::format("lv:{}/{}", item.StrengthenLv, highestStrengthening(playerInfo.getPlayerLv())));
    showStory(info);
    showAttributes(item);
    showSkill(info);
    showSuit(item);
    // showPartners runs first, as its result is the argument. arrange looks at which cards are
    // visible, so the calls above must have decided that by now.
    arrange(showPartners(info));
    const auto shows = [this](const char* card) { return get(card)->visible(); };
    get("armoury")->setVisible(!shows("nodeSkill") && !shows("nodeSuit") && !shows("nodePartners"));
}

// Where there are no buttons, it has more room.
void ItemDetailedWindow::showStory(const ItemTemplate& info) {
    // An offer has no buttons of its owner either, but its shop node takes the room, so its text
    // stays in labItemDes.
    const bool apart = now_->buttons == None && !get("nodeShop")->visible();
    get("nodeStory")->setVisible(apart);
    get("labItemDes")->setVisible(!apart);
    setText("labStory", info.des);
    if (apart) get<Layout>("piece")->run("story");
}

void ItemDetailedWindow::showAttributes(const PlayerItem& item) {
    const auto attributes = attributeLines(item);
    const auto growths = growthOf(item.ItemTemplateInfo);
    // All four lines are written each time, so a line without a value is emptied and nothing stays
    // from the last showing.
    for (std::size_t line = 0; line < lines; ++line) {
        std::string gain;
        // Percentages get no plus sign between label and value; the others do.
        if (line < attributes.size())
            gain = attributes[line].label + (attributes[line].percent ? "" : "+") + attributes[line].text();
        setText(fmt::format("labEquipAtt{}", line + 1), gain);
        setText(fmt::format("labEquipAttGrow{}", line + 1), line < growths.size() ? growths[line] : "");
    }
    // Both columns are spread for the longer one, so that their lines stay level: 2 attributes and
    // 3 growths make both share the height by 3, and 6 growths count as 4.
    const std::size_t most = std::max(attributes.size(), growths.size());
    for (const char* const column : {"attributes", "growths"})
        shareHeight(*get(column), std::min<std::size_t>(most, lines));
    // A treasure shows what refining gave it in place of the growth for each level.
    const bool treasure = isTreasure(item.ItemTemplateInfo);
    get("nodeGrow")->setVisible(!treasure);
    get("nodeJingLian")->setVisible(treasure);
    const int refinement = xiLianJingLianData.recordOf(item).jinglianNum;
    const BaoWuJingLianInfo* const refined = xiLianJingLianData.getBaoWuJingLian(item, refinement);
    // Without a record for this refinement the kind of piece decides the label, and the value
    // below is 0.
    const bool life = refined ? refined->jlhp > 0 : item.ItemTemplateInfo.subType == EquipmentType::JingShu;
    // With jlhp 0 and jlatk 300 this reads "攻击:+300"; with jlhp 120 and jlatk 0 it reads
    // "生命:+120".
    setText("labFaBaoJingLianAtt1",
            format(life ? "生命:+%d" : "攻击:+%d", refined ? std::max(refined->jlhp, refined->jlatk) : 0));
    get("marks")->setVisible(refinement > 0);
    showFirst(*get("marks"), static_cast<std::size_t>(refinement));
}

// What a treasure does when its owner strikes with it.
void ItemDetailedWindow::showSkill(const ItemTemplate& info) {
    const SkillRow* const skill = battleSceneData.getSkillItemInfo(info.skill);
    get("nodeSkill")->setVisible(skill != nullptr);
    // The card is hidden by now; the pointer may not be used below when the piece has no skill.
    if (!skill) return;
    setText("labSkillTitle", skill->name);
    setText("labSkillDes", skill->des);
}

// Whoever wears the piece wears others of its suit, or misses them. In the bag and in lists it stands alone.
void ItemDetailedWindow::showSuit(const PlayerItem& item) {
    const std::uint16_t suitID = item.ItemTemplateInfo.tzid;
    const auto* const members = lookUp(*itemTemplateData.suitEquipInfoAry, suitID);
    const SuitEffect* const suit = lookUp(*itemTemplateData.suiteffectInfoAry, suitID);
    get("nodeSuit")->setVisible(members && suit);
    // Both tables must know the suit: one gives its pieces, the other its bonuses.
    if (!members || !suit) return;
    // Null for a piece that nobody wears; then worn stays 0 below.
    const auto wearer = item.Partner.lock();
    int worn = 0, slot = 0;
    for (const auto& [kind, member] : *members) {
        const auto there = wearer ? wearer->EquipmentBar.getPlayerItemByPos(kind) : nullptr;
        // Compared by template, so any copy of the member counts, and so does the shown piece
        // itself while it is worn.
        const bool wears = there && there->ItemTemplateID == member->itemID;
        worn += wears;
        Node* const node = get(fmt::format("imgTaoZhuang{}", ++slot));
        showReward(node, {GetGameItemType::Item, member->itemID, 1}, nullptr);
        // On a wearer the missing pieces are grey; without one, all but the shown piece are. It
        // follows showReward, which sets up the slot that is greyed here.
        setGrey(*node, wearer ? !wears : member->itemID != item.ItemTemplateID);
    }
    setText("labTaoZhuangTitle", suit->name);
    // The number of pieces is part of the label names: the step for 2 uses labTaoZhuangSucc2 and
    // its Tip1 to Tip4. With 3 worn, a step for 2 is lit and one for 4 is not.
    for (const auto& [pieces, bonuses] : suit->jianshuAry) {
        get(fmt::format("labTaoZhuangSucc{}", pieces))->setColor(worn >= pieces ? title : resting);
        for (std::size_t line = 0; line < lines; ++line) {
            const std::string name = fmt::format("labTaoZhuangSucc{}Tip{}", pieces, line + 1);
            // Property 0 marks an unused entry, whose line is emptied.
            const auto& [property, value] = bonuses[line];
            setText(name, property
                              ? fmt::format("{}+{}", GameString::itemDetailedWindow_PlayerItemType[property], value)
                              : "");
            get(name)->setColor(worn >= pieces ? works : resting);
        }
    }
}

// For whom it was made. Answers how much room that takes.
float ItemDetailedWindow::showPartners(const ItemTemplate& info) {
    const auto kinds = itemTemplateData.getParnterIDTableByItemID(info.itemID);
    constexpr std::size_t most = 3;
    get("nodePartners")->setVisible(!kinds.empty());
    // Goes over all three places, not only the used ones, so that a place without a partner is
    // hidden. Partners after the third are left out.
    for (std::size_t index = 0; index < most; ++index) {
        Node* const place = get(fmt::format("partner{}", index + 1));
        place->setVisible(index < kinds.size());
        if (!place->visible()) continue;
        // The first template stands for the whole kind and gives the name, quality and additions
        // shown.
        const PartnerItemInfo& partner = *partnerInfoData.getPartnerTemplateByTypeID(kinds[index]).front();
        showReward(place->get("imgXianYuan"), {GetGameItemType::Partner, partner.itemID, 1}, nullptr);
        // The three places hold labels of the same names, so texts are set through the place and
        // not through the window.
        auto& text = dynamic_cast<Layout&>(*place);
        text.setText("labXianYuanName", partner.name);
        text.get("labXianYuanName")->setColor(getInkByQuality(partner.quality));
        const auto& pieces = partner.SpecialEqupmentAdditions;
        const auto piece = std::ranges::find(pieces, info.itemID, &SpecialEquipmentAddition::itemID);
        text.setText("labXianYuanDes", piece == pieces.end() ? "" : (*piece)->des);
    }
    // One partner takes 44 + 112 = 156, three or more take 44 + 336 = 380. With none the result is
    // 44, which arrange ignores because the card is hidden.
    return partnersTitle + row * static_cast<float>(std::min(kinds.size(), most));
}

// What the piece lacks leaves no hole.
void ItemDetailedWindow::arrange(float partnersHeight) {
    auto* const scroll = get<ScrollView>("equiptip_scrollview");
    // Three cards have the height of their nodes; that of the partners depends on how many are
    // shown and is handed in.
    const std::pair<Node*, float> cards[] = {{get("nodeAttributes"), get("nodeAttributes")->size().height},
                                             {get("nodeSkill"), get("nodeSkill")->size().height},
                                             {get("nodeSuit"), get("nodeSuit")->size().height},
                                             {get("nodePartners"), partnersHeight}};
    // Starts at minus one gap because each card adds one: heights 100 and 200 give -8 + 108 + 208
    // = 308, with a single gap between them.
    float height = -gap;
    for (const auto& [card, length] : cards)
        if (card->visible()) height += length + gap;
    // Never lower than the view, so that a few cards hang from its top instead of sinking to the
    // bottom.
    height = std::max(height, scroll->size().height);
    scroll->setContentSize({scroll->contentSize().width, height});
    for (const auto& [card, length] : cards) {
        if (!card->visible()) continue;
        // height is the upper edge still free, counted from below. A card 200 high with its anchor
        // at 0.5 and the edge at 500 gets y = 400. The node's own size counts here, even where
        // less of it is shown.
        card->setPosition(card->position().x, height - card->size().height * (1 - card->anchor().y));
        // Here the shown length counts, so empty partner rows take no room.
        height -= length + gap;
    }
}

// The piece needs a free place in the bag, which is chosen here and sent along. Nothing moves yet:
// receiveUnEquiped does that when the answer comes, after this window has closed.
void ItemDetailedWindow::takeOff() {
    const auto place = playerInfo.getBag().getFirstEmptyPos();
    const auto wearer = now_->item->Partner.lock();
    if (!place) return alert.show(GameString::errorTip_bagIsFull);
    if (!wearer) return;
    itemData.sendUnEquiped(static_cast<std::uint32_t>(wearer->partnerID), static_cast<std::uint8_t>(now_->item->Pos),
                           static_cast<std::uint8_t>(*place));
    close();
}

// It gives way to the next window at once.
void ItemDetailedWindow::change() {
    // Must be set before popWindow, as the end function reads it.
    change_ = true;
    popWindow();
}

void ItemDetailedWindow::sell() {
    // Keeps the id and not the position, which may be another by the time the player agrees. If
    // the piece has left the bag by then, nothing is sent and the window just closes.
    partWithInSale({now_->item}, whileOpen([this, itemID = now_->item->ItemID] {
                       if (const auto item = playerInfo.getBag().getPlayerItemByID(itemID))
                           itemData.sendSellItem({static_cast<std::uint8_t>(item->Pos)});
                       close();
                   }));
}
