#pragma once
#include "client/common/personPanel.h"
#include "client/lib/window.h"

// Those who want to join the player's guild.
class XianMengRequestWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void showPage();
    void accept(std::uint64_t playerID);

    PerOpening<PersonPanel> panel_{*this};
};
extern XianMengRequestWindow xianMengRequestWindow;
