#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/lib/window.h"

// Covers a scene while its pictures and sound effects are loaded: the battle's.
class LoadingWindow : public Window {
public:
    // Closes itself, runs the end function, then calls `loaded`.
    void pushWindow(const std::vector<std::string>& pictures, std::function<void()> loaded,
                    std::vector<std::string> effects = {});
};
extern LoadingWindow loadingWindow;
