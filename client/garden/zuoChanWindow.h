#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <string>

#include "client/garden/chanYuanData.h"
#include "client/lib/window.h"

// One of the garden's halls with its four places, or hall 0, where the player is alone.
class ZuoChanWindow : public Window {
public:
    void pushWindow(int hall);

private:
    void showData() override;
    ChanYuanPlace placeAt(int place) const;
    void showPlace(Layout& row, int place);
    std::int64_t gainedAt(int place) const;
    void showGained();

    void askAndPay(const char* question, std::string warning, std::function<void()> paid) const;
    void sit(int place);
    void standUp(int place);
    void leaveSeat(int place);
    void seize(int place);
    void showLineUp(int place);
    void showProtections(bool shown);
    void protect();

    struct State {
        int hall = 0;
        std::size_t protection = 0;  // the chosen one
        OwnTimer minutes;
    };
    PerOpening<State> now_{*this};
};
extern ZuoChanWindow zuoChanWindow;
