#pragma once
#include <vector>

#include "client/lib/window.h"

struct PartnerItemInfo;

// Ten partners who have come at once. Their cards turn over one after another, and golden ones show themselves large. A
// tap hurries them, a second one shows all.
class GetTenPartnersNotice : public Window {
public:
    void showTenPartnerResult(const std::vector<std::uint16_t>& templates);

private:
    void showData() override;
    void drawAgain(int count);

    void turnNext();
    void turn(std::string_view sound);
    void showGolden();
    void after(float seconds, std::function<void()> next);
    void hurry();

    struct State {
        std::vector<const PartnerItemInfo*> partners;
        std::size_t turned = 0;
        bool hurried = false;
    };
    PerOpening<State> now_{*this};
};
extern GetTenPartnersNotice getTenPartnersNotice;
