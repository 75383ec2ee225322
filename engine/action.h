#pragma once
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

namespace engine {

class Node;

// Something that a node does over time. It ends with its node and rests while the node's scene is covered.
class Action {
public:
    virtual ~Action() = default;
    virtual void start(Node& node) = 0;
    // Moves on by some seconds (scaled time). Answers the seconds left over once it has ended, or -1 while it runs.
    virtual float step(Node& node, float seconds) = 0;
    // Its node was told to stop, maybe by what this action called: nothing more may happen.
    virtual void stop() {}
    // Scenery: it goes on for ever, and nothing waits for it.
    virtual bool endless() const { return false; }
};
using ActionPointer = std::shared_ptr<Action>;

// An action with a length, whose effect depends only on how much of it has passed. These can be eased.
class Timed : public Action {
public:
    explicit Timed(float seconds) : seconds_(seconds > 0 ? seconds : 0) {}
    float seconds() const { return seconds_; }

    void start(Node& node) final {
        elapsed_ = 0;
        begin(node);
    }
    float step(Node& node, float seconds) final {
        elapsed_ += seconds;
        const bool over = elapsed_ >= seconds_;
        update(node, over ? 1 : elapsed_ / seconds_);
        return over ? elapsed_ - seconds_ : -1;
    }
    virtual void begin(Node& node) = 0;
    virtual void update(Node& node, float progress) = 0;

private:
    float seconds_, elapsed_ = 0;
};
using TimedPointer = std::shared_ptr<Timed>;

// Makes an action from one function: it looks at the node when the action begins, and answers the function that sets
// the node to a progress from 0 to 1.
//     change(2, [](Node& node) {
//         return [from = node.rotation()](Node& turned, float progress) { turned.setRotation(from + 90 * progress); };
//     })
template <class Begin>
TimedPointer change(float seconds, Begin begin) {
    class Change final : public Timed {
    public:
        Change(float duration, Begin function) : Timed(duration), begin_(std::move(function)) {}
        void begin(Node& node) override { update_.emplace(begin_(node)); }
        void update(Node& node, float progress) override { (*update_)(node, progress); }

    private:
        Begin begin_;
        std::optional<std::invoke_result_t<Begin, Node&>> update_;
    };
    return std::make_shared<Change>(seconds, std::move(begin));
}

}  // namespace engine
