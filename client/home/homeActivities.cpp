// The buttons for awards and events, beside and above the wheel.
#include <fmt/format.h>

#include <span>

#include "client/common/countDown.h"
#include "client/common/timesCDConfigData.h"
#include "client/home/homeScene.h"
#include "engine/actions.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

namespace {

// In the order in which they fill the places of the layout. Those that don't show leave no gap.
constexpr const char* events[] = {"btnActivity",  "btnDengJiLiBao", "btnLoginAward", "btnKaiFuQianDao",
                                  "btnShouChong", "btnZhuanPan",    "btnZaiXian",    "btnLiWuHe"};
constexpr const char* offers[] = {"btnLeiChong", "btnXianShiShenJiang", "btnMeiRiFuLi", "btnZhongQiuJiaJie"};
// Each of these has a place of its own.
constexpr const char* invitation[] = {"btnYaoQing"};

}  // namespace

void HomeScene::createRightMenu() {
    const auto fill = [this](std::span<const char* const> column) {
        auto& places = now_->places[column.data()];
        if (places.empty())
            for (const char* const button : column) places.push_back(get(button)->parent()->position());
        auto place = places.begin();
        for (const char* const name : column) {
            const WayIn::Told& wayIn = WayIn::to(name);
            MenuItem* const button = get<MenuItem>(name);
            Node* const entry = button->parent();
            entry->setVisible(!wayIn.button.empty() && (!wayIn.shown || wayIn.shown()));
            if (!entry->visible()) continue;
            entry->setPosition(*place++);
            entry->children().front()->setVisible(wayIn.waits && wayIn.waits());
            onTap(button, [this, &wayIn] { visit(wayIn); });
        }
    };
    fill(events);
    fill(offers);
    fill(invitation);

    const std::int64_t wait = secondsLeft(timesCDConfigData.getCDTime(TimesCDType::TCDT_ZaiXianActivity));
    auto* const label = get<TextLabel>("labZaiXian");
    if (wait > 0)
        countDown(label, wait, dataChanged);
    else
        stopCountDown(label);
    label->setVisible(wait > 0);
}
