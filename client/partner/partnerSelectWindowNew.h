#pragma once
#include "client/lib/window.h"

// Who is consumed for a partner: the player chooses up to five, which partnerInfoData keeps.
class PartnerSelectWindowNew : public Window {
public:
    // The list begins at the one that the player has tapped among those chosen, if he has.
    void pushWindow(std::int64_t partnerID, std::int64_t tapped);

private:
    void showData() override;
    static void choose(std::int64_t partnerID);

    struct State {
        std::int64_t partnerID = 0;
    };
    PerOpening<State> now_{*this};
};
extern PartnerSelectWindowNew partnerSelectWindowNew;
