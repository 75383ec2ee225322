/*
 * Drives the Window base class through two small windows that live as long as the program, as its
 * users do: pushWindow opens, addToParent puts the window into the scene, close or popWindow ends
 * it. Each test gets a new scene and moves time by hand with frames, while taps go through the
 * real touch code. What the windows report lands in their state per opening, in the list happened
 * or in end functions that count their calls. Since the windows outlast the tests, the fixture
 * closes them before it drops the scenes.
 */
#include "client/lib/window.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/pictures.h"
#include "engine/touch.h"

namespace {
// Shared by all tests and never emptied by the fixture: whoever compares it clears it first.
std::vector<std::string> happened;

class TestWindow : public Window {
public:
    explicit TestWindow(std::string name) : name_(std::move(name)) {}
    void pushWindow(int number) {
        // open refuses while the window is already open. The arguments of the first call then
        // stay, and no handler is set twice.
        if (!open("mailwin")) return;
        // Thrown after open has succeeded, so that whoever called has a half-opened window to
        // close again.
        if (number == broken) throw std::runtime_error("broken");
        now_->number = number;
        onTap("btnDeleteAll", [this] { popWindow(); });
        // Counts first and then closes gently. The window is still there for some frames, in which
        // a second tap could arrive.
        onTap("btnDeleteRead", [this] {
            ++now_->sent;
            close();
        });
        listen(RWPType::PlayerPoint, [this](const RefreshEvent& event) { now_->points += event.type; });
    }
    int number() const { return now_->number; }
    int points() const { return now_->points; }
    int sent() const { return now_->sent; }
    int shown() const { return now_->shown; }
    void closeGently() { close(); }
    void chooseTab(std::size_t tab) {
        // The second tab has no page of its own, so choosing it only hides mailList. The tabs also
        // take over the taps that pushWindow gave to these buttons.
        showTabs({{"btnDeleteRead", "mailList"}, {"btnDeleteAll"}}, tab,
                 [](std::size_t opened) { happened.push_back("tab " + std::to_string(opened)); });
    }
    static constexpr int broken = -1, nothingToShow = -2;

private:
    void showData() override {
        ++now_->shown;
        // Closes the window from within its own showing, the earliest moment at which a window can
        // find that it has nothing to show.
        if (now_->number == nothingToShow) popWindow();
    }
    void closed() override { happened.push_back(name_ + " closes"); }
    struct State {
        int number = 0, points = 0, sent = 0, shown = 0;
    };
    // Starts again from the zeros of State with each opening, so no test sees the counts of the
    // one before.
    PerOpening<State> now_{*this};
    std::string name_;
};
TestWindow window{"window"}, popup{"popup"};

struct WindowTest : testing::Test {
    WindowTest() {
        director.pushScene(make<Scene>());
        scene = director.runningScene();
    }
    ~WindowTest() override {
        // Has to come before the scenes go: window and popup would otherwise carry an open state
        // into the next test.
        refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
        director.forgetAllScenes();
    }
    static void tap(const char* name) {
        // The button must exist in the layout of window; popup can't be tapped this way. The touch
        // goes to the middle of the button's box on the screen.
        const Node* node = window.layout().find(name);
        const Rect box = node->screenBox();
        touch.began({box.x + box.width / 2, box.y + box.height / 2});
        touch.ended({box.x + box.width / 2, box.y + box.height / 2});
    }
    static void frames(int count) {
        while (count--) director.frame(0.1f);
    }
    Node* scene;
};
}  // namespace

TEST_F(WindowTest, TheChosenTabShowsItsPage) {
    happened.clear();
    window.pushWindow(1);
    window.addToParent(scene);
    frames(5);
    window.chooseTab(0);
    tap("btnDeleteRead");  // is open already
    EXPECT_TRUE(window.layout().get("mailList")->visible());
    tap("btnDeleteAll");
    EXPECT_FALSE(window.layout().get("mailList")->visible());
    EXPECT_TRUE(window.layout().get<MenuItem>("btnDeleteAll")->selected());
    EXPECT_FALSE(window.layout().get<MenuItem>("btnDeleteRead")->selected());
    tap("btnDeleteRead");
    EXPECT_TRUE(window.layout().get("mailList")->visible());
    // The tap on the tab that was open already has told nothing, so there are three entries for
    // four choices.
    EXPECT_EQ(happened, (std::vector<std::string>{"tab 0", "tab 1", "tab 0"}));
}

