#pragma once
#include "client/lib/sceneModule.h"
#include "model/enumerations.h"

// The fair: a bar offers the activities that run now, and below it stands the panel of the chosen one.
class ActivityScene : public SceneModule {
public:
    ActivityScene() : SceneModule(SceneID::ActivitySceneID, {}) {}

    // Which activities it offers. It has to be said before each opening.
    void setActivityType(ActivityType::Value type) { type_ = type; }
    // Whether anything waits for the player there.
    bool checkTiShi() const;

private:
    void build() override;
    void showData() override;
    void disposing() override;
    void choose(int activity);

    int type_ = 0;
    PerOpening<int> chosen_{*this};  // ActivityID
};
extern ActivityScene activityScene;
