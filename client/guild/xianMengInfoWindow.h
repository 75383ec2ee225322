#pragma once
#include "client/lib/window.h"

// More about one of the guilds that a player might join.
class XianMengInfoWindow : public Window {
public:
    void pushWindow(std::uint32_t guildID);

private:
    void showData() override;

    PerOpening<std::uint32_t> guildID_{*this};
};
extern XianMengInfoWindow xianMengInfoWindow;
