#pragma once
#include <functional>
#include <memory>

#include "client/client.h"

struct Partner;

// All about one of the player's partners, with ways to level him up, to advance him, or to choose somebody else in his
// place. `ended` runs when he has grown and his window has closed.
void lookAfter(Node* over, const std::shared_ptr<Partner>& partner, std::function<void()> change,
               std::function<void()> ended = nullptr);
