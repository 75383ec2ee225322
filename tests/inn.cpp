/*
 * Draws partners at the inn and compares what the server's account holds with what the client
 * shows. Most tests go through recruit(), which draws, serves and finds the newcomers, and then
 * look at ingots, quality or refusals. The clock is simulated, and some tests set its date first
 * because the featured partner depends on the day. The last test runs the whole client and cuts
 * its link before or after the server has done the work.
 */
#include <algorithm>
#include <array>

#include "client/common/smallLoading.h"
#include "client/festival/xianShiShenJiangWindow.h"
#include "client/inn/draws.h"
#include "client/inn/getPartnerNotice.h"
#include "client/inn/getTenPartnersNotice.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "server/bag.h"
#include "server/partner.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

using namespace XianGuanHuoBanType;

namespace {

struct Inn : Playing {
    // Who came, by template.
    std::vector<std::uint16_t> recruit(int kind, int count = 1) {
        // Partner IDs tell the newcomers from those already there; what is returned are their
        // templates. A refused draw gives an empty list.
        std::vector<std::uint32_t> before;
        for (const OwnedPartner& partner : partnersOf(account)) before.push_back(partner.partnerID);
        draw(kind, count);
        serve();
        engine::clock::advance(0.4);  // double taps are kept away
        director.frame(0.4f);
        std::vector<std::uint16_t> came;
        for (const OwnedPartner& partner : partnersOf(account))
            if (std::ranges::count(before, partner.partnerID) == 0) came.push_back(partner.templateID);
        // The client must have heard of the newcomers too, not just the server.
        EXPECT_EQ(playerInfo.getSortPartnerAry().size(), partnersOf(account).size());
        return came;
    }
    std::uint32_t ingots() { return pointOf(account, PlayerPoint::PT_YuanBao); }
    static int qualityOf(std::uint16_t templateID) { return findPartnerTemplate(templateID)->quality; }
};

// On a day without a featured partner.
void noGiftJoinsThem() { engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 6, 12})); }

// The whole client, since a link that breaks has to come back.
class BrokenLink : public WholeClient {};

}  // namespace

TEST_F(Inn, ANewPlayerDrawsFreeOnceAndMeetsTheRabbit) {
    const std::uint32_t before = ingots();
    // Both kinds are free once: neither the rabbit nor the silver guest costs an ingot. After that
    // the first kind costs 88, and the account falls by exactly that.
    EXPECT_EQ(drawPrice(YuanBao88), 0u);
    EXPECT_EQ(recruit(YuanBao88), (std::vector<std::uint16_t>{576}));
    const auto first = recruit(YuanBao288);
    ASSERT_EQ(first.size(), 1u);
    EXPECT_EQ(qualityOf(first[0]), PartnerQuality::silver);
    EXPECT_EQ(ingots(), before);
    EXPECT_EQ(drawPrice(YuanBao88), 88u);
    EXPECT_EQ(recruit(YuanBao88).size(), 1u);
    EXPECT_EQ(ingots(), before - 88);
}

TEST_F(Inn, TheSixthPremiumGuestIsGoldenAndTenCostLess) {
    noGiftJoinsThem();
    givePoint(account, PlayerPoint::PT_YuanBao, 20000, false);
    serve();
    for (int number = 1; number <= 6; ++number) {
        // Counts the coming guest: 6 before the first draw, 1 before the sixth, which is the
        // golden one.
        EXPECT_EQ(drawsToRare(), 7 - number);
        const auto guest = recruit(YuanBao288);
        ASSERT_EQ(guest.size(), 1u);
        if (number == 6) {
            EXPECT_EQ(qualityOf(guest[0]), PartnerQuality::gold);
        }
    }
    const std::uint32_t before = ingots();
    const auto ten = recruit(YuanBao288, 10);
    EXPECT_EQ(ten.size(), 10u);
    // Ten single draws would cost 10 * 288 = 2880, so ten at once save 144. They are also more
    // than the six within which a golden guest is due.
    EXPECT_EQ(ingots(), before - 2736);
    EXPECT_TRUE(std::ranges::any_of(ten, [](auto guest) { return qualityOf(guest) == PartnerQuality::gold; }));
}

