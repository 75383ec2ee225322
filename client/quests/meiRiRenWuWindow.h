#pragma once
#include "client/lib/window.h"

// The tasks of the day. They make the player lively, and that opens three chests.
class MeiRiRenWuWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showChests();
    void openChest(int chest);
    void skip(int place);
};
extern MeiRiRenWuWindow meiRiRenWuWindow;
