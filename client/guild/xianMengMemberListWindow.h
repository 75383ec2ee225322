#pragma once
#include "client/common/personPanel.h"
#include "client/lib/window.h"

// The members of the player's guild. The leader promotes, demotes and expels them here, and hands on his post.
class XianMengMemberListWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void choose(std::uint64_t playerID, const Node& row);
    void promote(std::uint64_t playerID);
    void demote(std::uint64_t playerID);

    PerOpening<PersonPanel> panel_{*this};
};
extern XianMengMemberListWindow xianMengMemberListWindow;
