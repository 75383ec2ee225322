#pragma once
#include "client/lib/window.h"
#include "model/enumerations.h"

struct PartnerItemInfo;

// Shows a partner who has just joined, and offers to recruit another in the same way.
class GetPartnerNotice : public Window {
public:
    // Shows him, also in place of the one before. Then only the first call's end function counts.
    void showGetParnter(std::uint16_t partnerTemplateID, std::function<void()> ended = nullptr);
    // How he was recruited (XianGuanHuoBanType): what "again" repeats. Forgotten when it closes, like the next one.
    void setSourceType(int kind) { recruited_.kind = kind; }
    // Premium draws left until a rare partner is certain.
    void setLeftTimeZise(int draws) { recruited_.drawsLeft = draws; }
    bool isShow() const { return isOpen(); }

private:
    void refresh(const PartnerItemInfo& partner);
    void recruitAgain();
    void waitForPartner();
    void timelineEnded(const std::string& timeline) override;
    void closed() override { recruited_ = {}; }

    struct Recruited {
        int kind = XianGuanHuoBanType::Free, drawsLeft = 0;
    } recruited_;
    struct State {
        bool waits = false;  // for a partner who was paid for
    };
    PerOpening<State> now_{*this};
};
inline GetPartnerNotice getPartnerNotice;
