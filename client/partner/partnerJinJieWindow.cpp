/*
 * Puts a partner beside his next step and, on a tap, takes him there. pushWindow keeps his id in
 * now_, and showData, advance and risen look him up by it anew, since he may have changed or gone
 * between two calls. A tap runs advance: mayAdvance checks the needs, a question may follow, and
 * then the request goes out through partnerInfoData. Its answer runs risen, which plays the
 * animation and opens partnerChange with the values from before and after. The drawn needs and the
 * check both count by held.
 */
#include "client/partner/partnerJinJieWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/diaoluoWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/lineup/formationData.h"
#include "client/partner/leaving.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/gameTable.h"
#include "engine/sprite.h"
#include "model/growthRules.h"
#include "model/partnerValues.h"

PartnerJinJieWindow partnerJinJieWindow;

namespace {

// A partner whose jinjie is 7 is at the top: showData hides the needs and mayAdvance refuses. At 6
// he may still rise.
constexpr int lastStep = 7;

const GameList<TianFuRow> talentTable{"xml/tianfu.xml"};

// Where the count comes from depends on the type of the need: points, partners of use for this
// one, or shreds. Whatever else is asked for is counted as unstrengthened pieces in the bag.
std::uint32_t held(const Partner& partner, const AdvanceInfo::Need& need) {
    switch (need.type) {
        case GetGameItemType::Point:
            return playerInfo.getPlayerPointByPointType(need.itemid);
        case GetGameItemType::Partner:
            return static_cast<std::uint32_t>(playerInfo.getJinJieCanUserPartner(partner));
        case GetGameItemType::PartnerShred:
            return static_cast<std::uint32_t>(playerInfo.getPartnerShredCountById(need.itemid));
        default:
            return static_cast<std::uint32_t>(partnerJinJieWindow.getCanUserItemDataByType(need.itemid));
    }
}

// One who has risen himself serves only after a rebirth.
bool hasRisenTwin(const Partner& partner) {
    // Looks for another partner of the same kind who has risen and is free of the line-up. It
    // decides nothing about the advance, but lets isMet choose the message that tells the player
    // what to do.
    return std::ranges::any_of(playerInfo.getSortPartnerAry(), [&](const auto& other) {
        return other->partnerItemInfo->fuid == partner.partnerItemInfo->fuid && other->partnerID != partner.partnerID &&
               other->getJinJie() > 0 && partnerInfoData.partnerCanDelete(other->partnerID);
    });
}

// Says what is missing.
bool isMet(const Partner& partner, const AdvanceInfo::Need& need) {
    if (need.type == GetGameItemType::Point) return playerInfo.isPointEnough(need.itemid, need.number, true);
    const bool one = need.type == GetGameItemType::Partner || need.type == GetGameItemType::PartnerShred;
    if (held(partner, need) >= (one ? 1 : need.number)) return true;
    if (need.type == GetGameItemType::Item)
        alert.show(format(GameString::partner_ItemLost, rewardName({need.type, need.itemid, need.number})));
    else
        alert.show(need.type != GetGameItemType::Partner ? GameString::partner_ShredLost
                   : hasRisenTwin(partner) ? "同名伙伴自己进过阶，去炼化炉重生后才能用"
                                           : GameString::partner_CanJinJieLost);
    return false;
}

// The level of the twin who goes; 0 if nobody has to.
int levelGivenUp(const Partner& partner) {
    const auto step = partnerInfoData.getAdvanceDataByCount(*partner.partnerItemInfo);
    const auto twins = playerInfo.getTwins(partner);
    if (!step || twins.empty() ||
        !std::ranges::count(step->needItemSet, GetGameItemType::Partner, &AdvanceInfo::Need::type))
        return 0;
    // The twin of the lowest level is taken as the one who goes: of levels 12, 5 and 30 the answer
    // is 5. The checks above have made sure that twins isn't empty, which min_element needs before
    // its result is read.
    return (*std::ranges::min_element(twins, {}, &Partner::level))->level;
}

}  // namespace

