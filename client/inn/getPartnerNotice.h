#pragma once
#include "client/lib/window.h"
#include "model/enumerations.h"

struct PartnerItemInfo;

// Shows a partner who has just joined, and offers to recruit another in the same way.
class GetPartnerNotice : public Window {
public:
    // Shows him, also in place of the one before. Then only the first call's end function counts.
    void showGetParnter(std::uint16_t partnerTemplateID, std::function<void()> ended = nullptr);
    // How he was recruited (XianGuanHuoBanType): what "again" repeats. Forgotten when it closes.
    void setSourceType(int kind) { kind_ = kind; }
    bool isShow() const { return isOpen(); }

private:
    void refresh(const PartnerItemInfo& partner);
    void showData() override;
    void recruitAgain();
    void waitForPartner();
    void timelineEnded(const std::string& timeline) override;
    void closed() override { kind_ = XianGuanHuoBanType::Free; }

    int kind_ = XianGuanHuoBanType::Free;
    struct State {
        std::uint16_t templateID = 0;
        bool waits = false;  // for a partner who was paid for
    };
    PerOpening<State> now_{*this};
};
extern GetPartnerNotice getPartnerNotice;
