/*
 * Shows whether a meal can be eaten and counts down to the next. mealState turns the times held by
 * festivalData into one of four states, and the cook's words, the meal with its button and the
 * panel's call all follow from that state. The countdown is given a request for fresh news of the
 * meal as its callback.
 */
#include "client/festival/zhaiFanWindow.h"

#include "client/activities/activityData.h"
#include "client/activities/activityPanel.h"
#include "client/common/countDown.h"
#include "client/festival/festivalData.h"
#include "client/text/gameString.h"
#include "engine/textLabel.h"
#include "model/festivalRules.h"

ZhaiFanWindow zhaiFanWindow;

namespace {

enum class MealState { unknown, served, eaten, over };

MealState mealState() {
    const auto& meal = festivalData.getMeal();
    if (!meal) return MealState::unknown;
    // Tested before eaten, so a meal whose time has run out is over even if it was eaten. At a sum
    // of exactly 0 it is still warm.
    if (secondsLeft(meal->served) + mealLasts < 0) return MealState::over;
    // Both are times: a bite at or after the serving belongs to this meal, an earlier one to a
    // former meal.
    return meal->eaten >= meal->served ? MealState::eaten : MealState::served;
}

const char* whatTheCookSays(MealState state) {
    switch (state) {
        case MealState::served:
            return GameString::ZhaiFan_Dialog1;
        case MealState::over:
            return GameString::ZhaiFan_Dialog2;
        case MealState::eaten:
            return GameString::ZhaiFan_Dialog3;
        default:
            return "";
    }
}

}  // namespace

void ZhaiFanWindow::pushWindow() {
    if (!open("activity7", Mask::none)) return;
    onTap("btnShiYong", [this] { eat(); });
}

void ZhaiFanWindow::showData() {
    const MealState state = mealState();
    setText("hLabel1", whatTheCookSays(state));
    for (const char* const part : {"btnShiYong", "imgMeal"}) get(part)->setVisible(state == MealState::served);
    countToNextMeal();
}

void ZhaiFanWindow::countToNextMeal() {
    const auto& meal = festivalData.getMeal();
    if (!meal) return;
    // The next meal is one period after this serving: 100 seconds after it, mealPeriod - 100 are
    // left.
    const std::int64_t left = secondsLeft(meal->served) + mealPeriod;
    countDown(
        get<TextLabel>("labTime"), left, [] { festivalData.sendZhaiFanInfo(); }, "下一顿 %s");
}

// The animation starts at once, without waiting for the answer to the request.
void ZhaiFanWindow::eat() {
    auto* const eating = get<Layout>("nodeZaiFanAnim");
    eating->setVisible(true);
    eating->run("Default Timeline");
    festivalData.sendChiZhai();
}

static const ActivityPanel zhaiFanPanel(ActivityID::ZhaiFan, zhaiFanWindow,
                                        [] { return mealState() == MealState::served; });
