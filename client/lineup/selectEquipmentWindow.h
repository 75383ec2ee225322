#pragma once
#include <map>

#include "client/lib/window.h"

// The player picks a piece of one kind from his bag; the end function is told its position there. With a partner, he
// puts it on at once.
class SelectEquipmentWindow : public PickerWindow<int> {
public:
    // How many the caller has taken already, by bag position. For the next opening only.
    void setAlreadySelectData(std::map<int, int> taken) { taken_ = std::move(taken); }
    void pushWindow(int kind, std::uint32_t partnerID = 0);

private:
    void showData() override;
    void choose(int bagPos);

    struct State {
        int kind = 0;  // EquipmentType
        std::uint32_t partnerID = 0;
        std::map<int, int> taken;
    };
    PerOpening<State> now_{*this};
    std::map<int, int> taken_;
};
extern SelectEquipmentWindow selectEquipmentWindow;
