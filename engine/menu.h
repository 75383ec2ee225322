#pragma once
#include <array>
#include <concepts>
#include <string>
#include <string_view>

#include "engine/sprite.h"

namespace engine {

// Holds buttons that share a touch priority and can be switched off together. Only a container: where it stands and
// how large it is doesn't limit them.
class KXMenu : public Layer {
public:
    static constexpr int defaultPriority = -128;

    KXMenu() = default;
    explicit KXMenu(const std::shared_ptr<Node>& item) { addChild(item); }

    int priority() const { return priority_; }
    void setPriority(int priority);
    // The buttons of a menu that is switched off let touches through.
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled) { enabled_ = enabled; }

private:
    int priority_ = defaultPriority;
    bool enabled_ = true;
};

// What a button shows: a frame, a picture by name, any node, or nothing.
struct ButtonImage {
    ButtonImage(std::nullptr_t = nullptr) {}
    ButtonImage(const SpriteFramePointer& frame);
    ButtonImage(std::string_view picture);  // an empty name is no picture
    ButtonImage(const char* picture) : ButtonImage(std::string_view(picture)) {}
    ButtonImage(const std::string& picture) : ButtonImage(std::string_view(picture)) {}
    template <std::derived_from<Node> T>
    ButtonImage(std::shared_ptr<T> image) : node(std::move(image)) {}

    std::shared_ptr<Node> node;
};

// A button: up to three looks (any nodes, any of them missing), and whatever else is put on it as children. It takes
// taps inside its size, with or without a menu around it, and swallows them.
class MenuItem : public Node {
public:
    using Tap = std::function<void(std::int64_t tag, MenuItem* item)>;

    MenuItem();
    explicit MenuItem(const ButtonImage& normal, const ButtonImage& selected = {}, const ButtonImage& disabled = {});

    // Replaces the earlier one; nothing takes it away.
    void onTap(Tap handler) { tap_ = std::move(handler); }
    // Whether a tap does anything at all.
    virtual bool answers() const { return tap_ != nullptr; }
    // What a tap does, for those that tap by themselves: a tutorial, a script.
    virtual void activate();

    // The name of what is heard at a tap that does something.
    const std::string& sound() const { return sound_; }
    void setSound(std::string_view name) { sound_ = name; }

    // A disabled button takes touches and does nothing.
    bool enabled() const { return enabled_; }
    void setEnabled(bool enabled);
    // Looks disabled for as long as this is set, but answers: whoever taps it is told why not.
    void setRefusing(bool refusing);
    // Asked at each tap: the handler runs only if this is true. Replaces the earlier one.
    void beforeTap(std::function<bool()> mayTap) { mayTap_ = std::move(mayTap); }
    // Looks pressed for as long as this is set (the open tab), enabled or not.
    bool selected() const { return selected_; }
    void setSelected(bool selected);
    bool pressed() const { return pressed_; }

    // The button takes on the size of its normal look. Nothing leaves a look empty: the normal one is shown instead.
    void setNormalImage(const ButtonImage& image) { setImage(normalLook, image.node); }
    void setSelectedImage(const ButtonImage& image) { setImage(selectedLook, image.node); }
    void setDisabledImage(const ButtonImage& image) { setImage(disabledLook, image.node); }
    Node* normalImage() const { return images_[normalLook].get(); }

    // The writing on the button, in its middle: it moves a little while pressed and pales when disabled.
    void setLabel(const std::shared_ptr<Node>& label);
    Node* label() const { return label_.get(); }

    // Stretches all looks; the label stays in the middle.
    void setSize(Size size) override;
    using Node::setSize;

protected:
    void entered() override;
    void exited() override;

private:
    enum Look { normalLook, selectedLook, disabledLook };

    void setImage(Look look, const std::shared_ptr<Node>& image);
    void setPressed(bool pressed);
    void refresh();
    void resize(Size size);

    std::array<std::shared_ptr<Node>, 3> images_;
    std::shared_ptr<Node> label_;
    Tap tap_;
    std::function<bool()> mayTap_;
    std::string sound_;
    bool enabled_ = true, refusing_ = false, selected_ = false, pressed_ = false, labelDown_ = false,
         labelPale_ = false;
    std::uint8_t labelOpacity_ = 255;
};

// A button with several looks, one for each state: a tap moves on to the next one, then the handler runs.
class ToggleMenuItem : public MenuItem {
public:
    ToggleMenuItem(std::shared_ptr<Node> first, std::shared_ptr<Node> second);

    std::size_t selectedIndex() const { return index_; }
    // Doesn't call the handler.
    void setSelectedIndex(std::size_t index);
    void activate() override;
    bool answers() const override { return true; }

private:
    std::array<std::shared_ptr<Node>, 2> states_;
    std::size_t index_ = 0;
};

}  // namespace engine
