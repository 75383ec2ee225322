/*
 * Puts a layout on top of the running scene, and walks through all layouts to save a picture of
 * each. `Gallery::step` is a small state machine: a negative `shown_` means that the next layout
 * is to be put up, after which time adds up until the picture is saved and the name leaves
 * `waiting_`. Mistakes are noticed by comparing the count of complaints before and after.
 */
#include "engine/preview.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/director.h"
#include "engine/display.h"
#include "engine/layout.h"
#include "engine/layoutFile.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

namespace engine {

std::size_t complaints();  // error.cpp

namespace {
// Weak, because the scene owns the node and may go away with it.
Weak<Node> shown;
}

bool previewing() { return shown.get() != nullptr; }

void preview(std::string_view layoutName) {
    if (shown) shown->removeFromParent();
    Node* scene = director.runningScene();
    // The old preview is gone by now, so an empty name only closes it.
    if (layoutName.empty() || !scene) return;
    auto* root = scene->add(make<Layer>(), 1000);
    shown = Weak<Node>(root);
    const auto layout = Layout::preview(layoutName);
    const Size screen = director.size(), size = layout->size();
    const bool whole = size.width >= screen.width && size.height >= screen.height;
    auto* mask = root->add(make<ColorLayer>(Color{0, 0, 0}, whole ? 255 : 125));
    mask->setTouchHandler({.began = [](Point) { return true; }, .swallows = true, .modal = true});
    layout->setPosition((screen.width - size.width) / 2, (screen.height - size.height) / 2);
    root->add(layout);
}

Gallery::Gallery(std::filesystem::path folder, std::size_t part, std::size_t parts) : folder_(std::move(folder)) {
    const auto names = layoutNames();
    // `part` counts from 1, and `parts` must be at least 1 or the loop never ends. Part 2 of 3
    // takes indexes 1, 4, 7 and so on.
    for (std::size_t index = part - 1; index < names.size(); index += parts) waiting_.push_back(names[index]);
    // Names are taken from the back, so this keeps them in their order.
    std::reverse(waiting_.begin(), waiting_.end());
}

bool Gallery::step(float seconds) {
    constexpr float unfolded = 0.32f;  // windows and their keepers stand by then, and effects still fly
    if (!scene_) director.pushScene(scene_ = make<Scene>());
    if (waiting_.empty()) {
        director.removeScene(scene_.get());
        if (faulty_.empty()) return false;
        throw std::runtime_error(fmt::format("these have mistakes: {}", fmt::join(faulty_, " ")));
    }
    const std::string& name = waiting_.back();
    if (shown_ < 0) {
        complaintsBefore_ = complaints();
        preview(name);
        shown_ = drawn_ = 0;
        display.show(*scene_);
    }
    shown_ += seconds;
    // What flies off begins when it is first drawn, and a run that nobody watches draws nothing by itself.
    if (shown_ < unfolded) {
        // With steps of 0.1 seconds it draws at 0 and 0.2, and saves at 0.4.
        if (shown_ > drawn_ + 0.18f) {
            drawn_ = shown_;
            display.show(*scene_);
        }
        return true;
    }
    const std::filesystem::path file = folder_ / (name + ".png");
    std::filesystem::create_directories(file.parent_path());
    if (!display.save(*director.runningScene(), file)) throw std::runtime_error(file.string() + " can't be written");
    if (complaints() != complaintsBefore_) faulty_.push_back(name);
    // `name` refers to this element, so nothing may use it from here on.
    waiting_.pop_back();
    // Neighbours share many pictures.
    if (!waiting_.empty() && std::filesystem::path(waiting_.back()).parent_path() != file.parent_path().filename())
        pictures.dropUnused();
    shown_ = -1;
    return true;
}

}  // namespace engine
