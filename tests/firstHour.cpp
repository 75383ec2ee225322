// How far a new player gets, by the numbers of the game's tables.
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "client/campaign/instanceData.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/random.h"
#include "model/packets/login.h"
#include "tests/ordinaryPlayer.h"
#include "tests/playing.h"

namespace {

// The same morning, and the same luck, each time.
struct SameMorning {
    SameMorning() {
        engine::clock::simulate(engine::clock::fromLocalDate({2024, 3, 1, 9, 0, 0}));
        engine::chance.seed(7);
    }
};

struct FirstHour : SameMorning, Playing {
    void pass(double seconds) {
        engine::clock::advance(seconds);
        engine::clientNet.send(packet::Heartbeat{});
        director.frame(static_cast<float>(seconds));
        serve();
    }
    void playUntil(double minute) {
        while (engine::clock::seconds() < minute * 60) player.playOn();
    }
    void printLine() const {
        const Stage* const last = instanceData.lastCompleted();
        const auto team = player.fighters();
        const auto lowest = std::ranges::min_element(team, {}, [](const auto& partner) { return partner->level; });
        fmt::print("{:6.0f}{:8}{:6}{:6}{:3} x{:3}{:6}{:5}{:8}{:9}{:7}{:9}{:8}\n", engine::clock::seconds() / 60,
                   last ? last->sceneID : 0, last ? last->instanceID : 0, playerInfo.getPlayerLv(), team.size(),
                   (*lowest)->level, player.wins, player.losses, playerInfo.getPower(), playerInfo.getGold(),
                   playerInfo.getYuanBao(), playerInfo.getDaoHun(), playerInfo.getTiLi());
    }
    OrdinaryPlayer player{[this](double seconds) { pass(seconds); }};
};

}  // namespace

// With MINUTES=1440 before the command he plays a day instead, and each line tells how far he is.
TEST_F(FirstHour, LeadsFarIntoTheFifthChapter) {
    if (const char* const minutes = std::getenv("MINUTES")) {
        fmt::print("minute chapter stage level  team   won lost   power    coins ingots     soul stamina\n");
        for (double minute = 1; minute <= std::atof(minutes); minute = engine::clock::seconds() / 60 + 1) {
            playUntil(minute);
            printLine();
        }
        return;
    }
    constexpr int endOfThird = 6, middleOfFifth = 24;
    testing::internal::CaptureStderr();
    playUntil(10);
    EXPECT_GE(playerInfo.getCompleteInstanceID(), endOfThird);
    EXPECT_GE(playerInfo.getPlayerLv(), 4);
    playUntil(60);
    EXPECT_GE(playerInfo.getCompleteInstanceID(), middleOfFifth);
    EXPECT_GE(playerInfo.getPlayerLv(), 9);
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}
