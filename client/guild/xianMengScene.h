#pragma once
#include "client/lib/sceneModule.h"

// The guild's terrace, with its four buildings and its officers. Who has no guild sees the list of guilds there.
class XianMengScene : public SceneModule {
public:
    XianMengScene() : SceneModule(SceneID::XianMengSceneID, {}) {}

private:
    void build() override;
    void showData() override;
    void showTopInfo();
    void showOfficers();
    void showControls();
    void enter(int building);
    void askToRaise(int building);
    void playRaise(int building);
    void leaveGuild(const char* question, void (*send)());

    struct State {
        bool isMember = false, askedForApplicants = false;
    };
    PerOpening<State> now_{*this};
};
extern XianMengScene xianMengScene;
