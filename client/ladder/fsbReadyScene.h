#pragma once
#include "client/ladder/fengshenbangData.h"
#include "client/lib/sceneModule.h"
#include "model/enumerations.h"

// Before a ranked fight: both sides, and what is to be won or lost.
class FSBReadyScene : public SceneModule {
public:
    FSBReadyScene() : SceneModule(SceneID::FSBReadySceneID, {}) {}
    // Before the scene opens.
    void setChallenger(const Challenger& challenger) { now_->challenger = challenger; }

private:
    void build() override;
    void showData() override;
    void showStakes() const;
    void showSide(int side, const Challenger& who, const OfficialRank* post) const;
    void fight();
    void ended(BattleResult::Value result, std::uint64_t rivalID);

    struct State {
        Challenger challenger;
    };
    PerOpening<State> now_{*this};
};
extern FSBReadyScene fsbReadyScene;
