#pragma once
#include "client/lib/window.h"

struct Partner;

// All about one partner: one of the player's, or what a template would be.
//
//     openOver(getWindow(), partnerDetailedWindow, playerInfo.getPartner(partnerID), true);
//     openOver(getWindow(), partnerDetailedWindow, templateID);
class PartnerDetailedWindow : public Window {
public:
    enum OperationType : std::uint8_t { Nothing, ChagePartner, ShengJi, JinJie };

    // With `buttons` the player can level him up, advance him, or ask for somebody else in his place: lookAfter.h.
    void pushWindow(const std::shared_ptr<Partner>& partner, bool buttons = false);
    // For sale: `buy` is what its button does.
    void pushWindow(std::uint16_t templateID, std::function<void()> buy = nullptr);
    // Told what the player wants to do with him.
    void setEndFun(std::function<void(OperationType)> endFun);

private:
    void showData() override;
    void showValues(const Partner& partner);
    void leaveFor(OperationType operation);

    struct State {
        std::shared_ptr<Partner> partner;
    };
    PerOpening<State> now_{*this};
    OperationType result_ = Nothing;
};
extern PartnerDetailedWindow partnerDetailedWindow;
