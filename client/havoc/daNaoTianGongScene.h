#pragma once
#include "client/lib/sceneModule.h"

// One floor of heaven: who guards it, and what lies behind them. No screen leads here.
class DaNaoTianGongScene : public SceneModule {
public:
    DaNaoTianGongScene() : SceneModule(SceneID::DaNaoTianGongSceneID, {}) {}
    void updateFloor(int floor);
    int getCurFloor() const { return floor_; }

private:
    void build() override;
    void showData() override;
    void showGuards();
    void fight();
    void refresh();

    int floor_ = 1;
};
extern DaNaoTianGongScene daNaoTianGongScene;
