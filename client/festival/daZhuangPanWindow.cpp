/*
 * Runs the prize wheel: spin asks the server, run queues the won slots, and the light then travels
 * to one after another. A single spin first makes two laps; ten go straight from prize to prize.
 * The steps are delayed actions on the window that call one another, with now_ holding the light's
 * place and the queue between them. While it spins, balances gives the money as the player has
 * seen it so far, not what playerInfo already knows.
 */
#include "client/festival/daZhuangPanWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/activities/activityData.h"
#include "client/common/alert.h"
#include "client/common/getItemNotice.h"
#include "client/common/money.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/wonRow.h"
#include "client/inn/getPartnerNotice.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/dataList.h"
#include "engine/digital.h"

DaZhuangPanWindow daZhuangPanWindow;

using PlayerPoint::PT_DaoHun, PlayerPoint::PT_GameToken, PlayerPoint::PT_YuanBao;
using TimesCDType::TCDT_ZhuanPan;

namespace {

constexpr int slots = 16;
constexpr int lapSteps = 2 * slots;
constexpr float stepSeconds = 0.15f, fastSeconds = 0.05f;

// Slots count from 1, so both wrap round the end: next(16) is 16 % 16 + 1 = 1, and previous(1) is
// 15 % 16 + 1 = 16.
int next(int slot) { return slot % slots + 1; }
int previous(int slot) { return (slot + slots - 2) % slots + 1; }

Reward rewardOf(const WheelSlot& slot) { return {slot.type, slot.itemId, slot.number}; }

// Ten spins are as many as the day still has.
std::uint32_t costOf(bool ten) {
    // With three spins left the ten cost as much as three. With none left the price of one is
    // still given, and spin does the refusing.
    const int left = timesCDConfigData.getRemainTimes(TCDT_ZhuanPan);
    return timesCDConfigData.getUseCostByCount(TCDT_ZhuanPan, ten ? std::clamp(left, 1, 10) : 1);
}

// An empty text means nothing stands in the way. A single cost of 0 is the free spin, which must
// be used before ten can be turned.
std::string whyNotSpin(bool ten) {
    if (!activityData.checkActivityOpening(ActivityID::AID_DaZhuangPan)) return GameString::Activity_isOver;
    return ten && !costOf(false) ? GameString::daZhuangPan_freeFirst : "";
}

}  // namespace

void DaZhuangPanWindow::pushWindow() {
    if (!open("dazhuangpan")) return;
    // Rows for which the layout has no place are passed over.
    for (const auto& [id, slot] : festivalData.wheelSlots.rows())
        if (const auto& place = fmt::format("item{}", id); layout().find(place)) showReward(get(place), rewardOf(slot));
    // The starting point from which reveal later tells gains.
    now_->daoHun = playerInfo.getDaoHun();
    light(now_->slot);
    onTap("btnUseFree", [this] { spin(false); });
    onTap("btnUseOneTime", [this] { spin(false); });
    onTap("btnUseTenTime", [this] { spin(true); });
    showWinners();
}

DaZhuangPanWindow::Balances DaZhuangPanWindow::balances() const {
    // playerInfo may hold the prizes before the light gets there, so the window's own count is
    // given until the spinning ends.
    if (isOpen() && now_->spinning) return now_->balances;
    return {playerInfo.getGold(), playerInfo.getYuanBao()};
}

void DaZhuangPanWindow::showData() {
    activityTimeCount(layout(), ActivityID::AID_DaZhuangPan);
    // Also when the answer got lost: what it would have told lies in the bag.
    if (now_->pending.empty() && !smallLoading.isLoading()) now_->spinning = false;
    const std::uint32_t cost = costOf(false);
    get("btnUseFree")->setVisible(!cost);
    get("btnUseOneTime")->setVisible(cost);
    get("cost")->setVisible(cost);
    // The price is that of one spin; the ten have their own price further down.
    showPrice(get<Digital>("costYuBao"), PT_YuanBao, cost);
    // Ten are turned only after the free one.
    get("costTen")->setVisible(cost);
    showPrice(get("costTen"), PT_YuanBao, costOf(true));
    get<Digital>("playerYuBao")->SetNumber(balances().yuanBao);
    for (const auto& [button, ten] :
         {std::pair{"btnUseFree", false}, {"btnUseOneTime", false}, {"btnUseTenTime", true}}) {
        get<MenuItem>(button)->setEnabled(!now_->spinning);
        refuseWhile(button, [ten] { return whyNotSpin(ten); });
    }
}

void DaZhuangPanWindow::spin(bool ten) {
    if (now_->spinning) return;
    if (timesCDConfigData.getRemainTimes(TCDT_ZhuanPan) <= 0) return alert.show(GameString::errorTip_noTimes);
    const std::uint32_t cost = costOf(ten);
    if (!playerInfo.isPointEnough(PT_YuanBao, cost, true)) return;
    // Must follow the check above: the amounts are unsigned, and a cost above the balance would
    // wrap round. The cost comes off at once, while prizes are added as they are revealed.
    now_->balances = {playerInfo.getGold(), playerInfo.getYuanBao() - cost};
    // Set before sending, so a second tap finds the wheel busy. The first prize is always
    // approached forwards.
    now_->spinning = now_->forward = true;
    now_->ten = ten;
    festivalData.sendZhuangPanBegin(ten, whileOpen([this](const FestivalDataModule::Slots& won) { run(won); }));
}

