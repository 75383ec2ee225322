#include "client/awards/awardRow.h"

#include "client/common/alert.h"
#include "client/lib/screen.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"

void showAward(Layout& row, AwardState state, std::function<void()> claim) {
    auto* const button = row.get<MenuItem>("btnLingQu");
    button->setVisible(state != AwardState::claimed);
    button->setEnabled(state == AwardState::waits);
    Screen::onTap(button, std::move(claim));
    row.get("now")->setVisible(state == AwardState::waits);
    row.get("imgYiLingQu")->setVisible(state == AwardState::claimed);
}

bool bagTakesAward() {
    if (!playerInfo.getBag().IsFull(1)) return true;
    alert.show(GameString::errorTip_bagIsFull);
    return false;
}
