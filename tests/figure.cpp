/*
 * Plays the attack of one fighter for each kind of movement that the sheets in build/art/fighter
 * name, and measures where the figure is at fixed moments. The kinds come from the timelines of
 * the battleplayernew layout, and the sheets must name just the same ones. Each round needs a
 * scene of its own on the shared director, which is emptied again at its end.
 */
#include "engine/figure.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <pugixml.hpp>
#include <set>

#include "engine/director.h"
#include "engine/layout.h"
#include "engine/layoutFile.h"

using namespace engine;

TEST(FigureTest, EveryKindOfBodyStrikesInItsOwnWayAtTheSameMoment) {
    // No timeline has to name "step", so it is put in by hand.
    std::set<std::string> kinds{"step"};
    for (const auto& part : layoutFile("battleplayernew")->children)
        for (const auto& timeline : part.timelines) kinds.insert(timeline->kinds.begin(), timeline->kinds.end());
    std::set<std::string> seen;
    std::set<float> ways;
    for (const auto& entry : std::filesystem::directory_iterator("build/art/fighter")) {
        if (entry.path().extension() != ".plist") continue;
        const std::string name = entry.path().stem();
        pugi::xml_document sheet;
        ASSERT_TRUE(sheet.load_file(entry.path().c_str()));
        const std::string moves = sheet.document_element().child("frame").attribute("moves").value();
        EXPECT_TRUE(kinds.contains(moves)) << name << " moves like \"" << moves << "\", which no timeline is for";
        if (!seen.insert(moves).second) continue;

        const auto scene = make<Scene>();
        auto* fighter = scene->add(Layout::read("battleplayernew"));
        auto* figure = fighter->get<Figure>("battlePlayer_1");
        figure->setFigure(name);
        director.pushScene(scene);
        auto* moving = fighter->get<Layout>("playerContainer");
        // A blow may move the container or the figure within it, so both shifts are added.
        const auto reach = [&] { return moving->shift().x + figure->shift().x; };
        moving->run("playerAttack");
        director.frame(0.15f);
        EXPECT_LT(reach(), 10) << moves;
        // Bend, height and turn are folded into one number at 0.15 seconds, before the blow lands
        // at about 0.2. Two kinds with the same pose would give the same number and leave the set
        // too small.
        ways.insert(figure->pose.bend + 10 * figure->shift().y + 100 * figure->rotation());
        director.frame(0.051f);
        EXPECT_GT(reach(), 40) << moves;
        director.frame(0.14f);
        EXPECT_GT(reach(), 40) << moves << " holds the blow for a moment";
        director.frame(0.6f);
        EXPECT_NEAR(reach(), 0, 0.01f) << moves;
        EXPECT_EQ(figure->shift().y, 0) << moves;
        director.forgetAllScenes();
    }
    EXPECT_EQ(seen, kinds);
    EXPECT_EQ(ways.size(), kinds.size());
}
