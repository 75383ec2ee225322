/*
 * Finds the nodes under a finger by walking the scene's tree, and hands them the touch. began
 * offers it around in order of priority, and those that claim it stay in claimers_, to which
 * moved, ended and cancelled then speak. Handlers may start another touch, take this one over or
 * remove nodes in the middle of a loop, so the loops work on copies or weak references and compare
 * touches_ with the number they started with. After a tap, watch follows who stands at that place
 * from frame to frame, which lets began turn away a hasty second click.
 */
#include "engine/touch.h"

#include <algorithm>
#include <cmath>
#include <iterator>

#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/error.h"
#include "engine/keyboard.h"
#include "engine/menu.h"
#include "engine/textLabel.h"

namespace engine {

namespace {
bool takesTouches(const Node& node) {
    return node.running() && node.touchEnabled() && node.touchHandler() && node.visibleOnScreen();
}

// All that may take a touch at this point, in the order of drawing; and a node that is sought, whatever it takes.
void gather(Node& node, Point point, std::vector<Weak<Node>>& found, const Node* sought = nullptr) {
    // A hidden node, or a clipping one that the point misses, takes its whole subtree out.
    if (!node.visible() || (node.clips() && !node.screenBox().contains(point))) return;
    const auto& children = node.children();
    std::size_t index = 0;
    // Children below 0 are drawn before their parent, the others after it. This relies on the
    // children being sorted by depth.
    for (; index < children.size() && children[index]->depth() < 0; ++index)
        gather(*children[index], point, found, sought);
    if (node.touchEnabled() && node.touchHandler()) {
        // A modal node drops what was drawn before it, also a sought node, but keeps its own
        // parent. Its children with depth 0 or more come later and so are not affected.
        if (node.touchHandler()->modal && node.covers(point))
            std::erase_if(found, [&](const auto& beneath) { return beneath.get() != node.parent(); });
        found.emplace_back(&node);
    } else if (&node == sought) {
        found.emplace_back(&node);
    }
    for (; index < children.size(); ++index) gather(*children[index], point, found, sought);
}

// The same, the first to get it first.
std::vector<Weak<Node>> inOrder(Node& scene, Point point) {
    std::vector<Weak<Node>> found;
    gather(scene, point, found);
    std::reverse(found.begin(), found.end());
    // Lower numbers go first. The sort has to be stable, so that among equals the one drawn last,
    // on top, stays ahead. Each entry has a handler here, because no node is sought.
    std::stable_sort(found.begin(), found.end(), [](const auto& left, const auto& right) {
        return left->touchHandler()->priority < right->touchHandler()->priority;
    });
    return found;
}

// A node counts as inside itself; nothing is inside no container.
bool isInside(const Node* node, const Node* container) {
    while (node && node != container) node = node->parent();
    return node != nullptr;
}

// Who acts on a tap here. Lists only scroll, and most masks only keep touches away. Scenes take taps also beyond their
// edges.
Node* takerOf(const std::vector<Weak<Node>>& found, Point point) {
    // Goes on until the first node that swallows the touch, and the last suitable one up to there
    // wins. A swallowing node that has no use for the end of a touch still stops the search, so
    // what lies behind it can't be the taker.
    Node* taker = nullptr;
    for (const auto& node : found) {
        const TouchHandler& handler = *node->touchHandler();
        if (handler.swallows && !node->covers(point)) continue;
        if (handler.ended && !handler.seesInside) taker = node.get();
        if (handler.swallows) break;
    }
    return taker;
}

// What shows in a node, without its numbers.
void addWords(const Node& node, std::string& words) {
    if (!node.visible()) return;
    // "Buy 20" and "Buy 25" both become "Buy ", so a changed price still counts as the same
    // button.
    if (const auto* const label = dynamic_cast<const TextLabel*>(&node))
        std::ranges::copy_if(label->text(), std::back_inserter(words),
                             [](char letter) { return letter < '0' || letter > '9'; });
    for (const auto& child : node.children()) addWords(*child, words);
}

// What a button says, or the row of a list in which it stands: a price may rise from tap to tap, but another word does
// something else, and another name does it to somebody else.
std::string wordsOn(const Node* node) {
    const Node* row = node;
    while (row && !dynamic_cast<const KXDataListItem*>(row)) row = row->parent();
    std::string words;
    // Outside of rows and menu items the words stay empty, and takers are then told apart by their
    // node alone.
    if (row || dynamic_cast<const MenuItem*>(node)) addWords(row ? *row : *node, words);
    return words;
}
}  // namespace

Touch::Taker Touch::takerAt(Point point) {
    Node* const scene = director.runningScene();
    Node* const taker = scene ? takerOf(inOrder(*scene, point), point) : nullptr;
    return {taker, wordsOn(taker)};
}

void Touch::watch(float seconds) {
    Taker there = takerAt(tappedPlace_);
    // Any change of node or words starts the count again. With 0 seconds this just brings it up to
    // date, as began does.
    seen_ = there == there_ ? seen_ + seconds : 0;
    there_ = std::move(there);
}

void Touch::began(Point point, bool byHand) {
    constexpr float near = 40, doubleClick = 0.5f;
    const Point way = point - tappedPlace_;
    bool tooSoon = false;
    // The timer runs from a tap that was taken until something scrolls, so this concerns clicks
    // close to such a tap.
    if (byHand && scheduler.running(watching_) && std::hypot(way.x, way.y) < near) {
        watch(0);
        // If another button appeared there 0.3 seconds ago, a click is too soon. What took the
        // last tap may be clicked again at once.
        tooSoon = seen_ < doubleClick && there_ != tapped_;
    }
    if (down_) cancelled();
    keyboard.touched(point);
    down_ = true;
    last_ = point;
    const unsigned number = ++touches_;
    Node* scene = director.runningScene();
    if (!scene || director.inTransition()) return;
    taker_ = takerAt(point);
    // With down_ false again, the moves and the end of this click are ignored as well.
    if (tooSoon && taker_.node && taker_ != tapped_) {
        down_ = false;
        return;
    }
    Weak<Node> swallower;
    bool swallowed = false;
    for (const auto& node : inOrder(*scene, point)) {
        // An earlier handler may have changed anything.
        if (number != touches_ || !down_ || takenOver_ == number) return;
        if (!node || !takesTouches(*node)) continue;
        const auto handler = node->touchHandler();
        // Once a node has swallowed the touch, it still goes to those around that node which want
        // to see what happens inside them, such as a list around a button.
        if (swallowed && !(handler->seesInside && isInside(swallower.get(), node.get()))) continue;
        bool claimed = false;
        // It counts as claimed during the call, so that it may take the touch over at once.
        claimers_.push_back(node);
        guarded([&] { claimed = handler->began && handler->began(point); });
        if (!claimed) std::erase(claimers_, node);
        if (claimed && handler->swallows && !swallowed) {
            swallowed = true;
            swallower = node;
        }
    }
}

void Touch::wheel(Point point, float notches, float aside) {
    Node* scene = director.runningScene();
    if (down_ || !scene || director.inTransition()) return;
    const Node* swallower = nullptr;
    for (const auto& node : inOrder(*scene, point)) {
        // The first list that really turns ends the search. Lists behind a swallowing node are
        // passed over unless they contain it.
        auto* const list = dynamic_cast<ScrollView*>(node.get());
        // The player has moved things himself, so his next click there needs no waiting time.
        if (list && (!swallower || isInside(swallower, list)) && list->turn(notches, aside))
            return scheduler.remove(watching_);
        if (!swallower && node->touchHandler()->swallows && node->covers(point)) swallower = node.get();
    }
}

bool Touch::reaches(const Node& node, Point point) const {
    Node* scene = director.runningScene();
    if (!scene || director.inTransition()) return false;
    std::vector<Weak<Node>> found;
    gather(*scene, point, found, &node);
    // The order doesn't matter here: gather has already removed the node if a modal one lies over
    // it.
    return std::ranges::any_of(found, [&](const auto& other) { return other.get() == &node; });
}

void Touch::tell(const std::function<void(const TouchHandler&)>& call) {
    // A copy, since handlers may change the list. Who has lost the touch since then is skipped,
    // and a new touch ends the round.
    const auto claimers = claimers_;
    const unsigned number = touches_;
    for (const auto& node : claimers) {
        if (number != touches_) return;
        if (!node || std::find(claimers_.begin(), claimers_.end(), node) == claimers_.end()) continue;
        // A node that was hidden or switched off during the touch learns that it is cancelled,
        // instead of getting the call.
        if (!takesTouches(*node)) {
            cancel(node);
            continue;
        }
        const auto handler = node->touchHandler();
        guarded([&] { call(*handler); });
    }
}

void Touch::cancel(const Weak<Node>& node) {
    // Removed before its handler runs, so that a handler which leads back here is not called
    // twice.
    std::erase(claimers_, node);
    if (!node || !node->touchHandler()) return;
    const auto handler = node->touchHandler();
    if (handler->cancelled) guarded([&] { handler->cancelled(last_); });
}

void Touch::moved(Point point) {
    if (!down_) return;
    last_ = point;
    tell([&](const TouchHandler& handler) {
        if (handler.moved) handler.moved(point);
    });
}

void Touch::ended(Point point) {
    if (!down_) return;
    last_ = point;
    // Before the handlers run, so that they find the finger lifted and may begin another touch.
    down_ = false;
    // A tap counts if its taker still has the touch. When a list took it over to scroll, the
    // button was cancelled and nothing is remembered.
    if (taker_.node && std::ranges::count(claimers_, taker_.node) > 0) {
        tapped_ = there_ = taker_;
        tappedPlace_ = point;
        if (!scheduler.running(watching_)) watching_ = scheduler.eachFrame([this](float seconds) { watch(seconds); });
    }
    tell([&](const TouchHandler& handler) {
        if (handler.ended) handler.ended(point);
    });
    // A handler may have begun another touch, whose claimers must stay.
    if (!down_) claimers_.clear();
}

void Touch::cancelled() {
    down_ = false;
    // Takes one at a time from the end and looks again, because each handler may change the list.
    while (!claimers_.empty()) {
        const auto node = claimers_.back();
        claimers_.pop_back();
        cancel(node);
    }
}

void Touch::takeOver(const Node* node) {
    // Also stops the loop in began, if this is called from there, so that nobody further is
    // offered this touch.
    takenOver_ = touches_;
    scheduler.remove(watching_);
    const auto claimers = claimers_;
    for (const auto& other : claimers)
        if (other.get() != node) cancel(other);
}

}  // namespace engine
