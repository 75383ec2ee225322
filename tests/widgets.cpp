/*
 * Checks text labels, the placing of nodes and the radio buttons on widgets made afresh in each
 * test, with no scene around them. The markup tests feed a HyperLabel and turn its spans back into
 * one short string through looks, so that a single comparison covers text, font, size, colour and
 * underline. The size tests measure the same words in a plain TextLabel and compare the two, which
 * spares them fixed heights.
 */
#include "client/lib/widgets.h"

#include <gtest/gtest.h>

#include "client/lib/hyperLabel.h"
#include "engine/director.h"
#include "engine/layout.h"

namespace {
// The label's spans, as "text" of each look: [30 ff0000 _]A.
std::string looks(const HyperLabel& label) {
    std::string all;
    std::size_t begin = 0;
    for (const TextSpan& span : label.spans()) {
        all += '[' + span.font;
        if (span.size > 0) all += std::to_string(static_cast<int>(span.size));
        // The cases use no colours but red and green, so one without any red counts as green.
        if (span.color) all += span.color->red > 0 ? "red" : "green";
        all += span.underlined ? "_]" : "]";
        // A span holds its end as a byte offset into the text and begins where the one before it
        // ended.
        all += label.text().substr(begin, span.end - begin);
        begin = span.end;
    }
    // Where no markup took effect there are no spans, and the text stands bare: "a", not "[]a".
    return label.spans().empty() ? label.text() : all;
}
}  // namespace

TEST(HyperLabel, ReadsMarkup) {
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"", ""},
        {"中 Lv.1", "中 Lv.1"},
        {"<font size='30' color='#FF0000'>A</font>B", "[30red]A[]B"},
        // An inner font takes from the label what it leaves out, not from the outer one.
        {"<font color='#00ff00'>a<font size='40'>b</font>c</font>", "[green]a[40]b[green]c"},
        {"</font>a<font fontName='border'>b", "[]a[border]b"},
        {"<u>中a</u>b", "[_]中a[]b"},
        {"<font size=\"40\" color='red'>a</font>", "a"},
        {"a<img src='b.png'>c<b>d</b>", "acd"},
        // What is no tag is text.
        {"x<y, </z, <user>, <font, <", "x<y, </z, <user>, <font, <"},
        // A text cut in the middle of a character ends before it, also when something follows.
        {"中\xE4\xB8", "中"},
        {"<u>中\xE4</u>b\x80", "[_]中[]b"},
    };
    // One label takes all cases in turn, so a look left over from the case before would show as
    // well.
    const auto label = make<HyperLabel>();
    for (const auto& [markup, wanted] : cases) {
        label->setFontContent(markup);
        EXPECT_EQ(looks(*label), wanted) << markup;
    }
}

TEST(HyperLabel, ShowsForeignTextAsTyped) {
    // Inside markup a name has to go through asTyped, or its tags would be read; setText takes it
    // as it is. The [] before the exclamation mark shows that the outer font still ends in its
    // place.
    const auto label = make<HyperLabel>();
    for (const std::string name : {"<u>", "</font>", "<<font color='#ff0000'>", "a<", "仙"}) {
        label->setFontContent("<font color='#00ff00'>" + asTyped(name) + "</font>!");
        EXPECT_EQ(looks(*label), "[green]" + name + "[]!");
        label->setText(name);
        EXPECT_EQ(looks(*label), name);
    }
}

TEST(HyperLabel, IsAsLargeAsItsLines) {
    const auto size = [](std::string_view text, float fontSize) { return make<TextLabel>(text, "", fontSize)->size(); };
    const auto label = make<HyperLabel>("一<font size='40'>二</font>");
    // The letters are 20 and 40 wide, which makes 60; the larger one sets the height of the line.
    EXPECT_EQ(label->size(), (Size{60, size("二", 40).height}));
    label->setFontContent("一<font size='40'>二\n三</font>\n四");
    EXPECT_EQ(label->lines(), 3);
    // Two lines hold a letter of size 40 and the last only one of 20, so the height lies between
    // two and three large lines.
    EXPECT_GT(label->size().height, size("二\n三", 40).height);
    EXPECT_LT(label->size().height, size("二\n三\n四", 40).height);
    // Words break where the letters of their own sizes fill the line.
    label->setFontContent("一二三<font size='40'>四五</font>六");
    // Three small letters and one large one fill the 100 exactly (3 * 20 + 40), so the second line
    // starts inside the font tag.
    label->setSize(100, 0);
    EXPECT_EQ(label->lines(), 2);
    label->setSize(0, 0);
    // In a notice only lines with letters have room.
    label->setString("\n\n一\n\n<u>二</u>\n");
    // setString leaves out the empty lines before, between and after; setFontContent below keeps
    // the one in the middle.
    EXPECT_EQ(label->size(), size("一\n二", 20));
    label->setFontContent("一\n\n二");
    EXPECT_EQ(label->size(), size("一\n\n二", 20));
}

TEST(Widget, IsPlacedByAPlaceOfTheKeypad) {
    const auto parent = make<Node>();
    const std::pair<int, Point> cases[] = {{1, {10, 0}}, {5, {5, 10}}, {6, {0, 10}}, {7, {10, 20}},
                                           {9, {0, 20}}, {0, {0, 20}}, {10, {0, 20}}};
    // Key 5 centres the box of 10 by 20 on (10, 20), so its corner is (5, 10). 0 and 10 are no
    // keys and come out like 9.
    for (const auto& [keypad, corner] : cases) {
        const auto label = make<Label>()->setGirdPoint(keypad)->setXY(10, 20)->addTo(parent.get());
        label->setSize(10, 20);
        const Rect box = label->boundingBox();
        EXPECT_EQ((Point{box.x, box.y}), corner) << keypad;
    }
    // A View doesn't heed the key: its box starts at the point itself.
    const auto view = make<View>()->setGirdPoint(5)->setXY(10, 20);
    view->setSize(10, 20);
    EXPECT_EQ(view->boundingBox(), (Rect{10, 20, 10, 20}));
}

TEST(RadioButtonList, HasOneSelected) {
    const auto list = make<RadioButtonList>(3, 2);
    const auto selected = [&] {
        std::string all;
        for (const auto& child : list->children()) all += static_cast<RadioButton&>(*child).isSelected() ? 'x' : '-';
        return all;
    };
    std::string told;
    list->addClickFun([&](int index) { told += std::to_string(index); });
    EXPECT_EQ(selected(), "-x-");
    // The list counts its buttons from 1, its children lie from 0.
    const auto tap = [&](int index) { static_cast<RadioButton&>(*list->children()[index - 1]).activate(); };
    tap(3);
    EXPECT_EQ(selected(), "--x");
    tap(3);
    list->setRdoIndex(3);
    list->setRdoIndex(1);
    EXPECT_EQ(selected(), "x--");
    // Only a change is told, by tap or by setRdoIndex: first the 3, then the 1. The second tap on
    // 3 and setRdoIndex(3) find it selected already.
    EXPECT_EQ(told, "31");
}
