/*
 * Plays the hub as a player would: packets go straight into the client's data, touches go to the
 * screen, frames pass, and then nodes, windows and a counter are looked at. The Home fixture needs
 * no server. Its own doors stand in for four systems, so a tap that gets through shows as a rise
 * in entered. Scenes, windows and player data are global objects, so the fixture brings a player
 * in first and closes windows and scenes at the end. Tests on HomeOfAPlayer work on a server
 * account instead and call serve() before they expect the client to know of a change.
 */
#include <gtest/gtest.h>

#include "client/activities/activityPanel.h"
#include "client/battle/levelUpWindow.h"
#include "client/campaign/instanceScene.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/festivalData.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/menu/menuData.h"
#include "client/menu/menuWindow.h"
#include "client/menu/wayIn.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/profile/headSetWindow.h"
#include "engine/clock.h"
#include "engine/digital.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "tests/playing.h"

using SysytemID::Area;
using SysytemID::DuoBao;
using SysytemID::XianGuan;

namespace {

// The braces refuse a constant that does not fit into eight bits, so a wrong system number fails
// to compile instead of wrapping round.
void receiveOpen(std::initializer_list<std::uint8_t> systems) {
    packet::OpenSystems packet;
    packet.systems = systems;
    menuData.receiveHadOpenedSystem(packet);
}

// What a tap has entered. These doors stand before those of the features.
int entered = 0;
// The count has already risen when it is compared, so the answer is true and the visit counts as
// accepted.
bool enterTestSystem(const Visit&) { return ++entered > 0; }

struct Home : testing::Test {
    Home() {
        // The unary plus turns the constants into plain numbers, so that the braced list has one
        // type to deduce.
        for (const int system : {+XianGuan, +SysytemID::XianJi, +SysytemID::MingJiang, +SysytemID::BuZhen})
            new WayIn({.system = system, .door = enterTestSystem});
        director.pushScene(make<Scene>());
        setLevel(12);
        // This first list is the baseline. Systems in later lists count as new only against it,
        // which is why newOpenSystems() starts out empty.
        receiveOpen({Area, DuoBao});
    }
    ~Home() override {
        // Windows are told to close while the scenes they stand on still exist; the scenes are
        // dropped after that.
        refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
        director.forgetAllScenes();
    }
    static void setLevel(std::uint16_t level) {
        packet::UserInfo info;
        info.playerID = 1;
        info.playerLv = level;
        playerInfo.receivePlayerInfo(info);
    }
    static void enter() {
        sceneManage.gotoScene(SceneID::HomeSceneID);
        pass(0.1f);
    }
    // Time runs in steps of 0.05 seconds, so that animations and delays see ordinary frames and
    // not one long jump. pass(0.1f) makes two frames. Any rest above zero costs a whole frame, so
    // slightly more time than asked for may go by.
    static void pass(float seconds) {
        for (; seconds > 0; seconds -= 0.05f) director.frame(0.05f);
    }
    static Node* find(const std::string& name) { return homeScene.layout().get(name); }
    static Node* image(int system) { return find("homeScene_img_" + std::to_string(system)); }
    // Asks the node for its place at the moment of the call. A point kept from before the wheel
    // turned or a row closed up would miss.
    static Point middle(const Node* node) {
        return node->toScreenSpace({node->size().width / 2, node->size().height / 2});
    }
    // Needs at least one place. The first is sent twice, as the touch and as a move by nothing:
    // {500, 470} begins at 500, moves to 500 and 470, and ends at 470. No frame passes in between,
    // so whatever goes on after the release needs a pass() afterwards.
    static void swipe(std::initializer_list<float> places) {
        touch.began({*places.begin(), 350});
        for (const float x : places) touch.moved({x, 350});
        touch.ended({*(places.end() - 1), 350});
    }
    static void tap(Point point) {
        touch.began(point);
        touch.ended(point);
    }
    static float angle() { return find("wheel")->rotation(); }
};

}  // namespace

// Does without the Home fixture, whose counting doors would answer in place of the features' own.
TEST(OpenSystems, HaveAWayInWhenALevelAnnouncesThem) {
    for (const auto& [id, system] : menuData.openSystemInfoAry.rows())
        EXPECT_TRUE(WayIn::to(system.id).door) << system.des;
}

