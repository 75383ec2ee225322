/*
 * Asks the day's quiz questions and shows what the next right answer earns. showData picks a
 * question when none is current, answer sends the choice, and the server's reply clears the
 * current question so that the next drawing picks a new one. The question is kept in per-login
 * state rather than in the window's own.
 */
#include "client/festival/daTiWindow.h"

#include <fmt/format.h>

#include <array>

#include "client/activities/activityPanel.h"
#include "client/common/actionManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/festivalData.h"
#include "client/lib/ownTimer.h"
#include "engine/digital.h"
#include "engine/random.h"

using namespace TimesCDType;

DaTiWindow daTiWindow;

// Guards the drawing, the answering and the activity panel alike; an empty table counts as no
// questions left.
static bool anyLeft() {
    return !festivalData.questions.rows().empty() && timesCDConfigData.getRemainTimes(TCDT_AnswerVelMorTest) > 0;
}

void DaTiWindow::pushWindow() {
    if (!open("activity6", Mask::none)) return;
    for (int number = 1; number <= 4; ++number)
        onTap(fmt::format("btnAnswer{}", number), unhurried([this, number] { answer(number); }));
}

// Takes the numbers from 1 to count as question ids and draws until one is new to the set. Once as
// many were asked as the table has, it returns 1; without that check the loop would never end.
int DaTiWindow::pickQuestion() {
    const int count = static_cast<int>(festivalData.questions.rows().size());
    if (static_cast<int>(player_->asked.size()) >= count) return 1;
    int question = 0;
    do question = engine::chance.between(1, count);
    while (!player_->asked.insert(question).second);
    return question;
}

void DaTiWindow::showData() {
    get("nodeQuiz")->setVisible(anyLeft());
    get("nodeNoTimes")->setVisible(!anyLeft());
    if (!anyLeft()) return;
    // 0 stands for no question. A redraw keeps the one that is set, so the text doesn't change
    // under the player's finger.
    if (!player_->current) player_->current = pickQuestion();
    if (const Question* const question = festivalData.questions.find(static_cast<std::uint32_t>(player_->current))) {
        setText("labQuestion", question->content);
        const std::array answers{&question->answer1, &question->answer2, &question->answer3, &question->answer4};
        // Index 0 gives "A. " and fills labAnswer1; the buttons count from 1 too, and that number
        // is sent.
        for (std::size_t index = 0; index < answers.size(); ++index)
            setText(fmt::format("labAnswer{}", index + 1), fmt::format("{}. {}", "ABCD"[index], *answers[index]));
    }
    get<Digital>("bagPage_digital1")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_AnswerVelMorTest));
    // The award is that of the next right answer: after two right ones, row 3. If there is no such
    // row, the digits stay as they were.
    const int right = timesCDConfigData.getUseTimes(TCDT_CorrectAnswer) + 1;
    if (const QuestionAward* const award = festivalData.questionAwards.find(static_cast<std::uint32_t>(right))) {
        get<Digital>("digital_yuanbao")->SetNumber(award->yuanbao);
        get<Digital>("digital_tongQian")->SetNumber(award->tongbi);
        get<Digital>("digital_tiLi")->SetNumber(award->tili);
    }
}

void DaTiWindow::answer(int number) {
    if (!anyLeft()) return;
    festivalData.sendAnswerVelMorTest(player_->current, number, whileOpen([this](bool right) {
                                          // Cleared on the answer and not on sending, so the
                                          // question stays on show while the player waits.
                                          player_->current = 0;
                                          actionManage.createCCBAction(
                                              right ? "activity_daTi_dui" : "activity_daTi_cuo", getWindow());
                                      }));
}

static const ActivityPanel daTiPanel(ActivityID::VelMorText, daTiWindow, anyLeft);
