/*
 * Keeps a stack of scenes of which the top one runs, and moves the game on frame by frame.
 * Pushing, popping, replacing and removing hand their edit of the stack to change(), which
 * compares the top before and after and sends the events for leaving and entering. A transition
 * that is set there is stepped by frame() and drawn in the scene's place until it ends.
 */
#include "engine/director.h"

#include <utility>

#include "engine/display.h"
#include "engine/scheduler.h"
#include "engine/transitions.h"

namespace engine {

constinit Director director;

Size Director::size() const { return display.points(); }

// Leaves the running scene and enters the one that runs afterwards, if it is another.
void Director::change(const std::function<void()>& change, const std::shared_ptr<Transition>& transition) {
    // A shared pointer of its own keeps the leaving scene alive for its exit events after the
    // stack has dropped it.
    const auto before = scenes_.empty() ? nullptr : scenes_.back();
    if (before && transition && display.open()) transition->begin(*before);
    change();
    const auto after = scenes_.empty() ? nullptr : scenes_.back();
    if (before == after) return;
    endTransition();
    if (before && before->running()) {
        before->tellAll(NodeEvent::exitTransitionStart);
        before->exit();
    }
    // Exit handlers may have changed the stack themselves. That inner call has then seen to the
    // new top, and entering `after` here would run a scene that is covered or gone.
    if (!after || after->running() || after != (scenes_.empty() ? nullptr : scenes_.back())) return;
    if (before && display.open()) transition_ = transition;
    after->enter();
    if (!transition_) after->tellAll(NodeEvent::enterTransitionFinish);
}

void Director::endTransition() {
    if (!transition_) return;
    // Moved out first, so that transition_ is already empty when a handler changes scenes again.
    const auto ended = std::move(transition_);
    ended->scene()->tellAll(NodeEvent::enterTransitionFinish);
}

void Director::pushScene(const std::shared_ptr<Node>& scene) {
    if (!scene) return;
    const auto transition = std::dynamic_pointer_cast<Transition>(scene);
    change([&] { scenes_.push_back(transition ? transition->scene() : scene); }, transition);
}

void Director::popScene() {
    // The root scene always stays.
    if (scenes_.size() > 1) change([&] { scenes_.pop_back(); });
}

void Director::removeScene(const Node* scene) {
    const auto found = std::find_if(scenes_.begin(), scenes_.end(), [&](auto& other) { return other.get() == scene; });
    // Taking out a covered scene leaves the top as it was, so change() returns before any exit or
    // enter.
    if (found != scenes_.begin() && found != scenes_.end()) change([&] { scenes_.erase(found); });
}

void Director::popToRootScene() {
    if (scenes_.size() > 1) change([&] { scenes_.resize(1); });
}

void Director::replaceScene(const std::shared_ptr<Node>& scene) {
    if (!scene) return;
    const auto transition = std::dynamic_pointer_cast<Transition>(scene);
    change(
        [&] {
            // Both steps are one change, so the scene beneath isn't entered in between.
            if (!scenes_.empty()) scenes_.pop_back();
            scenes_.push_back(transition ? transition->scene() : scene);
        },
        transition);
}

void Director::forgetAllScenes() {
    change([&] { scenes_.clear(); });
    emptyGraveyard();
}

bool Director::frame(float seconds, float clockSeconds) {
    scheduler.step(std::max(seconds, clockSeconds), seconds * timeScale_);
    time_ += static_cast<double>(seconds * timeScale_);
    sceneryWaits_ += seconds;
    // Unscaled seconds add up until they reach the step, then pass all at once: with a step of 2
    // and frames of 0.5, three frames give 0 and the fourth gives 2 times timeScale_. With a step
    // of 0 every frame passes its own time.
    const float scenery = sceneryWaits_ < sceneryStep_ ? 0 : std::exchange(sceneryWaits_, 0.f) * timeScale_;
    sceneryTime_ += static_cast<double>(scenery);
    if (sceneryStep_ > 0 && scenery > 0 && runningScene()) runningScene()->settle(false);
    stepAllActions(seconds * timeScale_, scenery);
    if (transition_ && !transition_->step(seconds)) endTransition();
    emptyGraveyard();
    return watched_ && draw();
}

bool Director::draw() {
    Node* scene = runningScene();
    if (!scene || !display.seen()) return false;
    if (transition_) transition_->takePicture();
    return display.show(transition_ ? *transition_ : *scene);
}

}  // namespace engine
