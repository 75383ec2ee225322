#pragma once
#include <concepts>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "client/client.h"

struct AlertOptions {
    bool mask = true;                    // a box keeps touches from what lies below it
    std::optional<int> purchasesLeft{};  // shown beside a price
    int purse = 0;                       // of which point the player reads what he has, for a price
    // For boxes without whose answer nothing goes on (a lost connection): such a box waits until the open alert has
    // gone, and comes back if its scene goes before the player has answered.
    bool mustAnswer = false;
};

// Tells the player something, or asks:
//     alert.show(GameString::errorTip_noTimes);                                  // a toast of two seconds
//     alert.show(GameString::DTTWindow_ask, Alert::OK_And_CANCEL, [] { ... });   // runs if the player confirms
//     alert.ConsumePrompt(cost, PlayerPoint::PT_YuanBao, GameString::player_BuyTiLi, [] { ... });
// One shows at a time: what comes meanwhile is dropped. But a toast gives way to a box, and to what the next tap is
// told: else the player would take the old words for its answer. Of two toasts for one tap the first stays.
class Alert {
public:
    enum Kind : std::uint8_t { OK = 1, CANCEL = 2, OK_And_CANCEL = 3, AUTO_OK = 4 };

    // What follows a tap: told which button it was, or called for OK only.
    class Answer {
    public:
        Answer(std::nullptr_t = nullptr) {}
        template <std::invocable Handler>
        Answer(Handler handler)
            : run_([handler](Kind button) {
                  if (button == OK) handler();
              }) {}
        template <std::invocable<Kind> Handler>
        Answer(Handler handler) : run_(std::move(handler)) {}
        void operator()(Kind button) const {
            if (run_) run_(button);
        }

    private:
        std::function<void(Kind)> run_;
    };

    void show(std::string_view text, Kind kind = AUTO_OK, Answer answer = nullptr, const AlertOptions& options = {});
    // Asks before the player pays: `text` is a format for the cost. `confirmed` runs if he agrees and can pay it, and
    // at once for what is free.
    void ConsumePrompt(std::uint32_t cost, int pointType, std::string_view text, std::function<void()> confirmed,
                       std::optional<int> purchasesLeft = {});

    bool isShow() const { return live_ && live_->running(); }
    // Takes away what shows, without an answer; but not what must be answered.
    void closeHandler();
    // A box that must be answered has no question any more: it goes, or never shows.
    void withdraw(std::string_view text);
    // Takes away everything: after a log-out it would be told to somebody else.
    void forgetAll();

private:
    struct Box {
        std::string text;
        Kind kind;
        Answer answer;
        AlertOptions options;
        Weak<Node> node;
    };
    void showToast(std::string_view text);
    void showBox(const std::shared_ptr<Box>& box);
    void showWaiting();

    // One in a scene that is covered now doesn't count: the running scene has alerts of its own.
    Weak<Node> live_, toast_, readToast_;              // the last one has stood there for a moment
    std::deque<std::shared_ptr<Box>> mustBeAnswered_;  // the first one may be showing
};
extern Alert alert;
