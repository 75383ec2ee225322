#include "client/menu/ringItem.h"

#include <fmt/format.h>

#include "client/menu/menuData.h"
#include "engine/actions.h"
#include "engine/sprite.h"

RingItem::RingItem(int systemID) : system_(systemID) {
    const auto put = [this](std::string_view picture, Point place) {
        auto* sprite = add(make<Sprite>(picture));
        sprite->setPosition(place);
        return sprite;
    };
    cloud_ = put("home/home_Yun.png", {});
    cloud_->setPosition(-20, -cloud_->size().height / 2);
    icon_ = put(fmt::format("home_menuItem_{}.png", system_), {});
    if (system_ != nothing) put(fmt::format("home_{}.png", system_), {0, -90});
    if (menuData.locked(system_)) lock_ = put("FuWen_1.png", {0, -10});
    hint_ = put("common_item_tishi.png", {40, -40});
    hint_->setVisible(false);
}

bool RingItem::isContainsPoint(Point screenPoint) const {
    const auto contains = [&](const Sprite& image) {
        return Rect{0, 0, image.size().width, image.size().height}.contains(image.toNodeSpace(screenPoint));
    };
    return contains(*cloud_) || contains(*icon_);
}

void RingItem::showTiShi(bool visible) { hint_->setVisible(visible); }

void RingItem::unlock() {
    if (lock_) lock_->removeFromParent();
    lock_ = nullptr;
}
