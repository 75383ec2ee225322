#pragma once
#include "engine/textField.h"

namespace engine {

// One line of text on a stretched background.
class EditBox : public TextField {
public:
    explicit EditBox(Size size, std::string_view background = {}) : TextField(size, false, {12, 0}) {
        if (!background.empty()) setBackground(background);
    }
};

}  // namespace engine
