/*
 * Lets two generals of equal quality swap their affinity for a price. The window shares the
 * catalogue's layout and list: it is opened for the first general, and a tap in the list sets the
 * second. showData draws both with their levels before and after, exchange checks the purse and
 * sends the request, and exchanged shows the result and clears the second. As long as that one is
 * 0, nothing is picked.
 */
#include "client/generals/mingJiangHaoGanHuHWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/lookUp.h"
#include "engine/textLabel.h"
#include "model/growthRules.h"

MingJiangHaoGanHuHWindow mingJiangHaoGanHuHWindow;

namespace {
// Null for a kind without steps, so callers have to test it.
const PartnerItemInfo* firstStep(std::uint32_t fuid) {
    const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(fuid);
    return steps.empty() ? nullptr : steps.front();
}
// Returns a copy, and an empty record for somebody who isn't in the list, so that levelOf needs no
// test of its own.
MingJiang affinityOf(std::uint32_t fuid) {
    const MingJiang* const general = lookUp(partnerInfoData.getMingJiangListAry(), fuid);
    return general ? *general : MingJiang{};
}
int levelOf(std::uint32_t fuid) { return affinityOf(fuid).haoGanLevel; }
std::string whyNotExchange(std::uint32_t one, std::uint32_t other) {
    if (!other) return GameString::mingJiangHaoGanHuHWindow_weiXuanZe;
    const MingJiang first = affinityOf(one), second = affinityOf(other);
    // Without a level there is nothing to exchange, whatever has been gathered.
    const bool equal =
        first.haoGanLevel == second.haoGanLevel && (!first.haoGanLevel || first.haoGanExp == second.haoGanExp);
    // Two at level 0 count as equal even with 40 and 90 exp; two at level 3 with the same exp
    // don't, and may exchange.
    return equal ? GameString::mingJiangWindow_WuXuTiHuan : "";
}
}  // namespace

void MingJiangHaoGanHuHWindow::pushWindow(std::uint32_t fuid) {
    if (!open("mingjianglu")) return;
    // Has to come before showPeoples, which already asks offers, and that compares with this kind.
    now_->first = fuid;
    showPeoples();
    setText("windowTitle", "好感互换");
    const bool anybody =
        std::ranges::any_of(generalsInOrder(), [this](const MingJiang& general) { return offers(general.fuid); });
    // anybody looks at all peoples together. If it is true, an empty list only means that this one
    // people has nobody suitable.
    setText("labEmpty", anybody ? "同品质的名将才能互换，这一族没有" : "还没有同品质的名将可以互换");
    if (!anybody) setText("labPick", "");
    get("nodeMingJiangLu")->setVisible(false);
    get("nodeHuHuan")->setVisible(true);
    get("purse")->setVisible(true);
    onTap("btnHaoGanHuHuan", [this] { exchange(); });
    addMaskLayer(*get("nodeChengGong"), false);
    for (const char* const button : {"btnChengGongClose", "btnChengGongQueDing"})
        onTap(button, [this] { get("nodeChengGong")->setVisible(false); });
}

std::uint32_t MingJiangHaoGanHuHWindow::price() const {
    // offers admits only the same quality, so the second general would give the same price.
    return affinityExchangePrice(partnerInfoData.getPartnerQualityByID(now_->first));
}

bool MingJiangHaoGanHuHWindow::offers(std::uint32_t fuid) const {
    return fuid != now_->first &&
           partnerInfoData.getPartnerQualityByID(fuid) == partnerInfoData.getPartnerQualityByID(now_->first);
}

void MingJiangHaoGanHuHWindow::chosen(std::uint32_t fuid) { now_->second = fuid; }

void MingJiangHaoGanHuHWindow::showData() {
    GeneralsList::showData();
    const int first = levelOf(now_->first), second = levelOf(now_->second);
    // Nodes ending in 1 show the levels as they are, those ending in 2 as they will be: levels 5
    // and 2 become 2 and 5.
    const std::pair<const char*, int> levels[] = {
        {"partnerLeft1", first}, {"partnerRight1", second}, {"partnerLeft2", second}, {"partnerRight2", first}};
    for (const auto& [node, level] : levels) setText(node, std::to_string(level));
    get("nodeLevels")->setVisible(now_->second);
    get("labPick")->setVisible(!now_->second);
    refuseWhile("btnHaoGanHuHuan", [this] { return whyNotExchange(now_->first, now_->second); });
    for (const auto& [slot, fuid] : {std::pair{"btnPuTongAward1", now_->first}, {"btnPuTongAward2", now_->second}}) {
        const PartnerItemInfo* const info = firstStep(fuid);
        // A general without a first step, such as one not picked yet, gets an empty reward.
        showReward(get(slot), info ? Reward{GetGameItemType::Partner, info->itemID, 1} : Reward{}, nullptr);
    }
    showPurse(get("purse"), PlayerPoint::PT_YuanBao);
    showPrice(get("price"), PlayerPoint::PT_YuanBao, price());
}

void MingJiangHaoGanHuHWindow::exchange() {
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, price(), true)) return;
    partnerInfoData.sendHaoGanHuHuan(now_->first, now_->second, whileOpen([this] { exchanged(); }));
}

void MingJiangHaoGanHuHWindow::exchanged() {
    get("nodeChengGong")->setVisible(true);
    int place = 0;
    for (const std::uint32_t fuid : {now_->first, now_->second}) {
        const PartnerItemInfo* const info = firstStep(fuid);
        // Counted before the test, so the second general keeps the second button even if the first
        // is skipped.
        ++place;
        if (!info) continue;
        showReward(get(fmt::format("btnChengGong{}", place)), {GetGameItemType::Partner, info->itemID, 1}, nullptr);
        auto* const name = get<TextLabel>(fmt::format("labChengGong{}", place));
        name->setText(info->name);
        name->setColor(getColorByQuality(info->quality));
    }
    // Only now, since the loop above still needs it. The next exchange begins with a new pick.
    now_->second = 0;
}