TEST_F(Home, LearnsWhatOpensWhileItIsThere) {
    EXPECT_TRUE(menuData.newOpenSystems().empty()) << "what the player came with is nothing new";
    receiveOpen({Area, DuoBao, SysytemID::MingJiang});
    // A list is the whole state and not an addition. Area is missing here and counts as locked
    // again, while MingJiang, new since the list before, stays among the new ones beside XianJi.
    receiveOpen({DuoBao, SysytemID::MingJiang, SysytemID::XianJi});
    EXPECT_EQ(menuData.newOpenSystems(), (std::set<int>{SysytemID::MingJiang, SysytemID::XianJi}));
    EXPECT_TRUE(menuData.locked(SysytemID::MingJiang)) << "until its lock has been seen to go";
    EXPECT_TRUE(menuData.locked(Area)) << "the server took it back";
    // XianGuan was in none of the lists, so its being open does not depend on the server's word.
    EXPECT_FALSE(menuData.locked(XianGuan)) << "open from the start";
    forgetPlayer();
    EXPECT_FALSE(menuData.hadOpenSystems());
    EXPECT_TRUE(menuData.newOpenSystems().empty());
}

TEST_F(Home, TheTutorialReachesItsTargets) {
    using namespace MainStepType;
    setLevel(60);
    enter();
    // DuoBao needs its qualifier, because the using declaration at the top of the file brings in a
    // system of the same name and the plain word would be ambiguous.
    for (const auto step : {ZhenRong, FuBen2Battle, DengJiLiBao, XianGuanChouJiang, HuoBanShangZhen, FuBen56Battle,
                            MainStepType::DuoBao, ZhuangBeiQiangHua, JingJiChang, XianJiaXiaoDian, XianMoBaoJian,
                            MainStepType::XianMeng, DengTianTa, MainStepType::FengShenBang}) {
        guideWindow.initStep(step);
        // The hub is not entered anew for the steps of this loop, so it is told to look for the
        // step's target.
        homeScene.showGuideHint();
        pass(0.3f);
        EXPECT_TRUE(guideWindow.getWindow()) << static_cast<int>(step);
    }
    guideWindow.initStep(ZhenRong);
    pass(0.3f);
    tap(middle(find("btnMenu")));
    // The tap opens the ring menu, which takes its time to appear. Only then can the second part
    // of the step point at an entry in it.
    pass(4);
    EXPECT_TRUE(guideWindow.isAt(ZhenRong, 2));
    EXPECT_TRUE(guideWindow.getWindow()) << "the ring's entry";
}

TEST_F(Home, TheWheelTurnsWithinItsBounds) {
    enter();
    const float start = angle();
    // The finger goes 30 points to the left, and 30 / 15 makes 2 degrees. After the release the
    // wheel runs on by 30 / 20 = 1.5 degrees, which gives the 3.5 checked below.
    swipe({500, 470});
    EXPECT_NEAR(angle(), start - 2, 0.01) << "15 points a degree";
    pass(0.6f);
    EXPECT_NEAR(angle(), start - 3.5, 0.01) << "and on by a degree for each 20 of the whole swipe";
    // Far more than the wheel has room for: one such swipe covers 800 points, about 53 degrees
    // under the finger and 40 more after it.
    for (int times = 0; times < 8; ++times) {
        swipe({900, 500, 100});
        pass(0.6f);
    }
    EXPECT_LE(angle(), -60);
    const float furthest = angle();
    // Compared without a frame in between, so this is about the drag itself: at the bound it must
    // not move the wheel at all. The swipe back has to take effect at once, without first working
    // off the distance swiped in vain.
    swipe({500, 400});
    EXPECT_EQ(angle(), furthest);
    swipe({400, 430});
    EXPECT_GT(angle(), furthest);
}

// Six points away is a drag, even if the finger returns to where it began and lifts there. Five
// points is still a tap, since a finger is seldom quite still.
TEST_F(Home, ADragOpensNothing) {
    enter();
    const Point building = middle(image(XianGuan));
    touch.began(building);
    touch.moved(building + Point{6, 0});
    touch.moved(building);
    touch.ended(building);
    pass(0.3f);
    EXPECT_EQ(entered, 0);
    touch.began(building);
    touch.moved(building + Point{5, 0});
    touch.ended(building + Point{5, 0});
    pass(0.3f);
    EXPECT_EQ(entered, 1);
}

TEST_F(Home, TheArenasSignDoesNotOpenTheInnBelowIt) {
    enter();
    // Counts from zero here, whatever has been entered before in the same process.
    entered = 0;
    const Point sign = image(Area)->toScreenSpace({image(Area)->size().width / 2, 30});
    // Both pictures have to cover the point, or the tap would prove nothing. Area has no counting
    // door, so a count that stays at zero means that the inn's door stayed shut.
    ASSERT_TRUE(image(XianGuan)->covers(sign)) << "the empty sky above its roof";
    tap(sign);
    pass(0.5f);
    EXPECT_EQ(entered, 0);
}

