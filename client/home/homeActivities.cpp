// The buttons for awards and events, beside and above the wheel.
#include "client/common/countDown.h"
#include "client/common/timesCDConfigData.h"
#include "client/home/homeScene.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

void HomeScene::createRightMenu() {
    // Those of a group fill its places in their order. What doesn't show leaves no gap.
    for (const char* const group : {"events", "offers", "invitation"}) {
        const auto& entries = get(group)->children();
        auto& places = now_->places[group];
        if (places.empty())
            for (const auto& entry : entries) places.push_back(entry->position());
        auto place = places.begin();
        for (const auto& entry : entries) {
            const std::string button = "btn" + entry->name();
            const WayIn::Told& wayIn = WayIn::to(button);
            entry->setVisible(!wayIn.button.empty() && (!wayIn.shown || wayIn.shown()));
            if (!entry->visible()) continue;
            entry->setPosition(*place++);
            entry->children().front()->setVisible(wayIn.waits && wayIn.waits());
            onTap(button, [this, &wayIn] { visit(wayIn); });
        }
    }

    const std::int64_t wait = secondsLeft(timesCDConfigData.getCDTime(TimesCDType::TCDT_ZaiXianActivity));
    auto* const label = get<TextLabel>("labZaiXian");
    if (wait > 0)
        countDown(label, wait, dataChanged);
    else
        stopCountDown(label);
    label->setVisible(wait > 0);
}
