#pragma once
#include "client/lib/window.h"

struct MailData;

// One mail, with what is attached to it.
class MailInfoWindow : public Window {
public:
    void pushWindow(const MailData& mail);
};
extern MailInfoWindow mailInfoWindow;
