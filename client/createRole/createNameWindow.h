#pragma once
#include <cstdint>
#include <string>

#include "client/lib/window.h"

// Where a new player names his role. It closes once the server has accepted the name.
class CreateNameWindow : public Window {
public:
    void pushWindow();
    // The server's answer: 1 if somebody else has the name.
    void answered(std::uint8_t result);

private:
    void confirm() const;

    struct State {
        std::string drawn;  // by chance, to begin with
    };
    PerOpening<State> now_{*this};
};
extern CreateNameWindow createNameWindow;
