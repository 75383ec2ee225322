#pragma once
#include <string_view>

#include "client/lib/window.h"

// The settings, and what the player has chosen there: music, sounds and daily reminders, all on until he switches them
// off.
class SheZhiWindow : public Window {
public:
    void pushWindow();

    bool getPlayBgMusic() const;
    bool getPlayEffect() const;
    bool getPushMsg() const;
    void setPlayBgMusic(bool on);
    void setPlayEffect(bool on);
    void setPushMsg(bool on);

private:
    void onSwitch(std::string_view button, bool on, void (SheZhiWindow::*set)(bool));
};
extern SheZhiWindow sheZhiWindow;
