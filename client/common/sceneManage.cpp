#include "client/common/sceneManage.h"

#include <utility>

#include "engine/director.h"

Node* SceneManage::getCurrScene() const { return director.runningScene(); }

void SceneManage::gotoScene(SceneID::Value scene, bool, std::function<void()> shown) {
    SceneModule* module = SceneModule::find(scene);
    if (!module || (scene == current_ && module->getScene())) return;
    previous_ = std::exchange(current_, scene);
    module->pushScene();
    director.pushScene(module->scene());
    if (shown) shown();
}

void SceneManage::playSkillEffect(std::string_view) {}
