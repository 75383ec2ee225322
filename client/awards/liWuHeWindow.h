#pragma once
#include "client/lib/window.h"

// The gift box: what arena, ladder, tower and others have granted waits here until the player takes it.
class LiWuHeWindowModule : public Window {
public:
    void pushWindow() { open("liwuhewin"); }

private:
    void showData() override;
    void closed() override;
};
extern LiWuHeWindowModule LiWuHeWindow;
