// What tells the player where to go: red dots, the tutorial's hints, the opening of a new building.
#include <fmt/format.h>

#include <algorithm>

#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/lib/commonLib.h"
#include "client/menu/menuData.h"
#include "client/menu/menuWindow.h"
#include "client/menu/wayIn.h"
#include "engine/sprite.h"

void HomeScene::checkTiShi() {
    get<Node>("imgTiShi")->setVisible(menuWindow.anythingWaits());
    for (const int system : buildings) {
        const auto waits = WayIn::to(system).waits;
        get<Node>(fmt::format("homeScene_tishi{}", system))->setVisible(waits && !opensLater(system) && waits());
    }
}

// The wheel turns to the building that the tutorial points at.
void HomeScene::showGuideHint() {
    if (!getScene()) return;
    for (const int system : buildings)
        if (guideWindow.pointsAt(fmt::format("homeScene_img_{}", system))) showBuilding(system);
}

int HomeScene::newBuilding() {
    const auto* const opened =
        std::ranges::find_if(buildings, [](int building) { return menuData.newOpenSystems().contains(building); });
    return opened == std::end(buildings) ? 0 : *opened;
}

void HomeScene::refreshGuide() {
    if (!getScene() || now_->opening) return;
    int system = guideWindow.judgeIsGuide();
    // Buildings without a tutorial open in the same way, or their lock would stay.
    if (!system) system = newBuilding();
    if (!system) return showGuideHint();
    showBuilding(system);
    unlock(system);
}

// The building shines over the darkened hub, without its lock.
void HomeScene::unlock(int system) {
    setLocked(system, false);
    auto* const dark = lowerLayer()->add(make<ColorLayer>(Color{0, 0, 0}, 200));
    addMaskLayer(*dark, false);

    const Node& slot = *get<Node>(fmt::format("homeScene_menu_{}", system));
    const auto animation = Layout::read("menuAnimation");
    animation->setPosition(slot.toScreenSpace({}));
    animation->get<Sprite>("imgOpened")->setPicture(fmt::format("homeScene_{}.png", system));
    animation->get<Sprite>("imgOpened")->setScale(slot.scaleX());
    animation->onTimelineEnd([this, dark, shown = animation.get()](const std::string&) {
        dark->removeFromParent();
        shown->removeFromParent();
        menuData.newOpenSystems().clear();
        refreshSystems();
    });
    lowerLayer()->addChild(animation);
    now_->opening = animation;
    animation->run("open");
}
