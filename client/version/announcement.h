#pragma once
#include <string>

#include "client/lib/window.h"

// News of the game server's on two tabs: events and announcements.
class Announcement : public Window {
public:
    // The next opening shows them.
    void updateContent(std::string events, std::string news);
    void pushWindow();

private:
    void closed() override;

    std::string events_, news_;
};
extern Announcement announcement;
