/*
 * Declares the window that lists mails, fetches their contents and deletes them.
 */
#pragma once
#include "client/lib/window.h"

// The mailbox.
class MailWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;
    void read(std::uint32_t mailID);
};
extern MailWindow mailWindow;
