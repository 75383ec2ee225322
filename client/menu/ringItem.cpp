/*
 * Builds one entry of the ring out of pictures picked by the system's id and tells whether a point
 * on the screen hits it. The lock is decided once, in the constructor; afterwards unlock can take
 * it away, but nothing puts it back.
 */
#include "client/menu/ringItem.h"

#include <fmt/format.h>

#include "client/menu/menuData.h"
#include "engine/actions.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

RingItem::RingItem(int systemID) : system_(systemID) {
    const auto put = [this](std::string_view picture, Point place) {
        auto* sprite = add(make<Sprite>(picture));
        sprite->setPosition(place);
        return sprite;
    };
    Sprite* const cloud = put("home/home_Yun.png", {});
    cloud->setPosition(-4, -cloud->size().height / 2);
    put(fmt::format("home_menuItem_{}.png", system_), {});
    put(fmt::format("home_{}.png", system_), {0, -92});
    // A node without a picture gives the entry one box for taps, whatever the sizes of its
    // pictures; -95 is half of its width of 190.
    whole_ = add(make<Node>());
    whole_->setName(fmt::format("menu_{}", system_));
    whole_->setSize(190, 210);
    whole_->setPosition(-95, -120);
    if (menuData.locked(system_)) {
        lock_ = put("FuWen_1.png", {0, -10});
        // As on the hub's buildings.
        const std::string opens = fmt::format("{}级开启", menuData.getOpenSystemInfo(system_)->openValue);
        auto* const level = lock_->add(make<TextLabel>(opens, "fonts/W12.ttc", 24, Color{255, 236, 180}));
        level->setOutline(4, {40, 20, 50});
        level->setPosition(lock_->size().width / 2, 0);
    }
    hint_ = put("common_item_tishi.png", {62, -74});
    hint_->setVisible(false);
}

bool RingItem::isContainsPoint(Point screenPoint) const { return whole_->covers(screenPoint); }

void RingItem::showTiShi(bool visible) { hint_->setVisible(visible); }

void RingItem::unlock() {
    // Harmless for an entry that has no lock or has lost it already.
    if (lock_) lock_->removeFromParent();
    lock_ = nullptr;
}
