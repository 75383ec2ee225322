#pragma once
#include <functional>

#include "client/client.h"
#include "engine/layout.h"

// Asks the server for what a screen shows. The answer may get lost with the link, and it grows old: as long as the
// screen is open, each new link and each new day ask again.
//
//     askFor(layout(), [] { areaData.sendBattlePlayerList(); });
void askFor(Layout& screen, std::function<void()> request);

// For whoever has made a new link, or knows that much has changed.
void askAgain();
