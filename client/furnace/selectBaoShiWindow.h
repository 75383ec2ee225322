#pragma once
#include "client/lib/window.h"

// The player picks a gem for that piece out of his bag; the end function is told its item id.
class SelectBaoShiWindow : public PickerWindow<std::uint32_t> {
public:
    void pushWindow(std::uint32_t itemID);

private:
    void showData() override;

    PerOpening<std::uint32_t> itemID_{*this};
};
extern SelectBaoShiWindow selectBaoShiWindow;
