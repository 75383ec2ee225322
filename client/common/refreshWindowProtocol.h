#pragma once
#include <cstdint>

#include "engine/eventMixin.h"

// What data modules announce, and open windows listen to.
namespace RWPType {
enum Value : std::uint8_t {
    CloseWindows,  // log-out: every window and scene closes itself
    PlayerPoint,   // a point changed: `type`; 0 for something else of his, as name or head
    PowerInfo,     // the line-up's power changed
    PartnerInfo,   // a partner's properties changed: `partnerID`
    PropInfo,      // one property changed by `propValue`: `partnerID`, `propType`
    PlayerItem,    // a position of the bag changed: `bagPos`, `itemTemplateID`; either may be 0
    TimesInfo,     // a times record changed: `timesType`
};
}

struct RefreshEvent {
    RWPType::Value name;
    int type = 0;
    std::uint32_t partnerID = 0;
    int propType = 0, propValue = 0;
    int bagPos = 0;
    std::uint32_t itemTemplateID = 0;
    int timesType = 0;
};

// The client's one channel of refresh events. Whoever listened last hears first, so that a popup closes before the
// window that opened it. Screens listen through Screen::listen, which also ends it.
inline engine::EventMixin<RefreshEvent> refreshWindowProtocol;
