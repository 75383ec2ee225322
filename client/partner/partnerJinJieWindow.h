#pragma once
#include "client/lib/window.h"
#include "client/partner/partnerChange.h"

struct AdvanceInfo;
struct Partner;
struct PartnerItemInfo;

// Only some qualities can rise.
std::string whyNotAdvance(const PartnerItemInfo& info);

// Takes a partner one step further.
class PartnerJinJieWindow : public Window {
public:
    void pushWindow(std::int64_t partnerID);
    // How many places of the bag hold such an item that was never strengthened.
    int getCanUserItemDataByType(std::uint16_t itemID) const;

private:
    void showData() override;
    void showNeeds(const Partner& partner, const AdvanceInfo& advance);
    bool mayAdvance(const Partner& partner) const;
    void advance();
    void risen();

    struct State {
        std::int64_t partnerID = 0;
        PartnerMoment before;
    };
    PerOpening<State> now_{*this};
};
extern PartnerJinJieWindow partnerJinJieWindow;
