#pragma once
#include <optional>

#include "client/common/rewardSlot.h"
#include "client/lib/window.h"
#include "model/enumerations.h"

// How many shall it be? The end function is told.
class ShopDuiHuanWindow : public PickerWindow<std::uint32_t> {
public:
    // Of some goods (their id), or of a stack in the bag to be used or opened (its item's id).
    void pushWindow(ShopType::Value mode, std::uint32_t id);

private:
    // What the number counts, as it stands now.
    struct Subject {
        Reward reward;
        std::uint32_t most = 1;   // 0 if there is none left
        int coinType = 0;         // 0 if it costs nothing
        std::uint64_t price = 0;  // of as many as are chosen
        bool mayBuy = true;
        int rise = 0;  // what each adds to the price of the next
    };
    std::optional<Subject> subject() const;  // nothing once it has gone

    void showData() override;
    void step(int by);
    void confirm();

    struct State {
        ShopType::Value mode = ShopType::PuTong;
        std::uint32_t id = 0, count = 1;
    };
    PerOpening<State> now_{*this};
};
extern ShopDuiHuanWindow shopDuiHuanWindow;
