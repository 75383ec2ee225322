/*
 * Keeps the tree of nodes: who stands below whom, how each is placed and drawn, and when its
 * actions step. A parent shares ownership of its children, while they point back with a plain
 * pointer that is cleared when they part. The list of children stays sorted by depth; visit draws
 * it from back to front and settle walks it from front to back. Entering and leaving the screen
 * run down the tree and call handlers that may change it, so these walks work on copies or look
 * things up again. Buried nodes are only marked, and deleted in emptyGraveyard.
 */
#include "engine/node.h"

#include <cmath>
#include <numbers>
#include <stdexcept>

#include "engine/action.h"
#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/error.h"

namespace engine {

namespace {
std::vector<Node*>& graveyard() {
    // Never destroyed: the last nodes are buried while the program ends.
    static auto* nodes = new std::vector<Node*>;
    return *nodes;
}
// What destroyLater was given. A shared_ptr<void> remembers how to destroy the object it was made
// for.
std::vector<std::shared_ptr<void>>& things() {
    static auto* kept = new std::vector<std::shared_ptr<void>>;
    return *kept;
}
// Nodes with actions, so that a frame need not walk the whole tree for them.
std::vector<std::weak_ptr<Node>>& acting() {
    // Weak, so that the list keeps no node alive.
    static std::vector<std::weak_ptr<Node>> nodes;
    return nodes;
}
}  // namespace

// To be called once for each node, since every entry is deleted. The mark counts at once: alive()
// is false from here on, though the memory stays until emptyGraveyard.
void buryLater(Node* node) {
    node->gone_ = true;
    graveyard().push_back(node);
}

void destroyLater(std::shared_ptr<void> thing) { things().push_back(std::move(thing)); }

void emptyGraveyard() {
    // Deleting a node may bury its children, and deleting a thing its nodes.
    while (!graveyard().empty() || !things().empty()) {
        if (!things().empty()) {
            // Taken out of the list before it is destroyed, as its destructor may add to the same
            // list.
            const auto thing = std::move(things().back());
            things().pop_back();
            continue;
        }
        Node* node = graveyard().back();
        graveyard().pop_back();
        delete node;
    }
}

void throwNodeIsGone() { throw std::logic_error("a node was used after it had gone"); }

Node::~Node() {
    for (const auto& child : children_) {
        child->parent_ = nullptr;
        // Whoever still holds it learns that its place in the world is gone.
        child->gone_ = true;
    }
}

// Looks at the ancestors too: a node below one that has gone counts as gone, even if it isn't
// marked itself.
bool Node::alive() const {
    for (const Node* node = this; node; node = node->parent_)
        if (node->gone_) return false;
    return true;
}

void Node::addChild(const std::shared_ptr<Node>& child, int depth) {
    // A child that has a living parent stays where it is; one whose parent has gone may be taken
    // over.
    if (!child || (child->parent_ && child->parent_->alive())) return;
    for (const Node* node = this; node; node = node->parent_)
        if (node == child.get()) throw std::logic_error("a node can't stand below itself");
    child->removeFromParent(false);
    child->gone_ = false;
    child->depth_ = depth;
    child->parent_ = this;
    // Behind those of equal depth: with depths 0, 0, 1 a new 0 goes to index 2 and is drawn after
    // the other zeros.
    const auto after = std::upper_bound(children_.begin(), children_.end(), depth,
                                        [](int value, const auto& other) { return value < other->depth_; });
    const auto kept = child;  // the caller's reference may be one that entering changes
    children_.insert(after, child);
    // Otherwise the child enters together with this node, when enter() walks the children.
    if (!running_) return;
    kept->enter();
    kept->tellAll(NodeEvent::enterTransitionFinish);
}

void Node::addChild(const std::shared_ptr<Node>& child, int depth, std::int64_t tag) {
    if (child) child->setTag(tag);
    addChild(child, depth);
}

void Node::detach(std::size_t index, bool cleanUp) {
    // A reference of its own, so that the child outlives its removal from the list.
    const auto child = children_[index];
    if (child->running_) {
        child->tellAll(NodeEvent::exitTransitionStart);
        child->exit();
    }
    // The exit event may have changed the list.
    const auto found = std::find(children_.begin(), children_.end(), child);
    if (found == children_.end()) return;
    children_.erase(found);
    child->parent_ = nullptr;
    if (cleanUp) child->stopAllActions();
}

void Node::removeChild(Node* child, bool cleanUp) {
    for (std::size_t index = 0; index < children_.size(); ++index)
        if (children_[index].get() == child) return detach(index, cleanUp);
}

void Node::removeAllChildren(bool cleanUp) {
    while (!children_.empty()) detach(children_.size() - 1, cleanUp);
}

void Node::removeFromParent(bool cleanUp) {
    if (parent_) parent_->removeChild(this, cleanUp);
}

Node* Node::childByTag(std::int64_t tag) const {
    for (const auto& child : children_)
        if (child->tag_ == tag) return child.get();
    return nullptr;
}

Node* Node::find(std::string_view name) const {
    return findIf(name, [](Node&) { return true; });
}

// Searches level by level, so the match nearest to this node wins. The node itself isn't tested.
Node* Node::findIf(std::string_view name, bool (*fits)(Node&)) const {
    std::vector<const Node*> level{this}, next;
    while (!level.empty()) {
        next.clear();
        for (const Node* node : level)
            for (const auto& child : node->children_) {
                if (child->name_ == name && fits(*child)) return child.get();
                if (!child->children_.empty()) next.push_back(child.get());
            }
        level.swap(next);
    }
    return nullptr;
}

// Moves the node behind all siblings of equal depth, even if its depth stays the same, so it is
// then drawn over them. The copy in self keeps it alive between erasing and inserting.
void Node::setDepth(int depth) {
    if (!parent_) {
        depth_ = depth;
        return;
    }
    auto& siblings = parent_->children_;
    const auto place = std::find_if(siblings.begin(), siblings.end(), [&](auto& other) { return other.get() == this; });
    const auto self = *place;
    siblings.erase(place);
    depth_ = depth;
    siblings.insert(std::upper_bound(siblings.begin(), siblings.end(), depth,
                                     [](int value, const auto& other) { return value < other->depth_; }),
                    self);
}

bool Node::visibleOnScreen() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->visible_) return false;
    return true;
}