// An empty string means that nothing stands in the way; otherwise it is the reason to show.
std::string whyNotAdvance(const PartnerItemInfo& info) {
    return info.quality < PartnerQuality::copper ? "蓝色以上的伙伴才能进阶" : "";
}

void PartnerJinJieWindow::pushWindow(std::int64_t partnerID) {
    // The partner is looked up before open, so an id that the player doesn't have opens no window.
    if (!playerInfo.getPartner(partnerID) || !open("partnerJinJiewin")) return;
    now_->partnerID = partnerID;
    onTap("btn_Jinjie", [this] { advance(); });
    addMaskLayer(*get("animationJinJie"), false);  // while he rises, nobody asks for the next step
}

int PartnerJinJieWindow::getCanUserItemDataByType(std::uint16_t itemID) const {
    return static_cast<int>(std::ranges::count_if(playerInfo.getBag().PlayerItemTable, [=](const auto& place) {
        // Level 0 alone doesn't suffice: a piece that has gathered some exp on its way to level 1
        // is left out too.
        const PlayerItem& item = *place.second;
        return item.ItemTemplateID == itemID && item.StrengthenLv == 0 && item.StrengthenExp == 0;
    }));
}

void PartnerJinJieWindow::showData() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner) return;
    const PartnerItemInfo& info = *partner->partnerItemInfo;
    // Without a next step both columns show the same template, so the loop needs no case of its
    // own for it.
    const PartnerItemInfo& next = partner->partnerNextJinJieInfo ? *partner->partnerNextJinJieInfo : info;
    for (const auto& [column, shown] : {std::pair{std::string("1"), &info}, {std::string("2"), &next}}) {
        showPortrait(layout(), "imgQuality" + column, "imgPartner" + column, *shown);
        showRank(layout(), *shown, partner->level, "_" + column);
        // Both columns are reckoned from the template at his present level, not read from the
        // partner's own Attack, Defense and HP. So the difference between them is what the step
        // alone brings.
        const PartnerValues values = partnerValues(*shown, partner->level, *talentTable);
        setText("label_Attck_" + column, std::to_string(values.Attack));
        setText("label_Def_" + column, std::to_string(values.Defense));
        setText("label_Life_" + column, std::to_string(values.HP));
    }
    // At the last step nothing is asked for any more.
    const bool highest = info.jinjie >= lastStep;
    get("nodeStep")->setVisible(!highest);
    get("labHighest")->setVisible(highest);
    showPrice(get("cost"), PlayerPoint::PT_GameToken, advanceCoins(info.jinjie));
    get<MenuItem>("btn_Jinjie")->setEnabled(info.itemID != feedingPartner);
    if (const auto advance = partnerInfoData.getAdvanceDataByCount(info)) showNeeds(*partner, *advance);
}

void PartnerJinJieWindow::showNeeds(const Partner& partner, const AdvanceInfo& advance) {
    const std::size_t needs = std::min<std::size_t>(advance.needItemSet.size(), 5);
    // As others of his kind begin.
    const auto* const first = partnerInfoData.getPartnerTemplateByTypeID(partner.partnerItemInfo->fuid).front();
    // Slots count from 0 but the nodes from 1: slot 0 fills node_Award_1, slot 4 fills
    // node_Award_5.
    for (std::size_t slot = 0; slot < needs; ++slot) {
        const auto& need = advance.needItemSet[slot];
        Node* const place = get("node_Award_" + std::to_string(slot + 1));
        // Another of his kind needn't have risen himself.
        const bool twin = need.type == GetGameItemType::Partner;
        const Reward cost{need.type, twin ? first->itemID : need.itemid, need.number};
        const std::uint32_t have = held(partner, need);
        showNeed(place, cost, have);
        // The tap below is for a twin of whom the player has none; other needs keep the plain
        // picture.
        if (!twin || have) continue;
        // He is made of pieces: a tap tells where they are found.
        showNeed(place, cost, have, [this, pieces = Reward{GetGameItemType::PartnerShred, first->itemID, 1}] {
            openOver(getWindow(), diaoluoWindow, pieces);
        });
    }
    showFirst(*get("needs"), needs);
    setText("Digital_Need_Lv", std::to_string(advance.level));
    get("Digital_Need_Lv")->setColor(partner.level < advance.level ? colorLib::BadInk : getInkByQuality(1));
}

