#pragma once
#include <cstdint>
#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/error.h"

namespace engine {

// Upper case for the letters a to z alone.
std::string upperCase(std::string_view text);

// Lists of listeners by event name. The one added last is called first; an answer of false keeps the event from the
// rest. An event is any struct with a member `name`: a number, or a text, whose letters' case doesn't matter.
//
// Listeners may add, remove and send while an event is on its way: whoever is added doesn't get that event, whoever is
// removed doesn't get it any more.
template <class Event>
class EventMixin {
public:
    using Name = decltype(Event::name);
    using Listener = std::uint64_t;  // names one adding of a listener; 0 is none

    // The callback takes the event and answers a bool or nothing.
    template <class Callback>
    Listener addEventListener(Name name, Callback callback) {
        std::function<bool(const Event&)> call;
        if constexpr (std::is_same_v<std::invoke_result_t<Callback&, const Event&>, bool>)
            call = std::move(callback);
        else
            call = [callback = std::move(callback)](const Event& event) mutable { return callback(event), true; };
        entries_.push_back({++last_, key(std::move(name)), std::move(call)});
        return last_;
    }

    void removeEventListener(Listener listener) {
        for (Entry& entry : entries_)
            if (entry.listener == listener) entry.listener = 0;
        forgetRemoved();
    }

    void dispatchEvent(const Event& event) {
        const Name name = key(event.name);
        ++sending_;
        bool goesOn = true;
        for (std::size_t i = entries_.size(); goesOn && i-- > 0;) {
            const Entry& entry = entries_[i];
            if (entry.listener != 0 && entry.name == name) guarded([&] { goesOn = entry.call(event); });
        }
        --sending_;
        forgetRemoved();
    }

private:
    struct Entry {
        Listener listener;
        Name name;
        std::function<bool(const Event&)> call;
    };
    static Name key(Name name) {
        if constexpr (std::is_same_v<Name, std::string>)
            return upperCase(name);
        else
            return name;
    }
    // A callback may remove itself: it is destroyed only when no event is on its way.
    void forgetRemoved() {
        if (sending_ == 0) std::erase_if(entries_, [](const Entry& entry) { return entry.listener == 0; });
    }

    std::deque<Entry> entries_;  // entries keep their place in memory while others are added
    Listener last_ = 0;
    int sending_ = 0;
};

}  // namespace engine
