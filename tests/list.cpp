/*
 * Drives lists, scroll views and tables with simulated fingers, wheels and frames, and checks
 * where their rows end up on the screen. The fixture puts one list into a scene; a test fills it,
 * moves the global touch and lets frames pass, so that a scroll can run out before it is measured.
 * The y axis points up, so ten rows stand at their top with the offset -700 and at their end with
 * 0. Item indices count from 0, the rows' tags and the pages from 1.
 */
#include <gtest/gtest.h>

#include "client/lib/askFor.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/menu.h"
#include "engine/tableView.h"
#include "engine/textLabel.h"
#include "engine/touch.h"

using namespace engine;

namespace {
// A list of 200 by 300 in the corner of a scene, with rows of 200 by 100 that hold a button.
struct Lists : testing::Test {
    Lists() {
        list->setAnchor(0, 0);
        list->setSize(200, 300);
        list->setListItemSize({200, 100});
        auto scene = make<Scene>();
        scene->addChild(list);
        director.pushScene(scene);
    }
    // The director outlives the fixture, so without this the next test would start with this one's
    // scene still on the stack.
    ~Lists() override { director.forgetAllScenes(); }

    // Appends to what is there and starts again with tag 1, so a test that wants fresh rows calls
    // removeAll() first. The row is captured by value: a tap on the button of item 0 puts 1 into
    // taps.
    void fill(int rows) {
        for (int row = 1; row <= rows; ++row) {
            auto button = make<MenuItem>();
            button->setSize(180, 80);
            button->setPosition(100, 50);
            button->onTap([this, row](std::int64_t, MenuItem*) { taps.push_back(row); });
            auto item = KXDataListItem::create();
            item->setTag(row);
            item->addChild(button);
            list->addDataItem(item);
        }
    }
    // A finger's way, a frame for each tenth of it.
    static void drag(Point from, Point to) {
        // The frames between the moves give the drag a duration, 0.16 seconds in ten steps, and
        // with it a speed. The release follows the last frame directly, so the list still has that
        // speed when it is let go.
        touch.began(from);
        for (int part = 1; part <= 10; ++part) {
            touch.moved(from + (to - from) * (static_cast<float>(part) / 10));
            director.frame(0.016f);
        }
        touch.ended(to);
    }
    // Rounds up to whole frames: 0.2 seconds take 13 of them.
    static void wait(float seconds) {
        for (; seconds > 0; seconds -= 0.016f) director.frame(0.016f);
    }
    // The upper edge of a row on the screen, which is right only for rows 100 high.
    float top(std::size_t item) const { return list->item(item)->screenBox().y + 100; }

    std::shared_ptr<KXDataList> list = make<KXDataList>();
    std::vector<int> taps;
};
}  // namespace

TEST_F(Lists, TheFirstItemStandsOnTopAndStaysThere) {
    fill(10);
    EXPECT_EQ(top(0), 300);
    EXPECT_EQ(top(1), 200);
    // The view's height less that of the contents: 300 - 10 * 100.
    EXPECT_EQ(list->getContentOffset(), (Point{0, -700}));
    list->setContentOffset({0, 0});
    EXPECT_EQ(top(9), 100);
    // A pointer that shares ownership, since the row has to outlive its removal to be put in again
    // at the front.
    const std::shared_ptr<Node> kept = list->item(9)->shared_from_this();
    list->removeDataItem(kept.get());
    EXPECT_EQ(top(8), 100);  // the end moved up to the view's
    EXPECT_TRUE(kept->alive());
    list->insertDataItem(kept, 0);
    list->setContentOffset({0, -700});
    EXPECT_EQ(top(0), 300);
    EXPECT_EQ(list->item(0)->tag(), 10);
    list->removeAll();
    fill(2);
    EXPECT_EQ(top(0), 300);
}

TEST_F(Lists, FreePlacesShowBehindAFewRows) {
    const auto places = make<Node>(), note = make<Node>();
    places->setName("places");
    for (const auto& child : {places, note}) list->addChild(child);
    // Three rows fill the 300 of the view exactly and still count as few; the fourth hides the
    // places. The nameless child shows for an empty list alone.
    for (const int rows : {1, 3, 4, 0}) {
        list->removeAll();
        fill(rows);
        EXPECT_EQ(places->visible(), rows == 1 || rows == 3) << rows;
        EXPECT_EQ(note->visible(), rows == 0) << rows;
    }
}

