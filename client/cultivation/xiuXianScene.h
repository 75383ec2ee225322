#pragma once
#include <array>

#include "client/cultivation/xiuXianData.h"
#include "client/lib/sceneModule.h"

// The valley of the cultivators: others on their mats, each time on other ones, and the player's own place.
class XiuXianScene : public SceneModule {
public:
    XiuXianScene() : SceneModule(SceneID::XiuXianSceneID, {.layers = 2}) {}

private:
    static constexpr std::size_t seats = 30;

    void build() override;
    void showData() override;
    void seatOthers();
    void showPlayer(Layout& seat, const XiuXianPlayer* player);
    void lookForOthers();
    void summonBuddha();

    struct State {
        std::array<std::uint64_t, seats> sitting{};  // who sits where; 0 for nobody
    };
    PerOpening<State> now_{*this};
};
extern XiuXianScene xiuXianScene;
