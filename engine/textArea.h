#pragma once
#include "engine/textField.h"

namespace engine {

// Several lines of text, from the top left; on a stretched background if it has one.
class KXTextArea : public TextField {
public:
    KXTextArea(std::string_view placeholder, std::string_view fontName, float fontSize, Size size,
               std::string_view background = {})
        : TextField(size, true, background.empty() ? Size{4, 4} : Size{12, 10}) {
        if (!background.empty()) setBackground(background);
        setFont(fontName, fontSize);
        setPlaceholder(placeholder);
    }

    void setMaxLengthEnabled(bool enabled) {
        limited_ = enabled;
        TextField::setMaxLength(limited_ ? limit_ : 0);
    }
    void setMaxLength(int characters) {
        limit_ = characters;
        setMaxLengthEnabled(limited_);
    }
    void setString(std::string_view text) { setText(text); }
    const std::string& getString() const { return text(); }

private:
    int limit_ = 0;
    bool limited_ = true;
};

}  // namespace engine
