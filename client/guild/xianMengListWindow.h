#pragma once
#include "client/lib/window.h"

// All guilds of the game server, for somebody who has none: to look through, to search, to join, or to found his own.
class XianMengListWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showGuild(Layout& row, std::uint32_t guildID);
    void askForMore();
    void search();

    struct State {
        std::uint32_t found = 0;  // by the last search
    };
    PerOpening<State> now_{*this};
};
extern XianMengListWindow xianMengListWindow;
