// What tells the player where to go: red dots, the tutorial's hints, the opening of a new building.
#include <fmt/format.h>

#include <algorithm>
#include <numbers>

#include "client/home/homeBuildings.h"
#include "client/home/homeScene.h"
#include "client/lib/commonLib.h"
#include "client/menu/guideHooks.h"
#include "client/menu/menuData.h"
#include "client/menu/menuWindow.h"
#include "client/player/playerInfo.h"
#include "engine/sprite.h"

using Hint = GuideHooks::Hint;

namespace {

// How far the wheel turns to show a building. The hints below lie where it then stands.
struct Turn {
    SysytemID::Value system;
    float angle;
};
constexpr Turn turns[] = {
    {SysytemID::XianGuan, -20}, {SysytemID::DuoBao, 10},   {SysytemID::Area, -21},       {SysytemID::RefreshShop, 38},
    {SysytemID::XianMeng, 55},  {SysytemID::ShiLian, -60}, {SysytemID::FengShenBang, 0},
};

const Hint hints[] = {
    {{MainStepType::ZhenRong}, {925, 0, 90, 140}, {970, 48}, 1, true, Hint::right},
    {{MainStepType::FuBen2Battle}, {930, 610, 110, 105}, {960, 660}, 3, true, Hint::right},
    {{MainStepType::DengJiLiBao}, {815, 610, 95, 105}, {860, 660}, 3, true, Hint::right},
    {{MainStepType::XianGuanChouJiang}, {390, 220, 225, 140}, {490, 275}, 1},
    {{MainStepType::HuoBanShangZhen}, {925, 0, 90, 140}, {970, 48}, 1, true, Hint::right},
    {{MainStepType::FuBen56Battle}, {930, 610, 110, 105}, {960, 660}, 3, true, Hint::right},
    {{MainStepType::DuoBao}, {425, 340, 185, 180}, {520, 390}, 2},
    {{MainStepType::DuoBao, 7}, {925, 0, 90, 140}, {970, 48}, 1, false, Hint::right},
    {{MainStepType::ZhuangBeiQiangHua}, {925, 0, 90, 140}, {970, 48}, 1, false, Hint::right},
    {{MainStepType::JingJiChang}, {505, 400, 170, 165}, {590, 495}, 2},
    {{MainStepType::XianJiaXiaoDian}, {460, 470, 170, 135}, {525, 525}, 3},
    {{MainStepType::XianMoBaoJian}, {925, 0, 90, 140}, {970, 48}, 1, false, Hint::right},
    {{MainStepType::XianMeng}, {450, 480, 135, 150}, {515, 545}, 3},
    {{MainStepType::DengTianTa}, {540, 455, 125, 160}, {590, 535}, 3},
    {{MainStepType::FengShenBang}, {325, 80, 220, 180}, {465, 185}, 2},
};

bool levelReached(int system) {
    const OpenSystemInfo* const opening = menuData.getOpenSystemInfo(system);
    return !opening || playerInfo.getPlayerLv() >= opening->openValue;
}

}  // namespace

void HomeScene::checkTiShi() {
    if (!getScene()) return;
    get<Node>("imgTiShi")->setVisible(menuWindow.anythingWaits());
    for (const Building& building : homeBuildings())
        get<Node>(fmt::format("homeScene_tishi{}", building.system))
            ->setVisible(building.waits && (!building.needsLevel || levelReached(building.system)) && building.waits());
}

void HomeScene::showGuideHint() {
    const auto hint = std::ranges::find(hints, guideHooks.current(), &Hint::step);
    if (!getScene() || hint == std::end(hints)) return;
    for (const Building& building : homeBuildings())
        if (building.guideStep == hint->step.main && hint->step.sub == 1) showBuilding(building.system);
    guideHooks.show(*hint, upperLayer(), 0);
}

// Turns the wheel until the building stands near the middle of the screen.
void HomeScene::showBuilding(int system) {
    const auto turn = std::ranges::find(turns, system, &Turn::system);
    const Point place = get<Node>(fmt::format("homeScene_menu_{}", system))->position();
    turnWheelTo(turn != std::end(turns) ? turn->angle
                                        : -std::atan2(place.x, place.y) * 180 / std::numbers::pi_v<float>);
}

void HomeScene::refreshGuide() {
    if (!getScene()) return;
    int system = guideHooks.judgeIsGuide();
    // Buildings without a tutorial open in the same way, or their lock would stay.
    for (const Building& building : homeBuildings())
        if (!system && menuData.newOpenSystems().contains(building.system)) system = building.system;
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
        refreshLocks();
        showGuideHint();
    });
    lowerLayer()->addChild(animation);
    animation->run("open");
}
