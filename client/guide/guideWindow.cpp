/*
 * Runs the tutorial: it keeps the current main step and sub-step, points an overlay at what must
 * be tapped, and moves on when that is done. begin sets the main step and starts the look of each
 * frame, and enter then loads the rows of a sub-step, so the two belong together in that order.
 * look takes the first row that can be reached, and show puts a mask over the screen once the
 * target rests. A tap, a finished battle or endStep leads to goNextStep. The main step is also
 * stored on the device, from where goOn takes it up again.
 */
#include "client/guide/guideWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>

#include "client/config/config.h"
#include "client/guide/guideMask.h"
#include "client/guide/guideSteps.h"
#include "client/login/loginData.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/httpLoader.h"
#include "engine/log.h"
#include "engine/menu.h"
#include "engine/storage.h"
#include "engine/touch.h"
#include "engine/utils.h"

GuideWindow guideWindow;

namespace {

// Must stay above FengShenBang, or goOn would take it for a step to resume.
constexpr int finished = 999;
constexpr int depth = 900;  // over all windows, under alerts
// A target that still flies in is left alone. Clouds and what stands on them never rest.
constexpr float restSeconds = 0.1f, floating = 2;
// After a tap the next screen is on its way. If it doesn't come, the player is shown how to get there.
constexpr float openingSeconds = 1;

// Where a finger can reach the target of this step now; an empty place if nowhere.
Rect reachableTarget(const GuideStep& step, GuideMask* overlay) {
    Node* const scene = director.runningScene();
    Node* const screen = scene ? scene->find(step.screen) : nullptr;
    if (!screen) return {};
    const Node* const target = screen->find(step.target);
    if (!target) return {};
    // Nobody is held at a button that does nothing.
    if (const auto* button = dynamic_cast<const MenuItem*>(target); button && !button->enabled()) return {};
    const Rect hole = target->screenBox();
    // The lit place goes where the target goes, or the dark would cover it.
    if (overlay) overlay->setHole(*target, *screen);
    const Point middle{hole.x + hole.width / 2, hole.y + hole.height / 2};
    const Rect window{0, 0, director.size().width, director.size().height};
    // Only the middle counts: in a window 960 wide, a target 100 wide at x = 900 has its middle at
    // 950 and passes, at x = 920 it has it at 970 and doesn't. Callers recognise failure by a
    // width of 0.
    return window.contains(middle) && touch.reaches(*target, middle) ? hole : Rect{};
}

// What a level brings, and what the systems bring that it has opened.
int lessonOfLevel() {
    using namespace MainStepType;
    // The level must match exactly: 15 gives JingYingFuBen, 16 gives 0. So this has to be asked
    // while the player is at that level.
    constexpr std::pair<int, Value> levels[] = {{8, ZhuangBeiQiangHua}, {15, JingYingFuBen}, {25, HuoDongFuBen}};
    for (const auto& [level, step] : levels)
        if (level == playerInfo.getPlayerLv()) return step;
    return 0;
}
struct Opening {
    int system = 0, mainStep = 0;
};
Opening lessonOfSystem() {
    // One step runs in the end: that of a building goes before that of the ring menu.
    constexpr Opening openings[] = {{SysytemID::DuoBao, MainStepType::DuoBao},
                                    {SysytemID::RefreshShop, MainStepType::XianJiaXiaoDian},
                                    {SysytemID::FengShenBang, MainStepType::FengShenBang},
                                    {SysytemID::Area, MainStepType::JingJiChang},
                                    {SysytemID::XianMeng, MainStepType::XianMeng},
                                    {SysytemID::ShiLian, MainStepType::DengTianTa},
                                    {SysytemID::MingJiang, MainStepType::XianMoBaoJian}};
    for (const Opening& opening : openings)
        if (menuData.newOpenSystems().contains(opening.system)) return opening;
    return {};
}

// By account: a new role's guide is kept before its name is known.
std::string placeOfStep() { return fmt::format("{}_serverAreaID{}_guideStep", loginData.accountName, Config.ServerID); }

}  // namespace

// --- the steps

bool GuideWindow::isAt(int mainStep, int subStep) const {
    return getIsGuide() && getMainStep() == mainStep && getSubStep() == subStep;
}

// With true this only sets the flag; begin is what starts a step. With false it also stores the
// end, so that goOn won't resume the guide.
void GuideWindow::setIsGuide(bool running) {
    player_->running = running;
    if (running) return;
    close();
    player_->looking.stop();
    player_->mainStep = finished;
    keepStep(finished);
}

