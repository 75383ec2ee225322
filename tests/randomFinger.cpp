/*
 * Makes random gestures on whatever the running scene shows and remembers the latest ones as a
 * story. `play` draws the kind of gesture, aims at a node from `choose` or at any point, and sends
 * the touches with pauses in which the game goes on. All draws come from one seeded generator, so
 * a run can be repeated if the game behaves the same.
 */
#include "tests/randomFinger.h"

#include <fmt/format.h>

#include <cmath>
#include <vector>

#include "engine/director.h"
#include "engine/keyboard.h"
#include "engine/menu.h"
#include "engine/textField.h"
#include "engine/touch.h"

using namespace engine;

namespace {

// Everything that shows and takes touches.
void gather(Node& node, std::vector<Node*>& found) {
    // A hidden node hides its children as well, so the whole branch is skipped.
    if (!node.visible()) return;
    if (node.touchEnabled() && node.touchHandler()) found.push_back(&node);
    for (const auto& child : node.children()) gather(*child, found);
}

Rect screen() { return {0, 0, director.size().width, director.size().height}; }

Point middleOf(const Node& node) {
    // Only the part on the screen counts: a node from x -40 to 60 is touched at 30, not at 10.
    const Rect part = node.screenBox().intersection(screen());
    return {part.x + part.width / 2, part.y + part.height / 2};
}

// Joins the names from the outermost ancestor down to the node with slashes. Nodes without a name
// are left out, and null gives an empty string.
std::string called(const Node* node) {
    std::string names;
    for (; node; node = node->parent())
        if (!node->name().empty()) names = node->name() + (names.empty() ? "" : "/" + names);
    return names;
}

}  // namespace

std::string RandomFinger::story() const {
    std::string story;
    for (const std::string& deed : deeds_) story += "  " + deed + "\n";
    return story;
}

void RandomFinger::note(std::string deed) {
    constexpr std::size_t remembered = 25;
    deeds_.push_back(std::move(deed));
    if (deeds_.size() > remembered) deeds_.pop_front();
}

// Something that a finger reaches. What closes windows comes less often, or he would never get far.
Node* RandomFinger::choose() {
    std::vector<Node*> found;
    if (Node* const scene = director.runningScene()) gather(*scene, found);
    for (int tries = 0; tries < 30 && !found.empty(); ++tries) {
        // What was drawn last lies on top.
        const double fromTop = std::pow(chance_.fraction(), 3) * static_cast<double>(found.size());
        // The cube favours small numbers: a fraction of 0.5 becomes 0.125, which among 40 nodes is
        // the sixth from the top. It stays below 1, so the index stays within the vector.
        Node* const node = found[found.size() - 1 - static_cast<std::size_t>(fromTop)];
        // Whatever isn't a menu item is treated like a close button and passed over seven times in
        // ten.
        const bool closes = node->name() == "btnClose" || !dynamic_cast<MenuItem*>(node);
        if (closes && chance_.fraction() < 0.7) continue;
        if (touch.reaches(*node, middleOf(*node))) return node;
    }
    return nullptr;
}

void RandomFinger::play() {
    // One draw decides both the aim and the gesture: below 0.12 he drags, below 0.16 he holds for
    // a second, below 0.6 he taps with a short pause, and above that without one. From 0.9 on he
    // aims at no node.
    const double kind = chance_.fraction();
    Node* const node = kind < 0.9 ? choose() : nullptr;
    const Point place = node ? middleOf(*node)
                             : Point{static_cast<float>(chance_.fraction()) * screen().width,
                                     static_cast<float>(chance_.fraction()) * screen().height};
    note(fmt::format("{:.0f} {:.0f} {}", place.x, place.y, called(node)));
    touch.began(place);
    if (kind < 0.12)
        drag(place);
    else if (kind < 0.16)
        pass_(1);
    else if (kind < 0.6)
        pass_(0.03f);
    // A drag has already ended its own touch.
    if (touch.down()) kind < 0.01 ? touch.cancelled() : touch.ended(place);
    if (keyboard.focused() && chance_.fraction() < 0.7) type();
    // A second tap often comes before the first one is answered.
    if (chance_.fraction() < 0.8) pass_(static_cast<float>(chance_.fraction()));
}

void RandomFinger::drag(Point from) {
    // A fraction of 0.75 gives half the length forwards, 0.25 half of it backwards. The goal may
    // lie outside the screen.
    const auto way = [this](float length) { return static_cast<float>(chance_.fraction() * 2 - 1) * length; };
    const Point to = from + Point{way(screen().width), way(screen().height)};
    constexpr int steps = 6;
    for (int step = 1; step <= steps; ++step) {
        // The game runs a little between the six moves, so it sees the finger on its way and not
        // just at the goal.
        touch.moved(from + (to - from) * (static_cast<float>(step) / steps));
        pass_(0.03f);
    }
    touch.ended(to);
}

void RandomFinger::type() {
    static const std::vector<std::string> texts{"1",       "99999999999", "-5",     "青山客",
                                                "<u>%s%n", "😀",           "a b\nc", std::string(300, 'x')};
    keyboard.type(chance_.pick(texts));
    if (chance_.fraction() < 0.5) keyboard.press(chance_.pick(std::vector{Key::backspace, Key::enter, Key::tab}));
}