TEST_F(Inn, NothingIsGivenForNothing) {
    take(account, PlayerPoint::PT_YuanBao, ingots());
    EXPECT_TRUE(recruit(ZhaoMuLing).empty()) << "without a token";
    // Uses up the free draw, so that nothing but the flag in the next request could still pay for
    // it.
    recruit(YuanBao88);
    // Sent past draw(), so the client has no chance to hold it back and the server has to refuse
    // it. The partners are counted before serve(), while the request is still waiting.
    partnerInfoData.sendGetPartner(YuanBao88, 1, false, true);
    const std::size_t partners = partnersOf(account).size();
    serve();
    EXPECT_EQ(partnersOf(account).size(), partners) << "the free flag alone gives nothing";
    EXPECT_TRUE(recruit(YuanBao88, 10).empty()) << "ten come for the dearest incense only";
}

TEST_F(Inn, TenMoreForTheFeaturedPartnerAreNotSoldAfterHisMidnight) {
    engine::clock::simulate(engine::clock::fromLocalDate({2026, 3, 5, 23, 59, 55}));
    givePoint(account, PlayerPoint::PT_YuanBao, 20000, false);
    pushPlayer(account);
    serve();
    openOver(director.runningScene(), xianShiShenJiangWindow);
    EXPECT_TRUE(canDraw(YuanBao288, 10));
    // Five seconds before midnight plus ten lead into the next day with the window still open. It
    // has to ask the clock at the draw and not rely on the day it was opened.
    pass(10);
    EXPECT_FALSE(canDraw(YuanBao288, 10));
    EXPECT_EQ(toast(), GameString::Activity_isOver);
    xianShiShenJiangWindow.popWindow();
    EXPECT_TRUE(canDraw(YuanBao288, 10)) << "the inn sells them every day";
}

TEST_F(BrokenLink, ADrawIsPaidAndGivenOrNeither) {
    noGiftJoinsThem();
    start();
    comeIn("lanhe", "青山客");
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    givePoint(account, PlayerPoint::PT_YuanBao, 9000);
    // Ingots, partners and draws, as the server has them; the client has to agree.
    const auto drawTen = [&](const std::string& cut) {
        // The cut is arranged before the draw, and the wait gives the link time to come back and
        // the client to catch up.
        play(cut);
        draw(YuanBao288, 10);
        play("wait 3");
        const std::array<std::size_t, 3> held{pointOf(account, PlayerPoint::PT_YuanBao), partnersOf(account).size(),
                                              account.of<Player>().info.tianMuXiang};
        const std::array<std::size_t, 3> shown{playerInfo.getYuanBao(), playerInfo.getSortPartnerAry().size(),
                                               static_cast<std::size_t>(playerInfo.getTianMuXiang())};
        // Server and client have to agree however the draw ended, and the player must not be left
        // behind the loading picture.
        EXPECT_EQ(held, shown) << cut;
        EXPECT_FALSE(smallLoading.isLoading());
        return held;
    };
    // A lost request changes nothing and is not made up for later: 9500 ingots, 4 partners, 0
    // draws. If only the answer is lost, the draw stands: 9500 - 2736 = 6764 ingots, 4 + 10
    // partners and 10 draws, and the client has to learn all this once it is back.
    EXPECT_EQ(drawTen("server cut 301"), (std::array<std::size_t, 3>{9500, 4, 0})) << "the request was lost";
    EXPECT_FALSE(getTenPartnersNotice.isOpen());
    EXPECT_EQ(drawTen("server cut 301 served"), (std::array<std::size_t, 3>{9500 - 2736, 14, 10})) << "the answer was";
    EXPECT_TRUE(getTenPartnersNotice.isOpen()) << "he sees whom he has paid for";
    getTenPartnersNotice.popWindow();
    // The same with a single guest, who is shown in a window of his own.
    play("server cut 301 served");
    draw(YuanBao288);
    play("wait 3");
    EXPECT_TRUE(getPartnerNotice.isOpen());
}
