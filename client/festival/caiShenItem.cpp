/*
 * Draws one digit window as a strip of pictures that slides down. Each roll builds a new strip
 * starting with what is shown now, so the swap isn't seen, and remembers the digit it ends on for
 * the next roll.
 */
#include "client/festival/caiShenItem.h"

#include <fmt/format.h>

#include "engine/actions.h"
#include "engine/sprite.h"

namespace {

const std::string ingot = "common_big_yuanBao.png";
std::string pictureOf(int digit) { return digit < 0 ? ingot : fmt::format("common_big_{}.png", digit % 10); }

}  // namespace

CaiShenItem::CaiShenItem() {
    setSize(size);
    auto* const strip = add(make<Node>());
    strip->add(make<Sprite>(ingot))->setPosition(size.width / 2, size.height / 2);
}

// The strip goes down behind the window: it begins with what shows and ends with the digit.
void CaiShenItem::setGoNum(int digit, int length, std::function<void()> ended) {
    removeAllChildren();
    auto* const strip = add(make<Node>());
    // Ends on the digit after at least `length` full tens: length 4 and digit 3 give 53, whose
    // picture is 3. From the ingot at -1 that makes 55 pictures and a way of 54 heights.
    const int last = 10 * length + 10 + digit;
    for (int number = shown_, place = 0; number <= last; ++number, ++place)
        strip->add(make<Sprite>(pictureOf(number)))
            ->setPosition(size.width / 2, size.height * (static_cast<float>(place) + 0.5f));
    const float way = size.height * static_cast<float>(last - shown_);
    shown_ = digit;

    const float rolling = 0.8f * static_cast<float>(length);
    const float start = 5 * size.height, end = 2 * size.height;
    strip->runAction(sequence(easeIn(moveTo(1, {0, -start}), 2), moveTo(rolling, {0, end - way}),
                              easeOut(moveTo(3, {0, -way}), 2), call(std::move(ended))));
}
