#pragma once
#include <memory>
#include <utility>

#include "client/client.h"

// A corner, side or the middle by its place on a phone's keypad: 1 is the top left, 5 the middle, 9 the bottom right.
constexpr Point getOPoint(int keypad) {
    if (keypad < 1 || keypad > 9) keypad = 9;
    return {0.5f * static_cast<float>((keypad - 1) % 3), 1 - 0.5f * static_cast<float>((keypad - 1) / 3)};
}

// What all widgets share on top of the engine's nodes. Their setters answer the widget, so that one just made is placed
// in a line: make<Image>("star.png")->setGirdPoint(5)->setXY(40, 30)->addTo(card);
// Unless told otherwise a widget's position names its top left corner.
template <class Self, class Body>
class Widget : public Body {
public:
    template <class... Arguments>
    explicit Widget(Arguments&&... arguments) : Body(std::forward<Arguments>(arguments)...) {
        this->setAnchor(getOPoint(1));
    }

    std::shared_ptr<Self> setGirdPoint(int keypad) {
        this->setAnchor(getOPoint(keypad));
        return self();
    }
    std::shared_ptr<Self> setXY(float x, float y) {
        this->setPosition(x, y);
        return self();
    }
    std::shared_ptr<Self> setX(float x) { return setXY(x, this->position().y); }
    std::shared_ptr<Self> setY(float y) { return setXY(this->position().x, y); }
    std::shared_ptr<Self> addTo(Node* parent, int depth = 0) {
        auto widget = self();
        parent->addChild(widget, depth);
        return widget;
    }

private:
    std::shared_ptr<Self> self() { return std::static_pointer_cast<Self>(this->shared_from_this()); }
};
