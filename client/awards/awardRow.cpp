/*
 * Shows one of three states in an award's row: closed keeps the button but disables it, waits
 * enables it, and claimed replaces it with a mark.
 */
#include "client/awards/awardRow.h"

#include "client/lib/screen.h"

void showAward(Layout& row, AwardState state, std::function<void()> claim) {
    auto* const button = row.get<MenuItem>("btnLingQu");
    button->setVisible(state != AwardState::claimed);
    button->setEnabled(state == AwardState::waits);
    Screen::onTap(button, std::move(claim));
    row.get("now")->setVisible(state == AwardState::waits);
    row.get("imgYiLingQu")->setVisible(state == AwardState::claimed);
}