TEST_F(WindowTest, StandsInTheMiddleOfWhatItOpensOver) {
    auto* part = scene->add(make<Layer>());
    part->setSize(400, 300);
    part->setPosition(500, 100);
    window.pushWindow(1);
    window.addToParent(part);
    const Rect box = window.getWindow()->screenBox();
    // The middle of the part on the screen: 500 + 400 / 2 and 100 + 300 / 2.
    EXPECT_EQ((Point{box.x + box.width / 2, box.y + box.height / 2}), (Point{700, 250}));
}

TEST_F(WindowTest, KeepsItsFirstArgumentsWhileItIsOpen) {
    window.pushWindow(1);
    window.addToParent(scene);
    window.pushWindow(2);
    EXPECT_EQ(window.number(), 1);
    window.popWindow();
    window.pushWindow(3);
    EXPECT_EQ(window.number(), 3);
}

// Who comes from the bag to a lost fight finds the bag there too.
TEST_F(WindowTest, OpensWhereThePlayerIsThoughItLiesOpenInASceneBelow) {
    int ended = 0;
    window.setEndFun([&] { ++ended; });
    openOver(scene, window, 1);
    director.pushScene(make<Scene>());
    // The window still lies open in the scene below, yet this opening counts as new and takes the
    // 2. The end function moves along without being run, and runs at the one real close.
    openOver(director.runningScene(), window, 2);
    EXPECT_EQ(window.number(), 2);
    EXPECT_TRUE(window.getWindow()->running());
    EXPECT_EQ(ended, 0);
    window.popWindow();
    EXPECT_EQ(ended, 1);
}

TEST_F(WindowTest, RunsItsEndFunctionOnceHoweverOftenItCloses) {
    static int ends = 0;
    window.setEndFun([] { ++ends; });
    window.pushWindow(1);
    window.addToParent(scene);
    frames(10);
    window.closeGently();
    // The second call finds the window closing, and popWindow below finds it closed; neither may
    // run the end function again.
    window.closeGently();
    frames(10);
    window.popWindow();
    EXPECT_EQ(window.getWindow(), nullptr);
    EXPECT_EQ(ends, 1);
}

TEST_F(WindowTest, ClosesFromInsideItsOwnTap) {
    window.pushWindow(1);
    window.addToParent(scene);
    frames(10);
    // The handler calls popWindow, so the window goes while its own button is still dealing with
    // the touch. The frame afterwards would stumble over anything left behind.
    tap("btnDeleteAll");
    EXPECT_EQ(window.getWindow(), nullptr);
    frames(1);
}

TEST_F(WindowTest, ADoubleTapSendsOnce) {
    window.pushWindow(1);
    window.addToParent(scene);
    frames(10);
    tap("btnDeleteRead");
    frames(1);
    tap("btnDeleteRead");
    EXPECT_EQ(window.sent(), 1);
}

TEST_F(WindowTest, OpensAfreshWhenItsParentHasGone) {
    // Static, because the window is still open when the body ends and is closed by the fixture's
    // destructor, when locals are gone.
    static int ends = 0;
    auto* parent = scene->add(make<Layer>());
    window.setEndFun([] { ++ends; });
    window.pushWindow(1);
    window.addToParent(parent);
    parent->removeFromParent();
    // The window object outlives its parent here, so getWindow alone doesn't tell whether the
    // window is open; isOpen does.
    EXPECT_NE(window.getWindow(), nullptr);
    EXPECT_FALSE(window.isOpen());
    window.pushWindow(2);
    EXPECT_TRUE(window.isOpen());
    EXPECT_EQ(window.number(), 2);
    EXPECT_EQ(ends, 0);
}

TEST_F(WindowTest, AnEndFunctionThatAnotherOneSetsIsKept) {
    static std::string ends;
    window.setEndFun([] {
        ends += "first ";
        // The new function is set while the old one runs. Clearing the end function after the call
        // instead of before it would lose this one.
        window.setEndFun([] { ends += "second "; });
        openOver(director.runningScene(), window, 2);
    });
    openOver(scene, window, 1);
    window.popWindow();
    EXPECT_EQ(window.number(), 2);
    window.popWindow();
    EXPECT_EQ(ends, "first second ");
}

