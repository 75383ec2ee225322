#pragma once
#include <cstdint>

#include "client/lib/window.h"

// Another name for the player's role, for a rename card or yuanbao.
class ChangeNameWindow : public Window {
public:
    void pushWindow();
    // The server's answer: 0 if somebody else has the name.
    void answered(std::uint8_t result);

private:
    void confirm() const;
};
inline ChangeNameWindow changeNameWindow;
