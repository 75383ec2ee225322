/*
 * Writes short scripts to a file, runs them against a scene of buttons, a label and a text field,
 * and checks what was tapped or why it failed. The script and the director are stepped in turn, a
 * tenth of a second each, until the script ends or throws; the exception's text, which names file,
 * line, command and reason, is what the tests compare.
 */
#include "engine/script.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <fstream>

#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/editBox.h"
#include "engine/menu.h"
#include "engine/scheduler.h"
#include "engine/textLabel.h"

using namespace engine;
using namespace std::literals;

class ScriptTest : public testing::Test {
protected:
    ScriptTest() {
        director.pushScene(scene);
        button("buy", {100, 100});
        button("sell", {300, 100});
        auto* label = scene->add(make<TextLabel>("元宝 100"));
        label->setName("money");
        label->setPosition(600, 600);
        auto* field = scene->add(make<EditBox>(Size{200, 40}));
        field->setName("player name");
        field->setPosition(600, 300);
    }
    ~ScriptTest() override {
        director.forgetAllScenes();
        std::filesystem::remove(path);
    }
    // Adds a 50 by 50 button whose tap appends its name to tapped; tests replace onTap where they
    // need something else.
    MenuItem* button(std::string name, Point place) {
        auto image = make<Layer>();
        image->setSize(50, 50);
        auto* item = scene->add(make<MenuItem>(image));
        item->setName(name);
        item->setPosition(place);
        item->setLabel(make<TextLabel>("点我"));
        item->onTap([this, name](auto, auto*) { tapped += name + " "; });
        return item;
    }
    // Why it failed; nothing if all went well.
    std::string run(const std::string& text) {
        // The stream is a temporary and closes at the end of this statement, so the script is
        // complete before it is read.
        std::ofstream(path) << text;
        seconds = 0;
        try {
            for (Script script(path, ""); script.step(0.1f); seconds += 0.1f) director.frame(0.1f);
        } catch (const std::exception& error) {
            return error.what();
        }
        return {};
    }

    // The process ID keeps test processes that run side by side off each other's file.
    std::filesystem::path path = std::filesystem::temp_directory_path() / ("script" + std::to_string(getpid()));
    std::shared_ptr<Scene> scene = make<Scene>();
    std::string tapped;
    float seconds = 0;
};

TEST_F(ScriptTest, PlaysAsAPlayerWould) {
    EXPECT_EQ(run("# buys something\n"
                  "tap buy twice  # the cheap one\n"
                  "tap 300 100\n"
                  "\n"
                  "tap \"player name\"\n"
                  "type 孙悟空 #1\n"
                  "expect \"player name\" 孙悟空\n"
                  "expect money \"元宝 100\"\n"
                  "expect sell 点我\n"
                  "wait 600\n"),
              "");
    EXPECT_EQ(tapped, "buy buy sell ");
    EXPECT_NEAR(seconds, 600, 3);
}

TEST_F(ScriptTest, SaysLineCommandAndReason) {
    auto* mask = scene->add(make<Layer>(), 10);
    mask->setName("mask");
    // Takes touches only where x is below 200, so buy at 100 lies under it while the buttons at
    // 300 and beyond stay free.
    mask->setTouchHandler({.began = [](Point point) { return point.x < 200; }, .priority = -128, .swallows = true});
    button("off", {300, 300})->setEnabled(false);
    button("outside", {3000, 300});
    button("hidden", {300, 500})->setVisible(false);
    button("deaf", {500, 500})->onTap(nullptr);
    const std::string start = path.filename().string() + ":2: ";
    for (const auto& [line, reason] : std::initializer_list<std::pair<std::string, std::string>>{
             {"tap buy", "it is covered by \"mask\""},
             {"tap off", "it is disabled"},
             {"tap deaf", "nobody listens to it"},
             {"shot deaf.png", "nobody listens to \"deaf\""},
             {"tap money", "nothing there takes a tap"},
             {"tap outside", "no visible node has this name"},
             {"until hidden", "no visible node has this name"},
             {"expect money 200", "it says \"元宝 100\""},
             {"type 1", "no text field is open"},
             {"tap a b", "a name with spaces needs quotation marks"},
             {"wait long", "\"long\" is no number"},
             {"tap \"buy", "a quotation mark is missing"},
         })
        EXPECT_EQ(run("wait 0.1\n" + line), start + line + ": " + reason);
    // The s suffix keeps the zero byte in the string; it must be an error and not the end of the
    // number.
    EXPECT_NE(run("wait 1\0"s), "");
    EXPECT_EQ(tapped, "");
}

TEST_F(ScriptTest, WaitsForWhatComesLate) {
    auto* late = button("late", {500, 500});
    late->setVisible(false);
    int frames = 0;
    // At a tenth of a second a frame, 251 frames are about 25 seconds, which until has to wait out
    // instead of failing.
    scheduler.eachFrame([&](float) { late->setVisible(++frames > 250); });
    EXPECT_EQ(run("until late\ntap late"), "");
    EXPECT_EQ(tapped, "late ");
}

TEST_F(ScriptTest, ReachesWhatFeaturesLend) {
    std::string heard;
    const SampleWindow window("mail", [&] { heard += "mail "; });
    const ServerWord word("update", [&](const auto& words) { heard += words.at(0); });
    EXPECT_EQ(run("open mail\nserver update damaged"), "");
    EXPECT_EQ(heard, "mail damaged");
    // The reason given for an unknown window names those there are.
    EXPECT_NE(run("open nothing").find("mail"), std::string::npos);
}

TEST_F(ScriptTest, FindsRowsOfLists) {
    auto* list = scene->add(make<KXDataList>());
    list->setName("list");
    list->setSize(200, 100);
    list->setListItemSize({200, 50});
    list->setPosition(500, 100);
    for (const char* text : {"one", "two", "three"}) {
        auto row = make<Node>();
        auto* item = button("choose", {100, 25});
        item->onTap([this, text](auto, auto*) { tapped += text; });
        // The shared pointer keeps the button alive between leaving the scene, where button put
        // it, and joining the row.
        const auto held = item->shared_from_this();
        held->removeFromParent(false);
        row->addChild(held);
        list->addDataItem(row);
    }
    // The list shows two rows of 50 in a height of 100, so the third can't be tapped until a drag
    // by 50 brings it in.
    EXPECT_EQ(run("tap 2/choose\nexpect 1/choose 点我"), "");
    EXPECT_EQ(tapped, "two");
    EXPECT_NE(run("tap choose").find("say which, as in 2/choose"), std::string::npos);
    EXPECT_NE(run("tap 3/choose").find("no visible node"), std::string::npos);
    EXPECT_EQ(run("drag 500 80 500 130 0.5\nwait 1\ntap 3/choose"), "");
    EXPECT_EQ(tapped, "twothree");
}
