/*
 * Checks which nodes hear a touch, in what order, and how buttons turn it into a tap. The helpers
 * listen and button add nodes that append to one string, heard, so an expectation reads as a
 * transcript of the calls. The tests feed began, moved, ended and cancelled straight to the global
 * touch. The last test needs no touch and compares the looks of a menu item in its various states.
 */
#include "engine/touch.h"

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/menu.h"

using namespace engine;

class TouchTest : public testing::Test {
protected:
    TouchTest() { director.pushScene(scene); }
    ~TouchTest() override { director.forgetAllScenes(); }

    // A listener that notes what it gets: "name(" when a touch begins, then one letter for each phase.
    Node* listen(Node& parent, std::string name, int priority, bool swallows, bool seesInside = false) {
        auto* node = parent.add(make<Node>());
        // Each handler copies the name and keeps a pointer to the fixture, whose string it appends
        // to, so the nodes must not be touched after the fixture is gone. Returning true from
        // began claims the touch; the later phases go to those who claimed it.
        node->setTouchHandler({.began =
                                   [this, name](Point) {
                                       heard += name + "( ";
                                       return true;
                                   },
                               .moved = [this, name](Point) { heard += name + "m "; },
                               .ended = [this, name](Point) { heard += name + ") "; },
                               .cancelled = [this, name](Point) { heard += name + "x "; },
                               .priority = priority,
                               .swallows = swallows,
                               .seesInside = seesInside});
        return node;
    }
    MenuItem* button(Node& parent, std::string name, Point place = {100, 100}) {
        auto image = make<Layer>();
        image->setSize(50, 50);
        auto* item = parent.add(make<MenuItem>(image));
        item->setPosition(place);
        item->onTap([this, name](auto, auto*) { heard += name + " "; });
        return item;
    }
    void tap(Point point = {100, 100}) {
        touch.began(point);
        touch.ended(point);
    }

    std::shared_ptr<Scene> scene = make<Scene>();
    std::string heard;
};

TEST_F(TouchTest, GoesByPriorityThenByWhatIsOnTopUntilSomebodySwallowsIt) {
    listen(*scene, "back", -128, false);
    listen(*scene, "mask", -128, true);
    listen(*scene, "top", -128, false);
    listen(*scene, "window", -129, false);
    listen(*scene, "late", 0, false);
    listen(*scene, "hidden", -200, true)->setVisible(false);
    listen(*scene, "off", -200, true)->setTouchEnabled(false);
    // Lower numbers come first, so the window leads. Among equals the one added last is on top:
    // "top" hears the touch before "mask", which swallows it, so "back" and "late" hear nothing.
    // The two at -200 would have come first and swallowed everything, had they not been hidden or
    // switched off.
    tap();
    EXPECT_EQ(heard, "window( top( mask( window) top) mask) ");
}

TEST_F(TouchTest, StaysInsideWhatClips) {
    auto* view = scene->add(make<ClippingLayer>());
    view->setSize(200, 120);
    button(*view, "half shown");
    // The button reaches above the view's upper edge at 120, so this point is on the button but
    // outside the view. Two units lower it counts.
    tap({100, 121});
    EXPECT_EQ(heard, "");
    tap({100, 119});
    EXPECT_EQ(heard, "half shown ");
}

TEST_F(TouchTest, AListThatScrollsTakesItFromTheButtonInsideAndFromAllOthers) {
    listen(*scene, "window", -129, false);
    // As it sees inside, the list hears the touch although the button it contains lies on top.
    Node* list = listen(*scene, "list", -128, false, true);
    listen(*scene, "elsewhere", -128, false)->setDepth(-1);
    button(*list, "row");
    touch.began({100, 100});
    touch.moved({100, 102});
    // Everybody but the list loses the touch: the window is told by its "x", and the row gives no
    // tap on release. Without this call, as in the tap further down, the row acts on the release.
    touch.takeOver(list);
    touch.moved({100, 101});
    touch.ended({100, 100});
    EXPECT_EQ(heard, "window( list( windowm listm windowx listm list) ");
    heard.clear();
    tap();
    EXPECT_EQ(heard, "window( list( window) row list) ");
}

TEST_F(TouchTest, HandlersMayRemoveAnything) {
    Node* window = scene->add(make<Layer>());
    button(*scene, "below");
    window->setDepth(1);
    auto* close = button(*window, "close");
    close->onTap([&](auto, MenuItem* item) {
        heard += "close ";
        scene->removeChild(window);
        item->setEnabled(false);  // still there until the call returns
    });
    Node* other = listen(*window, "gone", 0, false);
    listen(*scene, "stays", -1000, false);
    // A priority changed after the node was added counts from the next touch: this listener now
    // comes before the buttons. It goes away with the window, so the second tap finds neither it
    // nor "close" and reaches "below".
    other->touchHandler()->priority = -129;
    tap();
    tap();
    EXPECT_EQ(heard, "stays( gone( stays) gone) close stays( stays) below ");

    // The touch ends for who vanishes, or hides, in the middle of it.
    heard.clear();
    Node* hides = listen(*scene, "hides", -500, false);
    touch.began({});
    // The cancellation isn't sent at once: "hidesx" follows "staysm", so it arrives in the
    // listener's turn during the next move.
    hides->setVisible(false);
    touch.moved({});
    touch.ended({});
    EXPECT_EQ(heard, "stays( hides( staysm hidesx stays) ");
}

