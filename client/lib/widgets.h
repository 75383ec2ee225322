#pragma once
#include <functional>
#include <string_view>

#include "client/lib/colorLib.h"
#include "client/lib/widget.h"
#include "engine/bitmapLabel.h"
#include "engine/editBox.h"
#include "engine/menu.h"
#include "engine/progressTimer.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

// What screens make in code; whatever stands in a layout needs none of these. Each is the engine's node with the
// looks and the place that screens expect, and does all that the node does. HyperLabel has a file of its own.

// A container, placed by its lower left corner whatever its anchor.
class View : public Widget<View, Layer> {
public:
    View() { setSize(0, 0); }
};

class Label : public Widget<Label, TextLabel> {
public:
    explicit Label(std::string_view text = {}, std::string_view font = "Helvetica", float size = 15, Color color = {})
        : Widget(text, font, size, color) {}
};

class StrokeLabel : public Widget<StrokeLabel, TextLabel> {
public:
    explicit StrokeLabel(std::string_view text = {}, Color strokeColor = colorLib::Black, float strokeSize = 1,
                         std::string_view font = "Helvetica", float size = 15, Color color = {});
};

class BMFontLabel : public Widget<BMFontLabel, BitmapLabel> {
    using Widget::Widget;
};

// A frame of a sheet, which is loaded if need be, or a picture file.
class Image : public Widget<Image, Sprite> {
public:
    explicit Image(std::string_view picture, bool grey = false, std::string_view sheet = {});
};

class ScaleImage : public Widget<ScaleImage, NineSlice> {
    using Widget::Widget;
};

class TextInput : public Widget<TextInput, EditBox> {
public:
    explicit TextInput(std::string_view placeholder = {}, float width = 280, float height = 80,
                       std::string_view background = "common/textInput_background.png");
};

// A picture to tap, with a text or a picture of one in its middle.
class Button : public Widget<Button, MenuItem> {
public:
    explicit Button(std::string_view text);
    // Only the look `up` must be there. The sheet is loaded if need be.
    Button(std::string_view text, std::string_view sheet, std::string_view up, std::string_view down = {},
           std::string_view disabled = {}, std::string_view textImage = {});
    // Other looks and another text; what a tap does stays.
    void resetBtn(std::string_view text, std::string_view up, std::string_view down = {},
                  std::string_view disabled = {});
};

// A box with a text beside it; a tap on either changes it. A new one is selected.
class CheckBox : public Widget<CheckBox, ToggleMenuItem> {
public:
    explicit CheckBox(std::string_view text = {}, std::string_view upSkin = "checkBox.png",
                      std::string_view selectedSkin = "checkBoxChosen.png", Color color = {});

    bool isSelected() const { return selectedIndex() == 0; }
    void setSelected(bool selected) { setSelectedIndex(selected ? 0 : 1); }
};

// Stays selected until another one is: that is for its list to see to.
class RadioButton : public CheckBox {
public:
    explicit RadioButton(std::string_view text = {}, std::string_view upSkin = "radio.png",
                         std::string_view selectedSkin = "radioChosen.png")
        : CheckBox(text, upSkin, selectedSkin, {126, 126, 126}) {}

    void activate() override {
        if (!isSelected()) CheckBox::activate();
    }
};

// A row of radio buttons, numbered from 1, of which one is selected. Placed by its lower left corner.
class RadioButtonList : public Widget<RadioButtonList, Layer> {
public:
    explicit RadioButtonList(int count, int index = 1, float gap = 0);

    int index() const { return index_; }
    // As a tap does. The one that is selected already tells nobody.
    void setRdoIndex(int index);
    void setRdoEnabled(bool enabled);
    void addClickFun(std::function<void(int index)> handler) { chosen_ = std::move(handler); }

private:
    std::vector<RadioButton*> buttons_;
    std::function<void(int)> chosen_;
    int index_ = 0;
};

// A bar that moves to its new value. What should be there at once is set by setPercentage().
class ProgressBar : public Widget<ProgressBar, ProgressTimer> {
public:
    explicit ProgressBar(std::string_view line, std::string_view background = {}, float percentage = 0,
                         Type type = Type::bar);
    void setProgress(float percentage, float seconds = 1);
};
using LoadingBar = ProgressBar;
