#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/lib/sceneModule.h"

// Stands between two scenes while the next one's pictures are loaded. `sceneManage.gotoScene` shows it.
class LoadingScene final : public SceneModule {
public:
    LoadingScene();
    // Shows itself, loads, goes, and calls `loaded`; not if a log-out or another call comes before.
    void pushScene(const std::vector<std::string>& pictures, std::function<void()> loaded);

private:
    void build() override;
};
extern LoadingScene loadingScene;
