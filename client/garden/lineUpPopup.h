#pragma once
#include <string>

#include "client/lib/window.h"

// Those who fight for another player.
class LineUpPopup : public Window {
public:
    // Templates, with commas between them.
    void pushWindow(const std::string& playerName, const std::string& partners);
};
inline LineUpPopup lineUpPopup;
