/*
 * Keeps listeners by event name and calls them from the newest to the oldest until one returns
 * false. Only the returned subscription owns a listener; dropping it ends the listening.
 */
#include "client/common/refreshWindowProtocol.h"

#include "engine/error.h"

RefreshWindowProtocol::Subscription RefreshWindowProtocol::addEventListener(RWPType::Value name, Listener listener) {
    auto subscription = std::make_shared<const Listener>(std::move(listener));
    auto& listeners = listeners_[name];
    std::erase_if(listeners, [](const auto& other) { return other.expired(); });
    listeners.push_back(subscription);
    return subscription;
}

void RefreshWindowProtocol::dispatchEvent(const RefreshEvent& event) {
    // A copy, so that listeners may subscribe during the event without disturbing this loop.
    const auto listeners = listeners_[event.name];
    for (auto each = listeners.rbegin(); each != listeners.rend(); ++each)
        if (const auto listener = each->lock()) {
            bool goesOn = true;
            engine::guarded([&] { goesOn = (*listener)(event); });
            if (!goesOn) return;
        }
}
