#include "engine/layout.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "client/lib/hyperLabel.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/files.h"
#include "engine/layoutDocument.h"
#include "engine/layoutFile.h"
#include "engine/preview.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

using namespace engine;

namespace {
// Layouts of their own in a folder of their own.
struct Layouts : testing::Test {
    Layouts() {
        const auto folder = std::filesystem::temp_directory_path() / ("layouts" + std::to_string(getpid()));
        std::filesystem::create_directories(folder / "resource/layout");
        std::filesystem::current_path(folder);
        write("theme", "<theme/>");
        forgetLayoutFiles();
    }
    ~Layouts() override {
        director.forgetAllScenes();
        const auto folder = std::filesystem::current_path();
        std::filesystem::current_path("/");
        std::filesystem::remove_all(folder);
    }
    static void write(const std::string& name, const std::string& text) {
        const std::filesystem::path path = "resource/layout/" + name + ".xml";
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << text;
    }
    static std::shared_ptr<Layout> shown(const std::string& text) {
        write("shown", text);
        auto layout = Layout::read("shown");
        auto scene = make<Scene>();
        scene->addChild(layout);
        director.pushScene(scene);
        return layout;
    }
    // What a call reports, and nothing else.
    template <class Call>
    static std::string reported(Call call) {
        testing::internal::CaptureStderr();
        call();
        return testing::internal::GetCapturedStderr();
    }
};
}  // namespace

TEST_F(Layouts, PlacesNodesAsTheFileSays) {
    write("places", R"(<layout width="400" height="200">
        <group name="card" x="100" y="50" width="80" height="40"><group name="corner" x="100%-10" y="0" width="4" height="4"/></group>
        <group name="panel"><colorlayer name="all"/></group>
        <row name="row" x="100%" y="0" anchor="bottom right" gap="5">
            <repeat count="3"><group name="slot{i}" tag="{i}" width="{i}0" height="20"/></repeat>
        </row>
        <grid name="grid" columns="2" gap="2" x="0" y="100%" anchor="top left">
            <repeat count="3" from="0" as="k"><group name="cell{k}" width="10" height="10"/></repeat>
        </grid>
        <column name="column" gap="0" align="left"><group name="first" width="8" height="8"/><group width="20" height="8"/></column>
    </layout>)");
    const auto layout = Layout::read("places");
    const auto corner = [&](const char* name) {
        const Rect box = layout->get(name)->screenBox();
        return Point{box.x, box.y};
    };
    EXPECT_EQ(layout->size(), (Size{400, 200}));
    EXPECT_EQ(corner("card"), (Point{60, 30}));
    EXPECT_EQ(corner("corner"), (Point{128, 28}));
    EXPECT_EQ(layout->get("all")->screenBox(), (Rect{0, 0, 400, 200}));
    EXPECT_EQ(layout->get("row")->size(), (Size{70, 20}));
    EXPECT_EQ(corner("slot1"), (Point{330, 0}));
    EXPECT_EQ(corner("slot3"), (Point{370, 0}));
    EXPECT_EQ(layout->get("slot3")->tag(), 3);
    EXPECT_EQ(corner("cell0"), (Point{0, 190}));
    EXPECT_EQ(corner("cell1"), (Point{12, 190}));
    EXPECT_EQ(corner("cell2"), (Point{0, 178}));
    EXPECT_EQ(corner("first"), (Point{190, 100}));
}

TEST_F(Layouts, StylesFillInWhatTheLayoutLeavesOut) {
    write("theme", R"(<theme>
        <label fontSize="20" color="#102030"/>
        <label style="big" fontSize="40"/>
        <label style="red" color="#ff0000"/>
        <card width="200" height="100" caption="none">
            <colorlayer/>
            <label name="caption" style="big" text="$caption" color="$tint"/>
            <label name="note" if="$note" text="[$note]"/>
            <timeline name="flash"><track node="caption" opacity="0:0 1:255"/></timeline>
        </card>
    </theme>)");
    write("styled", R"(<layout>
        <card name="one" caption="一"><label name="own" style="big red"/><richtext name="rich" style="red"/></card>
        <card name="two" note="5" tint="#00ff00" width="50"/>
    </layout>)");
    std::shared_ptr<Layout> layout;
    EXPECT_EQ(reported([&] { layout = Layout::read("styled"); }), "");
    const auto* one = layout->get<Layout>("one");
    const auto* two = layout->get<Layout>("two");
    EXPECT_EQ(one->size(), (Size{200, 100}));
    EXPECT_EQ(two->size(), (Size{50, 100}));
    EXPECT_EQ(one->get<TextLabel>("caption")->text(), "一");
    EXPECT_EQ(one->get<TextLabel>("caption")->font().size, 40);
    EXPECT_EQ(one->get<TextLabel>("caption")->color(), (Color{16, 32, 48}));
    EXPECT_EQ(one->get<TextLabel>("own")->color(), (Color{255, 0, 0}));
    EXPECT_EQ(one->get<HyperLabel>("rich")->color(), (Color{255, 0, 0}));
    EXPECT_FALSE(one->find("note"));
    EXPECT_EQ(two->get<TextLabel>("caption")->text(), "none");
    EXPECT_EQ(two->get<TextLabel>("caption")->color(), (Color{0, 255, 0}));
    EXPECT_EQ(two->get<TextLabel>("note")->text(), "[5]");
    EXPECT_TRUE(two->hasTimeline("flash"));
}

