#pragma once
#include <cstdint>

#include "client/lib/window.h"

struct Partner;

// What a partner is worth at one moment. A screen keeps it when it asks for his advance, his next star, or his
// inheritance, since the answer changes him.
struct PartnerMoment {
    PartnerMoment() = default;
    explicit PartnerMoment(const Partner& partner);

    std::uint16_t templateID = 0;
    std::uint32_t attack = 0, defense = 0, hp = 0;
    std::uint8_t stars = 0;
};

// What has become of him: before on the left, after on the right. A tap anywhere closes it.
//
//     now_->before = PartnerMoment(*partner);                                      // with the request
//     openOver(getWindow(), partnerChange, now_->before, PartnerMoment(*partner));  // once he has changed
//
// It says by itself whether he has won a star or become another.
class PartnerChange : public Window {
public:
    void pushWindow(const PartnerMoment& before, const PartnerMoment& after);

protected:
    void timelineEnded(const std::string& timeline) override;
};
extern PartnerChange partnerChange;
