#pragma once
#include "client/lib/window.h"

// The meal of the activities, served in the guild. No screen opens it.
class XianMengZhaiFanWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern XianMengZhaiFanWindow xianMengZhaiFanWindow;