TEST_F(Layouts, AnAttributeBringsALookThatStylesMayChange) {
    write("theme", R"(<theme>
        <card width="200" height="100" plain="yes"><label name="plain" if="$plain"/></card>
        <card with="face" width="300" height="90" plain=""><label name="caption" text="of $face"/></card>
    </theme>)");
    write("inn/theme", R"(<theme><card style="small" width="50"/></theme>)");  // only this folder's layouts need it
    write("inn/faces", R"(<layout x="4" y="-20">
        <card name="none"/><card name="inn" face="inn"/><card name="small" face="inn" style="small"/>
    </layout>)");
    std::shared_ptr<Layout> layout;
    EXPECT_EQ(reported([&] { layout = Layout::read("faces"); }), "");
    EXPECT_EQ(layout->shift(), (Point{4, -20}));
    EXPECT_EQ(layout->get("none")->size(), (Size{200, 100}));
    EXPECT_EQ(layout->get("inn")->size(), (Size{300, 90}));
    EXPECT_EQ(layout->get("small")->size(), (Size{50, 90}));
    EXPECT_TRUE(layout->get("none")->find("plain"));
    EXPECT_FALSE(layout->get("inn")->find("plain"));
    EXPECT_EQ(layout->get("inn")->get<TextLabel>("caption")->text(), "of inn");
}

TEST_F(Layouts, AMistakeIsToldOnceWithItsLineAndTheRestShows) {
    struct Case {
        const char *text, *report;
    };
    for (const auto& [text, report] : {
             Case{"<layout>\n<group name=\"rest\"/>\n<group></layout>", "layout/broken.xml:3:"},
             {"<layout>\n<buton/><group name=\"rest\"/></layout>", "layout/broken.xml:2: there is no <buton>\n"},
             {"<layout><group name=\"rest\" widht=\"3\"/></layout>",
              "layout/broken.xml:1: <group> knows no \"widht\"\n"},
             {"<layout><group name=\"rest\" x=\"3o\"/></layout>",
              "layout/broken.xml:1: x=\"3o\" is not a length like 120, 50% or 100%-20\n"},
             {"<layout><group name=\"rest\"/><emitter count=\"2000000000\"/></layout>",
              "layout/broken.xml:1: a count is at most 1000\n"},
             {"<layout><label style=\"nice\"/><group name=\"rest\"/></layout>",
              "layout/broken.xml:1: the theme has no <label style=\"nice\">\n"},
             {"<layout><group name=\"rest\"/><timeline name=\"a\"><track x=\"0:1 0:2\"/></timeline></layout>",
              "layout/broken.xml:1: x=\"0:1 0:2\" is not a list of time:value, in the order of time\n"},
             {"<layout><group name=\"rest\"/><timeline name=\"a\"><track node=\"b\" x=\"0:1\"/></timeline></layout>",
              "layout/broken.xml:1: the timeline \"a\" moves \"b\", which isn't there\n"},
             {"<layout><group name=\"rest\"/><layout file=\"broken\"/></layout>",
              "layout/broken.xml:1: this layout stands within itself\n"},
         }) {
        write("broken", text);
        forgetLayoutFiles();
        std::shared_ptr<Layout> layout;
        const auto lines = reported([&] { layout = Layout::read("broken"); });
        EXPECT_EQ(lines.substr(0, std::string_view(report).size()), report);
        EXPECT_EQ(std::count(lines.begin(), lines.end(), '\n'), 1) << lines;
        EXPECT_TRUE(layout->find("rest")) << text;
        EXPECT_EQ(reported([&] { Layout::read("broken"); }), "");  // told once
    }
    EXPECT_EQ(reported([] { Layout::read("nowhere"); }), "there is no layout layout/nowhere.xml\n");
}

