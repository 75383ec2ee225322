/*
 * Sends the player through the loading scene and the loading window with pictures that are missing
 * or named twice, and checks that the callbacks still run, in order and once. Each step appends a
 * word to one string, so the string shows both what ran and what was dropped.
 */
#include "client/loading/loadingScene.h"
#include "client/loading/loadingWindow.h"
#include "client/login/logOut.h"
#include "tests/wholeClient.h"

namespace {
class Hub : public SceneModule {
public:
    Hub() : SceneModule(SceneID::HomeSceneID, {.layers = 1}) {}
    std::vector<std::string> getPreLoadImages() override { return {"there is none.png", "twice.png", "twice.png"}; }

private:
    void build() override {}
};
}  // namespace

TEST_F(WholeClient, LoadingLeadsOnWhateverBecomesOfThePictures) {
    static Hub hub;
    start();
    play("until btnLogin");
    std::string seen;
    sceneManage.gotoScene(SceneID::HomeSceneID, true, [&] { seen += "hub "; });
    // Checked before any frame runs: the loading scene stands there at once, and the hub follows
    // while the script waits.
    EXPECT_EQ(director.runningScene(), loadingScene.getScene());
    play("wait 1");
    EXPECT_EQ(seen, "hub ");
    EXPECT_FALSE(loadingScene.isOpen());
    EXPECT_EQ(director.runningScene(), hub.getScene());

    // Whoever sends the player elsewhere while he waits has the last word.
    hub.popScene();
    const std::size_t scenes = director.scenes();
    sceneManage.gotoScene(SceneID::HomeSceneID, true, [&] { seen += "never "; });
    // Replaces the first call, whose callback is dropped, and the stack grows by one scene, not
    // two.
    sceneManage.gotoScene(SceneID::HomeSceneID, true, [&] { seen += "hub "; });
    play("wait 1");
    EXPECT_EQ(seen, "hub hub ");
    EXPECT_EQ(director.scenes(), scenes + 1);

    for (const std::vector<std::string>& files : {std::vector<std::string>{}, {"there is none.png"}}) {
        // Set for each window anew; it runs before the callback for the loaded files.
        loadingWindow.setEndFun([&] { seen += "closed "; });
        loadingWindow.pushWindow(files, [&] { seen += "loaded "; }, {"music/atk.mp3", "music/notice.mp3"});
        loadingWindow.addToParent(hub.getScene());
        play("wait 1");
    }
    EXPECT_EQ(seen, "hub hub closed loaded closed loaded ");

    // A log-out leads nowhere but to the login.
    hub.popScene();
    sceneManage.gotoScene(SceneID::HomeSceneID, true, [&] { seen += "again "; });
    loginOut();
    play("until btnLogin\nwait 1");
    EXPECT_EQ(seen, "hub hub closed loaded closed loaded ");
}
