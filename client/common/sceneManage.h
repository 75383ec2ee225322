#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "client/client.h"
#include "client/lib/sceneModule.h"

// Which scene shows, and what all screens share: interface sounds, music, the check of what players write.
class SceneManage {
public:
    // Builds a scene and shows it over the running one. With `loading`, the loading scene comes first and loads the
    // pictures; `shown` is called once the scene shows. A scene that is current and exists is left alone, `shown` too.
    // Scenes are left by their own popScene.
    void gotoScene(SceneID::Value scene, bool loading = false, std::function<void()> shown = nullptr);
    SceneID::Value currentScene() const { return current_; }
    // What toasts and popups without a window around them stand on.
    Node* getCurrScene() const;

    // The loading scene puts itself here: it shows, loads the pictures, goes, and calls `loaded`.
    void (*showLoading)(const std::vector<std::string>& pictures, std::function<void()> loaded) = nullptr;

    // --- sounds, silent while the player has switched effects off
    void playBtnClick() { playSkillEffect("com_click"); }
    void playSubMenuClose() { playSkillEffect("canel"); }
    void playMenuOpen() { playSkillEffect("menuopen"); }
    void playMenuClose() { playSkillEffect("menuclose"); }
    void playTurnPage() { playSkillEffect("turnpage"); }
    void playEmail() { playSkillEffect("notice"); }
    void playStrengthen() { playSkillEffect("strengthen"); }
    void playSkillEffect(std::string_view name);
    void unloadSkillEffect(std::string_view name);
    void playTalkEffect(std::string_view file, bool loop = false);
    // Starts the music that fits what shows, or ends it if the player wants none.
    void JugdePlayBgMusic();

    // Whether a text holds a word that players may not use; if so, it says so too.
    bool CheckHaveStopwords(std::string_view text);
    // An error in red that rises and goes: in the middle of the screen, or at a place of `parent`.
    void showLabErrorTip(std::string_view text, Node* parent = nullptr, Point place = {});

private:
    void show(SceneModule& module, const std::function<void()>& shown);

    SceneID::Value current_ = SceneID::none;
};
extern SceneManage sceneManage;

// --- Places. Layouts and scenes are drawn for 1024 by 768 points, which lie in the middle of a larger window.
Size getSceneSize();
// How far that area is from the window's left and lower edge.
Point getSceneDisPos();
// Where a point of that area lies in the window.
inline float setSceneX(float x) { return x + getSceneDisPos().x; }
inline float setSceneY(float y) { return y + getSceneDisPos().y; }
inline Point setScenePos(Point point) { return point + getSceneDisPos(); }
// Moves a part of a layout out to the window's left (1) or right (2) edge.
void offsetNodeByDirection(Node& node, int direction);
