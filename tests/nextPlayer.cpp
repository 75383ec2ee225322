// Somebody logs out, wherever he is and whatever stands open, and another player comes: nothing of the first is left.
#include "client/activities/activityScene.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/login/logOut.h"
#include "client/login/loginData.h"
#include "engine/pictures.h"
#include "engine/scheduler.h"
#include "engine/textLabel.h"
#include "tests/anyOrder.h"

namespace {

constexpr int firstScene = SceneID::LoginSceneID, lastScene = SceneID::XianMengBattleSceneID;
constexpr std::size_t scenes = lastScene - firstScene + 1;

// But for what counts down, and what others say meanwhile.
void gatherTexts(const Node& node, std::string& texts) {
    static const std::set<std::string> others{"nodeWorldChat", "nodeMin", "labContent"};
    if (!node.visible() || others.contains(node.name())) return;
    if (const auto* const label = dynamic_cast<const TextLabel*>(&node); label && label->text().find(':') == 2)
        return;
    else if (label)
        texts += label->text() + "\n";
    for (const auto& child : node.children()) gatherTexts(*child, texts);
}

// What there is while somebody plays, and must not outlive his log-out: the nodes of all scenes, covered ones too, and
// the timers that have started since he came.
class Belongings {
public:
    void gather() {
        for (int id = firstScene; id <= lastScene; ++id)
            if (Node* const scene = sceneOf(static_cast<SceneID::Value>(id))) gather(*scene, "");
        lastTimer_ = newTimer();
    }
    std::string left() const {
        std::string left;
        for (const auto& [path, node] : nodes_)
            if (!node.expired()) left += path + "\n";
        for (auto timer = firstTimer_; timer < lastTimer_; ++timer)
            if (scheduler.running(timer)) left += "timer " + std::to_string(timer - firstTimer_) + "\n";
        return left;
    }

private:
    // They are numbered as they start.
    static Scheduler::Timer newTimer() {
        const Scheduler::Timer timer = scheduler.after(0, [] {});
        scheduler.remove(timer);
        return timer;
    }
    void gather(Node& node, const std::string& above) {
        const std::string path = node.name().empty() ? above : above + "/" + node.name();
        nodes_.emplace_back(path, node.weak_from_this());
        for (const auto& child : node.children()) gather(*child, path);
    }

    std::vector<std::pair<std::string, std::weak_ptr<Node>>> nodes_;
    Scheduler::Timer firstTimer_ = newTimer(), lastTimer_ = firstTimer_;
};

// In two halves, since all scenes take long.
class NextPlayer : public AnyOrder, public testing::WithParamInterface<int> {};
INSTANTIATE_TEST_SUITE_P(Half, NextPlayer, testing::Values(0, 1));

}  // namespace

// Two play by turns. Each logs out in the next scene, with the next windows open over it, and finds hub and login scene
// as he did before.
TEST_P(NextPlayer, FindsNothingOfTheLastOne) {
    start();
    for (const int player : {1, 2}) logIn(player);  // the first time there is news
    std::map<int, std::string> hubs, logins;
    std::string story;
    const auto expectSame = [&](std::map<int, std::string>& before, int player) {
        letGoOn(3);
        std::string texts;
        gatherTexts(*director.runningScene(), texts);
        EXPECT_EQ(texts, before.emplace(player, texts).first->second) << story;
    };
    // Reading them for each hub would take most of the time.
    std::vector<std::shared_ptr<const void>> kept;
    for (const char* const sheet : {"home/homeScene", "home/home", "home/info", "social/social"})
        kept.push_back(pictures.keepSheet(sheet));

    const auto windows = samples();
    Belongings ofTheLast;
    int player = 1;
    for (int id = firstScene + GetParam(); id <= lastScene; id += 2) {
        player = 3 - player;
        Belongings belongings;
        logIn(player);
        expectSame(hubs, player);
        EXPECT_EQ(ofTheLast.left(), "") << story;

        activityScene.setActivityType(ActivityType::ActivityAll);
        if (id == SceneID::BattleSceneID)
            tell("open battle");  // somebody has to fight there
        else
            sceneManage.gotoScene(static_cast<SceneID::Value>(id));
        for (auto window = static_cast<std::size_t>(id - firstScene); window < windows.size(); window += scenes)
            tell("open " + windows[window] + "\nwait 0.2");
        for (int gestures = 0; gestures < 5; ++gestures) finger.play();
        belongings.gather();
        story = finger.story();

        guideWindow.setIsGuide(false);  // it would go on when he comes back
        loginOut();
        EXPECT_EQ(loginData.accountName + loginData.uId + loginData.tokenID, "");
        expectSame(logins, player);
        EXPECT_EQ(complaints(), "") << story;
        ofTheLast = belongings;
    }
    EXPECT_NE(hubs[2].find("游人2"), std::string::npos);
}
