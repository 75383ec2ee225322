#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/lib/sceneModule.h"
#include "client/menu/wayIn.h"

// The hub: a wheel of buildings, one for each system of the game, and the buttons round it.
//   homeWheel.cpp       turning the wheel and entering a building
//   homeActivities.cpp  the buttons for awards and events
//   homePanel.cpp       the buttons round the wheel (the player's own figures: playerPanel.h)
//   homeHints.cpp       red dots, and where the tutorial points
// What is behind a building or a button, its feature says itself: menu/wayIn.h.
class HomeScene : public SceneModule {
public:
    HomeScene() : SceneModule(SceneID::HomeSceneID, {.layers = 2}) {}
    std::vector<std::string> getPreLoadImages() override;

    // Where windows belong that open over the hub; nothing while it isn't built.
    Node* lowerLayer() const { return getScene() ? layer(1) : nullptr; }

    // Both do nothing while the hub isn't built.
    // Starts the tutorial of a system that has just opened, or shows where the running one points.
    void refreshGuide();
    void showGuideHint();
    // One of its buildings that has just opened; 0 if there is none.
    static int newBuilding();

protected:
    void build() override;
    void showData() override;

private:
    // The wheel's buildings, from the left.
    static constexpr SysytemID::Value buildings[] = {
        SysytemID::XianGuan, SysytemID::Area,         SysytemID::JuBaoPen,     SysytemID::XiuXian,
        SysytemID::ChanYuan, SysytemID::BaGuaLu,      SysytemID::DuoBao,       SysytemID::XianJi,
        SysytemID::XianMeng, SysytemID::FengShenBang, SysytemID::XianYou,      SysytemID::DaNaoTianGong,
        SysytemID::ShiLian,  SysytemID::RefreshShop,  SysytemID::Announcement, SysytemID::WorldBoss,
    };
    struct State {
        Weak<Node> wheel, opening;  // a building that opens right now
        int tappedSlot = 0;
        std::map<std::string, std::vector<Point>> places;  // that a group of buttons has in the layout
    };

    // --- the wheel
    void buildWheel();
    void dragWheel(float step);
    void flingWheel(float way);
    void turnWheelTo(float angle);
    void tapBuilding(Point point);
    void enterBuilding(int system);
    void showLock(int system);
    void setLocked(int system, bool locked);
    void showBuilding(int system);
    void unlock(int system);

    void visit(const WayIn::Told& wayIn);

    // --- what stands round it
    void createRightMenu();  // the buttons for awards and events, and which of them show
    void checkTiShi();       // the red dots
    // The buildings, as menuData knows them. What has just opened is celebrated.
    void refreshSystems();
    void buildButtons();
    void showFSBChampion();

    PerOpening<State> now_{*this};
    bool announced_ = false;
};
extern HomeScene homeScene;