TEST_F(Lists, NoneSaysThatItIsEmptyBeforeTheServerHasAnswered) {
    const auto note = make<Node>();
    list->addChild(note);
    const auto screen = make<Layout>();
    director.runningScene()->addChild(screen);
    list->removeFromParent();
    screen->addChild(list);
    // While this question is open the list keeps its note hidden, though it has no rows;
    // answersCome() settles it.
    askFor(*screen, [] {});
    EXPECT_FALSE(note->visible());
    answersCome();
    EXPECT_TRUE(note->visible());
}

TEST_F(Lists, ATapReachesTheButtonAndADragScrolls) {
    fill(10);
    touch.began({100, 250});
    // Five units of way, 4 aside and 3 down, are still a tap.
    touch.moved({104, 247});
    touch.ended({104, 247});
    EXPECT_EQ(taps, (std::vector{1}));
    drag({100, 50}, {100, 250});
    EXPECT_EQ(taps.size(), 1u);
    // The finger went up by 200 from a top of 300. The bound leaves room for a part of the way
    // that may pass before the drag takes hold.
    EXPECT_GT(top(0), 450);
    const float atRelease = top(0);
    wait(0.2f);
    EXPECT_GT(top(0), atRelease);  // it runs on
    touch.began({100, 150});       // and a finger catches it
    touch.ended({100, 150});
    EXPECT_EQ(taps.size(), 1u);
    // Beyond the end it follows reluctantly, and comes back.
    list->setContentOffset({0, 0});
    drag({100, 50}, {100, 250});
    // Followed fully, the last row would have gone from 100 to 300; it may make roughly half of
    // that.
    EXPECT_GT(top(9), 150);
    EXPECT_LT(top(9), 250);
    wait(2);
    EXPECT_NEAR(top(9), 100, 0.01f);
    // What lies outside the view takes no taps.
    touch.began({100, 350});
    // At the offset 0 the button of item 6 lies at this very place, from 310 to 390, but above the
    // view's edge at 300.
    touch.ended({100, 350});
    EXPECT_EQ(taps.size(), 1u);
    list->setTouchEnabled(false);
    // Downwards, where the list has rows left to show, so it would move if it still took touches.
    drag({100, 250}, {100, 50});
    EXPECT_NEAR(top(9), 100, 0.01f);
}

TEST_F(Lists, AMouseWheelScrollsWhatAFingerWouldDrag) {
    fill(5);
    touch.wheel({100, 150}, 1);  // at the top already
    wait(1);
    EXPECT_EQ(top(0), 300);
    // They add up to 1.5 notches down, and at 80 a notch the top goes from 300 to 420.
    for (const float notches : {-1.f, -1.f, 0.5f}) touch.wheel({100, 150}, notches);
    wait(1);
    EXPECT_EQ(top(0), 420);
    touch.wheel({300, 150}, -1);  // beside the list
    auto* const mask = director.runningScene()->add(make<Layer>());
    // A layer that swallows touches ahead of the list keeps the wheel from it as well.
    mask->setTouchHandler({.began = [](Point) { return true; }, .priority = -128, .swallows = true});
    touch.wheel({100, 150}, -1);
    wait(1);
    EXPECT_EQ(top(0), 420);
    mask->removeFromParent();
    // Nine notches would be 720, but the scroll stops at the end of the contents.
    touch.wheel({100, 150}, -9);
    wait(1);
    EXPECT_EQ(top(4), 100);
    list->setUsePage(true);
    // With pages a notch turns one page, here a single row of 100 instead of the usual 80: item 1
    // takes the top from item 2.
    touch.wheel({100, 150}, 1);
    wait(1);
    EXPECT_EQ(top(1), 300);
    touch.wheel({100, 150}, 0, 1);  // it only tilted aside
    wait(1);
    EXPECT_EQ(top(1), 300);
}

TEST_F(Lists, TwoFingersOnATouchpadTurnOnePage) {
    list->setDirection(ScrollView::Direction::horizontal);
    fill(5);
    list->setUsePage(true);
    // Forty small steps, close enough in time to count as one swipe. The second of rest afterwards
    // ends it, so that the next call may turn a page again.
    const auto swipe = [](float notches, float aside) {
        for (int step = 0; step < 40; ++step) {
            touch.wheel({100, 150}, notches, aside);
            wait(0.02f);
        }
        wait(1);
    };
    swipe(0, -0.4f);
    EXPECT_EQ(list->page(), 2u);
    // The larger of the two movements decides: -1 turns forward, though 0.2 aside would turn back.
    swipe(-1, 0.2f);
    EXPECT_EQ(list->page(), 3u);
    swipe(0, 1);
    EXPECT_EQ(list->page(), 2u);
}

