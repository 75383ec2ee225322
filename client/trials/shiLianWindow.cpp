/*
 * Leads the player to a trial: one window offers the gates of the races, the next the levels
 * behind the chosen gate. The first asks the server which gates are open and draws them from
 * shiLianData. enter checks the gate, the wait and the times left, in this order, before it opens
 * the second window. That one hands the chosen trial to shiLianBattleWindow.
 */
#include "client/trials/shiLianWindow.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/askFor.h"
#include "client/lineup/formationData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "client/trials/shiLianBattleWindow.h"
#include "client/trials/shiLianData.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/script.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

ShiLianWindow shiLianWindow;
ShiLianTypeWindow shiLianTypeWindow;

using TimesCDType::TCDT_ShiLianChallengerTimes;

namespace {

// The race number also ends the names of the keeper, light and closed nodes, so the layout has to
// use the same numbers.
constexpr std::pair<int, const char*> gates[] = {
    {ShiLianType::Yao, "btnDemon"}, {ShiLianType::Xian, "btnImmortal"}, {ShiLianType::Fo, "btnBuddha"}};

// Nobody waits for a trial that isn't left today.
std::int64_t waitLeft() {
    // With no times left this answers 0. So enter gets past its check of the wait and reports the
    // used-up times instead.
    if (timesCDConfigData.getRemainTimes(TCDT_ShiLianChallengerTimes) <= 0) return 0;
    return secondsLeft(timesCDConfigData.getCDTime(TCDT_ShiLianChallengerTimes));
}

}  // namespace

void ShiLianWindow::pushWindow() {
    if (!open("shilianwin1")) return;
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRight"), 2);
    // The gate and its keeper do the same. Each handler gets its own copy of the race, since the
    // loop's variable is gone when somebody taps.
    for (const auto& [race, gate] : gates)
        for (const std::string& button : {std::string(gate), fmt::format("btnKeeper{}", race)})
            onTap(button, [this, race = race] { enter(race); });
    // Until the first answer since the login a gate is neither open nor closed: it is grey,
    // without light and without the closed sign.
    askFor(layout(), [] { shiLianData.sendShiLianOpen(); });
}

void ShiLianWindow::showData() {
    for (const auto& [race, gate] : gates) {
        const bool open = shiLianData.isOpen(race);
        // The button's picture need not be a Sprite; any other kind is left as it is.
        if (auto* const picture = dynamic_cast<Sprite*>(get<MenuItem>(gate)->normalImage())) picture->setGrey(!open);
        get(fmt::format("light{}", race))->setVisible(open);
        get(fmt::format("closed{}", race))->setVisible(shiLianData.isClosed(race));
    }
    get<Digital>("digital_tiLi")->SetNumber(playerInfo.getTiLi());
    get<Digital>("digitalCostTiLi")->SetNumber(trialStamina);  // whoever has less may enter, too
    get<Digital>("digital_yuanBao")->SetNumber(playerInfo.getYuanBao());
    get<Digital>("digital_yuPai")->SetNumber(playerInfo.getYuPai());
    get<Digital>("digitalTimes")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_ShiLianChallengerTimes));
    get("nextEntry")->setVisible(waitLeft() > 0);
    if (waitLeft() > 0) countDown(get<TextLabel>("labTime"), waitLeft(), dataChanged);
}

void ShiLianWindow::enter(int race) {
    // `open` holds one bit for each race: with the value 4, race 2 is open (4 >> 2 & 1 is 1) and
    // race 1 is closed.
    if (shiLianData.isClosed(race)) return alert.show(GameString::ShiLianWindow_btnShiLianHandler[race]);
    // This is reached while the answer is still missing, so the tap does nothing instead of
    // calling the gate closed.
    if (!shiLianData.isOpen(race)) return;
    if (waitLeft() > 0) return alert.show(GameString::areaWindow_btnBattleHandler2);
    if (timesCDConfigData.getRemainTimes(TCDT_ShiLianChallengerTimes) <= 0)
        return alert.show(GameString::areaWindow_btnBattleHandler1);
    // The race must be chosen before the next window opens, because the battle window and the
    // report to the server read the current line-up from formationData.
    formationData.chooseShiLian(race);
    openOver(getWindow(), shiLianTypeWindow, race);
}

void ShiLianTypeWindow::pushWindow(int race) {
    if (!open("shilianwin2")) return;
    // The loop ends at the first missing number: with rows 1, 2 and 4 it would show two levels.
    // Numbers have to be without gaps.
    for (int number = 1; const ShiLianRow* const trial = shiLianData.getShiLian(race, number); ++number) {
        const bool mayEnter = playerInfo.getPlayerLv() >= trial->lv_conditions;
        setText(fmt::format("labLevel{}", number),
                format(GameString::ShiLianTypeWindow_labShiLian, trial->lv_conditions));
        // Numbers start at 1, so the entry at 0 just fills the gap.
        constexpr const char* names[] = {"", "第一重", "第二重", "第三重", "第四重"};
        setText(fmt::format("txtLevel{}", number), names[number]);
        get(fmt::format("imgLock{}", number))->setVisible(!mayEnter);
        // Their leader waits in the second wave.
        auto* const leader = get<Sprite>(fmt::format("imgLevel{}", number));
        leader->setFrame(leaderOf(*trial));
        leader->setGrey(!mayEnter);
        // The pointer may be kept, as it leads into the table of shiLianData. Whether the player
        // may enter is settled when the window opens, not at the tap.
        onTap(fmt::format("btnLevel{}", number), [this, trial, mayEnter] {
            if (!mayEnter) return alert.show(GameString::errorTip_lvIsFull);
            openOver(getWindow(), shiLianBattleWindow, *trial);
        });
    }
}