// Scales, skews, rotates and then moves, with the anchor as the fixed point. A node of 100 by 50
// with its anchor in the middle, scaled by 2 and placed at (200, 100), has the pivot (50, 25);
// scaled, that is (100, 50), so its origin lands at (100, 50). With placedByCorner_ the pivot is
// added back: (150, 75).
Transform Node::toParent() const {
    const Point place = position_ + shift_;
    const Point pivot{size_.width * anchor_.x, size_.height * anchor_.y};
    Transform result{scale_.x, 0, 0, scale_.y, place.x, place.y};
    if (skew_ != Point{}) {
        const float x = std::tan(skew_.x * std::numbers::pi_v<float> / 180);
        const float y = std::tan(skew_.y * std::numbers::pi_v<float> / 180);
        result = Transform{1, y, x, 1, place.x, place.y} * Transform{scale_.x, 0, 0, scale_.y, 0, 0};
    }
    if (rotation_ != 0) {
        const float angle = -rotation_ * std::numbers::pi_v<float> / 180;
        const float sine = std::sin(angle), cosine = std::cos(angle);
        // Without its place, which the rotation would otherwise swing around the parent's origin.
        const Transform rest{result.a, result.b, result.c, result.d, 0, 0};
        result = Transform{cosine, sine, -sine, cosine, place.x, place.y} * rest;
    }
    const Point shift = Transform{result.a, result.b, result.c, result.d, 0, 0}.apply(pivot);
    result.x -= shift.x;
    result.y -= shift.y;
    if (placedByCorner_) {
        result.x += pivot.x;
        result.y += pivot.y;
    }
    return result;
}

Transform Node::toScreen() const {
    Transform result = toParent();
    for (const Node* node = parent_; node; node = node->parent_) result = node->toParent() * result;
    return result;
}

void Node::setTouchHandler(TouchHandler handler) { touchHandler_ = std::make_shared<TouchHandler>(std::move(handler)); }

void Node::runAction(std::shared_ptr<Action> action) {
    actions_.push_back(action);
    joinActing();
    action->start(*this);
}

