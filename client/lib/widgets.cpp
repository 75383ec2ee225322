/*
 * Gives the widgets their pictures, captions, sizes and colours, mostly in constructors, on nodes
 * that Widget has already anchored at the top left. Where a sheet is named, load() runs before its
 * frames are used. Taps and callers both change a radio list through setRdoIndex(), which keeps
 * its buttons in step.
 */
#include "client/lib/widgets.h"

#include "engine/pictures.h"

namespace {
// A frame that is known already spares loading its sheet; an empty sheet name loads nothing.
void load(std::string_view sheet, std::string_view picture) {
    if (!sheet.empty() && !pictures.frame(picture)) pictures.loadSheet(sheet);
}

// Box and text together, so that both take the tap.
std::shared_ptr<Node> withText(std::string_view skin, std::string_view text, Color color) {
    auto look = make<Node>();
    const auto box = make<Sprite>(skin);
    const auto label = make<TextLabel>(text, "Helvetica", 20, color);
    // A box of 30 by 30 and a text of 50 by 24 give a height of 30: both are centred at y 15, the
    // text starts at x 38, and the whole is 88 wide.
    const float gap = text.empty() ? 0 : 8, height = std::max(box->size().height, label->size().height);
    box->setAnchor(0, 0.5f);
    box->setPosition(0, height / 2);
    label->setAnchor(0, 0.5f);
    label->setPosition(box->size().width + gap, height / 2);
    look->setSize(label->position().x + label->size().width, height);
    look->addChild(box);
    look->addChild(label);
    return look;
}
}  // namespace

// Overrides the anchor set by Widget: the position of this label names its middle.
StrokeLabel::StrokeLabel(std::string_view text, Color strokeColor, float strokeSize, std::string_view font, float size,
                         Color color)
    : Widget(text, font, size, color) {
    setOutline(strokeSize, strokeColor);
    setAnchor(getOPoint(5));
}

Image::Image(std::string_view picture, bool grey, std::string_view sheet) {
    load(sheet, picture);
    setPicture(picture);
    setGrey(grey);
}

TextInput::TextInput(std::string_view placeholder, float width, float height, std::string_view background)
    : Widget(Size{width, height}, background) {
    setPlaceholder(placeholder);
    setColor({90, 31, 18});  // the background is paper
}

Button::Button(std::string_view text)
    : Button(text, {}, "common/common_sceneBtn_1_upSkin.png", "common/common_sceneBtn_1_downSkin.png",
             "common/common_sceneBtn_1_disabledSkin.png") {}

Button::Button(std::string_view text, std::string_view sheet, std::string_view up, std::string_view down,
               std::string_view disabled, std::string_view textImage) {
    load(sheet, up);
    setSound("com_click");
    resetBtn(text, up, down, disabled);
    // Has to follow resetBtn(), which sets or removes the label itself.
    if (!textImage.empty()) setLabel(make<Sprite>(textImage));
}

void Button::resetBtn(std::string_view text, std::string_view up, std::string_view down, std::string_view disabled) {
    setNormalImage(up);
    setSelectedImage(down);
    setDisabledImage(disabled);
    if (text.empty()) return setLabel(nullptr);
    const auto caption = make<Label>(text, "fonts/W12.ttc", 22);
    caption->setOutline(2, {90, 36, 8});
    setLabel(caption);
}

// The selected look goes first and so has index 0, on which isSelected() and setSelected() rely.
CheckBox::CheckBox(std::string_view text, std::string_view upSkin, std::string_view selectedSkin, Color color)
    : Widget(withText(selectedSkin, text, color), withText(upSkin, text, color)) {
    setSound("com_click");
}

RadioButtonList::RadioButtonList(int count, int index, float gap) {
    float x = 0, height = 0;
    for (int number = 1; number <= count; ++number) {
        auto* button = add(make<RadioButton>());
        button->setAnchor(0, 0);
        button->setPosition(x, 0);
        button->onTap([this, number](std::int64_t, MenuItem*) { setRdoIndex(number); });
        buttons_.push_back(button);
        x += button->size().width + gap;
        height = std::max(height, button->size().height);
    }
    // Takes off the gap after the last button: three of 20 with gaps of 10 leave x at 90, and the
    // row is 80 wide. With no buttons x - gap may be negative, hence the 0.
    setSize(std::max(0.f, x - gap), height);
    setRdoIndex(index);
}

// The handler runs last, so index() and the buttons already show the new choice. An index outside
// the row changes nothing.
void RadioButtonList::setRdoIndex(int index) {
    if (index == index_ || index < 1 || index > static_cast<int>(buttons_.size())) return;
    index_ = index;
    for (RadioButton* button : buttons_) button->setSelected(button == buttons_[index - 1]);
    if (chosen_) chosen_(index);
}

void RadioButtonList::setRdoEnabled(bool enabled) {
    for (RadioButton* button : buttons_) button->setEnabled(enabled);
}

ProgressBar::ProgressBar(std::string_view line, std::string_view background, float percentage, Type type)
    : Widget(line) {
    setType(type);
    if (!background.empty()) {
        const auto behind = make<Sprite>(background);
        behind->setPosition(size().width / 2, size().height / 2);
        addChild(behind, -1);
    }
    setPercentage(percentage);
}

void ProgressBar::setProgress(float percentage, float seconds) {
    // A move still under way would compete with the new one; other actions on the bar end as well.
    stopAllActions();
    runAction(progressTo(seconds, percentage));
}
