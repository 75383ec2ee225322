#pragma once
#include <array>
#include <string>

#include "client/lib/ownTimer.h"
#include "client/lib/window.h"
#include "client/social/chatData.h"

// The chat over a hub, under its windows: folded up one line at the lower edge, else all of it at the left. The two
// hubs take turns to carry it; what the player has said, chosen and begun to write goes with it.
class ChatWindow : public Window {
public:
    void showOver(Node* hub);
    void pushWindow();

private:
    void showData() override;
    void showNewest();
    void showWhisperTarget();
    void showCoolDown();
    void showLines();
    void showLine(Layout& row, const ChatLine& line, bool chosen);

    void chooseTab(ChatTab::Value tab);
    void chooseLine(Point tapped);
    void stretch(bool open);
    void whisperTo(const ChatLine& line);
    void send(ChatTab::Value tab);

    struct State {
        std::uint32_t chosenLine = 0;          // its number in the tab, from 1: the one whose buttons show
        std::array<std::uint32_t, 3> shown{};  // lines of each tab that the player has seen coming
        bool beside = false;                   // the finger came down beside the panel, not only slipped off it
        OwnTimer second;
    };
    PerOpening<State> now_{*this};
    struct OfPlayer {
        bool stretched = false;
        std::array<std::string, 3> drafts;
    };
    PerLogin<OfPlayer> player_;
};
extern ChatWindow chatWindow;
