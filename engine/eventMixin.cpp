/*
 * Makes the keys under which EventMixin compares text names without regard to case.
 */
#include "engine/eventMixin.h"

namespace engine {

std::string upperCase(std::string_view text) {
    std::string upper(text);
    for (char& letter : upper)
        if (letter >= 'a' && letter <= 'z') letter = static_cast<char>(letter - 'a' + 'A');
    return upper;
}

}  // namespace engine
