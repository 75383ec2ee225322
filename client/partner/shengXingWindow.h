#pragma once
#include "client/common/runningBar.h"
#include "client/lib/window.h"
#include "client/partner/partnerChange.h"

struct Partner;

// A partner's five stars, and how far he is from the next one. No screen opens it: nothing offers items to feed.
class ShengXingWindow : public Window {
public:
    void pushWindow(std::int64_t partnerID);

private:
    void showData() override;
    void showExp(const Partner& partner);

    struct State {
        std::int64_t partnerID = 0;
        PartnerMoment before;  // his last star
        RunningBar exp;
    };
    PerOpening<State> now_{*this};
};
extern ShengXingWindow shengXingWindow;
