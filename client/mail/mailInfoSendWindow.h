#pragma once
#include <string>

#include "client/lib/window.h"

// Writes a mail to a friend.
class MailInfoSendWindow : public Window {
public:
    void pushWindow(std::uint64_t playerID, const std::string& playerName);

private:
    void send(std::uint64_t playerID);
};
extern MailInfoSendWindow mailInfoSendWindow;
