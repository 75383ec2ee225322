#pragma once
#include <cstdint>
#include <vector>

#include "client/lib/window.h"
#include "client/partner/partnerInfoData.h"

// The player's generals, the best first.
std::vector<MingJiang> generalsInOrder();

// The generals of one people at a time, side by side in their camp. The catalogue and the exchange of affinity both
// look like this.
class GeneralsList : public PickerWindow<std::uint32_t> {
protected:
    void showPeoples();
    void showData() override;
    // Whether a kind stands in the list, and what a tap on him does.
    virtual bool offers(std::uint32_t /*fuid*/) const { return true; }
    virtual void chosen(std::uint32_t fuid) = 0;

private:
    std::vector<MingJiang> offered(int people) const;

    struct State {
        int people = 1;  // PartnerType
    };
    PerOpening<State> list_{*this};
};
