#pragma once
#include "client/lib/window.h"

// The player picks a gem out of his bag; the end function is told its item id.
class SelectBaoShiWindow : public PickerWindow<std::uint32_t> {
public:
    void pushWindow();

private:
    void showData() override;
};
extern SelectBaoShiWindow selectBaoShiWindow;