TEST_F(Lists, WhoScrollsARowUnderHisFingerMayTapItAtOnce) {
    fill(10);
    constexpr Point place{100, 150};
    const auto tap = [&] {
        touch.began(place, true);
        touch.ended(place);
    };
    tap();
    wait(1);
    // 1.25 notches of 80 make 100, so item 2 with the tag 3 comes to where item 1 was tapped.
    touch.wheel(place, -1.25f);  // by a row
    wait(0.2f);
    tap();
    wait(1);
    drag({100, 50}, {100, 250});
    wait(0.1f);
    tap();  // it still rolls, and stops
    // The tap before was spent on stopping the list, so this one is the third to reach a button.
    tap();
    ASSERT_EQ(taps.size(), 3u);
    EXPECT_EQ(taps[1], 3);
}

TEST_F(Lists, AQuickClickDoesNothingToWhatHasTakenTheRow) {
    fill(1);
    auto* const name = list->item(0)->add(make<TextLabel>("peach, 2 left"));
    const auto tapSoon = [&] {
        wait(0.2f);
        touch.began({100, 250}, true);
        touch.ended({100, 250});
        return taps.size();
    };
    EXPECT_EQ(tapSoon(), 1u);
    // Another number leaves it the same row, so a quick click still counts.
    name->setText("peach, 1 left");
    EXPECT_EQ(tapSoon(), 2u);
    // Another word makes it a different row: the click 0.2 seconds later is dropped, and one after
    // a longer wait counts.
    name->setText("ginseng, 1 left");
    EXPECT_EQ(tapSoon(), 2u);
    wait(0.5f);
    EXPECT_EQ(tapSoon(), 3u);
}

TEST_F(Lists, AnErrorInAHandlerDoesntStopTheList) {
    fill(10);
    // It throws during both drags; the error must neither leave the frame nor end the movement.
    list->onScroll([] { throw std::runtime_error("no such place"); });
    drag({100, 50}, {100, 250});
    wait(3);
    const float before = top(0);
    drag({100, 250}, {100, 50});
    const float atRelease = top(0);
    wait(0.2f);
    EXPECT_LT(atRelease, before);
    EXPECT_LT(top(0), atRelease);  // it runs on
}

TEST_F(Lists, AViewWhoseContentsShrinkShowsTheirEnd) {
    auto view = make<ScrollView>();
    view->setSize(200, 300);
    view->setContentSize({200, 1000});
    view->setContentOffset({0, 0});
    view->setContentSize({200, 400});
    EXPECT_EQ(view->getContentOffset(), (Point{0, 0}));
    // Contents lower than the view hang from its upper edge: 300 - 100 = 200.
    view->setContentSize({200, 100});
    EXPECT_EQ(view->getContentOffset(), (Point{0, 200}));  // at the top
}

TEST_F(Lists, RowsMayGoWhileItScrollsToThem) {
    fill(10);
    // No frame runs before the rows go, so the scroll sets out from -700, while four rows allow no
    // less than -100.
    list->setContentOffsetInDuration({0, 0}, 0.25f);
    while (list->count() > 4) list->removeDataItem(list->item(4));
    wait(1);
    EXPECT_EQ(top(3), 100);
}

TEST_F(Lists, PagesTurnOneByOneAndAreReportedOnce) {
    std::vector<std::size_t> pages;
    list->setUsePage(true);
    list->setDirection(ScrollView::Direction::horizontal);
    list->addEventPageLoad([&](std::size_t page) { pages.push_back(page); });
    fill(4);
    wait(0.1f);
    EXPECT_TRUE(pages.empty());
    drag({150, 150}, {70, 160});
    wait(1);
    EXPECT_EQ(list->page(), 2u);
    EXPECT_EQ(list->item(1)->screenBox().x, 0);
    // A page beyond the last one means the last, here 4, and the turn is reported like one made by
    // a finger.
    list->turnToPage(99);
    wait(1);
    EXPECT_EQ(list->item(3)->screenBox().x, 0);
    drag({150, 150}, {148, 20});  // the other way: not its own
    wait(1);
    EXPECT_EQ(pages, (std::vector<std::size_t>{2, 4}));
    // Filled anew in between, as the report's answer may do: the page that is there again is no news.
    list->removeAll();
    fill(4);
    list->turnToPage(4, 0);
    wait(1);
    EXPECT_EQ(pages.size(), 2u);
}

