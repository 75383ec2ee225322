#pragma once
#include <functional>

#include "client/lib/widget.h"

struct Partner;

// A partner as a head, for grids of them: name and level below it ("labName", which the grid may hide), and a mark if
// he is deployed. Without a partner it is an empty frame. He shows as he is now, also after he has changed.
class PartnerHeadItem : public Widget<PartnerHeadItem, Layer> {
public:
    explicit PartnerHeadItem(const Partner* partner, bool deployed = false);
    // What a tap on him does; it is told his id.
    void setBtnHeadEvent(std::function<void(std::int64_t partnerID)> tapped);

private:
    std::int64_t partnerID_ = 0;
    std::uint16_t templateID_ = 0;
};
