#include "client/shops/chouQianWindow.h"

#include "client/bag/itemData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "model/enumerations.h"

ChouQianWindow chouQianWindow;

void ChouQianWindow::pushWindow() {
    if (!open("chouQain")) return;
    onTap("btnChouQian", [this] { draw(); });
    get<Layout>("nodeChouQian")->onTimelineEnd([this](const std::string&) { drawn(); });
    get<Layout>("temple")->onTimelineEnd([this](const std::string&) { burn(); });
    burn();
}

// Spirit is also what the ranks of the ladder go by.
void ChouQianWindow::showData() {
    setText("labCost",
            format("每签消耗%d灵气，灵气少了官职会降", timesCDConfigData.getUseCost(TimesCDType::TCDT_LingQiChouQian)));
}

// The fire burns while nobody draws.
void ChouQianWindow::burn() {
    if (!now_->drawing) get<Layout>("temple")->run("tl_huo");
}

void ChouQianWindow::draw() {
    constexpr int counter = TimesCDType::TCDT_LingQiChouQian;
    if (now_->drawing) return;
    if (timesCDConfigData.getRemainTimes(counter) <= 0) return alert.show(GameString::errorTip_noTimes);
    if (playerInfo.getBag().IsFull()) return alert.show(GameString::errorTip_bagIsFull);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_LingQi, timesCDConfigData.getUseCost(counter), true)) return;
    now_->drawing = true;
    get<Layout>("nodeChouQian")->run("chouqian_tl");
    itemData.sendExchangeItemUseLingQi(whileOpen([this](const Reward& prize) { now_->prize = rewardName(prize); }));
}

void ChouQianWindow::drawn() {
    if (!now_->prize.empty()) alert.show(format(GameString::yiGuanWindow_lastGetItemName, now_->prize), Alert::OK);
    *now_ = {};
    burn();
}