TEST_F(TouchTest, AButtonActsOnlyWhenReleasedInside) {
    auto* item = button(*scene, "tap");
    touch.began({100, 100});
    EXPECT_TRUE(item->pressed());
    touch.moved({300, 100});
    EXPECT_FALSE(item->pressed());
    touch.ended({300, 100});
    // A finger that comes down outside and slides onto the button doesn't press it. Neither does
    // the release after a cancelled touch, below.
    touch.began({300, 100});
    touch.moved({100, 100});
    touch.ended({100, 100});
    touch.began({100, 100});
    touch.cancelled();
    touch.ended({100, 100});
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(item->pressed());
}

TEST_F(TouchTest, AButtonDoesWhatItMeantWhenTheFingerCame) {
    MenuItem* const row = button(*scene, "first");
    touch.began({100, 100});
    // The release runs the handler that was set when the finger came down, so this one waits for
    // the next tap.
    row->onTap([this](auto, auto*) { heard += "second "; });  // a list moves under the finger
    // The comma appends the word and then returns true, which lets the tap go on. As it was set
    // during the touch, it isn't asked about that one.
    row->beforeTap([this] { return heard += "asked ", true; });
    touch.ended({100, 100});
    tap();
    EXPECT_EQ(heard, "first asked second ");
}

TEST_F(TouchTest, ButtonsFollowTheirMenu) {
    auto* front = scene->add(make<KXMenu>());
    auto* back = scene->add(make<KXMenu>());
    back->setDepth(-1);
    button(*front, "front");
    button(*back, "back");
    tap();
    // Priority outweighs depth, so the menu behind now goes first. Once disabled it lets the touch
    // through to the front one. A button added after this call still gets the menu's priority.
    back->setPriority(-150);
    tap();
    back->setEnabled(false);
    tap();
    back->setEnabled(true);
    button(*back, "added later");
    tap();
    EXPECT_EQ(heard, "front back front added later ");
}

TEST_F(TouchTest, ADisabledButtonShieldsWhatLiesBelow) {
    button(*scene, "below");
    // Added last at the same place, so it lies on top; disabled, it takes the touch without
    // acting.
    button(*scene, "above")->setEnabled(false);
    tap();
    EXPECT_EQ(heard, "");
}

TEST_F(TouchTest, AToggleSwitchesBeforeItsHandlerRuns) {
    // The layers keep their default size, which has to be large enough for a tap at (100, 100) to
    // hit a toggle placed at (512, 384).
    auto on = make<Layer>(), off = make<Layer>();
    auto* toggle = scene->add(make<ToggleMenuItem>(on, off));
    toggle->setPosition(512, 384);
    toggle->setTag(7);
    toggle->onTap([&](std::int64_t tag, MenuItem*) {
        heard += std::to_string(tag) + (toggle->selectedIndex() == 1 && off->visibleOnScreen() ? "off " : "on ");
    });
    tap();
    tap();
    // Setting the index from code runs no handler, so heard still ends with the second tap.
    toggle->setSelectedIndex(1);
    EXPECT_EQ(heard, "7off 7on ");
}

TEST(MenuItem, ShowsTheLookOfItsState) {
    auto normal = make<Layer>(), selected = make<Layer>(), disabled = make<Layer>(), label = make<Layer>();
    auto item = make<MenuItem>(normal, selected, disabled);
    item->setLabel(label);
    // Joins the names of all looks that are attached and visible, so two shown at once would give
    // a name that matches no expectation.
    const auto shown = [&] {
        std::string looks;
        for (const auto& [look, name] : {std::pair{normal, "normal"}, {selected, "selected"}, {disabled, "disabled"}})
            if (look->parent() && look->visible()) looks += name;
        return looks;
    };
    EXPECT_EQ(shown(), "normal");
    // Refusing changes only the look: the item counts as enabled and can still be tapped.
    item->setRefusing(true);
    EXPECT_EQ(shown(), "disabled");
    EXPECT_TRUE(item->enabled());
    item->setRefusing(false);
    EXPECT_EQ(shown(), "normal");
    item->setEnabled(false);
    EXPECT_EQ(shown(), "disabled");
    EXPECT_LT(label->opacity(), 255);
    item->setSelected(true);  // the open tab: switched off, but not pale
    EXPECT_EQ(shown(), "selected");
    EXPECT_EQ(label->opacity(), 255);
    // Still selected and disabled, the item falls back to its normal look, not to the disabled
    // one.
    item->setSelectedImage(nullptr);
    EXPECT_EQ(shown(), "normal");
}
