/*
 * showData looks the partner up once and hands him to the three show methods, while the actions
 * find him again by the id in now_.
 */
#pragma once
#include <cstdint>

#include "client/lib/window.h"

struct Partner;

// Experience for a partner: from others, who are consumed, or for soul points.
class PartnerShengJiWindow : public Window {
public:
    void pushWindow(std::int64_t partnerID);

private:
    void showData() override;
    void showHim(const Partner& partner);
    void showChosen(const Partner& partner);
    void showSoul(const Partner& partner);
    void closed() override;

    void addAutomatically();
    void consume();
    void raiseBySoul(std::uint16_t levels);
    void celebrate(int levelBefore);

    struct State {
        std::int64_t partnerID = 0;
        // Set by the tabs; while true, the bar leaves out the exp of the chosen ones.
        bool bySoul = false;
    };
    PerOpening<State> now_{*this};
};
extern PartnerShengJiWindow partnerShengJiWindow;
