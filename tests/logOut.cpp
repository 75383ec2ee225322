#include "client/login/logOut.h"

#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/home/homeScene.h"
#include "client/mail/mailData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "tests/wholeClient.h"

namespace {
class LogOut : public WholeClient {};
int gems() { return playerInfo.getBag().getPlayerItemNumByItemTemplateID(430); }
}  // namespace

TEST_F(LogOut, TheNextPlayerSeesNothingOfTheLastOne) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nserver give 3 430 5\nwait 3");  // the announcement comes once, and
                                                                                // leads on to the award for logging in
    const std::uint64_t first = playerInfo.getPlayerID();
    ASSERT_EQ(gems(), 5);
    // With windows open one over another.
    play("tap btnHeadBg\nwait 0.5\nlogout");
    EXPECT_FALSE(homeScene.isOpen());
    EXPECT_TRUE(mailData.getPlayerMails().empty());
    comeIn("caihe", "采荷");
    EXPECT_NE(playerInfo.getPlayerID(), first);
    EXPECT_EQ(gems(), 0);
    // A link that breaks in the hub comes back by itself, and the server knows who it is.
    play("server cut\nwait 3\nserver give 3 430 5\nwait 3");
    EXPECT_FALSE(alert.isShow());
    EXPECT_EQ(gems(), 5);
    EXPECT_TRUE(homeScene.isOpen());
}

TEST_F(LogOut, ANewDayReachesWhoPlays) {
    start();
    comeIn("lanhe", "青山客");
    playerInfoData.sendBuyTiLi();
    play("wait 1");
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TimesCDType::TCDT_BuyTiLi), 2);
    play("server day\nwait 1");
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TimesCDType::TCDT_BuyTiLi), 3);
    EXPECT_FALSE(alert.isShow());
}
