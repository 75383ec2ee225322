/*
 * Checks how counts, prices and rewards are shown, and what the buttons of the reward windows do.
 * The fixture pushes an empty scene for each test and forgets all scenes afterwards. The windows
 * are opened over that scene, and what they show is read back from their layouts by node name.
 */
#include <gtest/gtest.h>

#include "client/bag/itemTemplateData.h"
#include "client/common/gainsWindow.h"
#include "client/common/money.h"
#include "client/common/rewardDetails.h"
#include "client/common/rewardFrame.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/bitmapLabel.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

namespace {
struct RewardsTest : testing::Test {
    RewardsTest() { director.pushScene(make<Scene>()); }
    ~RewardsTest() override { director.forgetAllScenes(); }

    // Each frame lasts a tenth of a second, so `frames(5)` is half a second.
    static void frames(int count) {
        while (count--) director.frame(0.1f);
    }
    // The counts of the slots in sight.
    static std::vector<std::string> counts() {
        std::vector<std::string> found;
        for (const auto& slot : rewardFrame.layout().get("rewards")->children())
            if (slot->visible()) found.push_back(slot->get<BitmapLabel>("count")->text());
        return found;
    }
    static void open(const std::vector<Reward>& rewards) { openOver(director.runningScene(), rewardFrame, rewards); }
};
}  // namespace

TEST(Counts, AreShortAndShowWhatIsMissing) {
    // Letters stand for the digits when there is too little: A is 0, B is 1 and C is 2, so 120 of
    // 300 reads BCA/300. Such a count isn't shortened, as 20000 of 30000 shows. With enough, or
    // with no need given, W stands for ten thousand and the rest is dropped: 25900 becomes 2W.
    const struct {
        std::uint32_t have;
        std::optional<std::uint32_t> need;
        bool abbreviate;
        const char* text;
    } cases[] = {
        {9999, {}, true, "9999"},    {25900, {}, true, "2W"},      {10000, {}, false, "10000"},
        {120, 300, true, "BCA/300"}, {20000, 300, true, "2W/300"}, {20000, 30000, true, "CAAAA/30000"},
    };
    BitmapLabel label;
    for (const auto& [have, need, abbreviate, text] : cases) {
        setCCLabelBMFont(&label, have, need, abbreviate);
        EXPECT_EQ(label.text(), text);
    }
}

TEST(Money, APriceIsRedUntilThePlayerCanPay) {
    Node money;
    money.add(make<Sprite>())->setName("icon");
    auto* number = money.add(make<BitmapLabel>());
    number->setName("number");
    // The player has fewer than 20 at this point, so the price is written in letters: C for 2, A
    // for 0.
    showPrice(&money, PlayerPoint::PT_YuanBao, 20);
    EXPECT_EQ(number->text(), "CA");
    playerInfo.setPlayerPoint(PlayerPoint::PT_YuanBao, 20);
    showPrice(&money, PlayerPoint::PT_YuanBao, 20);
    EXPECT_EQ(number->text(), "20");
}

TEST_F(RewardsTest, MergeByKindAndIdAndStandInTheMiddle) {
    constexpr auto item = GetGameItemType::Item, point = GetGameItemType::Point;
    // Item 11 comes twice, and 1 and 2 make 3. The point with the same number stays apart, because
    // its kind differs. The slots keep the order in which the rewards first came.
    open({{item, 11, 1}, {point, 11, 5}, {item, 11, 2}, {item, 60000, 1}});
    EXPECT_EQ(counts(), (std::vector<std::string>{"3", "5", "1"}));
    const Node* row = rewardFrame.layout().get("rewards");
    const auto& slots = row->children();
    const Rect first = slots[0]->boundingBox(), last = slots[2]->boundingBox();
    // The space left of the first slot has to equal the space right of the last one.
    EXPECT_FLOAT_EQ(first.x, row->size().width - (last.x + last.width));
}

TEST_F(RewardsTest, GainsAreToldInFull) {
    constexpr auto point = GetGameItemType::Point;
    // 15000 keeps all its digits, since 1W would hide 5000 of it, while 20000 loses nothing as 2W.
    openOver(director.runningScene(), mutilGetItemNotice, std::vector<Reward>{{point, 1, 15000}, {point, 2, 20000}});
    const auto& slots = mutilGetItemNotice.layout().get<KXDataList>("rewards")->item(0)->get("slots")->children();
    EXPECT_EQ(slots[0]->get<BitmapLabel>("count")->text(), "15000");
    EXPECT_EQ(slots[1]->get<BitmapLabel>("count")->text(), "2W");
    mutilGetItemNotice.popWindow();
}

TEST_F(RewardsTest, ATapTellsWhatARewardIs) {
    open({{GetGameItemType::Point, PlayerPoint::PT_YuanBao, 5}});
    // The item is activated directly, without a touch, so nothing lying above it matters.
    rewardFrame.layout().get("rewards")->get<MenuItem>("frame")->activate();
    ASSERT_TRUE(itemEasyDesTip.isOpen());
    EXPECT_EQ(itemEasyDesTip.layout().get<TextLabel>("labItemDes")->text(),
              GameString::PlayerPointDes[PlayerPoint::PT_YuanBao]);
    // The windows are closed in the reverse order of their opening.
    itemEasyDesTip.popWindow();
    rewardFrame.popWindow();
}

TEST_F(RewardsTest, OnlyConfirmingRunsTheEndFunction) {
    int ended = 0;
    for (const char* button : {"btnClose", "btnQueDing"}) {
        open({{GetGameItemType::Item, 1, 1}});
        rewardFrame.setBtnStatus(true, true);
        // The function is given anew after each opening, so both rounds start alike.
        rewardFrame.setEndFun([&] { ++ended; });
        frames(5);
        rewardFrame.layout().get<MenuItem>(button)->activate();
        frames(5);
        EXPECT_FALSE(rewardFrame.isOpen());
    }
    // The counter runs over both rounds: closing must add nothing and confirming must add one.
    EXPECT_EQ(ended, 1);
}
