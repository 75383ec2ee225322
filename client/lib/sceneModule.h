#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/lib/screen.h"

namespace SceneID {
enum Value : std::uint8_t {
    none,
    LoginSceneID,
    CreateRoleSceneID,
    HomeSceneID,
    InstanceSceneID,
    BattleSceneID,
    CreateActionSceneID,
    ActivitySceneID,
    XiuXianSceneID,
    XianMengSceneID,
    FengshenbangSceneID,
    FSBReadySceneID,
    DaNaoTianGongSceneID,
    XianJiSceneID,
    DengTianTaSceneID,
    XianMengBattleSceneID,
};
}

// A full screen of the game: layers under one root, the first of which holds the layout and the windows opened from
// it. `sceneManage.gotoScene` finds the module by its id.
class SceneModule : public Screen {
public:
    struct Shape {
        int layers = 5;
        bool rebuilds = false;  // is built anew although it exists
    };

    SceneModule(SceneID::Value id, Shape shape);
    static SceneModule* find(SceneID::Value id);

    // Builds the scene; the caller shows it.
    void pushScene();
    // Takes it apart, uncovers the scene below if it was the running one, and runs the end function.
    void popScene();
    Node* getScene() const { return root_.get(); }
    // Whether it shows, and no window lies over its middle.
    bool isUncovered() const;
    const std::shared_ptr<Node>& scene() const { return root_; }
    // Layers are counted from 1.
    Node* layer(int number) const { return layers_.at(number - 1).get(); }
    // What the loading scene loads before this one is built.
    virtual std::vector<std::string> getPreLoadImages() { return {}; }

protected:
    virtual void build() = 0;
    // The scene is about to go: windows of its own that must not stay behind close here.
    virtual void disposing() {}
    void disposeScene();

private:
    SceneID::Value id_;
    Shape shape_;
    std::vector<Weak<Node>> layers_;
};

// The scene of a module; nothing while it isn't built.
Node* sceneOf(SceneID::Value id);
