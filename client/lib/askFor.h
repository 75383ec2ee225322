#pragma once
#include <functional>

#include "client/client.h"
#include "engine/layout.h"

// Asks the server for what a screen shows. The answer may get lost with the link: as long as the screen is open, each
// new link asks again.
//
//     askFor(layout(), [] { areaData.sendBattlePlayerList(); });
void askFor(Layout& screen, std::function<void()> request);

// For whoever has made a new link.
void askAgain();
