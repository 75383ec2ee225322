#include "client/guide/guideWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/config/config.h"
#include "client/guide/guideMask.h"
#include "client/guide/guideSteps.h"
#include "client/login/loginData.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/httpLoader.h"
#include "engine/log.h"
#include "engine/menu.h"
#include "engine/touch.h"
#include "engine/utils.h"

GuideWindow guideWindow;

namespace {

constexpr int finished = 999;
constexpr int depth = 900;  // over all windows, under alerts
// A target that still flies in is left alone. Clouds and what stands on them never rest.
constexpr float restSeconds = 0.1f, floating = 2;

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
    if (overlay) overlay->setHole(hole, *screen);
    const Point middle{hole.x + hole.width / 2, hole.y + hole.height / 2};
    const Rect window{0, 0, director.size().width, director.size().height};
    return window.contains(middle) && touch.reaches(*target, middle) ? hole : Rect{};
}

}  // namespace

// --- the steps

bool GuideWindow::isAt(int mainStep, int subStep) const {
    return getIsGuide() && mainStep_ == mainStep && subStep_ == subStep;
}

void GuideWindow::setIsGuide(bool running) {
    running_ = running;
    if (running) return;
    close();
    scheduler.remove(std::exchange(looking_, 0));
}

void GuideWindow::initStep(MainStepType::Value mainStep) {
    setIsGuide(false);
    running_ = player_->started = true;
    owner_ = currentPlayer();
    if (mainStep == MainStepType::FuBen1Battle) newRole_ = true;
    mainStep_ = mainStep;
    subStep_ = 1;
    reported_ = false;
    looking_ = scheduler.eachFrame([this](float seconds) { look(seconds); });
    reportStep();
}

void GuideWindow::goNextStep() {
    if (!getIsGuide()) return;
    close();
    reported_ = false;
    if (subStep_ < subStepsOf(mainStep_)) {
        ++subStep_;
    } else {
        do ++mainStep_;
        while (!canBePlayed(mainStep_));
        subStep_ = 1;
        if (!newRole_ || mainStep_ > MainStepType::BaoXiangLiQu) {
            mainStep_ = finished;
            return setIsGuide(false);
        }
    }
    debugLog("guideWindow.goNextStep(mainStep:%d subStep:%d)", mainStep_, subStep_);
    reportStep();
}

void GuideWindow::reportStep() const {
    loginData.sendGuideStep(static_cast<std::uint8_t>(mainStep_), static_cast<std::uint8_t>(subStep_));
}

void GuideWindow::endStep(int mainStep, int subStep) {
    if (isAt(mainStep, subStep)) goNextStep();
}

void GuideWindow::battleEnded() {
    for (const GuideStep& step : guideSteps())
        if (step.more.endsWithBattle && isAt(step.mainStep, step.subStep)) return goNextStep();
}

int GuideWindow::judgeIsGuide() {
    struct Opening {
        SysytemID::Value system;
        MainStepType::Value step;
    };
    // One step runs in the end: that of a building goes before that of the ring menu.
    constexpr Opening openings[] = {{SysytemID::DuoBao, MainStepType::DuoBao},
                                    {SysytemID::RefreshShop, MainStepType::XianJiaXiaoDian},
                                    {SysytemID::FengShenBang, MainStepType::FengShenBang},
                                    {SysytemID::Area, MainStepType::JingJiChang},
                                    {SysytemID::XianMeng, MainStepType::XianMeng},
                                    {SysytemID::ShiLian, MainStepType::DengTianTa},
                                    {SysytemID::MingJiang, MainStepType::XianMoBaoJian}};
    for (const Opening& opening : openings) {
        if (!menuData.newOpenSystems().contains(opening.system) || !canBePlayed(opening.step)) continue;
        if (!getIsGuide() || mainStep_ != opening.step) initStep(opening.step);
        return opening.system == SysytemID::MingJiang ? 0 : opening.system;
    }
    return 0;
}

bool GuideWindow::judgeLevelGuide() {
    using namespace MainStepType;
    constexpr std::pair<int, Value> levels[] = {{8, ZhuangBeiQiangHua}, {15, JingYingFuBen}, {25, HuoDongFuBen}};
    for (const auto& [level, step] : levels) {
        if (level != playerInfo.getPlayerLv() || !canBePlayed(step)) continue;
        // The hub would start the step of a system instead.
        if (step != ZhuangBeiQiangHua) menuData.newOpenSystems().clear();
        initStep(step);
        return true;
    }
    return false;
}

void GuideWindow::monitor(int milestone) {
    debugLog("guideWindow.monitor %d", milestone);
    httpLoader.get(fmt::format("{}?platName={}&gameName={}&origin={}&areaName={}&account={}&addTime={}&dataType={}",
                               Config.GuideMonitor_URL, percentEncoded(Config.PLAT_NAME),
                               percentEncoded(Config.GameName), percentEncoded(Config.PLATFORM),
                               percentEncoded(playerInfo.getServerMark()), percentEncoded(loginData.accountName),
                               clock::localText(clock::now(), "%Y-%m-%d%%20%H:%M:%S"), milestone));
}

// --- whose it is

GuideWindow::Owner GuideWindow::currentPlayer() { return {Config.ServerID, playerInfo.getPlayerID()}; }

bool GuideWindow::belongsToPlayer() const {
    return player_->started || playerInfo.getPlayerID() == 0 || owner_ == currentPlayer();
}

// --- the overlay

Node* GuideWindow::getWindow() const { return mask_.get(); }

bool GuideWindow::pointsAt(std::string_view node) const {
    return getIsGuide() && std::ranges::any_of(guideSteps(), [&](const GuideStep& step) {
               return step.mainStep == mainStep_ && step.subStep == subStep_ && step.target == node;
           });
}

std::string_view GuideWindow::screen() const {
    if (getIsGuide())
        for (const GuideStep& step : guideSteps())
            if (step.mainStep == mainStep_ && step.subStep == subStep_) return step.screen;
    return {};
}

void GuideWindow::look(float seconds) {
    if (!belongsToPlayer()) return setIsGuide(false);
    // A new role's number comes after its first step.
    if (playerInfo.getPlayerID() != 0) owner_ = currentPlayer();

    const GuideStep* step = nullptr;
    Rect hole;
    for (const GuideStep& row : guideSteps()) {
        if (row.mainStep != mainStep_ || row.subStep != subStep_) continue;
        step = &row;
        if (hole = reachableTarget(row, mask_.get()); hole.width > 0) break;
    }
    if (hole.width == 0) return close();
    const bool rests = std::hypot(hole.x - hole_.x, hole.y - hole_.y) < floating;
    restedFor_ = rests ? restedFor_ + seconds : 0;
    hole_ = hole;
    if (!mask_ && restedFor_ >= restSeconds) show(*step, hole);
}

void GuideWindow::show(const GuideStep& step, const Rect& hole) {
    const char* tip =
        GameString::GuideWindow_String[static_cast<std::size_t>(step.mainStep)][static_cast<std::size_t>(step.subStep)];
    const auto mask = make<GuideMask>(tip, [this, &step] {
        if (step.more.tapped) monitor(step.more.tapped);
        if (!step.more.endsWithBattle && !step.more.leadsBack) goNextStep();
    });
    mask->setHole(hole, *director.runningScene()->find(step.screen));
    director.runningScene()->addChild(mask, depth);
    mask_ = mask;
    if (step.more.shown && !reported_) monitor(step.more.shown);
    reported_ = true;
}

void GuideWindow::close() {
    if (mask_) mask_->removeFromParent();
    mask_ = nullptr;
    restedFor_ = 0;
}
