#pragma once
#include <optional>

#include "client/lib/window.h"
#include "model/packets/guild.h"

// The guild's temple. The first worship of a day asks for some contribution, the next ones cost ingots.
class XianMengNvWaDianWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void worship();
    void ask(packet::RequestNvWaDian::Action action);

    PerOpening<std::optional<packet::NvWaDian>> state_{*this};  // as the server told it last
};
extern XianMengNvWaDianWindow xianMengNvWaDianWindow;