void GuideWindow::initStep(MainStepType::Value mainStep) {
    begin(mainStep);
    enter(1);
}

void GuideWindow::begin(int mainStep) {
    player_->running = true;
    player_->mainStep = mainStep;
    player_->looking = scheduler.eachFrame([this](float seconds) { look(seconds); });
    keepStep(mainStep);
}

// The old mask goes first, since its tap belongs to the old row. Resetting the seconds makes look
// wait again before it shows the way to the screen. Both numbers are sent as single bytes, so they
// must stay below 256.
void GuideWindow::enter(int subStep) {
    close();
    player_->subStep = subStep;
    player_->rows = guideRows(getMainStep(), subStep);
    player_->reported = false;
    player_->seconds = 0;
    loginData.sendGuideStep(static_cast<std::uint8_t>(getMainStep()), static_cast<std::uint8_t>(subStep));
}

void GuideWindow::goNextStep() {
    if (!getIsGuide()) return;
    if (getSubStep() < subStepsOf(getMainStep()))
        enter(getSubStep() + 1);
    else if (getMainStep() < MainStepType::BaoXiangLiQu)
        beginFrom(getMainStep() + 1);
    else
        return setIsGuide(false);
    debugLog("guideWindow.goNextStep(mainStep:%d subStep:%d)", getMainStep(), getSubStep());
}

void GuideWindow::beginFrom(int mainStep) {
    // Main steps for which firstSubStep gives 0 are skipped, but only up to BaoXiangLiQu; a later
    // lesson that gives 0 ends the guide at once. The start may lie in the middle: FuBen34Battle
    // can begin at 4.
    int subStep = firstSubStep(mainStep);
    while (!subStep && mainStep < MainStepType::BaoXiangLiQu) subStep = firstSubStep(++mainStep);
    if (!subStep) return setIsGuide(false);
    begin(mainStep);
    enter(subStep);
}

void GuideWindow::endStep(int mainStep, int subStep) {
    if (isAt(mainStep, subStep)) goNextStep();
}

// The tap on such a row doesn't end the sub-step, so that it is still current when the battle is
// over.
void GuideWindow::battleEnded() {
    if (getIsGuide() && std::ranges::any_of(player_->rows, [](const auto* row) { return row->more.endsWithBattle; }))
        goNextStep();
}

// The lesson isn't started anew if it is already running, so repeated calls don't throw the player
// back to sub-step 1. MingJiang gets its lesson too but is returned as 0, just like no system at
// all.
int GuideWindow::judgeIsGuide() {
    const auto [system, mainStep] = lessonOfSystem();
    if (mainStep && (!getIsGuide() || getMainStep() != mainStep)) initStep(static_cast<MainStepType::Value>(mainStep));
    return system == SysytemID::MingJiang ? 0 : system;
}

// Unlike judgeIsGuide it doesn't look at what is running: each call at such a level begins the
// lesson from sub-step 1.
bool GuideWindow::judgeLevelGuide() {
    const int mainStep = lessonOfLevel();
    if (!mainStep) return false;
    // The hub would start the step of a system instead.
    if (mainStep != MainStepType::ZhuangBeiQiangHua) menuData.newOpenSystems().clear();
    initStep(static_cast<MainStepType::Value>(mainStep));
    return true;
}

// --- when the game is closed

void GuideWindow::keepStep(int mainStep, bool filmIsOver) const {
    if (loginData.accountName.empty()) return;  // he logs out
    storage.setString(placeOfStep(), fmt::format("{},{}", mainStep, filmIsOver ? 2 : 1));
}

// Only stores the lesson and doesn't start it. While the chain up to BaoXiangLiQu runs, nothing is
// stored here, or the player's place in it would be overwritten.
void GuideWindow::keepLesson() const {
    if (!playerInfoData.isLevelUp() || (getIsGuide() && getMainStep() <= MainStepType::BaoXiangLiQu)) return;
    const int level = lessonOfLevel(), system = lessonOfSystem().mainStep;
    if (level || system) keepStep(level ? level : system);
}