TEST_F(WindowTest, ShowsChangedDataOnceInAFrame) {
    openOver(scene, window, 1);
    frames(1);
    const int before = window.shown();
    dataChanged();
    dataChanged();
    // dataChanged only makes a note; showData follows with a later frame, once for both calls.
    EXPECT_EQ(window.shown(), before);
    frames(2);
    EXPECT_EQ(window.shown(), before + 1);
}

TEST_F(WindowTest, AnErrorWhileItOpensClosesItAgain) {
    static int ends = 0;
    window.setEndFun([] { ++ends; });
    // The error goes to stderr instead of to the caller of openOver; captured here to look for its
    // text.
    testing::internal::CaptureStderr();
    openOver(scene, window, TestWindow::broken);
    EXPECT_NE(testing::internal::GetCapturedStderr().find("broken"), std::string::npos);
    EXPECT_FALSE(window.isOpen());
    EXPECT_EQ(ends, 1);
}

TEST_F(WindowTest, MayCloseAtOnceWhereItHasNothingToShow) {
    openOver(scene, window, TestWindow::nothingToShow);
    EXPECT_FALSE(window.isOpen());
    EXPECT_TRUE(scene->children().empty());
}

TEST_F(WindowTest, APickerTellsWhatWasPicked) {
    struct Picker : PickerWindow<int> {
        void pushWindow() { open("mailwin"); }
        using PickerWindow::pick;
    };
    static Picker picker;
    static std::vector<std::optional<int>> told;
    for (const bool picks : {true, false}) {
        picker.setEndFun([](std::optional<int> picked) { told.push_back(picked); });
        openOver(scene, picker);
        frames(10);
        if (picks) picker.pick(7);
        frames(10);
        // After a pick the window has closed by itself, and this call must not add a second
        // answer. Without a pick it is what closes the window, and the answer is empty.
        picker.popWindow();
    }
    EXPECT_EQ(told, (std::vector<std::optional<int>>{7, std::nullopt}));
}

TEST_F(WindowTest, ALogOutClosesThePopupBeforeTheWindowBelow) {
    happened.clear();
    window.pushWindow(1);
    window.addToParent(scene);
    popup.pushWindow(2);
    // The popup hangs from the window's own node, so it has to be closed before that node goes.
    popup.addToParent(window.getWindow(), 1000);
    refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
    EXPECT_EQ(happened, (std::vector<std::string>{"popup closes", "window closes"}));
}

TEST_F(WindowTest, ThePicturesOfItsFaceGoWithIt) {
    window.pushWindow(1);
    window.addToParent(scene);
    EXPECT_TRUE(pictures.frame("face_mail_keeper.png"));
    window.popWindow();
    // The pictures needn't go at once; they have 0.7 seconds.
    frames(7);
    EXPECT_FALSE(pictures.frame("face_mail_keeper.png"));
}

TEST_F(WindowTest, TakesTouchesFromWhatLiesBelowItsMask) {
    int taps = 0;
    auto* below = scene->add(make<Layer>());
    // Answers with the count, which is never 0, so it also takes each touch that reaches it.
    below->setTouchHandler({.began = [&](Point) { return ++taps; }, .moved = {}, .ended = {}, .priority = -200});
    window.pushWindow(1);
    window.addToParent(scene);
    touch.began({5, 5});
    touch.ended({5, 5});
    EXPECT_EQ(taps, 0);
    window.popWindow();
    touch.began({5, 5});
    touch.ended({5, 5});
    EXPECT_EQ(taps, 1);
}

TEST_F(WindowTest, HearsEventsOnlyWhileItIsOpen) {
    window.pushWindow(1);
    // Heard though the window has no parent yet: listening starts in pushWindow, not in
    // addToParent.
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerPoint, .type = 2});
    EXPECT_EQ(window.points(), 2);
    window.popWindow();
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerPoint, .type = 2});
    // 0 and not 2: the count went with the opening, and the second event wasn't heard.
    EXPECT_EQ(window.points(), 0);
}
