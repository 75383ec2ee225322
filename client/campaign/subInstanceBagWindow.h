#pragma once
#include "client/lib/window.h"
#include "model/campaign.h"

// A chest for the stars of a part: what lies in it, and taking it.
class SubInstanceBagWindow : public Window {
public:
    void pushWindow(int chapterID, int childID, int chest);

private:
    void showData() override;

    struct State {
        const SubChapter* part = nullptr;
        int number = 0;
    };
    PerOpening<State> now_{*this};
};
extern SubInstanceBagWindow subInstanceBagWindow;
