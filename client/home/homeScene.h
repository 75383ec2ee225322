#pragma once
#include <map>
#include <string>
#include <vector>

#include "client/lib/sceneModule.h"
#include "client/menu/door.h"

// The hub: a wheel of buildings, one for each system of the game, and the buttons round it.
//   homeWheel.cpp       turning the wheel and entering a building
//   homeBuildings.cpp   what each building opens: connect a feature there
//   homeActivities.cpp  the buttons for awards and events, likewise
//   homePanel.cpp       the player's own figures
//   homeHints.cpp       red dots, and where the tutorial points
class HomeScene : public SceneModule {
public:
    HomeScene() : SceneModule(SceneID::HomeSceneID, {.layers = 2}) {}
    std::vector<std::string> getPreLoadImages() override;

    // Where windows belong that open over the hub; nothing while it isn't built. Those that must lie above them go to
    // the upper one.
    Node* lowerLayer() const { return getScene() ? layer(1) : nullptr; }
    Node* upperLayer() const { return getScene() ? layer(2) : nullptr; }

    // All of these do nothing while the hub isn't built.
    void refreshRightLeftMenu();
    void createRightMenu();  // the buttons for awards and events, and which of them show
    void onRefreshPointInfo();
    void checkTiShi();  // the red dots
    // The buildings, as menuData knows them. What has just opened is celebrated.
    void refreshSystems();
    // Starts the tutorial of a system that has just opened, or shows where the running one points.
    void refreshGuide();
    void showGuideHint();

    // Who leads the ranking ladder. Remembered while the hub isn't built.
    void setFSBChampion(int imageID, const std::string& name);

protected:
    void build() override;

private:
    struct State {
        Weak<Node> wheel, opening;  // a building that opens right now
        int tappedSlot = 0;
        Point touchStart, touchLast;
        bool dragged = false;
        std::map<const void*, std::vector<Point>> places;  // of a column's buttons, in the layout
    };

    // --- the wheel
    void buildWheel();
    void touchMoved(Point point);
    void touchEnded(Point point);
    bool wheelMayTurn(float way, float angle) const;
    void turnWheelTo(float angle);
    void tapBuilding(Point point);
    void enterBuilding(int system);
    void showLock(int system);
    void setLocked(int system, bool locked);
    void showBuilding(int system);
    void unlock(int system);

    // Goes through a door of the hub. Afterwards all of it is looked at anew.
    void visit(const Door& door, bool hidesHub = false);

    // --- what stands round it
    void refreshLeftMenu();
    void refreshPower();
    void buildButtons();
    void buyTiLi();
    void showFSBChampion();

    PerOpening<State> now_{*this};
    bool announced_ = false;
    int championImage_ = 0;
    std::string championName_;
};
inline HomeScene homeScene;
