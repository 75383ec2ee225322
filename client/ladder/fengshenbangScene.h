#pragma once
#include <array>

#include "client/lib/sceneModule.h"
#include "model/ladderRules.h"

struct Challenger;

// The ladder: challengers of three strengths, five of each, and the ways to all that belongs to it.
class FengshenbangScene : public SceneModule {
public:
    FengshenbangScene() : SceneModule(SceneID::FengshenbangSceneID, {}) {}

private:
    static constexpr std::size_t places = 5;

    void build() override;
    void showData() override;
    void showChallengers();
    void showRefresh();
    void challenge(std::uint64_t playerID);

    struct State {
        int strength = ChallengerStrength::medium;
        std::array<std::uint64_t, places> shown{};  // who has come down from the clouds
    };
    PerOpening<State> now_{*this};
};
extern FengshenbangScene fengshenbangScene;
