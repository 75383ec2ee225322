#pragma once
#include "client/lib/window.h"

// Another name for the player's role, for a rename card or yuanbao.
class ChangeNameWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void confirm();
    void answered(bool renamed);  // false if somebody else has the name
};
extern ChangeNameWindow changeNameWindow;