void GuideWindow::goOn() {
    const std::string kept = storage.getString(placeOfStep());
    int mainStep = 0;
    // Reading stops at the comma, so "5,2" gives 5. Text without a leading number leaves 0, which
    // is no step.
    std::from_chars(kept.data(), kept.data() + kept.size(), mainStep);
    if (mainStep < MainStepType::FuBen1Battle || mainStep > MainStepType::FengShenBang) return;
    player_->filmIsOver = mainStep > MainStepType::FuBen1Battle || kept.ends_with(",2");
    // The last tap of the step before may not have reached the server.
    const bool chain = mainStep > MainStepType::FuBen1Battle && mainStep <= MainStepType::BaoXiangLiQu;
    // If the step before is done after all, firstSubStep gives 0 for it and beginFrom goes on to
    // the kept one.
    beginFrom(chain ? mainStep - 1 : mainStep);
}

void GuideWindow::monitor(int milestone) {
    debugLog("guideWindow.monitor %d", milestone);
    // The time isn't passed through percentEncoded because its pattern already yields %20 for the
    // space; encoding that again would make it %2520.
    httpLoader.get(fmt::format("{}?platName={}&gameName={}&origin={}&areaName={}&account={}&addTime={}&dataType={}",
                               Config.GuideMonitor_URL, percentEncoded(Config.PLAT_NAME),
                               percentEncoded(Config.GameName), percentEncoded(Config.PLATFORM),
                               percentEncoded(playerInfo.getServerMark()), percentEncoded(loginData.accountName),
                               clock::localText(clock::now(), "%Y-%m-%d%%20%H:%M:%S"), milestone));
}

// --- the overlay

Node* GuideWindow::getWindow() const { return player_->mask.get(); }

// The rows on the way to the screen count as well, not just those of the step itself.
bool GuideWindow::pointsAt(std::string_view node) const {
    return getIsGuide() && std::ranges::count(player_->rows, node, &GuideStep::target) > 0;
}

std::string_view GuideWindow::screen() const {
    return getIsGuide() && !player_->rows.empty() ? std::string_view(player_->rows.front()->screen) : "";
}

void GuideWindow::look(float seconds) {
    player_->seconds += seconds;
    const GuideStep* reached = nullptr;
    Rect hole;
    for (const GuideStep* const row : player_->rows) {
        // The step's own rows stand before those of the way, so stopping at the first of the way
        // skips no row of the step.
        if (!row->more.leadsTo.empty() && player_->seconds < openingSeconds) break;
        hole = reachableTarget(*row, player_->mask.get());
        if (hole.width == 0) continue;
        reached = row;
        break;
    }
    // A mask carries the tip and the tap of one row, so another row needs a new one. If nothing is
    // reached, the exchange is skipped and the last row stays remembered.
    if (!reached || reached != std::exchange(player_->row, reached)) close();
    if (!reached) return;
    // The movement is measured per frame: at 60 frames a second, a drift of just under 120 points
    // a second still counts as rest. Any larger jump starts the waiting time over.
    const bool rests = std::hypot(hole.x - player_->hole.x, hole.y - player_->hole.y) < floating;
    player_->restedFor = rests ? player_->restedFor + seconds : 0;
    player_->hole = hole;
    if (!player_->mask && player_->restedFor >= restSeconds) show(*reached);
}

void GuideWindow::show(const GuideStep& row) {
    const char* tip =
        GameString::GuideWindow_String[static_cast<std::size_t>(row.mainStep)][static_cast<std::size_t>(row.subStep)];
    // The row may be captured by reference because it lies in the static table and outlives the
    // mask.
    const auto mask = make<GuideMask>(tip, [this, &row] {
        if (row.more.tapped) monitor(row.more.tapped);
        // This comes last because it closes the mask whose touch is being handled; nothing
        // captured should be used after it.
        if (!row.more.endsWithBattle && row.more.leadsTo.empty()) goNextStep();
    });
    const Node& screen = *director.runningScene()->get(row.screen);
    // The look of this frame had no overlay to move, so the hole is set here, before the mask is
    // added.
    mask->setHole(*screen.get(row.target), screen);
    director.runningScene()->addChild(mask, depth);
    player_->mask = mask;
    // A mask may come and go several times within a sub-step, but the milestone is reported at
    // most once.
    if (row.more.shown && !player_->reported) monitor(row.more.shown);
    player_->reported = true;
}

// May be called without a mask. The target then has to rest anew before the next one appears.
void GuideWindow::close() {
    if (player_->mask) player_->mask->removeFromParent();
    player_->mask = nullptr;
    player_->restedFor = 0;
}
