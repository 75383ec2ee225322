#pragma once
#include "client/lib/window.h"
#include "client/smelting/lianHuaLuData.h"

// The smelting furnace: up to five partners, pieces of equipment or treasures go up in fire, or one is born anew.
class LianHuaLuWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;

    LianHuaLuDataModule::Materials chosen();
    void choose(std::uint32_t tapped = 0);
    void fill(LianHuaKind::Value kind);
    void burn();
    void send();
    void showGains(const std::vector<Reward>& gains);

    struct State {
        bool rebirth = false;
        LianHuaChoice choice;
        std::vector<Reward> burning;  // what has lain there, until the fire has it
        int batch = 0;                // the kind whose plainest were taken: its button offers others
    };
    PerOpening<State> now_{*this};
};
extern LianHuaLuWindow lianHuaLuWindow;

// Both parts of the furnace explained.
class LianHuaLuShuoMingWindow : public Window {
public:
    void pushWindow(bool rebirth);
};
extern LianHuaLuShuoMingWindow lianHuaLuShuoMingWindow;
