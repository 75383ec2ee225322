#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/geometry.h"

namespace engine {

class Node;
class Canvas;
class Action;

// Nodes are made with make<T>(...) and held by their parent. A node that nobody holds any more is gone at once for
// all who ask, but its memory goes only when the call stack is empty: a button may remove its own window.
void buryLater(Node* node);
void emptyGraveyard();
// The same for anything else that may be let go by a call that still uses it: a window's state, a player's data.
void destroyLater(std::shared_ptr<void> thing);

template <class T, class... Arguments>
std::shared_ptr<T> make(Arguments&&... arguments) {
    return std::shared_ptr<T>(new T(std::forward<Arguments>(arguments)...), [](T* node) { buryLater(node); });
}

// How modules keep a node that somebody else owns. Empty once the node, or anything above it, is gone.
// Using an empty one throws, which ends the callback at hand and is reported.
[[noreturn]] void throwNodeIsGone();
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    Weak(T* node);
    template <class Other>
    Weak(const std::shared_ptr<Other>& node) : node_(node) {}
    template <class Other>
    Weak(const Weak<Other>& other) : Weak(other.get()) {}

    T* get() const;
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const {
        if (T* node = get()) return node;
        throwNodeIsGone();
    }
    T& operator*() const { return *operator->(); }
    bool operator==(const Weak& other) const { return get() == other.get(); }

private:
    std::weak_ptr<T> node_;
};

// One finger on one node. `began` answers whether the touch is claimed: then its moves and its end come here too.
// Claiming takes the touch from nobody else; swallowing does.
struct TouchHandler {
    std::function<bool(Point)> began;
    std::function<void(Point)> moved = nullptr;
    std::function<void(Point)> ended = nullptr;
    std::function<void(Point)> cancelled = nullptr;
    int priority = 0;  // lower numbers first; at equal priority what is drawn on top
    bool swallows = false;
    // For lists: also gets the touches that something inside it swallows, so that a drag on a button scrolls.
    bool seesInside = false;
    // For masks: what is drawn beneath gets no touch that lands on this node, whatever its priority. Only the node's
    // own parent still does: it is the window that the mask belongs to.
    bool modal = false;
};

enum class NodeEvent { enter, enterTransitionFinish, exitTransitionStart, exit };

class Node : public std::enable_shared_from_this<Node> {
public:
    static constexpr std::int64_t noTag = -1;

    Node() = default;
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // --- the tree
    // Greater depths are drawn in front, equal ones in the order of adding. A node that has a parent stays there; one
    // that somebody kept when its parent went takes its new place.
    void addChild(const std::shared_ptr<Node>& child, int depth = 0);
    void addChild(const std::shared_ptr<Node>& child, int depth, std::int64_t tag);
    // The same for a node just made; answers it, so that a line can make, add and keep.
    template <class T>
    T* add(std::shared_ptr<T> child, int depth = 0) {
        addChild(child, depth);
        return child.get();
    }
    // With clean-up the removed node's actions end; without it they rest until the node is put back.
    void removeChild(Node* child, bool cleanUp = true);
    void removeAllChildren(bool cleanUp = true);
    void removeFromParent(bool cleanUp = true);

    Node* parent() const { return parent_; }
    const std::vector<std::shared_ptr<Node>>& children() const { return children_; }
    Node* childByTag(std::int64_t tag) const;
    // The nearest node below this one that has the name; nothing if there is none.
    Node* find(std::string_view name) const;
    template <class T>
    T* find(std::string_view name) const {
        return static_cast<T*>(
            findIf(name, [](Node& node) { return std::is_same_v<T, Node> || dynamic_cast<T*>(&node); }));
    }
    // The same for a node that has to be there: a missing one throws, with the names of layout and node.
    template <class T = Node>
    T* get(std::string_view name) const {
        if (T* node = find<T>(name)) return node;
        throwMissing(name, typeid(T));
    }
    bool alive() const;
    // Part of the scene that shows now.
    bool running() const { return running_; }

    // --- what it is called
    const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    std::int64_t tag() const { return tag_; }
    void setTag(std::int64_t tag) { tag_ = tag; }

