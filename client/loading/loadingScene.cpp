/*
 * Puts a scene of its own on top while pictures load, and hooks itself into
 * sceneManage.showLoading on construction so that scene changes can use it.
 */
#include "client/loading/loadingScene.h"

#include "client/common/sceneManage.h"
#include "client/loading/loadingPicture.h"
#include "engine/director.h"

LoadingScene loadingScene;

LoadingScene::LoadingScene() : SceneModule(SceneID::none, {.layers = 2, .rebuilds = true}) {
    sceneManage.showLoading = [](const auto& pictures, auto loaded) {
        loadingScene.pushScene(pictures, std::move(loaded));
    };
}

void LoadingScene::pushScene(const std::vector<std::string>& pictures, std::function<void()> loaded) {
    SceneModule::pushScene();
    director.pushScene(scene());
    loadPictures(*getScene(), pictures, nullptr, [this, loaded = std::move(loaded)] {
        // This scene goes first, so that whatever loaded() opens doesn't end up beneath it.
        popScene();
        loaded();
    });
}

void LoadingScene::build() {
    readLayout("loading/sceneLoading", *layer(1));
    showLoadingPicture(layout());
}
