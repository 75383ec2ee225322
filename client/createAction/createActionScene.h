#pragma once
#include "client/lib/sceneModule.h"

// A new player's first scene: he names his role, then sees the opening story, which a tap lets him skip.
class CreateActionScene : public SceneModule {
public:
    CreateActionScene() : SceneModule(SceneID::CreateActionSceneID, {.layers = 1}) {}

    // Leads a returning player into the game: to the film and the first battle, if he hasn't seen them to their end.
    void goOn();

private:
    void build() override;
    void disposing() override;
    void timelineEnded(const std::string& timeline) override;

    void playStory();
    void addSkipButton();
    void enterGame();

    struct State {
        Weak<Node> skip;
        Point touchStart;
        bool dragged = false;
    };
    PerOpening<State> now_{*this};
};
extern CreateActionScene createActionScene;
