#pragma once
#include "client/lib/window.h"

// Everything that can be put together, and what the player could make of what he has. No screen opens it.
class EquipmentListWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;

    struct State {
        int tab = 1;
    };
    PerOpening<State> now_{*this};
};
extern EquipmentListWindow equipmentListWindow;
