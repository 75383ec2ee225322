/*
 * Drives the shared sceneManage with two scenes that take the place of the game's own, found by
 * their IDs, and watches which scene the director shows. A scene is built on its first visit and
 * brought back to the top on later ones; with showLoading set, the build waits until the callback
 * handed over there is run.
 */
#include "client/common/sceneManage.h"

#include <gtest/gtest.h>

#include "client/common/alert.h"
#include "client/lib/window.h"
#include "engine/director.h"

namespace {
class TestScene : public SceneModule {
public:
    explicit TestScene(SceneID::Value id) : SceneModule(id, {}) {}
    std::vector<std::string> getPreLoadImages() override { return {"map.png"}; }
    int built = 0;
    bool broken = false;

private:
    void build() override {
        if (broken) throw std::runtime_error("a table is missing");
        ++built;
    }
};

struct SceneManageTest : testing::Test {
    SceneManageTest() {
        // Without a loading screen gotoScene builds at once; the test of the pictures sets one for
        // itself.
        sceneManage.showLoading = nullptr;
        director.pushScene(make<Scene>());
    }
    ~SceneManageTest() override { director.forgetAllScenes(); }
    // In place of the game's own.
    TestScene home{SceneID::HomeSceneID}, map{SceneID::InstanceSceneID};
};
}  // namespace

TEST_F(SceneManageTest, BuildsASceneOnceAndBringsItBack) {
    int shown = 0;
    const auto go = [&](SceneID::Value scene) { sceneManage.gotoScene(scene, true, [&] { ++shown; }); };
    go(SceneID::HomeSceneID);
    go(SceneID::HomeSceneID);
    // Going to the scene already on show calls nobody back.
    EXPECT_EQ(shown, 1);
    go(SceneID::InstanceSceneID);
    EXPECT_EQ(director.runningScene(), map.getScene());
    go(SceneID::HomeSceneID);
    EXPECT_EQ(director.runningScene(), home.getScene());
    EXPECT_EQ(home.built, 1);
    EXPECT_EQ(shown, 3);
    // These are the fixture's bottom scene, home and map: going back moved home to the top instead
    // of stacking it twice.
    EXPECT_EQ(director.scenes(), 3);
    home.popScene();
    EXPECT_EQ(director.runningScene(), map.getScene());
}

TEST_F(SceneManageTest, AWindowGoesWithTheSceneThatItStandsOn) {
    struct : Window {
        void pushWindow() { open("mailwin"); }
    } static window;
    sceneManage.gotoScene(SceneID::InstanceSceneID);
    openOver(map.getScene(), window);
    EXPECT_TRUE(window.isOpen());
    map.popScene();
    EXPECT_FALSE(window.isOpen());
}

TEST_F(SceneManageTest, ASceneThatFailsCanBeEnteredLater) {
    const Node* const before = director.runningScene();
    map.broken = true;
    // A build that throws must leave the director's scenes and the module as they were, or the
    // second try couldn't succeed.
    EXPECT_THROW(sceneManage.gotoScene(SceneID::InstanceSceneID), std::runtime_error);
    EXPECT_EQ(director.runningScene(), before);
    map.broken = false;
    sceneManage.gotoScene(SceneID::InstanceSceneID);
    EXPECT_EQ(director.runningScene(), map.getScene());
}

TEST_F(SceneManageTest, LoadsPicturesFirst) {
    static std::function<void()> loaded;
    sceneManage.showLoading = [](const std::vector<std::string>& pictures, std::function<void()> done) {
        EXPECT_EQ(pictures, std::vector<std::string>{"map.png"});
        // Held back, so the test decides when loading is over.
        loaded = std::move(done);
    };
    sceneManage.gotoScene(SceneID::InstanceSceneID, true);
    EXPECT_EQ(map.getScene(), nullptr);
    loaded();
    EXPECT_EQ(director.runningScene(), map.getScene());
}

TEST_F(SceneManageTest, FindsWhatPlayersMayNotWrite) {
    EXPECT_FALSE(sceneManage.CheckHaveStopwords(""));
    EXPECT_FALSE(sceneManage.CheckHaveStopwords("青山散人"));
    EXPECT_FALSE(alert.isShow());
    EXPECT_TRUE(sceneManage.CheckHaveStopwords("我卖元宝"));
    EXPECT_TRUE(alert.isShow());
}