    // --- place and look
    Point position() const { return position_; }
    virtual void setPosition(Point position) { position_ = position; }
    void setPosition(float x, float y) { setPosition(Point{x, y}); }
    // How far from its place it shows. Timelines move this, so that they and the code don't undo each other.
    Point shift() const { return shift_; }
    void setShift(Point shift) { shift_ = shift; }
    Size size() const { return size_; }
    virtual void setSize(Size size) { size_ = size; }
    void setSize(float width, float height) { setSize(Size{width, height}); }
    // Fractions of the size. The pivot of rotation and scale, and (but for plain layers) the point that the
    // position names.
    Point anchor() const { return anchor_; }
    virtual void setAnchor(Point anchor) { anchor_ = anchor; }
    bool placedByCorner() const { return placedByCorner_; }
    void setAnchor(float x, float y) { setAnchor(Point{x, y}); }
    float rotation() const { return rotation_; }  // degrees, clockwise
    void setRotation(float degrees) { rotation_ = degrees; }
    Point skew() const { return skew_; }
    void setSkew(Point degrees) { skew_ = degrees; }
    float scaleX() const { return scale_.x; }
    float scaleY() const { return scale_.y; }
    void setScale(float factor) { scale_ = {factor, factor}; }
    void setScale(float x, float y) { scale_ = {x, y}; }
    int depth() const { return depth_; }
    void setDepth(int depth);
    bool visible() const { return visible_; }
    virtual void setVisible(bool visible) { visible_ = visible; }
    bool visibleOnScreen() const;  // it and all above it
    // 0 to 255; dims everything below the node too.
    std::uint8_t opacity() const { return opacity_; }
    virtual void setOpacity(std::uint8_t opacity) { opacity_ = opacity; }
    // The tint of the node itself.
    Color color() const { return color_; }
    virtual void setColor(Color color) { color_ = color; }

    // --- geometry
    Transform toParent() const;
    Transform toScreen() const;
    Point toNodeSpace(Point screenPoint) const { return toScreen().inverse().apply(screenPoint); }
    Point toScreenSpace(Point nodePoint) const { return toScreen().apply(nodePoint); }
    Rect boundingBox() const { return toParent().bounds({0, 0, size_.width, size_.height}); }  // in the parent
    // Whether a point of the screen lies on the node, hidden or not.
    bool covers(Point screenPoint) const {
        return Rect{0, 0, size_.width, size_.height}.contains(toNodeSpace(screenPoint));
    }
    Rect screenBox() const { return toScreen().bounds({0, 0, size_.width, size_.height}); }

    // --- touch
    void setTouchHandler(TouchHandler handler);
    void removeTouchHandler() { touchHandler_.reset(); }
    const std::shared_ptr<TouchHandler>& touchHandler() const { return touchHandler_; }
    // Switches this node's own handler; what lies below it still takes touches.
    bool touchEnabled() const { return touchEnabled_; }
    virtual void setTouchEnabled(bool enabled) { touchEnabled_ = enabled; }
    // Part of the screen outside which nothing below this node is shown or touched; nothing for most nodes.
    virtual bool clips() const { return false; }

    // --- actions and events
    void runAction(std::shared_ptr<Action> action);
    void stopAllActions();
    void setEventHandler(std::function<void(NodeEvent)> handler) { eventHandler_ = std::move(handler); }

    // --- for the frame loop
    // Draws it and all below; lists leave out what lies outside.
    virtual void visit(Canvas& canvas, const Transform& above, float opacityAbove);
    void enter();
    void exit();
    void tell(NodeEvent event);
    void tellAll(NodeEvent event);  // also all below
    // Endless ones move on by the seconds of the scenery. False when none is left.
    bool stepActions(float seconds, float scenerySeconds);
    // From the front to the back: scenery beneath a veil rests. Answers whether what lies further back does.
    bool settle(bool veiled);
    bool resting() const { return resting_; }

protected:
    // Draws the node itself; its children follow.
    virtual void draw(Canvas&, const Transform& /*toScreen*/, float /*opacity, 0 to 1*/) {}
    virtual void entered() {}
    virtual void exited() {}
    // Darkens all that lies beneath it.
    virtual bool veils() const { return false; }

    Color color_;
    Size size_;
    Point anchor_;
    bool placedByCorner_ = false;

private:
    friend void emptyGraveyard();
    friend void buryLater(Node* node);

    void detach(std::size_t index, bool cleanUp);
    void joinActing();
    Node* findIf(std::string_view name, bool (*fits)(Node&)) const;
    [[noreturn]] void throwMissing(std::string_view name, const std::type_info& type) const;  // layout.cpp

    Node* parent_ = nullptr;
    std::vector<std::shared_ptr<Node>> children_;
    std::vector<std::shared_ptr<Action>> actions_;
    std::shared_ptr<TouchHandler> touchHandler_;
    std::function<void(NodeEvent)> eventHandler_;
    std::string name_;
    std::int64_t tag_ = noTag;
    Point position_, shift_, scale_{1, 1}, skew_;
    float rotation_ = 0;
    int depth_ = 0;
    std::uint8_t opacity_ = 255;
    bool visible_ = true, running_ = false, gone_ = false, touchEnabled_ = true, acting_ = false, resting_ = false;
};

// A plain container as large as the screen, placed by its lower-left corner whatever its anchor.
class Layer : public Node {
public:
    Layer();
    // Unless it is told to be placed like all other nodes.
    void placeByAnchor() { placedByCorner_ = false; }
};

template <class T>
Weak<T>::Weak(T* node) {
    // One that has gone may still be asked by the callback that removed it.
    if (node) node_ = std::static_pointer_cast<T>(node->weak_from_this().lock());
}

template <class T>
T* Weak<T>::get() const {
    const auto held = node_.lock();
    return held && held->alive() ? held.get() : nullptr;
}

}  // namespace engine
