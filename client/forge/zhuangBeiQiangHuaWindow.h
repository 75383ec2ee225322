#pragma once
#include "client/lib/window.h"
#include "model/packets/itemEquipment.h"

// Equipment is strengthened for coins, a level at a time or several.
class ZhuangBeiQiangHuaWindow : public Window {
public:
    void pushWindow(std::uint32_t itemID);

private:
    void showData() override;
    void strengthen(packet::StrengthenItem::Mode mode);
    void playSteps(int steps);

    struct State {
        std::uint32_t itemID = 0;
        int level = 0;         // that shows: new ones come in steps
        bool playing = false;  // these steps
    };
    PerOpening<State> now_{*this};
};
extern ZhuangBeiQiangHuaWindow zhuangBeiQiangHuaWindow;
