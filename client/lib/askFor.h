#pragma once
#include <functional>

#include "client/client.h"
#include "engine/layout.h"

// Asks the server for what a screen shows. The answer may get lost with the link, and it grows old: as long as the
// screen is open, each new link and each new day ask again.
//
//     askFor(layout(), [] { areaData.sendBattlePlayerList(); });
void askFor(Layout& screen, std::function<void()> request);

// The same for what other players change, of which nobody tells: it asks every few seconds, too. Not while a finger is
// on the screen or a question waits for its answer: what the player has in mind has to stay as he saw it.
void keepAsking(Layout& screen, std::function<void()> request);

// The server has told something: what open screens asked for may have come.
void answersCome();

// For whoever has made a new link, or knows that much has changed.
void askAgain();
