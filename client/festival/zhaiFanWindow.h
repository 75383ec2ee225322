#pragma once
#include "client/lib/window.h"

// Four times a day a meal is served. It gives stamina to whoever comes while it is warm.
class ZhaiFanWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void countToNextMeal();
    void eat();
};
extern ZhaiFanWindow zhaiFanWindow;
