/*
 * Common helpers for laying out nodes, catching touches and writing amounts. The layout functions
 * move existing children by their bounding boxes, so anchors and scales of the children need no
 * care. They hide surplus children instead of removing them, and a later call can show these
 * again.
 */
#include "client/lib/commonLib.h"

#include <algorithm>
#include <string>

#include "engine/bitmapLabel.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "engine/menu.h"
#include "engine/pictures.h"
#include "engine/scheduler.h"
#include "engine/sprite.h"

Node* addMaskLayer(Node& node, bool dimmed, std::function<void()> onTap) {
    // Undimmed, the mask can't be seen but still takes the touches from what lies below.
    auto mask = make<ColorLayer>(Color{0, 0, 0}, dimmed ? 125 : 0);
    // The handler belongs to the mask, so it holds a plain pointer: an owning one would keep the
    // mask alive through itself.
    const auto inside = [mask = mask.get()](Point point) { return mask->covers(point); };
    mask->setName("mask");
    TouchHandler handler{.began = inside, .priority = KXMenu::defaultPriority, .swallows = true, .modal = true};
    if (onTap)
        handler.ended = [inside, onTap = std::move(onTap)](Point point) {
            // The finger has to lift inside as well. Without onTap the mask just blocks.
            if (inside(point)) onTap();
        };
    mask->setTouchHandler(std::move(handler));
    return node.add(mask);
}

Layout* addLayout(Node& parent, std::string_view file) {
    const auto layout = Layout::read(file);
    const Size around = parent.size(), size = layout->size();
    // A layout larger than its parent gets negative values and juts out equally on both sides.
    layout->setPosition((around.width - size.width) / 2, (around.height - size.height) / 2);
    return parent.add(layout);
}

void showFirst(Node& row, std::size_t count) {
    const auto& places = row.children();
    float left = row.size().width, right = 0;
    for (std::size_t index = 0; index < places.size(); ++index) {
        places[index]->setVisible(index < count);
        if (index >= count) continue;
        const Rect box = places[index]->boundingBox();
        left = std::min(left, box.x);
        right = std::max(right, box.x + box.width);
    }
    // The anchor of the row says where the shown places gather. In a row of 300 with anchor 0.5,
    // places from 0 to 200 move by 50. The hidden ones move along and keep their distances.
    const float shift = (row.size().width - (right - left)) * row.anchor().x - left;
    for (const auto& place : places) place->setPosition(place->position() + Point{shift, 0});
}

void shareHeight(Node& column, std::size_t lines) {
    const auto& all = column.children();
    for (std::size_t i = 0; i < all.size(); ++i) {
        all[i]->setVisible(i < lines);
        if (i >= lines) continue;
        const Rect box = all[i]->boundingBox();
        const float share = column.size().height / static_cast<float>(lines);
        // Heights count from below, so the first line is at the top: three lines in 300 have their
        // middles at 250, 150 and 50.
        const float middle = column.size().height - share * (static_cast<float>(i) + 0.5f);
        all[i]->setPosition(all[i]->position() + Point{0, middle - box.y - box.height / 2});
    }
}

void removeUnusedTextures() {
    static Scheduler::Timer pending = 0;
    // Calls while the timer runs join it, so a burst of them leads to one clearing.
    if (!scheduler.running(pending)) pending = scheduler.after(0.5f, [] { pictures.dropUnused(); });
}

void setCCLabelBMFont(BitmapLabel* label, std::uint32_t have, std::optional<std::uint32_t> need, bool abbreviate) {
    // Too small an amount is written in full, so that the lack can be read exactly: 12000 of 20000
    // gives BCAAA/20000. Otherwise 25000 may shorten to 2W, with the rest dropped.
    const std::string held = need && have < *need          ? redDigits(have)
                             : have >= 10000 && abbreviate ? std::to_string(have / 10000) + "W"
                                                           : std::to_string(have);
    label->setText(need ? held + "/" + std::to_string(*need) : held);
}

std::string redDigits(std::uint32_t number) {
    std::string digits = std::to_string(number);
    // The letters A to J stand for 0 to 9, so 305 becomes DAF; the label's font has to draw them
    // as digits.
    for (char& digit : digits) digit = static_cast<char>(digit - '0' + 'A');
    return digits;
}
