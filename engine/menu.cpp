/*
 * Turns touches into taps and shows the state of each button. A touch that begins on a button
 * copies its handlers into touched, one record shared by all buttons; lifting the finger inside
 * runs activate with that copy, and lifting or cancelling clears it. Changes of state end in
 * refresh, which picks the visible look and shifts or pales the label. A button finds its menu by
 * walking up its parents.
 */
#include "engine/menu.h"

#include "engine/audio.h"

namespace engine {

namespace {
constexpr Point pressedShift{0, -3};
constexpr std::uint8_t paleOpacity = 128;

// The button under the finger, and what it did when the finger came: a list may move before it lifts, and the row show
// somebody else.
struct {
    Weak<Node> item;  // it may go while it is touched
    MenuItem::Tap tap;
    std::function<bool()> mayTap;
} touched;

KXMenu* menuAround(const Node* node) {
    for (Node* above = node->parent(); above; above = above->parent())
        if (auto* menu = dynamic_cast<KXMenu*>(above)) return menu;
    return nullptr;
}

template <class Visit>
void eachItem(const Node& node, const Visit& visit) {
    for (const auto& child : node.children()) {
        if (auto* item = dynamic_cast<MenuItem*>(child.get())) visit(*item);
        eachItem(*child, visit);
    }
}
}  // namespace

ButtonImage::ButtonImage(const SpriteFramePointer& frame) {
    if (frame) node = make<Sprite>(frame);
}

ButtonImage::ButtonImage(std::string_view picture) {
    if (!picture.empty()) node = make<Sprite>(picture);
}

// Reaches buttons at any depth but passes over those whose nearest menu is another one nested
// inside: they keep that menu's priority.
void KXMenu::setPriority(int priority) {
    priority_ = priority;
    eachItem(*this, [&](MenuItem& item) {
        if (item.touchHandler() && menuAround(&item) == this) item.touchHandler()->priority = priority;
    });
}

MenuItem::MenuItem() {
    anchor_ = {0.5f, 0.5f};
    setTouchHandler({
        .began =
            [this](Point point) {
                if (!covers(point)) return false;
                if (const KXMenu* menu = menuAround(this); menu && !menu->enabled()) return false;
                // A disabled button takes the touch too, so that nothing behind it gets the tap,
                // but it doesn't look pressed.
                setPressed(enabled_);
                touched = {Weak<Node>(this), tap_, mayTap_};
                return true;
            },
        .moved = [this](Point point) { setPressed(enabled_ && covers(point)); },
        .ended =
            [this](Point point) {
                const bool act = enabled_ && covers(point);
                setPressed(false);
                if (act) activate();
                touched = {};
            },
        .cancelled =
            [this](Point) {
                setPressed(false);
                touched = {};
            },
        .priority = KXMenu::defaultPriority,
        .swallows = true,
    });
}

MenuItem::MenuItem(const ButtonImage& normal, const ButtonImage& selected, const ButtonImage& disabled) : MenuItem() {
    setNormalImage(normal);
    setSelectedImage(selected);
    setDisabledImage(disabled);
}

// A lifted finger uses the handlers copied when it came; a call while this button isn't touched
// uses the present ones. Without a handler there is neither sound nor check, and a missing mayTap
// counts as yes.
void MenuItem::activate() {
    const bool held = touched.item.get() == this;
    const auto tap = held ? touched.tap : tap_;  // the handler may replace itself
    const auto mayTap = held ? touched.mayTap : mayTap_;
    if (!tap) return;
    playByName(sound_);
    if (!mayTap || mayTap()) tap(tag(), this);
}

void MenuItem::entered() {
    const KXMenu* menu = menuAround(this);
    if (touchHandler()) touchHandler()->priority = menu ? menu->priority() : KXMenu::defaultPriority;
}

void MenuItem::exited() { setPressed(false); }

void MenuItem::setEnabled(bool enabled) {
    enabled_ = enabled;
    if (!enabled) pressed_ = false;
    refresh();
}

void MenuItem::setRefusing(bool refusing) {
    refusing_ = refusing;
    refresh();
}

void MenuItem::setSelected(bool selected) {
    selected_ = selected;
    refresh();
}

void MenuItem::setPressed(bool pressed) {
    if (pressed == pressed_) return;
    pressed_ = pressed;
    refresh();
}

void MenuItem::refresh() {
    const bool grey = !enabled_ || refusing_;
    // Pressed or selected wins over grey, so an open tab that is disabled still shows its selected
    // look.
    Look look = pressed_ || selected_ ? selectedLook : grey ? disabledLook : normalLook;
    if (!images_[look]) look = normalLook;
    for (std::size_t index = 0; index < images_.size(); ++index)
        if (images_[index]) images_[index]->setVisible(index == look);
    if (!label_) return;
    // The label moves by a difference, so labelDown_ lets that happen once per change: from y 20
    // to 17 and back to 20, however often refresh runs.
    if (pressed_ != labelDown_) {
        labelDown_ = pressed_;
        label_->setPosition(label_->position() + pressedShift * (pressed_ ? 1.f : -1.f));
    }
    const bool pale = grey && !selected_;
    if (pale != labelPale_) {
        labelPale_ = pale;
        // Kept for the way back: 255 becomes 128 and later 255 again, while 100 stays 100.
        if (pale) labelOpacity_ = label_->opacity();
        label_->setOpacity(pale ? std::min(labelOpacity_, paleOpacity) : labelOpacity_);
    }
}

void MenuItem::setImage(Look look, const std::shared_ptr<Node>& image) {
    if (images_[look] && images_[look] != image) images_[look]->removeFromParent();
    images_[look] = image;
    if (image) {
        image->setAnchor(0, 0);
        image->setPosition(0, 0);
        addChild(image, -1);  // below whatever else is put on the button
        // Not setSize, which would stretch the other looks as well.
        if (look == normalLook) resize(image->size());
    }
    refresh();
}

void MenuItem::setLabel(const std::shared_ptr<Node>& label) {
    if (label_) label_->removeFromParent();
    label_ = label;
    // A new label is neither shifted nor paled yet; refresh does both if the present state asks
    // for it.
    labelDown_ = labelPale_ = false;
    if (!label) return;
    label->setAnchor(0.5f, 0.5f);
    label->setPosition(size_.width / 2, size_.height / 2);
    addChild(label);
    refresh();
}

void MenuItem::resize(Size size) {
    // Half the growth keeps the label at its distance from the middle: when the width goes from
    // 100 to 140, it moves by 20.
    const Point moved{(size.width - size_.width) / 2, (size.height - size_.height) / 2};
    Node::setSize(size);
    if (label_) label_->setPosition(label_->position() + moved);
}

void MenuItem::setSize(Size size) {
    resize(size);
    for (const auto& image : images_)
        if (image) image->setSize(size);
}

// The base is built before the members, so it gets its copy of first before that is moved into
// states_.
ToggleMenuItem::ToggleMenuItem(std::shared_ptr<Node> first, std::shared_ptr<Node> second)
    : MenuItem(first), states_{std::move(first), std::move(second)} {}

void ToggleMenuItem::setSelectedIndex(std::size_t index) {
    if (index >= states_.size() || index == index_) return;
    index_ = index;
    setNormalImage(states_[index]);
}

void ToggleMenuItem::activate() {
    // Switched before the handler runs, so that the handler reads the new index: 0 becomes 1, and
    // 1 becomes 0.
    setSelectedIndex(1 - index_);
    MenuItem::activate();
}

}  // namespace engine