TEST_F(Layouts, AskingForANodeThatIsMissingNamesIt) {
    write(
        "names",
        R"(<layout><group name="left"><label name="gold"/></group><group name="right"><group name="gold"/></group></layout>)");
    const auto layout = Layout::read("names");
    EXPECT_EQ(layout->get("left")->get<TextLabel>("gold")->parent(), layout->find("left"));
    EXPECT_FALSE(layout->get("right")->find<TextLabel>("gold"));
    const auto message = [&](auto ask) {
        try {
            ask();
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    EXPECT_EQ(message([&] { layout->get<Sprite>("silver"); }), "layout names has no Sprite named \"silver\"");
    EXPECT_EQ(message([&] { layout->get("right")->get<TextLabel>("gold"); }),
              "layout names: \"gold\" is a Layout, not a TextLabel");
}

TEST_F(Layouts, OneTimelineRunsAtATimeAndOnlyAnEndIsReported) {
    const auto layout = shown(R"(<layout autoplay="no">
        <group name="box" x="100" y="10"/>
        <group name="inner"><timeline name="spin"><track rotation="0:0 1:90"/></timeline></group>
        <timeline name="open"><track node="box" dx="0:-20 1:0" opacity="0:0 1:200" visible="0:no 0.5:yes"/></timeline>
        <timeline name="close" length="2"><track node="box" dx="0:0 1:10" y="0:10 1:30" easing="out"/></timeline>
    </layout>)");
    std::vector<std::string> ends;
    layout->onTimelineEnd([&](const std::string& name) { ends.push_back(name); });
    auto* inner = layout->get<Layout>("inner");
    inner->onTimelineEnd([&](const std::string& name) { ends.push_back("inner " + name); });
    auto* box = layout->get("box");
    const auto place = [&] { return box->toScreenSpace({0, 0}); };

    layout->run("open");
    inner->run("spin");
    EXPECT_EQ(place(), (Point{80, 10}));
    EXPECT_FALSE(box->visible());
    director.frame(0.5f);
    EXPECT_EQ(place(), (Point{90, 10}));
    EXPECT_EQ(box->opacity(), 100);
    EXPECT_TRUE(box->visible());
    box->setPosition(200, 10);  // its place is the code's
    layout->run("close");       // the other one is dropped
    EXPECT_EQ(place(), (Point{200, 10}));
    director.frame(0.5f);
    EXPECT_EQ(place(), (Point{207.5f, 25}));
    EXPECT_EQ(ends, (std::vector<std::string>{"inner spin"}));
    director.frame(1);
    director.frame(1);
    director.frame(1);
    EXPECT_EQ(ends, (std::vector<std::string>{"inner spin", "close"}));

    layout->run("nothing of this name");
    EXPECT_EQ(ends.size(), 2u);
    director.frame(0);
    EXPECT_EQ(ends.back(), "nothing of this name");
}

TEST_F(Layouts, ANestedFilePlaysWhenItIsToldTo) {
    write(
        "star",
        R"(<layout width="10" height="10"><timeline name="Default Timeline"><track scale="0:3 1:1"/></timeline></layout>)");
    const auto layout = shown(
        R"(<layout><layout name="now" file="star"/><layout name="later" file="star" autoplay="no" x="20" y="30"/></layout>)");
    EXPECT_EQ(layout->get("now")->scaleX(), 3);
    auto* later = layout->get<Layout>("later");
    EXPECT_EQ(later->screenBox(), (Rect{15, 25, 10, 10}));
    later->run("Default Timeline");
    EXPECT_EQ(later->screenBox(), (Rect{5, 15, 30, 30}));
}

TEST_F(Layouts, APartWithADelayBeginsWithAllThatStandsInIt) {
    const auto layout = shown(R"(<layout><group delay="0.2"><group><group name="box"/>
        <timeline name="Default Timeline"><track node="box" x="0:0 1:100"/></timeline></group>
        <group delay="0.3"><group name="last"/></group></group></layout>)");
    director.frame(0.19f);
    EXPECT_FALSE(layout->find("box"));
    director.frame(0.02f);
    director.frame(0.25f);
    EXPECT_EQ(layout->get("box")->position().x, 25);
    EXPECT_FALSE(layout->find("last"));  // its delay counts from there as well
    director.frame(0.1f);
    EXPECT_TRUE(layout->find("last"));
}

TEST_F(Layouts, AnEndMayStartTheNextTimelineOrThrowTheLayoutAway) {
    auto layout = shown(R"(<layout><timeline name="Default Timeline"><track scale="0:0 0.1:1"/></timeline>
                           <timeline name="tl_exit"><track scale="0:1 0.1:0"/></timeline></layout>)");
    std::string ends;
    Weak<Layout> kept(layout);
    layout->onTimelineEnd([&](const std::string& name) {
        ends += name + " ";
        if (name != "tl_exit") return kept->run("tl_exit");
        director.forgetAllScenes();
        layout.reset();
        ends += kept ? "alive" : "gone";
    });
    director.frame(0.15f);
    EXPECT_EQ(ends, "Default Timeline ");
    director.frame(0.06f);  // together as long as both
    EXPECT_EQ(ends, "Default Timeline tl_exit gone");
}

TEST_F(Layouts, SamplesCountInAPreviewOnly) {
    write("theme", R"(<theme><card caption="none"><label name="caption" text="$caption"/></card></theme>)");
    write(
        "line",
        R"(<layout width="90" height="20"><label name="who" text="a|b" sample-text="甲|乙" sample-txet=""/></layout>)");
    write("sampled", R"(<layout>
        <card name="card" sample-caption="丙"/>
        <repeat count="2"><group name="part{i}" tag="7" sample-tag="1|2"/></repeat>
        <list name="list" width="90" height="90" rows="line" sample-count="3"/>
    </layout>)");
    const auto said = [](Layout& layout) {
        std::string text = layout.get<TextLabel>("caption")->text();
        for (const char* part : {"part1", "part2"}) text += " " + std::to_string(layout.get(part)->tag());
        const auto* list = layout.get<KXDataList>("list");
        for (std::size_t row = 0; row < list->count(); ++row)
            text += " " + list->item(row)->get<TextLabel>("who")->text();
        return text;
    };
    EXPECT_EQ(reported([&] { EXPECT_EQ(said(*Layout::read("sampled")), "none 7 7"); }), "");
    EXPECT_EQ(reported([&] { EXPECT_EQ(said(*Layout::preview("sampled")), "丙 1 2 甲 乙 甲"); }),
              "layout/line.xml:1: <label> knows no \"txet\"\n");
    EXPECT_EQ(said(*Layout::read("sampled")), "none 7 7");
    EXPECT_EQ(Layout::read("line")->get<TextLabel>("who")->text(), "a|b");
}

TEST_F(Layouts, ANameIsFoundInAnyFolderAndTheGalleryShowsAll) {
    write("mail/letter", R"(<group width="20" height="10"/>)");
    write("mail/faulty", R"(<group><sprite picture="nobody.png"/></group>)");
    write("inn/twice", "<group/>");
    write("mail/twice", "<group/>");
    EXPECT_EQ(Layout::read("letter")->size(), (Size{20, 10}));
    EXPECT_EQ(reported([] { Layout::read("twice"); }), "there are two layouts twice: inn/twice and mail/twice\n");

    display.openWindow("", 1024, 768, true);
    director.pushScene(make<Scene>());
    Gallery gallery("pictures");
    std::string mistakes;
    reported([&] {
        try {
            while (gallery.step(0.1f)) director.frame(0.1f);
        } catch (const std::exception& error) {
            mistakes = error.what();
        }
    });
    EXPECT_EQ(mistakes, "these have mistakes: mail/faulty");
    for (const char* name : {"inn/twice", "mail/letter", "mail/faulty"})
        EXPECT_TRUE(std::filesystem::exists(std::string("pictures/") + name + ".png")) << name;
    director.forgetAllScenes();
    display.close();
}

// The game's own ones, as they stand in the repository. The tour sees to those with samples.
TEST(GameLayouts, HaveNoMistakes) {
    const auto names = layoutNames();
    EXPECT_FALSE(names.empty());
    testing::internal::CaptureStderr();
    for (const std::string& name : names) Layout::read(name);
    std::istringstream lines(testing::internal::GetCapturedStderr());
    for (std::string line; std::getline(lines, line);) EXPECT_FALSE(line.starts_with("layout")) << line;
}

// One that is missing is only silent.
TEST(GameLayouts, AndTheSkillsNameSoundsThatExist) {
    const std::regex named(R"re(\b(?:sound|music)="(\w+)")re");
    std::set<std::string> sounds;
    for (const auto& file : std::filesystem::recursive_directory_iterator("resource")) {
        if (file.path().extension() != ".xml") continue;
        const std::string text = readFile(file.path()).value_or("");
        for (std::sregex_iterator found(text.begin(), text.end(), named), end; found != end; ++found)
            sounds.insert((*found)[1]);
    }
    EXPECT_TRUE(sounds.contains("menuclose"));
    for (const std::string& sound : sounds)
        EXPECT_TRUE(std::filesystem::exists("build/art/music/" + sound + ".wav")) << sound;
}
