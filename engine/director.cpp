#include "engine/director.h"

#include "engine/display.h"
#include "engine/error.h"
#include "engine/scheduler.h"

namespace engine {

constinit Director director;

Size Director::size() const { return display.points(); }

// Leaves the running scene and enters the one that runs afterwards, if it is another.
void Director::change(const std::function<void()>& change) {
    const auto before = scenes_.empty() ? nullptr : scenes_.back();
    change();
    const auto after = scenes_.empty() ? nullptr : scenes_.back();
    if (before == after) return;
    if (before && before->running()) before->exit();
    if (after && !after->running() && after == (scenes_.empty() ? nullptr : scenes_.back())) after->enter();
}

void Director::pushScene(const std::shared_ptr<Node>& scene) {
    if (scene) change([&] { scenes_.push_back(scene); });
}

void Director::popScene() {
    // The root scene always stays.
    if (scenes_.size() > 1) change([&] { scenes_.pop_back(); });
}

void Director::removeScene(const Node* scene) {
    const auto found = std::find_if(scenes_.begin(), scenes_.end(), [&](auto& other) { return other.get() == scene; });
    if (found != scenes_.begin() && found != scenes_.end()) change([&] { scenes_.erase(found); });
}

void Director::popToRootScene() {
    if (scenes_.size() > 1) change([&] { scenes_.resize(1); });
}

void Director::replaceScene(const std::shared_ptr<Node>& scene) {
    if (!scene) return;
    change([&] {
        if (!scenes_.empty()) scenes_.pop_back();
        scenes_.push_back(scene);
    });
}

void Director::forgetAllScenes() {
    change([&] { scenes_.clear(); });
    emptyGraveyard();
}

void Director::frame(float seconds, float clockSeconds) {
    scheduler.step(std::max(seconds, clockSeconds), seconds * timeScale_);
    for (std::size_t index = 0; index < steps_.size(); ++index) guarded(steps_[index]);
    stepAllActions(seconds * timeScale_);
    emptyGraveyard();
    if (watched_) draw();
}

void Director::draw() {
    if (Node* scene = runningScene(); scene && display.open()) display.show(*scene);
}

}  // namespace engine
