#pragma once
#include <cstdint>

#include "client/lib/window.h"

// Picks a partner who is free, or a piece of equipment from the bag. Its end function is told the id of either.
class SelectItemWindow : public PickerWindow<std::uint32_t> {
public:
    enum SelectItemType : std::uint8_t { Partner = 1, Equipment = 2 };
    // `kind` is an EquipmentType; 0 for every one.
    void pushWindow(SelectItemType type, int kind = 0);

private:
    void showPartners();
    void showEquipment(int kind);
};
inline SelectItemWindow selectItemWindow;
