#pragma once
#include <functional>
#include <memory>

#include "engine/node.h"
#include "engine/scheduler.h"

namespace engine {

// A window onto something larger that the player moves with a finger. It opens at its top, or at its left end.
class ScrollView : public Node {
public:
    enum class Direction { vertical, horizontal };

    ScrollView();
    ~ScrollView() override;

    Direction direction() const { return direction_; }
    void setDirection(Direction direction);

    // What moves. Its size is that of the contents, whose places count from its lower left corner.
    Node& container() const { return *container_; }
    // Takes a node out of its place and makes it the container.
    void setContainer(std::shared_ptr<Node> container);
    Size contentSize() const { return contentSize_; }
    void setContentSize(Size size);

    // Where the contents' lower left corner lies in the view. It falls to the left as one scrolls right, and rises
    // from (view height - content height) to 0 as one scrolls down.
    Point getContentOffset() const;
    void setContentOffset(Point offset) { setContentOffsetInDuration(offset, 0); }
    void setContentOffsetInDuration(Point offset, float seconds);
    // By notches of a mouse wheel, or to the next page. False if that moves nothing here.
    bool turn(float notches, float aside = 0);
    // Told once in each frame in which the contents moved.
    void onScroll(std::function<void()> handler) { scrolled_ = std::move(handler); }

    void setTouchPriority(int priority);
    bool clips() const override { return true; }
    void setSize(Size size) override;
    using Node::setSize;

protected:
    // How far the contents are scrolled from their start, and how far they can be.
    float way() const { return way_; }
    float wayToGo() const;
    float viewLength() const { return along(size()); }
    float along(Size size) const { return direction_ == Direction::vertical ? size.height : size.width; }
    void scrollTo(float way, float seconds);

    // Where it comes to rest when a finger lets go at some speed; below 0, it just runs out.
    virtual float restingPlace(float /*speed*/) { return -1; }
    virtual void moved() {}
    // In the frame in which the contents, having moved, stand still.
    virtual void cameToRest() {}
    // For lists: their contents stand below the container's place, so that adding one moves no other, and what lies
    // outside the view is not drawn.
    void becomeList();
    // Places a row with its lower left corner there, whatever its anchor.
    static void putInCorner(Node& row, Point corner = {});

private:
    class Motion;
    class Strip;

    void place();
    void setWay(float way);
    void wake();
    bool step(float seconds);  // false when it has come to rest
    bool touchBegan(Point point);
    void touchMoved(Point point);
    void touchEnded();

    std::shared_ptr<Node> container_;
    std::shared_ptr<Motion> motion_;
    std::function<void()> scrolled_;
    Size contentSize_;
    Direction direction_ = Direction::vertical;
    enum { resting, held, dragged, running, going } state_ = resting;
    bool list_ = false, told_ = true;
    float way_ = 0, lastWay_ = 0, speed_ = 0;
    float from_ = 0, to_ = 0, time_ = 0, duration_ = 0;  // while it goes to a place
    Point touched_;
    float touchedWay_ = 0;
    Scheduler::Timer swipe_ = 0;  // runs while two fingers on a touchpad go on
};

}  // namespace engine
