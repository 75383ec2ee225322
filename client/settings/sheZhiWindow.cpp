/*
 * Keeps three choices in storage and offers them as switches. Getters and setters both invert the
 * stored flag, and the setters also pass the change on: to the scene's music, to the sound
 * effects, to Android's reminders. For iOS nothing is sent here, as its reminders ask getPushMsg()
 * when the game goes inactive. The account button depends on what accountCentre knows of the
 * channel.
 */
#include "client/settings/sheZhiWindow.h"

#include <string>

#include "client/common/sceneManage.h"
#include "client/login/loginData.h"
#include "client/player/playerInfo.h"
#include "client/settings/accountCentre.h"
#include "client/settings/reminders.h"
#include "client/text/gameString.h"
#include "engine/audio.h"
#include "engine/script.h"
#include "engine/storage.h"
#include "engine/textLabel.h"

SheZhiWindow sheZhiWindow;

namespace {
// What is kept is that something is off: a fresh install has all of it on.
constexpr char noMusic[] = "stopBgMusic", noEffects[] = "stopEffect", noReminders[] = "getPushMsg";
}  // namespace

bool SheZhiWindow::getPlayBgMusic() const { return !storage.getBool(noMusic); }
bool SheZhiWindow::getPlayEffect() const { return !storage.getBool(noEffects); }
// The key reads like this getter but holds the opposite: true stored there means no reminders.
bool SheZhiWindow::getPushMsg() const { return !storage.getBool(noReminders); }

void SheZhiWindow::setPlayBgMusic(bool on) {
    // Stored before the call below, which is not told the choice.
    storage.setBool(noMusic, !on);
    sceneManage.JugdePlayBgMusic();
}

void SheZhiWindow::setPlayEffect(bool on) {
    storage.setBool(noEffects, !on);
    if (on)
        audio.resumeAllEffects();
    else
        audio.stopAllEffects();
}

void SheZhiWindow::setPushMsg(bool on) {
    storage.setBool(noReminders, !on);
    switchAndroidReminders(on);
}

void SheZhiWindow::pushWindow() {
    if (!open("shezhiwin")) return;
    setText("labCurrUserName", GameString::SheZhiWindow_labCurrUserName + playerInfo.getPlayerName());
    setText("labCurrServerName", GameString::SheZhiWindow_labCurrServerName + loginData.GetServerName());
    onSwitch("btnBgMusic", getPlayBgMusic(), &SheZhiWindow::setPlayBgMusic);
    onSwitch("btnEffect", getPlayEffect(), &SheZhiWindow::setPlayEffect);
    onSwitch("btnBgTuiSong", getPushMsg(), &SheZhiWindow::setPushMsg);

    get("btnUser")->setVisible(hasAccountCentre());
    if (accountCentreOnlyLogsOut()) setText("labUser", "注销");
    onTap("btnUser", openAccountCentre);
}

// Index 1 stands for on and 0 for off, so the layout's toggle must list its two states in that
// order.
void SheZhiWindow::onSwitch(std::string_view button, bool on, void (SheZhiWindow::*set)(bool)) {
    auto* const item = get<ToggleMenuItem>(button);
    item->setSelectedIndex(on ? 1 : 0);
    // The index is taken as the new state, which relies on the item having switched before its
    // handler runs.
    onTap(item, [this, item, set] { (this->*set)(item->selectedIndex() == 1); });
}

static const SampleWindow sample("settings", [] { openOver(sceneManage.getCurrScene(), sheZhiWindow); });
