#pragma once
#include "client/lib/sceneModule.h"

// Where a player chooses among three professions and names his role. Nothing leads here: the opening scene, which
// offers one profession, has taken its place.
class CreateRoleScene : public SceneModule {
public:
    CreateRoleScene() : SceneModule(SceneID::CreateRoleSceneID, {.layers = 1}) {}

private:
    void build() override;
    void choose(int profession);
    void confirm() const;

    struct State {
        int profession = 0;  // ZhiYe
    };
    PerOpening<State> now_{*this};
};
extern CreateRoleScene createRoleScene;
