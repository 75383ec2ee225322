#pragma once
#include "client/lib/window.h"
#include "model/packets/forge.h"

struct PlayerItem;

// Equipment is reforged: washed in one of three waters, which changes what it has gained so far. The player takes the
// change, leaves it, or washes again.
class ZhuangBeiXiLian : public Window {
public:
    void pushWindow(std::uint32_t itemID);

private:
    void showData() override;
    void showCosts() const;
    void showAttributes(const PlayerItem& item, const packet::Reforged& gained);
    void showAttribute(std::size_t place, int kind, std::int32_t value, std::uint32_t most,
                       const packet::Reforged& gained);
    void wash(int times);
    void washed(std::uint32_t itemID);
    void settle(bool replace);

    struct State {
        std::uint32_t itemID = 0;
        int kind = 1;          // of water
        bool washing = false;  // until the player sees what it has brought, he can't decide on it
    };
    PerOpening<State> now_{*this};
};
extern ZhuangBeiXiLian zhuangBeiXiLian;
