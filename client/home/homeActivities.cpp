// The buttons for awards and events, beside and above the wheel.
#include <fmt/format.h>

#include <span>

#include "client/common/countDown.h"
#include "client/common/timesCDConfigData.h"
#include "client/home/homeScene.h"
#include "client/player/playerInfo.h"
#include "engine/actions.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

using namespace TimesCDType;

namespace {

bool always() { return true; }

struct Activity {
    const char* button;
    // Whether it shows. Nothing: not built yet.
    bool (*shown)() = nullptr;
    // Whether a light behind it tells that there is something to take.
    bool (*waits)() = nullptr;
    // What a tap opens. Nothing: not built yet.
    Door door = nullptr;
};

// Tells for a moment what is free now.
bool explainFreeStamina(const Visit&) {
    Node* const hint = homeScene.layout().get("imgbtnMianTi");
    if (hint->visible()) return true;
    hint->setVisible(true);
    hint->runAction(sequence(delay(2), call([hint] { hint->setVisible(false); })));
    return true;
}

// In the order in which they fill the places of the layout. Those that don't show leave no gap.
const Activity events[] = {
    {.button = "btnActivity", .shown = always},
    {.button = "btnDengJiLiBao", .shown = [] { return playerInfo.getPlayerLv() < 70; }},
    {.button = "btnLoginAward", .shown = [] { return timesCDConfigData.getUseTimes(TCDT_LoginAward) != 28; }},
    {.button = "btnKaiFuQianDao", .shown = [] { return timesCDConfigData.getUseTimes(TCDT_Checkin) != 30; }},
    {.button = "btnShouChong",
     .shown = [] { return timesCDConfigData.getRemainTimes(TCDT_FirstRecharge) != 0; },
     .waits = always},
    {.button = "btnZhuanPan", .waits = always},
    {.button = "btnZaiXian",
     .shown = [] { return timesCDConfigData.getRemainTimes(TCDT_ZaiXianActivity) != 0; },
     .waits = [] { return timesCDConfigData.getCDTime(TCDT_ZaiXianActivity) <= playerInfo.getNowForServerTime() + 1; }},
    {.button = "btnLiWuHe", .waits = always},
};
const Activity offers[] = {
    {.button = "btnLeiChong", .waits = always},
    {.button = "btnXianShiShenJiang", .waits = always},
    {.button = "btnMeiRiFuLi"},
    {.button = "btnZhongQiuJiaJie"},
};
// Each of these has a place of its own.
const Activity invitation[] = {{.button = "btnYaoQing"}};
const Activity freeStamina[] = {{.button = "btnMianTi", .door = explainFreeStamina}};

}  // namespace

void HomeScene::createRightMenu() {
    if (!getScene()) return;
    const auto fill = [this](std::span<const Activity> column) {
        auto& places = now_->places[column.data()];
        if (places.empty())
            for (const Activity& activity : column) places.push_back(get(activity.button)->parent()->position());
        auto place = places.begin();
        for (const Activity& activity : column) {
            MenuItem* const button = get<MenuItem>(activity.button);
            Node* const entry = button->parent();
            entry->setVisible(activity.shown && activity.shown());
            if (!entry->visible()) continue;
            entry->setPosition(*place++);
            entry->children().front()->setVisible(activity.waits && activity.waits());
            onTap(button, [this, &activity] { visit(activity.door); });
        }
    };
    fill(events);
    fill(offers);
    fill(invitation);
    fill(freeStamina);

    const std::int64_t wait = std::int64_t(timesCDConfigData.getCDTime(TCDT_ZaiXianActivity)) -
                              std::int64_t(playerInfo.getNowForServerTime());
    auto* const label = get<TextLabel>("labZaiXian");
    if (wait > 0)
        countDown(label, wait, [this] { createRightMenu(); });
    else
        stopCountDown(label);
    label->setVisible(wait > 0);
}
