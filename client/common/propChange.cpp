/*
 * Queues property changes and lets each float up over a node or the screen. Notices for a node
 * hold a weak pointer to one carrier child of it, so removing the carrier takes away those in
 * flight and cancels those still waiting.
 */
#include "client/common/propChange.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "engine/bitmapLabel.h"
#include "engine/layout.h"
#include "engine/sprite.h"

PropChange propChange;

// All that rises over a node hangs on one child of it, and goes with that.
static constexpr char carrierName[] = "propChanges";

static Node* carrierOf(Node* over) {
    if (Node* const present = over->find(carrierName)) return present;
    Node* const carrier = over->add(make<Node>(), 1);  // before the flames that it rises from
    carrier->setName(carrierName);
    carrier->setSize(over->size());
    return carrier;
}

// A later addNotice makes a new carrier, so older notices can't show up among the new ones.
void PropChange::forget(Node* over) {
    if (Node* const carrier = over->find(carrierName)) carrier->removeFromParent();
}

void PropChange::addNotice(int property, int change, Node* over) {
    if (!playerInfo.getIsLogined()) return;
    // The carrier is made now and not at the notice's turn, so that forget can reach what waits.
    // `anywhere` tells a call without a node from one whose node has gone.
    queue_.add([property, change, anywhere = !over, place = Weak<Node>(over ? carrierOf(over) : nullptr)] {
        if (!place && !anywhere) return;
        Node* parent = anywhere ? sceneManage.getCurrScene() : place.get();
        Layout* floater = actionManage.createCCBAction("propChange", parent, Point{});
        floater->setPosition((parent->size().width - floater->size().width) / 2,
                             (parent->size().height - floater->size().height) / 2);
        floater->get<Sprite>("imgPropName")->setPicture(fmt::format("common/text/text_prop{}.png", property));
        constexpr char redMinus[] = "K";
        // A change of -120 becomes the minus glyph and redDigits(120); 0 reads "+0".
        floater->get<BitmapLabel>("digital")->setText(
            change < 0 ? redMinus + redDigits(static_cast<std::uint32_t>(-change)) : fmt::format("+{}", change));
    });
}
