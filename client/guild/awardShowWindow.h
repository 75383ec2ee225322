#pragma once
#include "client/lib/window.h"

// What one of the guild's dungeons may drop.
class AwardShowWindow : public Window {
public:
    void pushWindow(int fuBenID);
};
extern AwardShowWindow awardShowWindow;
