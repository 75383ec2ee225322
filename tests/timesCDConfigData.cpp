/*
 * Checks how many uses of a limited action the client reckons are left, when one may be used and
 * what it costs. Until a record arrives the client goes by its own rule; receive then delivers one
 * record as a packet would, and the getters follow it. The simulated clock starts at 1000 in each
 * test, which gives the end times their meaning.
 */
#include "client/common/timesCDConfigData.h"

#include <gtest/gtest.h>

#include "client/common/refreshWindowProtocol.h"
#include "client/player/playerInfo.h"
#include "engine/clock.h"
#include "model/enumerations.h"

using namespace TimesCDType;

namespace {

struct Times : testing::Test {
    Times() { engine::clock::simulate(1000); }
    void receive(int key, int left, int used, std::uint32_t endTime = 0) {
        packet::PlayerTimesCollection collection;
        collection.records.push_back({static_cast<std::uint16_t>(key), static_cast<std::uint16_t>(left),
                                      static_cast<std::uint16_t>(used), endTime});
        timesCDConfigData.receiveTimesCollection(collection);
    }
};

}  // namespace

TEST_F(Times, FollowTheRuleUntilTheServerHasSpoken) {
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TCDT_BuyTiLi), 3);
    playerInfo.receivePlayerInfo({.vipLevel = 4});
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TCDT_BuyTiLi), 3 + 4) << "the highest level reached counts";
    EXPECT_TRUE(timesCDConfigData.canUse(TCDT_BuyTiLi));

    // Two uses are left, but the end time is one second after the simulated 1000, so they can't be
    // used until the clock has advanced.
    receive(TCDT_BuyTiLi, 2, 5, 1001);
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TCDT_BuyTiLi), 2) << "the server's count includes the VIP level";
    EXPECT_FALSE(timesCDConfigData.canUse(TCDT_BuyTiLi));
    engine::clock::advance(1);
    EXPECT_TRUE(timesCDConfigData.canUse(TCDT_BuyTiLi));
    receive(TCDT_BuyTiLi, 0, 7);
    EXPECT_FALSE(timesCDConfigData.canUse(TCDT_BuyTiLi));

    forgetPlayer();
    EXPECT_EQ(timesCDConfigData.getUseTimes(TCDT_BuyTiLi), 0);
}

TEST_F(Times, CostMoreWithEachUseUpToALimit) {
    // One free use, then 10, 12, 14... up to 100.
    EXPECT_EQ(timesCDConfigData.getUseCost(TCDT_YaoQianShu), 0u);
    // Counts from the uses made so far, none here: the free one and the next three come to 36.
    EXPECT_EQ(timesCDConfigData.getUseCostByCount(TCDT_YaoQianShu, 4), 0u + 10 + 12 + 14);
    // After 45 uses the next costs 10 + 2 * 44 = 98. The one after it reaches 100, and the third
    // stays there.
    receive(TCDT_YaoQianShu, 10, 45);
    EXPECT_EQ(timesCDConfigData.getUseCost(TCDT_YaoQianShu), 98u);
    EXPECT_EQ(timesCDConfigData.getUseCostByCount(TCDT_YaoQianShu, 3), 98u + 100 + 100);
}

TEST_F(Times, AnnounceEachRecordOnceItIsStored) {
    int left = 0;
    refreshWindowProtocol.addEventListener(RWPType::TimesInfo, [&](const RefreshEvent& event) {
        // Reads the stored data rather than the event, so an announcement sent before storing
        // would not give the 7 expected below.
        left = timesCDConfigData.getRemainTimes(event.timesType);
        return true;
    });
    receive(TCDT_Snatch, 7, 0);
    EXPECT_EQ(left, 7);
}
