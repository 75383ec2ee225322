#pragma once
#include <string>

#include "client/common/personPanel.h"
#include "client/lib/window.h"

// The player's friends, who asks to be one, and whom he may ask himself.
class FriendWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showFriends();
    void showRequests();
    void showOthers();
    void showPage();

    enum Tab : std::size_t { friends, requests, others };
    void openTab(Tab tab);
    void letTap(Layout& row, std::uint64_t playerID);
    void write(std::uint64_t playerID);
    void remove(std::uint64_t playerID);
    void search();

    struct State {
        Tab tab = others;
        PersonPanel panel;
    };
    PerOpening<State> now_{*this};
};
extern FriendWindow friendWindow;
