#pragma once
#include "client/lib/window.h"

// A chest for the stars of a part: what lies in it, and taking it.
class SubInstanceBagWindow : public Window {
public:
    void pushWindow(int chapterID, int childID, int chest);
};
extern SubInstanceBagWindow subInstanceBagWindow;
