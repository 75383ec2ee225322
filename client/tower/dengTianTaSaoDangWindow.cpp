/*
 * Lets the player choose the layer a climb by itself goes up to, then sends it. The choice lives
 * in now_->layer, starts at the highest allowed and moves by the buttons' steps; change keeps it
 * between the current layer and the one below the highest reached.
 */
#include "client/tower/dengTianTaSaoDangWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/alert.h"
#include "client/text/gameString.h"
#include "client/tower/dengTianTaData.h"

DengTianTaSaoDangWindow dengTianTaSaoDangWindow;

void DengTianTaSaoDangWindow::pushWindow() {
    if (!open("dttSaodangwin")) return;
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    now_->layer = std::max(info.currLayer, info.maxLayer - 1);
    // The buttons' tags are their steps.
    for (const char* const less : {"btnJianShi", "btnJianYi"})
        onTap(less, [this](std::int64_t step) { change(-static_cast<int>(step)); });
    for (const char* const more : {"btnJiaShi", "btnJiaYi"})
        onTap(more, [this](std::int64_t step) { change(static_cast<int>(step)); });
    onTap("btnGouMai", [this] {
        dengTianTaData.sendDTTWipeOutInfo(now_->layer);
        close();
    });
}

void DengTianTaSaoDangWindow::showData() {
    setText("labNum", fmt::to_string(now_->layer));
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    setText("lab_MaxLayer", fmt::to_string(info.maxLayer - 1));
    // A target equal to the current layer would climb nothing, so it is refused.
    refuseWhile("btnGouMai", [this] {
        return now_->layer > dengTianTaData.getplayerDTTinfo().currLayer ? "" : GameString::dttSaoDangHere;
    });
}

void DengTianTaSaoDangWindow::change(int step) {
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    if (step < 0 && now_->layer == info.currLayer) return alert.show(GameString::dttSaoDangMin);
    if (now_->layer + step >= info.maxLayer) alert.show(GameString::dttSaoDangMax);
    // With layer 5, current 3 and highest 12, a step of 10 gives min(15, 11), so 11, and a step of
    // -10 gives max(-5, 3), so 3. The lower bound is applied last and wins when the player already
    // stands on the highest layer.
    now_->layer = std::max(std::min(now_->layer + step, info.maxLayer - 1), info.currLayer);
}
