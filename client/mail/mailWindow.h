#pragma once
#include "client/lib/window.h"

struct MailData;

// The mailbox.
class MailWindow : public Window {
public:
    void pushWindow();
    // Opens a mail whose content has come. While another one is open, or the mailbox has closed, nothing.
    void popMailInfoWindow(const MailData& mail);

private:
    void showData() override;
    void onRead(std::uint32_t mailID);
};
inline MailWindow mailWindow;