TEST_F(Home, ADragOpensNothingOnAFastScreen) {
    enter();
    Point finger = middle(image(XianGuan)) - Point{20, 0};
    touch.began(finger);
    // The steps are 4 points long, less than the 5 a tap may stray, but together they make 20. The
    // distance has to be taken from where the touch began; taken from picture to picture, this
    // would pass for a tap. The finger lifts right at the middle of the building.
    for (int picture = 0; picture < 5; ++picture) {
        clock::advance(0.008);
        touch.moved(finger = finger + Point{4, 0});
    }
    touch.ended(finger);
    pass(0.3f);
    EXPECT_EQ(entered, 0);
}

TEST_F(Home, WhereNothingIsBuiltYetATapIsTold) {
    constexpr int inventedSystem = 998;
    // An ID without a way in still yields a door that can be handed to go(), which then answers
    // false and tells the player.
    EXPECT_FALSE(go(WayIn::to(inventedSystem).door, {}));
    EXPECT_TRUE(alert.isShow());
}

TEST_F(Home, ANewBuildingLosesItsLockBeforeItCanBeEntered) {
    enter();
    // Reads the lock drawn on the building and not menuData.locked(), as the test is about what
    // the player sees.
    const auto locked = [](int system) { return find("homeScene_frame" + std::to_string(system))->visible(); };
    EXPECT_FALSE(locked(Area));
    EXPECT_TRUE(locked(SysytemID::XianJi));
    // Opens the window that covers the hub. The level and the new system arrive underneath it, and
    // the lock has to wait until somebody can see it go.
    tap(middle(find("btnHeadBg")));
    setLevel(13);
    receiveOpen({Area, DuoBao, SysytemID::XianJi});
    EXPECT_TRUE(locked(SysytemID::XianJi)) << "a window covers the hub";
    headSetWindow.popWindow();
    pass(0.1f);
    EXPECT_FALSE(locked(SysytemID::XianJi));
    tap(middle(image(SysytemID::XianJi)));
    pass(0.3f);
    EXPECT_EQ(entered, 0) << "the animation keeps touches away";
    // Long enough for the unlocking to end. The same tap on the same place now gets through, so it
    // was the animation that held back the first one.
    pass(3);
    tap(middle(image(SysytemID::XianJi)));
    pass(0.3f);
    EXPECT_EQ(entered, 1);
}

TEST_F(Home, ALogOutStartsNoTutorial) {
    enter();
    tap(middle(find("btnHeadBg")));
    receiveOpen({Area, DuoBao, SysytemID::MingJiang});
    // Closing the window uncovers the hub while MingJiang is still new, which is otherwise the
    // moment for what is new to be shown. A log-out closes windows in the same way and must not
    // set that off.
    refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
    pass(0.1f);
    EXPECT_FALSE(guideWindow.getIsGuide());
}

// Wherever it came from: a raid, a quest, ten snatches at once.
TEST_F(Home, ALevelIsToldOnceNothingCoversAHubAndLeadsToWhatItBrings) {
    const auto reach = [](std::uint16_t level) {
        playerInfoData.receivePlayerUpgrade({level});
        dataChanged();
        pass(0.1f);
    };
    // Expects the window to be there already. Half a second after it is closed it must still be
    // gone, so the same level is not told twice.
    const auto confirm = [] {
        EXPECT_TRUE(levelUpWindow.isOpen());
        levelUpWindow.popWindow();
        pass(0.5f);
        EXPECT_FALSE(levelUpWindow.isOpen());
    };
    enter();
    tap(middle(find("btnHeadBg")));
    reach(25);
    EXPECT_FALSE(levelUpWindow.isOpen()) << "a window covers the hub";
    headSetWindow.popWindow();
    pass(0.1f);
    confirm();
    EXPECT_TRUE(guideWindow.isAt(MainStepType::HuoDongFuBen));

    homeScene.popScene();
    sceneManage.gotoScene(SceneID::InstanceSceneID);
    // Ends the tutorial that the first level has started, so that what is seen next comes from the
    // next level.
    guideWindow.setIsGuide(false);
    receiveOpen({Area, DuoBao, SysytemID::MingJiang});
    // Lower than the 25 before, and told all the same: the window answers the message and does not
    // compare levels.
    reach(19);
    confirm();
    EXPECT_TRUE(instanceScene.isOpen()) << "the ring menu is here, too";
    EXPECT_TRUE(guideWindow.isAt(MainStepType::XianMoBaoJian));
    EXPECT_TRUE(guideWindow.getWindow());
    guideWindow.setIsGuide(false);
    receiveOpen({Area, DuoBao, SysytemID::MingJiang, SysytemID::XianJi});
    reach(20);
    confirm();
    EXPECT_FALSE(instanceScene.isOpen()) << "a building opens at home";
}

