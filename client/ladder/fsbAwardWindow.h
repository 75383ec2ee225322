#pragma once
#include "client/lib/window.h"

// The chests for the wins of a day, in any layout that holds ladder/winChests.
void connectWinChests(const Layout& in);
void showWinChests(Layout& in);

class FSBAwardWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern FSBAwardWindow fsbAwardWindow;
