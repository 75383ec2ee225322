// How far a new player gets, by the numbers of the game's tables.
#include <cstdlib>

#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/random.h"
#include "model/packets/battle.h"
#include "model/packets/login.h"
#include "tests/ordinaryPlayer.h"
#include "tests/playersLedger.h"
#include "tests/playing.h"

namespace {

// The same morning, and the same luck, each time.
struct SameLuck {
    SameLuck() {
        engine::clock::simulate(engine::clock::fromLocalDate({2024, 3, 1, 9, 0, 0}));
        engine::chance.seed(7);
    }
};

struct FirstHour : SameLuck, Playing {
    // Fights that the server tells of are skipped, as a tap would do it.
    FirstHour() {
        engine::clientNet.registerScriptHandler([](const engine::Frame& packet) {
            if (packet.packetID == packet::BattleInfo::packetID) return smallLoading.endLoading();
            netEventListeners.dispatchNetPacket(packet.packetID, packet.fields);
        });
    }
    void pass(double seconds) {
        engine::clock::advance(seconds);
        engine::clientNet.send(packet::Heartbeat{});
        director.frame(static_cast<float>(seconds));
        serve();
        ledger.note();
    }
    void playUntil(double minute) {
        while (engine::clock::seconds() < minute * 60) player.playOn();
    }
    OrdinaryPlayer player{[this](double seconds) { pass(seconds); }};
    PlayersLedger ledger;
};

}  // namespace

// With DAYS=7 before the command he plays a week instead, and tells what each day has brought.
TEST_F(FirstHour, LeadsFarIntoTheFifthChapter) {
    constexpr int hour = 60, endOfThird = 6, middleOfFifth = 24;
    testing::internal::CaptureStderr();
    if (const char* const days = std::getenv("DAYS")) {
        for (int day = 1; day <= std::atoi(days); ++day) {
            playUntil(day * 24 * hour);
            ledger.printDay(player);
        }
    } else {
        playUntil(10);
        EXPECT_GE(playerInfo.getCompleteInstanceID(), endOfThird);
        EXPECT_GE(playerInfo.getPlayerLv(), 4);
        playUntil(hour);
        EXPECT_GE(playerInfo.getCompleteInstanceID(), middleOfFifth);
        EXPECT_GE(playerInfo.getPlayerLv(), 9);
    }
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}
