/*
 * Callers open the window through pushWindow; filling it and creating stay private.
 */
#pragma once
#include "client/lib/window.h"

// Founds a guild.
class XianMengCreateWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void create();
};
extern XianMengCreateWindow xianMengCreateWindow;
