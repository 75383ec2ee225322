#pragma once
#include "client/lib/window.h"

// Drums and banners that help in ranked fights for some days.
class FSBToolWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
};
extern FSBToolWindow fsbToolWindow;
