#pragma once
#include <functional>

#include "client/menu/wayIn.h"
#include "engine/layout.h"

// The player's own figures and what he has, on the left and at the top: both hubs, that of buildings and the campaign's
// map, have them (layouts leftMenu and wallet in groups "leftMenu" and "rightMenu").

void showPlayerPanel(Layout& hub);
// Its buttons. `visit` opens what is behind them over that hub.
void connectPlayerPanel(const Layout& hub, const std::function<void(const WayIn::Told&)>& visit);
