/*
 * Builds full-screen scenes, takes them apart, and finds their modules by id. pushScene() makes
 * the root and its layers before the subclass fills them; disposeScene() undoes all of it, also
 * when building fails. `root_` tells whether the scene exists.
 */
#include "client/lib/sceneModule.h"

#include <array>
#include <utility>

#include "client/lib/commonLib.h"
#include "client/lib/fadeIn.h"
#include "engine/director.h"
#include "engine/touch.h"

namespace {
// Filled by constructors, which may run before main(), so the table must need no constructor of
// its own. Its size follows from the last id: one added behind that has to be named here.
constinit std::array<SceneModule*, SceneID::XianMengBattleSceneID + 1> modules{};
}

SceneModule::SceneModule(SceneID::Value id, Shape shape) : id_(id), shape_(shape) {
    if (id != SceneID::none) modules[id] = this;
}

SceneModule* SceneModule::find(SceneID::Value id) { return id < modules.size() ? modules[id] : nullptr; }

Node* sceneOf(SceneID::Value id) {
    const SceneModule* const module = SceneModule::find(id);
    return module ? module->getScene() : nullptr;
}

void SceneModule::pushScene() {
    if (root_ && !shape_.rebuilds) return;
    if (root_) disposeScene();
    // Comes after disposeScene(), which drops the listeners of the old scene.
    listen(RWPType::CloseWindows, [this] { popScene(); });
    root_ = make<Scene>();
    auto* holder = root_->add(make<Layer>());
    // The step grows with the number, so the layers lie at 131072, 131074, 131077 and so on, the
    // later ones on top.
    int depth = 131071;
    for (int number = 1; number <= shape_.layers; ++number) {
        layers_.push_back(holder->add(make<Layer>(), depth += number));
    }
    opened();
    try {
        build();
        showData();
    } catch (...) {
        disposeScene();  // half a scene would keep the player from entering it anew
        throw;
    }
}

void SceneModule::disposeScene() {
    if (!root_) return;
    disposing();
    // From here on isOpen() is false, and a second call made while the scene comes apart returns
    // at once.
    const auto root = std::exchange(root_, nullptr);
    forgetState();
    layers_.clear();
    // The first scene of all stays in the stack, empty, until another one is pushed over it. Windows that stood on it
    // learn that their place has gone.
    for (const auto gone = make<Node>(); !root->children().empty();) {
        const auto child = root->children().back();
        child->removeFromParent();
        gone->addChild(child);
    }
    // Has to be asked before the removal, after which another scene may be running.
    const bool shown = director.runningScene() == root.get();
    director.removeScene(root.get());
    if (Node* const below = director.runningScene(); shown && below) fadeIn(*below);
    removeUnusedTextures();
}

bool SceneModule::isUncovered() const {
    const Size window = director.size();
    return isOpen() && touch.reaches(layout(), {window.width / 2, window.height / 2});
}

void SceneModule::popScene() {
    disposeScene();
    runEndFun();
}
