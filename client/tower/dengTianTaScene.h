#pragma once
#include "client/lib/ownTimer.h"
#include "client/lib/sceneModule.h"

// The tower: whoever guards the next layer waits on the terrace.
class DengTianTaScene : public SceneModule {
public:
    DengTianTaScene() : SceneModule(SceneID::DengTianTaSceneID, {}) {}

private:
    void build() override;
    void showData() override;
    void showGuardian(int layer);
    void showClimb();
    void challenge();
    void reset();
    void finishClimb();

    struct State {
        int layer = 0;  // whose guardian shows
        OwnTimer nextLayer;
    };
    PerOpening<State> now_{*this};
};
extern DengTianTaScene dengTianTaScene;
