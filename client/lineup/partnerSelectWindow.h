#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "client/lib/window.h"

struct Partner;

// Picks a partner by his class, or in trial mode one of those who may fight there.
class PartnerSelectWindow : public PickerWindow<std::int64_t> {
public:
    void pushWindow();

private:
    void fill(std::size_t tab);
};
extern PartnerSelectWindow partnerSelectWindow;