// The checks run from step to level to needs to coins and stop at the first that fails, so the
// player isn't told of several lacks at once.
bool PartnerJinJieWindow::mayAdvance(const Partner& partner) const {
    if (partner.getJinJie() >= lastStep) return alert.show("玩家已经达到最高阶"), false;
    const auto advance = partnerInfoData.getAdvanceDataByCount(*partner.partnerItemInfo);
    if (!advance || !partner.partnerNextJinJieInfo) return false;
    if (partner.level < advance->level) {
        // Nobody outgrows the player.
        const bool waits = playerInfo.getPlayerLv() < advance->level;
        // If the step asks for level 40 and the player is at 35, he reads that he has to rise
        // first. If he is at 45, he is told of the partner's level.
        alert.show(waits ? fmt::format("角色先升到{}级，伙伴才能练到{}级", advance->level, advance->level)
                         : GameString::errorTip_PartnerlvIsFull);
        return false;
    }
    return std::ranges::all_of(advance->needItemSet, [&](const auto& need) { return isMet(partner, need); }) &&
           playerInfo.isPointEnough(PlayerPoint::PT_GameToken, advanceCoins(partner.getJinJie()), true);
}

void PartnerJinJieWindow::advance() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner || !mayAdvance(*partner)) return;
    // This may run long after the tap, from the button of an alert. So it is bound to the open
    // window and looks the partner up again.
    const auto send = whileOpen([this] {
        const auto rising = playerInfo.getPartner(now_->partnerID);
        if (!rising) return;
        // Must be taken before the request: receiveImmolateAdvance puts the new template into this
        // same partner before risen runs, and the old values would be lost.
        now_->before = PartnerMoment(*rising);
        partnerInfoData.sendImmolateAdvance(static_cast<std::uint32_t>(now_->partnerID),
                                            whileOpen([this] { risen(); }));
    });
    // Once risen he no longer serves as a twin for others, so the player is asked first. For one
    // who has risen already, or who stands in the line-up, the question is pointless.
    if (!partner->getJinJie() && !formationData.isDeployed(partner->partnerID))
        if (const std::string wanted = nameWanted({partner->partnerID}); !wanted.empty())
            return alert.show(wanted + "这位自己进阶后就帮不上了，确定进阶？", Alert::OK_And_CANCEL, send);
    const int lost = levelGivenUp(*partner);
    // 0 means that nobody goes and 1 that the twin was never trained; neither is worth a question.
    // A lowest twin of level 12 is, and the alert names the 12.
    if (lost <= 1) return send();
    alert.show(format(GameString::partner_TrainedTwin, lost), Alert::OK_And_CANCEL, send);
}

// Light gathers round him; then the player reads what he has become.
void PartnerJinJieWindow::risen() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner) return;
    auto* const animation = get<Layout>("animationJinJie");
    // He has his new template already, so the card shows the step he has just reached.
    showPortrait(*animation, "card", "imgPartner", *partner->partnerItemInfo);
    animation->setVisible(true);
    // The values after the rise are copied now and travel with the handler, while those before it
    // stay in now_ until the timeline ends.
    animation->onTimelineEnd([this, animation, after = PartnerMoment(*partner)](const std::string&) {
        animation->setVisible(false);
        openOver(getWindow(), partnerChange, now_->before, after);
    });
    animation->run("tl_jinjie");
}
