#pragma once
#include <string>
#include <vector>

#include "client/lib/sceneModule.h"
#include "client/menu/wayIn.h"
#include "model/campaign.h"

// The campaign's map, the second hub: the lands, a marker that shows how far the player has come, and the ways to elite
// stages and daily trials. It scrolls with a finger.
class InstanceScene : public SceneModule {
public:
    InstanceScene() : SceneModule(SceneID::InstanceSceneID, {.layers = 2}) {}
    std::vector<std::string> getPreLoadImages() override;

    // The chapter shows in place of the map until it closes.
    void openChapter(int chapterID);
    // Back to the hub of buildings.
    void goHome();

private:
    void build() override;
    void showData() override;
    void showLands();

    // --- scrolling and tapping
    float mapX() const;
    bool mapMayLieAt(float x) const;
    void moveMap(float x, float seconds = 0);
    void dragMap(float step);
    void glideOn(float way);
    void tap(Point point);
    void enterChapter(int chapterID);
    void chapterClosed(int completedBefore);

    // --- the marker
    void placeMarker();
    void walkMarker(int fromChapter, int toChapter, std::function<void()> arrived);

    void visit(const WayIn::Told& wayIn);

    struct State {
        Weak<Node> map, sky;
        int tapped = 0;  // the chapter whose tap still plays
    };
    PerOpening<State> now_{*this};
};
extern InstanceScene instanceScene;

// Leads to the map from anywhere, and calls `shown` there.
void gotoMap(const std::function<void()>& shown = nullptr);
// Leads to a stage: to the map, into its chapter, and if the player may enter it, to the stage itself.
void gotoStage(const Stage& stage);
