#pragma once
#include <string>
#include <string_view>

#include "client/lib/widget.h"
#include "engine/textLabel.h"

// A label that reads markup: <font color='#ff0000' size='30' fontName='border'>, up to </font>, and <u> for underlined.
// What a font leaves out is as in the label, also inside another font. Layouts call it <richtext>.
// setText() shows any text as it is: a name alone needs nothing else.
class HyperLabel : public Widget<HyperLabel, TextLabel> {
public:
    explicit HyperLabel(std::string_view markup = {}, float fontSize = 20, std::string_view font = "Helvetica",
                        Color color = {});

    void setFontContent(std::string_view markup);
    // The same for a short notice: lines without a letter take no room.
    void setString(std::string_view markup);

private:
    void read(std::string_view markup, bool emptyLines);
};

// What players typed, for a place inside markup: it shows as typed, whatever it looks like.
std::string asTyped(std::string_view text);
