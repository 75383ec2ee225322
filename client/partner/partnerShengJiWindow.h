#pragma once
#include <cstdint>
#include <vector>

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
        bool bySoul = false;
    };
    PerOpening<State> now_{*this};
};
extern PartnerShengJiWindow partnerShengJiWindow;

// Who may still leave for him without being missed: the player chooses himself who meditates, is the strongest of his
// kind above the first level, or the last of it in an active bond or in one that may still bring its reward.
std::vector<std::int64_t> sparePartners(std::int64_t partnerID);
// Whether the player has the souls and coins for his next level.
bool canRiseBySoul(const Partner& partner);
// Whoever fights, but for a helper of the kind that others consume: his levels cost what fighters save for.
bool deservesSouls(const Partner& partner);
