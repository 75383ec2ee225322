#pragma once
#include "client/lib/window.h"
#include "engine/texture.h"
#include "model/tables/trialTables.h"

// One trial: what may drop there, and who goes in.
class ShiLianBattleWindow : public Window {
public:
    void pushWindow(const ShiLianRow& trial);

private:
    void showData() override;
    void fight();

    PerOpening<ShiLianRow> trial_{*this};
};
extern ShiLianBattleWindow shiLianBattleWindow;

// The picture of whoever leads the monsters.
SpriteFramePointer leaderOf(const ShiLianRow& trial);
