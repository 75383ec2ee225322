#pragma once
#include "client/havoc/havocWindow.h"

// The last game: seven who are beaten one after another. Their war souls buy one of them as a partner.
class LingXiaoBaoDianWindow : public HavocWindow {
public:
    void pushWindow();

private:
    void showData() override;
    void standUnder(const Node& boss);
    void tapped(Point point) override;
    void challenge(int boss);
    void won(int zhanHun);
    void exchange(int boss);

    struct State {
        int beaten = 0, chosen = 0;
        bool waits = false;
        int opening = 0;  // whose seal is about to go
    };
    PerOpening<State> now_{*this};
};
extern LingXiaoBaoDianWindow lingXiaoBaoDianWindow;
