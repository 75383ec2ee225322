/*
 * Opens a partner's details and, by the button through which the player leaves them, goes on to
 * the window for levelling or advancing, or calls `change`. `ended` is handed only to those two
 * windows, so merely closing the details doesn't run it.
 */
#include "client/partner/lookAfter.h"

#include "client/partner/partnerDetailedWindow.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/partner/partnerShengJiWindow.h"
#include "client/player/partner.h"

void lookAfter(Node* over, const std::shared_ptr<Partner>& partner, std::function<void()> change,
               std::function<void()> ended) {
    // This runs after the details have closed, so the node is held weakly and doesn't outlive its
    // screen on this account. The id is copied for the same reason.
    const auto grow = [over = Weak<Node>(over), id = partner->partnerID, ended](auto& window) {
        window.setEndFun(ended);
        openOver(over.get(), window, id);
    };
    partnerDetailedWindow.setEndFun([grow, change = std::move(change)](PartnerDetailedWindow::OperationType operation) {
        if (operation == PartnerDetailedWindow::ShengJi) grow(partnerShengJiWindow);
        if (operation == PartnerDetailedWindow::JinJie) grow(partnerJinJieWindow);
        if (operation == PartnerDetailedWindow::ChagePartner && change) change();
    });
    openOver(over, partnerDetailedWindow, partner, true);
}
