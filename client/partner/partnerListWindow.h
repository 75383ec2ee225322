#pragma once
#include "client/lib/window.h"

// All partners of the player, to pick one: its end function is told his id.
class PartnerListWindow : public PickerWindow<std::int64_t> {
public:
    void pushWindow();

private:
    void showData() override;
};
extern PartnerListWindow partnerListWindow;
