#pragma once
#include <vector>

#include "client/lib/window.h"

// Ten partners who have come at once. Their cards turn over one after another.
class GetTenPartnersNotice : public Window {
public:
    void showTenPartnerResult(const std::vector<std::uint16_t>& templates);

private:
    void showData() override;
    void timelineEnded(const std::string& timeline) override;
    void drawAgain(int count);
};
inline GetTenPartnersNotice getTenPartnersNotice;
