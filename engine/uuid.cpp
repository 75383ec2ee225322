/*
 * Fills a pattern with random hexadecimal digits; hyphens and the version digit 4 stay, and y
 * becomes 8, 9, A or B.
 */
#include "engine/uuid.h"

#include <random>

namespace engine {

std::string makeUuid() {
    std::random_device device;
    std::string uuid = "xxxxxxxx-xxxx-4xxx-yxxx-xxxxxxxxxxxx";
    for (char& digit : uuid) {
        const unsigned drawn = device() % 16;
        if (digit == 'x') digit = "0123456789ABCDEF"[drawn];
        if (digit == 'y') digit = "89AB"[drawn % 4];
    }
    return uuid;
}

}  // namespace engine