void DaZhuangPanWindow::run(const FestivalDataModule::Slots& won) {
    // A slot outside 1 to 16 would never be met by approach, and one without a row would give
    // reveal a null pointer, so neither gets into the queue.
    for (const int slot : won)
        if (slot >= 1 && slot <= slots && festivalData.wheelSlots.find(static_cast<std::uint32_t>(slot)))
            now_->pending.push_back(slot);
    if (now_->pending.empty()) return showWinners();
    now_->spinning = true;  // it may have come late
    if (now_->ten) return goOn();
    // One spin has one prize, whatever else the answer holds.
    now_->pending.resize(1);
    runLaps(0, now_->pending.front());
}

// Two rounds for the tension: slow at first and at the end.
void DaZhuangPanWindow::runLaps(int step, int stop) {
    if (step == lapSteps) return approach(stop);
    // Step 0 waits 0.1 seconds, steps 1 to 4 and 29 to 31 wait 0.15, and the 24 between wait 0.05:
    // about 2.35 seconds. After 32 steps the light is back where it started.
    const float pause = step == 0 ? 0.1f : step <= 4 || step > 28 ? stepSeconds : fastSeconds;
    getWindow()->runAction(sequence(delay(pause), call([=, this] {
                                        light(next(now_->slot));
                                        runLaps(step + 1, stop);
                                    })));
}

void DaZhuangPanWindow::approach(int stop) {
    // Compares before it moves, so a prize on the lit slot is revealed without another lap. Going
    // forwards from 14 to 2, the light passes 15, 16 and 1; the check after that finds 2.
    getWindow()->runAction(sequence(delay(stepSeconds), call([=, this] {
                                        if (now_->slot == stop)
                                            return reveal(
                                                *festivalData.wheelSlots.find(static_cast<std::uint32_t>(stop)));
                                        light(now_->forward ? next(now_->slot) : previous(now_->slot));
                                        approach(stop);
                                    })));
}

void DaZhuangPanWindow::light(int slot) {
    get(fmt::format("imgBianKuang{}", now_->slot))->setVisible(false);
    // The old frame has to be hidden before this, as its name is made from the old slot.
    now_->slot = slot;
    get(fmt::format("imgBianKuang{}", slot))->setVisible(true);
}

void DaZhuangPanWindow::reveal(const WheelSlot& prize) {
    // Taken off the queue before the redraw: showData ends the spinning once the queue is empty,
    // and goOn must find the next prize in front.
    now_->pending.pop_front();
    // The next prize is approached from the other side.
    now_->forward = !now_->forward;
    dataChanged();
    const Reward reward = rewardOf(prize);
    if (reward.type == GetGameItemType::Partner) {
        // The rest waits until the player has seen him.
        return getPartnerNotice.showGetParnter(
            reward.itemID, whileOpen([this] {
                // The gain is worked out from the balance, as the prize itself names just the
                // partner: from 120 to 150, 30 are told. The new balance then becomes the base, so
                // the same gain isn't told twice.
                const std::uint32_t daoHun = playerInfo.getDaoHun();
                if (daoHun > now_->daoHun)
                    getItemNotice.tell({GetGameItemType::Point, PT_DaoHun, daoHun - now_->daoHun});
                now_->daoHun = daoHun;
                goOn();
            }));
    }
    // Only these two kinds of points have a balance here; other prizes are merely told.
    if (reward.type == GetGameItemType::Point && reward.itemID == PT_YuanBao) now_->balances.yuanBao += reward.number;
    if (reward.type == GetGameItemType::Point && reward.itemID == PT_GameToken) now_->balances.gold += reward.number;
    getItemNotice.tell(reward);
    goOn();
}

void DaZhuangPanWindow::goOn() {
    // The end of a run, where the winners are asked for again; otherwise a pause of 0.7 seconds
    // parts two prizes.
    if (now_->pending.empty()) return showWinners();
    getWindow()->runAction(sequence(delay(0.7f), call([this] { approach(now_->pending.front()); })));
}

void DaZhuangPanWindow::showWinners() {
    festivalData.sendZhuangPanAward(whileOpen([this](const FestivalDataModule::Winners& winners) {
        get<KXDataList>("playerList")->showRows(winners, [](Layout& row, const packet::WheelWinners::Row& winner) {
            // A winner whose slot has no row leaves the list row unfilled.
            if (const WheelSlot* const slot = festivalData.wheelSlots.find(winner.slot))
                showWon(row, winner.playerName, rewardOf(*slot));
        });
    }));
}

// Stands for this window with the gains, as it tells its prizes itself through getItemNotice.
static const TellsGains daZhuangPanGains{daZhuangPanWindow};
static const WayIn wayIn({.button = "btnZhuanPan",
                          .door = opens(daZhuangPanWindow),
                          .waits = [] { return true; },
                          .shown = [] { return activityData.checkActivityOpening(ActivityID::AID_DaZhuangPan); }});