TEST_F(Home, ButtonsCloseUp) {
    const auto receive = [](int key, int left, int used) {
        packet::PlayerTimesCollection collection;
        // The braces allow no silent narrowing, hence the casts from int to the record's 16-bit
        // fields.
        collection.records.push_back(
            {static_cast<std::uint16_t>(key), static_cast<std::uint16_t>(left), static_cast<std::uint16_t>(used), 0});
        timesCDConfigData.receiveTimesCollection(collection);
        dataChanged();
        pass(0.1f);
    };
    enter();
    // Both places are noted before a button goes, because the nodes themselves move. The third
    // button stands to the left of the second.
    const float second = middle(find("btnLoginAward")).x, third = middle(find("btnKaiFuQianDao")).x;
    EXPECT_LT(third, second);
    receive(TimesCDType::TCDT_LoginAward, 0, 28);
    EXPECT_FALSE(find("btnLoginAward")->visibleOnScreen());
    EXPECT_EQ(middle(find("btnKaiFuQianDao")).x, second);
    // Nothing is left in either message; the number used, 28 or 29, decides whether the button is
    // shown. When it comes back, its neighbour returns to the third place.
    receive(TimesCDType::TCDT_LoginAward, 0, 29);
    EXPECT_EQ(middle(find("btnKaiFuQianDao")).x, third);
}

TEST_F(Home, TheRingTurnsByOneSlotAndShowsWhatIsNew) {
    enter();
    receiveOpen({Area, DuoBao, SysytemID::MingJiang});
    menuWindow.pushWindow();
    menuWindow.addToParent(homeScene.lowerLayer());
    pass(5);
    // Being shown in the ring is what takes a system off the list of new ones.
    EXPECT_TRUE(menuData.newOpenSystems().empty());
    const auto entryInFront = [] {
        // Compared with the count before the tap, so earlier visits do not matter. The reset
        // afterwards makes the ring ready for the next tap.
        const int before = entered;
        tap({512, 250});
        pass(0.1f);
        menuWindow.resetMenuWindow();
        return entered > before;
    };
    EXPECT_TRUE(entryInFront());
    for (int times = 0; times < 2; ++times) {
        swipe({400, 501});
        pass(0.3f);
    }
    // A swipe of 100 points is too short, while the 101 above turn the ring by one slot. If this
    // one turned it as well, the third slot would be in front and not the second.
    swipe({400, 500});
    pass(0.3f);
    EXPECT_TRUE(entryInFront()) << "two slots back stands the line-up";
}

// --- with the server
struct HomeOfAPlayer : Playing {
    // The frame first lets the button catch up with the latest data. Then it is activated
    // directly, so its place on the screen plays no part.
    static void tap(MenuItem* button) {
        director.frame(0.1f);
        button->activate();
    }
};

TEST_F(HomeOfAPlayer, ALevelOpensABuilding) {
    EXPECT_TRUE(menuData.locked(DuoBao));
    EXPECT_TRUE(menuData.newOpenSystems().empty());
    // Asks the server's account for the level and not the client, which hears of it only through
    // serve() below.
    while (account.of<Player>().info.playerLv < menuData.getOpenSystemInfo(DuoBao)->openValue)
        givePoint(account, PlayerPoint::PT_Exp, 1000, false);
    serve();
    EXPECT_TRUE(menuData.newOpenSystems().contains(DuoBao));
}

TEST_F(HomeOfAPlayer, BuysStamina) {
    sceneManage.gotoScene(SceneID::HomeSceneID);
    const auto* const stamina = homeScene.layout().get<Digital>("digital_tili");
    EXPECT_EQ(stamina->text(), "150/150");
    tap(homeScene.layout().get<MenuItem>("btnBuyTiLi"));
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    // The purchase is still on its way, so the button has to stay out of reach until the answer
    // has brought the new price.
    EXPECT_TRUE(smallLoading.isLoading()) << "the next question would name the old price";
    serve();
    EXPECT_FALSE(smallLoading.isLoading());
    // 60 more than before: bought stamina may go beyond the 150 that are shown as the limit.
    EXPECT_EQ(stamina->text(), "210/150");
}

TEST_F(HomeOfAPlayer, ASlowClockKeepsNoMealWarm) {
    festivalData.sendZhaiFanInfo();
    serve();
    EXPECT_TRUE(ActivityPanel::waitsAt(ActivityID::ZhaiFan));
    // Takes the server's time, here three hours ahead of the client's own clock. The meal has to
    // be judged by that time, by which it is over.
    playerInfo.setServerTimeMistake(static_cast<std::uint32_t>(engine::clock::now()) + 3 * 3600);
    EXPECT_FALSE(ActivityPanel::waitsAt(ActivityID::ZhaiFan)) << "or its dot would stay for hours";
}
