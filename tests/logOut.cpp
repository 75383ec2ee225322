#include "client/login/logOut.h"

#include "client/awards/awardData.h"
#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/home/homeScene.h"
#include "client/lib/askFor.h"
#include "client/mail/mailData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/recharge/rechargeData.h"
#include "server/giftBox.h"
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
    putIntoGiftBox(*server.findPlayer(first), {{GetGameItemType::Item, 445, 1}}, "比武奖励");
    // With windows open one over another: a chest of the check-in, over its panel at the fair.
    play(
        "server activity 1 9000\nserver activity 3 9000\nserver activity 5 9000\nserver recharge 30\nwait 1\n"
        "tap btnActivity\nwait 0.5\ntap 5/bgBtn\nwait 0.5\ntap btnQianDao\nwait 0.5\ntap btnAward1\nwait 0.5");
    EXPECT_FALSE(awardData.getGifts().empty());
    EXPECT_TRUE(awardData.isCheckedIn(1));
    EXPECT_TRUE(rechargeData.getMonthCardInfo());
    play("logout");
    EXPECT_FALSE(homeScene.isOpen());
    EXPECT_TRUE(mailData.getPlayerMails().empty());
    comeIn("caihe", "采荷");
    EXPECT_NE(playerInfo.getPlayerID(), first);
    EXPECT_EQ(gems(), 0);
    EXPECT_TRUE(awardData.getGifts().empty());
    EXPECT_FALSE(awardData.isCheckedIn(1));
    EXPECT_FALSE(rechargeData.getMonthCardInfo() && rechargeData.getMonthCardInfo()->remainDays);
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
    int asked = 0;
    askFor(homeScene.layout(), [&] { ++asked; });
    play("wait 1");
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TimesCDType::TCDT_BuyTiLi), 2);
    play("server day\nwait 1");
    EXPECT_EQ(timesCDConfigData.getRemainTimes(TimesCDType::TCDT_BuyTiLi), 3);
    EXPECT_EQ(asked, 2);
    pass(300);  // a nap
    EXPECT_EQ(asked, 3);
    EXPECT_FALSE(alert.isShow());
}
