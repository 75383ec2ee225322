#pragma once
#include "client/lib/window.h"

// Picks a partner who is free, or a piece of equipment out of the bag: its end function is told the id.
//
//     openOver(getWindow(), selectItemWindow, SelectItemWindow::Partner);
//     openOver(getWindow(), selectItemWindow, SelectItemWindow::Equipment, EquipmentType::Weapon);
class SelectItemWindow : public PickerWindow<std::uint32_t> {
public:
    enum SelectItemType : std::uint8_t { Partner = 1, Equipment = 2 };

    // Of equipment, one kind or any (0).
    void pushWindow(SelectItemType type, int kind = 0);

private:
    void showData() override;
    void showPartners();
    void showEquipment();

    struct State {
        SelectItemType type = Partner;
        int kind = 0;
    };
    PerOpening<State> now_{*this};
};
extern SelectItemWindow selectItemWindow;
