#pragma once
#include <functional>

#include "client/lib/screen.h"

// A row of a list that can be ticked: its box "btnSelect" shows whether it is, and a tap anywhere beside the row's
// other buttons ("btnRow") does the same as one on the box.
inline void tickRow(Layout& row, bool ticked, const std::function<void()>& toggle) {
    row.get<ToggleMenuItem>("btnSelect")->setSelectedIndex(ticked);
    row.get("btnRow")->setVisible(true);
    for (const char* const button : {"btnRow", "btnSelect"}) Screen::onTap(row.get<MenuItem>(button), toggle);
}
