#pragma once
#include <string>

#include "client/lib/window.h"

// Lots are drawn in the temple, for spirit. The activities of the guild lead there.
class ChouQianWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void burn();
    void draw();
    void drawn();
    void tell();

    struct State {
        bool drawing = false;
        std::string prize;  // of this draw, once the server has told it
    };
    PerOpening<State> now_{*this};
};
extern ChouQianWindow chouQianWindow;
