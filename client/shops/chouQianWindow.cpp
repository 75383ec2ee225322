/*
 * Draws a lot for spirit and tells the prize once two things have happened, in either order: the
 * animation has ended and the server has answered. The state in now_ joins them: drawing lasts
 * from the request to the end of the animation, and prize is kept from the answer until it is
 * told. Whichever comes last calls tell.
 */
#include "client/shops/chouQianWindow.h"

#include "client/bag/itemData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "model/enumerations.h"

ChouQianWindow chouQianWindow;

void ChouQianWindow::pushWindow() {
    if (!open("chouQain")) return;
    onTap("btnChouQian", [this] { draw(); });
    get<Layout>("nodeChouQian")->onTimelineEnd([this](const std::string&) {
        // Without a draw under way, drawn would find no prize and start the loading sign for an
        // answer nobody asked for.
        if (now_->drawing) drawn();
    });
    get<Layout>("temple")->onTimelineEnd([this](const std::string&) { burn(); });
    burn();
}

// Spirit is also what the places on the ladder go by, and each evening they pay.
void ChouQianWindow::showData() {
    setText("labCost", format("现有%d灵气，每签消耗%d，灵气少了封神榜名次会降", playerInfo.getLingQi(),
                              timesCDConfigData.getUseCost(TimesCDType::TCDT_LingQiChouQian)));
}

// The fire burns while nobody draws.
void ChouQianWindow::burn() {
    // Each end of the temple's timeline calls this again, which keeps the fire going. During a
    // draw the chain breaks, so drawn has to start it anew.
    if (!now_->drawing) get<Layout>("temple")->run("tl_huo");
}

void ChouQianWindow::draw() {
    constexpr int counter = TimesCDType::TCDT_LingQiChouQian;
    if (now_->drawing) return;
    if (timesCDConfigData.getRemainTimes(counter) <= 0) return alert.show(GameString::errorTip_noTimes);
    if (playerInfo.getBag().IsFull()) return alert.show(GameString::errorTip_bagIsFull);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_LingQi, timesCDConfigData.getUseCost(counter), true)) return;
    // Set before the request goes out, so that a second tap is turned away and an early answer
    // leaves its prize for drawn.
    now_->drawing = true;
    get<Layout>("nodeChouQian")->run("chouqian_tl");
    itemData.sendExchangeItemUseLingQi(whileOpen([this](const Reward& prize) {
        now_->prize = rewardName(prize);
        if (!now_->drawing) tell();
    }));
}

// A slow answer is waited for: the next lot would tell its prize.
void ChouQianWindow::drawn() {
    now_->drawing = false;
    burn();
    if (now_->prize.empty())
        smallLoading.startLoading();
    else
        tell();
}

void ChouQianWindow::tell() {
    smallLoading.endLoading();
    // Taking the prize out leaves it empty, which is how drawn knows that the next answer is still
    // to come.
    alert.show(format(GameString::yiGuanWindow_lastGetItemName, std::exchange(now_->prize, {})), Alert::OK);
}
