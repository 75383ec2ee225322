/*
 * Turns a reward into what a slot of a layout shows. lookOf gathers name, quality and marks from
 * the tables, and showReward writes them into the slot's nodes; the functions for needs, gains and
 * rows call it first and then rewrite the count. The details code asks rewardName, which rests on
 * lookOf too, so what has no look has no details either.
 */
#include "client/common/rewardSlot.h"

#include <fmt/format.h>

#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/bitmapLabel.h"
#include "engine/menu.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

namespace {
// What is known of a reward without its picture.
struct Look {
    std::string name;
    int quality = PartnerQuality::wood;
    bool known = false, shred = false, suit = false;
    int grade = 0;  // of a gem: neighbouring ones look the same
};

// An id that the tables don't hold gives a default Look: no name, wood quality, known false. The
// braces below fill the fields in the order of their declaration, so a new field belongs at the
// end of Look or into each of these lists.
Look lookOf(const Reward& reward) {
    if (reward.type == GetGameItemType::Point)
        return {GameString::PlayerPoint[reward.itemID], PartnerQuality::wood, true};
    if (reward.type == GetGameItemType::Partner || reward.type == GetGameItemType::PartnerShred) {
        const auto* const partner = partnerInfoData.getPartnerItemInfo(reward.itemID);
        if (!partner) return {};
        const bool shred = reward.type == GetGameItemType::PartnerShred;
        return {shred ? partner->shredName : partner->name, partner->quality, true, shred};
    }
    const auto* const item = itemTemplateData.itemOf(reward);
    if (!item) return {};
    const bool shred = item->type == ItemType::Shred && item->subType != ShredType::ShredType_BaoWu;
    return {item->itemName, item->quality,  true,
            shred,          item->tzid > 0, item->type == ItemType::EmbedGem ? item->pinji : 0};
}

// Call it only for a known look, as the item's template is used without a test for null. Points
// have their pictures from 1000 on: point 3 uses 1003. A partner and its shreds share one head.
SpriteFramePointer iconOf(const Reward& reward) {
    if (reward.type == GetGameItemType::Point) return actionManage.createItemIconFrame(1000 + reward.itemID);
    if (reward.type == GetGameItemType::Item)
        return actionManage.createItemIconFrame(itemTemplateData.getItemTemplate(reward.itemID)->image);
    return actionManage.createAvatarHeadFrame(reward.itemID);
}

// showReward hides the count of a single thing, but a need of one must still read as "0/1", so it
// is made visible again.
void showCount(Node* slot, const Reward& need, std::uint32_t have) {
    auto* count = slot->get<BitmapLabel>("count");
    count->setVisible(true);
    setCCLabelBMFont(count, have, need.number);
}

// The last argument allows the short form: 20000 leaves no remainder and may be shortened, 19000
// leaves 9000 and is written out. Visibility stays as showReward set it.
void tellInFull(const Node* slot, const Reward& gain) {
    setCCLabelBMFont(slot->get<BitmapLabel>("count"), gain.number, {}, gain.number % 10000 == 0);
}
}  // namespace

void showReward(Node* slot, const Reward& reward) {
    if (!hasDetails(reward)) return showReward(slot, reward, nullptr);
    showReward(slot, reward, [reward] { showDetails(sceneManage.getCurrScene(), reward); });
}

// Each part is set or hidden anew, so a slot can be filled again with another reward without
// keeping marks of the last one.
void showReward(Node* slot, const Reward& reward, std::function<void()> tapped) {
    const Look look = lookOf(reward);
    auto* icon = slot->get<Sprite>("icon");
    icon->setVisible(look.known);
    if (look.known) icon->setFrame(iconOf(reward));

    auto* frame = slot->get<MenuItem>("frame");
    if (look.known)
        frame->setNormalImage(actionManage.createItemQualityIcon(look.quality));
    else
        frame->setNormalImage("slot.png");
    // This has to come before the move below, after which `tapped` can't be relied on. It also
    // keeps an empty function from being called.
    frame->setTouchEnabled(tapped != nullptr);
    frame->onTap([tapped = std::move(tapped)](std::int64_t, MenuItem*) {
        dataChanged();
        tapped();
    });

    slot->get("shred")->setVisible(look.shred);
    slot->get("suit")->setVisible(look.suit);
    slot->get("grade")->setVisible(look.grade > 0);
    slot->get<TextLabel>("grade")->setText(fmt::format("{}级", look.grade));
    auto* count = slot->get<BitmapLabel>("count");
    // A point shows its number even if it is 1, other rewards only from 2 on.
    count->setVisible(look.known && (reward.number > 1 || reward.type == GetGameItemType::Point));
    setCCLabelBMFont(count, reward.number);
    if (auto* name = slot->find<TextLabel>("name")) {
        name->setText(look.name);
        name->setColor(getInkByQuality(look.quality));
    }
}

void showNeed(Node* slot, const Reward& need, std::uint32_t have) {
    showReward(slot, need);
    showCount(slot, need, have);
}

void showNeed(Node* slot, const Reward& need, std::uint32_t have, std::function<void()> tapped) {
    showReward(slot, need, std::move(tapped));
    showCount(slot, need, have);
}

void showRewards(Node* row, const std::vector<Reward>& rewards) {
    const auto& slots = row->children();
    // Rewards beyond the last slot are not shown: of seven in a row of five, the first five
    // appear.
    for (std::size_t index = 0; index < std::min(slots.size(), rewards.size()); ++index)
        showReward(slots[index].get(), rewards[index]);
    showFirst(*row, rewards.size());
}

void showGain(Node* slot, const Reward& gain) {
    showReward(slot, gain);
    tellInFull(slot, gain);
}

void showGains(Node* row, const std::vector<Reward>& gains) {
    showRewards(row, gains);
    const auto& slots = row->children();
    for (std::size_t index = 0; index < std::min(slots.size(), gains.size()); ++index)
        tellInFull(slots[index].get(), gains[index]);
}

std::string rewardName(const Reward& reward) { return lookOf(reward).name; }
int rewardQuality(const Reward& reward) { return lookOf(reward).quality; }
