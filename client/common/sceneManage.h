#pragma once
#include <functional>
#include <string_view>

#include "client/client.h"
#include "client/lib/sceneModule.h"

// Which scene shows, and what all screens share: interface sounds, music, the check of what players write.
class SceneManage {
public:
    // Builds a scene and shows it over the running one. With `loading`, the loading scene comes first and loads the
    // pictures; `shown` is called once the scene shows. A scene that is current and exists is left alone, `shown` too.
    void gotoScene(SceneID::Value scene, bool loading = false, std::function<void()> shown = nullptr);
    SceneID::Value currentScene() const { return current_; }
    SceneID::Value previousScene() const { return previous_; }
    // What toasts and popups without a window around them stand on.
    Node* getCurrScene() const;

    // --- sounds, silent while effects are switched off
    void playBtnClick() { playSkillEffect("com_click"); }
    void playSubMenuClose() { playSkillEffect("canel"); }
    void playMenuOpen() { playSkillEffect("menuopen"); }
    void playMenuClose() { playSkillEffect("menuclose"); }
    void playTurnPage() { playSkillEffect("turnpage"); }
    void playEmail() { playSkillEffect("notice"); }
    void playStrengthen() { playSkillEffect("strengthen"); }
    void playSkillEffect(std::string_view name);

private:
    SceneID::Value current_ = SceneID::none, previous_ = SceneID::none;
};
inline SceneManage sceneManage;