TEST_F(Lists, ItemsStandSideBySideAndOnPages) {
    const auto corner = [&](std::size_t item) {
        const Rect box = list->item(item)->screenBox();
        return Point{box.x, box.y};
    };
    list->setListItemSize({50, 60});
    list->setGap(10);
    list->setMargin(5);
    list->setBlock(3, 1);
    fill(8);
    EXPECT_EQ(corner(0), (Point{15, 235}));  // 170 wide in the middle of 200
    EXPECT_EQ(corner(2), (Point{135, 235}));
    // Item 7 is the second in the third row: x is 15 + 60, and y is 235 less two steps of 60 + 10.
    EXPECT_EQ(corner(7), (Point{75, 95}));
    const std::shared_ptr<Node> kept = list->item(1)->shared_from_this();
    list->removeDataItem(kept.get());
    EXPECT_EQ(corner(1), (Point{135 - 60, 235}));
    EXPECT_EQ(corner(6), (Point{15, 95}));
    list->insertDataItem(kept, 1);

    // Pages of three by two, of which the last one holds two items.
    list->setDirection(ScrollView::Direction::horizontal);
    list->setUsePage(true);
    list->setMargin(15);
    list->setGap(15);
    list->setSize(210, 300);
    list->setBlock(3, 2);
    // Two rows and their gap are 135 high and stand in the middle of 300, from 82.5 up; the upper
    // row begins 75 higher. Across, two margins of 15, three items and two gaps fill the 210
    // exactly.
    EXPECT_EQ(corner(0), (Point{15, 157.5f}));
    EXPECT_EQ(corner(5), (Point{145, 82.5f}));
    EXPECT_EQ(list->pages(), 2u);
    drag({150, 150}, {50, 150});
    wait(1);
    EXPECT_EQ(list->page(), 2u);
    EXPECT_EQ(corner(6), (Point{15, 157.5f}));
}

TEST_F(Lists, AListInAPageOfAnotherTakesOnlyItsOwnDirection) {
    auto pages = make<KXDataList>();
    pages->setAnchor(0, 0);
    pages->setSize(200, 300);
    pages->setDirection(ScrollView::Direction::horizontal);
    pages->setListItemSize({200, 300});
    pages->setUsePage(true);
    list->removeFromParent();
    pages->addDataItem(list);
    pages->addDataItem(make<Node>());
    director.runningScene()->addChild(pages);
    fill(10);
    // Mostly upwards, with 10 aside: the inner list takes it and the outer one must not stir.
    drag({100, 50}, {110, 250});
    wait(3);
    EXPECT_EQ(pages->getContentOffset().x, 0);
    const Point scrolled = list->getContentOffset();
    EXPECT_GT(scrolled.y, -600);
    drag({150, 150}, {50, 170});
    wait(1);
    EXPECT_EQ(pages->page(), 2u);
    EXPECT_EQ(list->getContentOffset(), scrolled);
    EXPECT_TRUE(taps.empty());
}

TEST_F(Lists, ATableMakesOnlyTheCellsInSight) {
    auto table = make<TableView>();
    table->setAnchor(0, 0);
    table->setSize(200, 300);
    director.runningScene()->addChild(table);
    int made = 0;
    std::size_t count = 1000;
    table->setTableHandler({{200, 100},
                            [&] { return count; },
                            [&](std::size_t index, const auto& recycled) {
                                auto cell = recycled;
                                // A recycled cell still carries the name of its former index, so
                                // the name is set anew on every call, not just for new cells.
                                if (!cell) {
                                    cell = make<Node>();
                                    ++made;
                                }
                                cell->setName(std::to_string(index));
                                return index == 2 ? nullptr : cell;
                            }});
    EXPECT_EQ(table->cellAtIndex(0)->screenBox().y + 0, 200);
    EXPECT_FALSE(table->cellAtIndex(2));
    EXPECT_FALSE(table->cellAtIndex(3));
    // The last step is 49920 from the top, where the view shows the contents from 49780 to 50080,
    // and with them cell 500. Up to four cells are in sight at once, so six are enough for the
    // whole way.
    for (float place = 0; place < 50000; place += 130) table->setContentOffset({0, 300 - 100000 + place});
    EXPECT_LE(made, 6);
    ASSERT_TRUE(table->cellAtIndex(500));
    EXPECT_EQ(table->cellAtIndex(500)->name(), "500");
    const Point offset = table->getContentOffset();
    table->reloadData();
    EXPECT_EQ(table->getContentOffset(), offset);
    // The place that was kept lies far beyond five cells, so the table goes to its end, with the
    // last cell on the lower edge.
    count = 5;
    table->reloadData();
    EXPECT_EQ(table->cellAtIndex(4)->screenBox().y, 0);
}
