#pragma once
#include <map>

#include "client/client.h"
#include "client/lib/window.h"
#include "engine/sprite.h"

// Who stands where: heroes are dragged from place to place, and a tap on a place brings somebody in, also instead of
// who stands there. In trial mode it shows the trial's line-up.
class FormationWindow : public Window {
public:
    void pushWindow();
    // In trial mode until it closes. A race is a ShiLianType.
    void openForTrial(Node* over, int race);

private:
    void showData() override;
    void onRefreshPropInfo(const RefreshEvent& event) const;
    int placeAt(Point point) const;  // 0 for none
    bool touchBegan(Point point);
    void touchMoved(Point point);
    void touchEnded(Point point);
    void choose(int place);
    void fill(int place);
    void drop();

    struct State {
        std::map<int, std::int64_t> held;  // by place
        Point touchStart;
        int from = 0;  // where the finger came down on somebody
        bool dragged = false;
        Weak<Sprite> carried;
    };
    PerOpening<State> now_{*this};
};
extern FormationWindow formationWindow;
