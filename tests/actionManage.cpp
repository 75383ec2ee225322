/*
 * Steps the director by hand over a fresh scene for each test, then checks which picture the
 * sprites show and what the scene still holds.
 */
#include "client/common/actionManage.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/pictures.h"
#include "engine/sprite.h"

namespace {
struct ActionManageTest : testing::Test {
    ActionManageTest() { director.pushScene(make<Scene>()); }
    ~ActionManageTest() override { director.forgetAllScenes(); }
};
}  // namespace

TEST_F(ActionManageTest, FiguresMoveThroughTheirFrames) {
    constexpr char name[] = "xuanZhong";
    const auto once = actionManage.createMC2("common/frame/xuanZhong", name, false);
    const auto loop = actionManage.createMC2("common/frame/xuanZhong", name, true);
    director.runningScene()->addChild(once);
    director.runningScene()->addChild(loop);
    // 19 steps of 0.05 s make 0.95 s: the single run rests on picture 8, while the loop has begun
    // again and is at picture 2.
    for (int frame = 0; frame < 19; ++frame) director.frame(0.05f);
    EXPECT_EQ(once->frame(), pictures.frame("xuanZhong_8.png"));
    EXPECT_EQ(loop->frame(), pictures.frame("xuanZhong_2.png"));
    EXPECT_EQ(actionManage.createMC("no/sheet", 1, true)->frame(), nullptr);
}

TEST_F(ActionManageTest, AnEffectGoesWhenItHasPlayed) {
    int ended = 0;
    // The effect joins the scene by itself; within 3 s it must have called back once and be gone
    // again.
    actionManage.createCCBAction("propChange", director.runningScene(), {}, [&] { ++ended; });
    for (int frame = 0; frame < 30; ++frame) director.frame(0.1f);
    EXPECT_EQ(ended, 1);
    EXPECT_TRUE(director.runningScene()->children().empty());
}
