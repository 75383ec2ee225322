/*
 * Declares the one shared window onto the guild dungeon's gates: opening is public, drawing stays
 * private and goes gate by gate.
 */
#pragma once
#include "client/guild/guildDungeonData.h"
#include "client/lib/window.h"

// The gates of the guild's dungeon.
class XianMengFuBenMainWin : public Window {
public:
    void pushWindow();

private:
    using FuBen = GuildDungeonDataModule::FuBen;
    void showData() override;
    void showGate(Layout& row, const FuBen& fuBen, const FuBen* before);
};
extern XianMengFuBenMainWin xianMengFuBenMainWin;
