#pragma once
#include "client/lib/window.h"

// All game servers, for the login scene.
class ServerListWindow : public Window {
public:
    void pushWindow();
};
extern ServerListWindow serverListWindow;
