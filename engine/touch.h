#pragma once
#include <string>
#include <vector>

#include "engine/node.h"
#include "engine/scheduler.h"

namespace engine {

// Hands one finger's way over the screen to the nodes that want it. Touches that begin while another is down end that
// one first. Handlers may hide or remove any node, also their own.
class Touch {
public:
    // Nobody means what has come under his own finger just now. Where he has tapped, a second click reaches what took
    // the first one, or what he has had the time to see there. What he scrolls there himself he does mean.
    void began(Point point, bool byHand = false);
    void moved(Point point);
    void ended(Point point);
    void cancelled();
    // Of a mouse, which scrolls the list that a finger would drag there; above 0 towards its beginning. Two fingers on
    // a touchpad may also go aside.
    void wheel(Point point, float notches, float aside = 0);

    // Whether a finger is on the screen.
    bool down() const { return down_; }
    // Who takes it, the first one first.
    const std::vector<Weak<Node>>& claimers() const { return claimers_; }
    // Whether a finger at this place gets to the node, or to what takes touches for it: it shows there, and no mask
    // lies over it.
    bool reaches(const Node& node, Point point) const;
    // For what starts to scroll: this node keeps the touch, all others that claimed it learn that it was cancelled.
    void takeOver(const Node* node);

private:
    // Who acts on a tap, and what he or his row says.
    struct Taker {
        Weak<Node> node;
        std::string words;
        bool operator==(const Taker&) const = default;
    };
    static Taker takerAt(Point point);
    void watch(float seconds);

    void tell(const std::function<void(const TouchHandler&)>& handler);
    void cancel(const Weak<Node>& node);

    std::vector<Weak<Node>> claimers_;
    Taker taker_, tapped_, there_;  // of this touch; of the last tap; where that tap was, by now
    Point tappedPlace_;
    float seen_ = 0;  // for how many seconds the player could see who is there
    Scheduler::Timer watching_ = 0;
    Point last_;
    bool down_ = false;
    unsigned touches_ = 0, takenOver_ = 0;
};
inline Touch touch;

}  // namespace engine
