/*
 * Keeps a label showing the time left until a moment of the server's clock. Each countdown is a
 * named child node of its label: the name lets a later call find and remove it, and a timer
 * compares the clock with the fixed end, so late or missed ticks add no error.
 */
#include "client/common/countDown.h"

#include <fmt/format.h>

#include <utility>

#include "client/lib/hyperLabel.h"
#include "client/lib/ownTimer.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/textLabel.h"

namespace {
// Sits on the label, so that both go together.
class Running : public Node {
public:
    Running(TextLabel& label, std::int64_t seconds, std::function<void()> ended, std::string text)
        : label_(&label),
          ended_(std::move(ended)),
          text_(std::move(text)),
          end_(playerInfo.getNowForServerTime() + seconds),
          left_(seconds) {
        setName(runningName);
        if (text_.find("%s") == std::string::npos) text_ += "%s";
        // A start at 0 or less hides the label at once, but `ended` waits for a tick that finds
        // the clock changed.
        show(seconds);
        constexpr float often = 0.2f;  // so that each second shows about as long
        timer_ = scheduler.every(often, [this] { tick(); });
    }

    static constexpr char runningName[] = "countDown";

private:
    void show(std::int64_t left) {
        label_->setVisible(left > 0);
        if (left <= 0) return;
        const std::string text = format(text_, clockText(left));
        if (auto* rich = dynamic_cast<HyperLabel*>(label_))
            rich->setFontContent(text);
        else
            label_->setText(text);
    }
    void tick() {
        if (!alive()) return;
        const std::int64_t left = end_ - playerInfo.getNowForServerTime();
        // Stores the new value and compares the old one, so of about five ticks a second only one
        // redraws.
        if (left == std::exchange(left_, left)) return;
        show(left);
        if (left > 0) return;
        // Moved out first, as removal may destroy this node and its members. Removal comes before
        // the call so that `ended` can start a new countdown on the label.
        const auto ended = std::move(ended_);
        removeFromParent();
        if (ended) ended();
    }

    TextLabel* label_;
    std::function<void()> ended_;
    std::string text_;
    std::int64_t end_;  // by the server's time, which goes on while the device sleeps
    std::int64_t left_;
    OwnTimer timer_;
};
}  // namespace

std::string clockText(std::int64_t seconds) {
    // For 375916 seconds: 4 days, then 30316 / 3600 = 8 hours, 6265 % 60 = 25 minutes and 16
    // seconds.
    constexpr std::int64_t day = 24 * 3600;
    const std::string days = seconds < day ? "" : format(GameString::countDown_days, seconds / day);
    return days + fmt::format("{:02}:{:02}:{:02}", seconds % day / 3600, seconds / 60 % 60, seconds % 60);
}

// Widened to a signed type, so that a past moment gives a negative number instead of wrapping
// round.
std::int64_t secondsLeft(std::uint32_t until) { return std::int64_t{until} - playerInfo.getNowForServerTime(); }

void countDown(TextLabel* label, std::int64_t seconds, std::function<void()> ended, std::string_view text) {
    stopCountDown(label);
    label->addChild(make<Running>(*label, seconds, std::move(ended), std::string(text)));
}

void stopCountDown(TextLabel* label) {
    if (Node* running = label->find(Running::runningName)) running->removeFromParent();
}
