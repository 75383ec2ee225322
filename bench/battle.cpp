/*
 * Measures a battle in the running client: first the time from the tap to the battlefield, then
 * the processor time of a frame while a skill falls on six fighters, as a multiple of a frame of
 * the home hub. Scripts open the screens, and the loops here run posted tasks and draw frames
 * meanwhile. The hub has to be measured before the battle opens, since its cost is the divisor.
 */
#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "bench/measure.h"
#include "client/battle/battleAction.h"
#include "client/battle/battleMap.h"
#include "client/battle/battlePlayer.h"
#include "client/battle/battleScene.h"
#include "client/loading/loadingWindow.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/mainThread.h"
#include "engine/script.h"

namespace {

void obey(const std::string& commands) {
    const auto path = std::filesystem::temp_directory_path() / fmt::format("bench{}.script", getpid());
    std::ofstream(path) << commands;
    Script script(path, "");
    std::filesystem::remove(path);
    for (constexpr float step = 1.f / 30; script.step(step);) {
        runPosted();
        director.frame(step);
    }
}

// The middle one of the frames of some seconds, in milliseconds.
double frameCost(float seconds) {
    std::vector<double> costs;
    // A second gives about sixty samples, so six give some 360, of which the middle one is
    // returned. Seconds must be above 0, or there is no sample to choose.
    for (constexpr float step = 1.f / 60; seconds > 0; seconds -= step) {
        Node& scene = *director.runningScene();
        scene.setShift({scene.shift().x == 0 ? 1.f : 0.f, 0});  // what looks as before isn't drawn
        const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        director.frame(step);
        costs.push_back(milliseconds(CLOCK_THREAD_CPUTIME_ID) - start);
    }
    std::ranges::sort(costs);
    return costs[costs.size() / 2];
}

// A foe's fire falls on all six, again and again.
void burn(BattleMap& map) {
    constexpr std::uint16_t fireOnAll = 334;
    BattleRound action;
    action.attackPos = 8;
    action.skillId = fireOnAll;
    for (std::uint8_t pos = 1; pos <= 6; ++pos) action.beAttackInfoAry.push_back({.Pos = pos, .hurt = 1});
    // The callback starts the same action anew, so the fire lasts for as many frames as are
    // measured. It holds the map by reference, so the map must outlive it.
    showBattleAction(map, action, [&map] { burn(map); });
}

double fightCost() {
    const auto scene = make<Scene>();
    const auto map = make<BattleMap>("battleMap_3");
    scene->addChild(map);
    director.replaceScene(scene);
    for (std::uint8_t pos = 1; pos <= 12; ++pos) {
        const bool hero = pos <= 6;
        // Heroes get 1, 9, 17 and so on to 41; foes at 7 to 12 get 311, 312, 313 and then the same
        // again.
        const auto templateID = static_cast<std::uint16_t>(hero ? 1 + 8 * (pos - 1) : 311 + (pos - 7) % 3);
        const auto type = hero ? MobileType::Player : MobileType::Monster;
        map->addPlayer(std::make_shared<Mobile>(
            Mobile{.MobileType = type, .MobileItemID = templateID, .HP = 1000, .Pos = pos, .CurHP = 1000}));
    }
    burn(*map);
    frameCost(1);  // what is read for the first time
    return frameCost(6);
}

}  // namespace

void measureBattle() {
    obey("open home\nwait 3");
    const double hub = frameCost(3);
    const double tap = milliseconds();
    obey("open battle");
    while (!battleScene.getBattleMap()) {
        runPosted();
        director.frame(0);
    }
    // The loop ends once the map exists; this frame follows before the clock is read.
    director.frame(0);
    report("from the tap to the battlefield", (milliseconds() - tap) / 1000, 0.5, "s", "");
    battleScene.popScene();
    const double fight = fightCost();
    report("a frame of a skill on all six", fight / hub, 1.3, "times",
           fmt::format("the hub's: {:.2f} ms; twelve fighters: {:.2f} ms", hub, fight));
    director.forgetAllScenes();
}
