#pragma once
#include <set>

#include "client/lib/perLogin.h"
#include "client/lib/window.h"

// A quiz about the old stories: so many questions a day, each with four answers.
class DaTiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void answer(int number);
    int pickQuestion();

    // A question that was asked comes again only after all others.
    struct OfPlayer {
        int current = 0;
        std::set<int> asked;
    };
    PerLogin<OfPlayer> player_;
};
extern DaTiWindow daTiWindow;