// Nobody can hold a node that is still being constructed: its actions begin to run once it is on the screen.
void Node::joinActing() {
    // Listed once at most. A node that isn't held by a shared_ptr yet is left out here, and
    // enter() tries again.
    if (acting_ || actions_.empty() || weak_from_this().expired()) return;
    acting_ = true;
    acting().push_back(weak_from_this());
}

void Node::stopAllActions() {
    // The step at hand may stand in the list: it stays, emptied, until that step returns.
    for (auto& action : actions_)
        if (const auto stopped = std::move(action)) stopped->stop();
}

bool Node::stepActions(float seconds, float scenerySeconds) {
    // Actions started by a step wait for the next frame. One that takes the node off the screen lets the others rest.
    for (std::size_t index = 0, count = actions_.size(); running_ && index < count; ++index) {
        const auto action = actions_[index];
        if (!action) continue;
        // A result of 0 or more means finished, a negative one that the action goes on. Left at 0,
        // the action is dropped.
        float left = 0;
        guarded([&] { left = action->step(*this, action->endless() ? scenerySeconds : seconds); });
        // The step may have stopped its own action, which leaves the slot empty already.
        if (left >= 0 && actions_[index] == action) actions_[index].reset();
    }
    std::erase(actions_, nullptr);
    // The flag must agree with the list: on false the caller drops the node, and joinActing can
    // add it again.
    return acting_ = !actions_.empty();
}

void stepAllActions(float seconds, float scenerySeconds) {
    auto& nodes = acting();
    const std::size_t count = nodes.size();
    // By index and up to the old count, as a step may add nodes to the list while it is walked.
    // Slots are only emptied here and erased afterwards.
    for (std::size_t index = 0; index < count; ++index) {
        const auto node = nodes[index].lock();
        if (!node || !node->stepActions(seconds, node->resting() ? 0 : scenerySeconds)) nodes[index].reset();
    }
    std::erase_if(nodes, [](const auto& node) { return node.expired(); });
}

// The frontmost child comes first. Once a node veils, those settled after it are marked as
// resting, and stepAllActions gives their endless actions 0 seconds. An invisible node veils
// nothing and keeps its old mark.
bool Node::settle(bool veiled) {
    if (!visible_) return veiled;
    resting_ = veiled;
    for (auto child = children_.rbegin(); child != children_.rend(); ++child) veiled = (*child)->settle(veiled);
    return veiled || veils();
}

void Node::visit(Canvas& canvas, const Transform& above, float opacityAbove) {
    if (!visible_ || opacity_ == 0) return;
    const Transform transform = above * toParent();
    // Multiplies down the tree: 51 of 255 below a parent at 0.5 gives 0.1.
    const float opacity = opacityAbove * static_cast<float>(opacity_) / 255;
    const bool clipping = clips();
    if (clipping) canvas.pushClip(transform.bounds({0, 0, size_.width, size_.height}));
    std::size_t index = 0;
    // Children of negative depth lie behind what the node draws itself, the others in front.
    for (; index < children_.size() && children_[index]->depth_ < 0; ++index)
        children_[index]->visit(canvas, transform, opacity);
    draw(canvas, transform, opacity);
    for (; index < children_.size(); ++index) children_[index]->visit(canvas, transform, opacity);
    if (clipping) canvas.popClip();
}

void Node::enter() {
    running_ = true;
    joinActing();
    entered();
    tell(NodeEvent::enter);
    const auto children = children_;
    // A handler may have removed a child, taken this node off the screen, or added a child that
    // addChild has already let enter.
    for (const auto& child : children)
        if (child->parent_ == this && running_ && !child->running_) child->enter();
}

// The children leave first, so this node still counts as running while their handlers are called.
void Node::exit() {
    const auto children = children_;
    for (const auto& child : children)
        if (child->running_) child->exit();
    running_ = false;
    exited();
    tell(NodeEvent::exit);
}

void Node::tell(NodeEvent event) {
    if (!eventHandler_) return;
    // A copy, as the handler may replace itself while it runs.
    const auto handler = eventHandler_;
    guarded([&] { handler(event); });
}

void Node::tellAll(NodeEvent event) {
    tell(event);
    for (std::size_t index = 0; index < children_.size(); ++index) {
        const auto child = children_[index];
        child->tellAll(event);
    }
}

// Takes the size that the director has at this moment.
Layer::Layer() {
    placedByCorner_ = true;
    setSize(director.size());
}

}  // namespace engine
