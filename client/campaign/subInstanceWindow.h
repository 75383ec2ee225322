#pragma once
#include "client/lib/window.h"
#include "model/campaign.h"

// A chapter: the parts that it has, and the way through the chosen one with its chests. One with a single part opens on
// its way.
class SubInstanceWindow : public Window {
public:
    void pushWindow(int chapterID);
    // The stage is marked the next time that its part shows its way.
    void setSelectedInstanceID(int stageID) { selected_ = stageID; }
    // After a victory: where it was the stage's first one, the way goes on to the next. `full`: back to the parts.
    void refreshWindow(bool full = false);

private:
    void showData() override;
    void closed() override;
    void showParts();
    void showPart(std::size_t part, bool firstTime);
    void showChests(const SubChapter& part);
    void choose(std::size_t part);
    void tapped(const Stage& stage);
    void leave();

    struct State {
        const Chapter* chapter = nullptr;
        int part = 0;  // from 1; 0 while the parts show
        const Stage* marked = nullptr;
        bool leadsOn = true;  // the stage that was tapped had no stars yet
    };
    PerOpening<State> now_{*this};
    int selected_ = 0;
};
extern SubInstanceWindow subInstanceWindow;
