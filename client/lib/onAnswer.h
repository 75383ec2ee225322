#pragma once
#include <functional>
#include <utility>

// What a window does once its request is answered. It comes with the request, and the data module keeps it among what
// it knows of the player:
//
//     player_->renamed = std::move(answered);      // OnAnswer<bool> renamed;
//     ...
//     player_->renamed(answer.result != 0);        // runs it once; nothing if nobody waits
//
// Windows hand over functions made by Screen::whileOpen.
template <class... Results>
class OnAnswer {
public:
    OnAnswer& operator=(std::function<void(Results...)> function) {
        function_ = std::move(function);
        return *this;
    }
    void operator()(Results... results) {
        if (const auto function = std::exchange(function_, nullptr)) function(results...);
    }

private:
    std::function<void(Results...)> function_;
};
