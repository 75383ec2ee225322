#pragma once
#include "client/lib/window.h"

// The moon festival's present of the day.
class ZhongQiuSongLiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern ZhongQiuSongLiWindow zhongQiuSongLiWindow;
