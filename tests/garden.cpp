// Meditation, from the client's request to what the partners have learnt.
#include <algorithm>
#include <set>

#include "client/common/alert.h"
#include "client/garden/zuoChanWindow.h"
#include "client/mail/mailData.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/format.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"
#include "model/gardenRules.h"
#include "model/packets/login.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"

namespace {

// Sets the simulated clock in its constructor. Garden names it before Playing, and bases are built
// in that order, so the time already stands when the player comes in.
struct Morning {
    Morning() { clock::simulate(clock::fromLocalDate({2024, 3, 1, 9, 0, 0})); }
};

struct Garden : Morning, Playing {
    Garden() {
        // The levels are written on the server. refreshPartner() and pushPlayer() bring the rest
        // in line, and the client knows of it after serve(). Then the places are fetched and the
        // first partner is chosen for meditation.
        account.of<Player>().info.playerLv = 60;
        partner().level = 60;
        refreshPartner(account, partner());
        pushPlayer(account);
        serve();
        chanYuanData.sendQueryChanYuanInfo();
        chanYuanData.sendSetZuoChanPartner(1, partner().partnerID, nullptr);
        serve();
    }
    OwnedPartner& partner() { return partnersOf(account).front(); }
    // He has the player's level, and so much exp is missing to its end.
    void nearlyFull(std::uint32_t missing) {
        // The huge gift is cut off at the limit that the player's level sets. From there the
        // missing exp is taken away by hand, so it may not exceed what currExp holds. The last
        // call gives nothing and merely runs the usual course of a gift over the changed value.
        givePartnerExp(account, partner(), 1'000'000'000);
        partner().currExp -= missing;
        givePartnerExp(account, partner(), 0);
        serve();
    }

    // The first place that is free, or held by somebody else who may be driven away.
    const ChanYuanPlace* find(bool free) {
        for (int hall = 1; hall <= gardenHalls; ++hall)
            for (int place = 1; place <= gardenPlaces; ++place) {
                const ChanYuanPlace& each = chanYuanData.getPlace(hall, place);
                // Noted before the test, so after a hit hall_ and place_ name the place that is
                // returned. Without a hit they name the last place of the last hall, so the result
                // must be looked at where a hit isn't certain. The search reads what the client
                // knows, which can be older than the server's state.
                hall_ = hall, place_ = place;
                if (free ? !each.PlayerID : each.PlayerID && each.PlayerID != account.playerID && each.ProtectTime == 0)
                    return &each;
            }
        return nullptr;
    }
    int hall_ = 0, place_ = 0;

    // The place that was found.
    Other& somebodyTakesIt() {
        // The newcomer needs a partner in his first slot before he asks for the place. The
        // player's own view isn't fetched anew here, so his client may go on showing the place as
        // free, which some tests depend on.
        Other& other = comeIn("清风");
        other.link.send(packet::SetZuoChanPartner{1, partnersOf(*other.account).front().partnerID});
        other.link.send(packet::ZuoChan{packet::ZuoChan::inHall, static_cast<std::uint8_t>(hall_),
                                        static_cast<std::uint8_t>(place_)});
        serve();
        return other;
    }

    static auto letters() {
        // Counts only letters about meditation, so other mail doesn't disturb the comparison.
        return std::ranges::count(mailData.getPlayerMails(), MailType::chanyuan, &MailData::mailType);
    }
};

}  // namespace

TEST_F(Garden, AMeditationIsPaidAtItsEndAndOneThatIsCutShortForItsMinutes) {
    constexpr int hours = 4;
    partner().level = 1;
    const std::uint32_t before = gatheredExp(partner());
    const auto lettersBefore = letters();
    chanYuanData.sendZuoChan(0, 1, nullptr);
    serve();
    EXPECT_TRUE(chanYuanData.isMeditating());
    // Tries to exchange the partner during the meditation. The server has to keep the first one.
    chanYuanData.sendSetZuoChanPartner(1, partnersOf(account).back().partnerID, nullptr);
    serve();
    EXPECT_EQ(chanYuanData.getSelfChanYuanInfo().partnerID1, partner().partnerID) << "he may not leave meanwhile";

    clock::advance(hours * 3600 + 1);
    // One second past the end. The scheduler is stepped as well as the clock, because what is
    // planned for the end runs from there.
    scheduler.step(hours * 3600 + 1, 0);
    serve();
    // Four hours are 240 minutes at 40 exp each, 9600 together.
    EXPECT_EQ(gatheredExp(partner()), before + hours * 60 * 40);
    EXPECT_FALSE(chanYuanData.isMeditating());
    EXPECT_EQ(letters(), lettersBefore + 1) << "wherever he is, he learns it";

    chanYuanData.sendQueryChanYuanInfo();
    serve();
    find(true);
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    EXPECT_EQ(chanYuanData.getDaXiongBaoDianPlaceForMyself(), &chanYuanData.getPlace(hall_, place_));
    openOver(director.runningScene(), zuoChanWindow, hall_);
    // Two and a half minutes count as two full ones. A seat in this hall gives 65 a minute, hence
    // the 130 in the toast.
    clock::advance(150);
    zuoChanWindow.layout().get<Layout>("place" + std::to_string(place_))->get<MenuItem>("btnStop")->activate();
    serve();
    EXPECT_TRUE(chanYuanData.isMeditating()) << "he has paid for the seat, so he is asked";
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(toast(), "坐禅的伙伴得到130经验");
    // Who rises himself reads the result in the toast, so no further letter comes.
    EXPECT_EQ(letters(), lettersBefore + 1);
    EXPECT_EQ(gatheredExp(partner()), before + hours * 60 * 40 + 2 * 65);
    EXPECT_EQ(chanYuanData.getDaXiongBaoDianPlaceForMyself(), nullptr);
}

TEST_F(Garden, WhoRisesReadsOfNoExpThatHadNoRoom) {
    const auto need = playerInfo.getPartner(partner().partnerID)->upgradeNeedExp;
    // Leaves room for 100 exp. The hour that follows would give 60 * 40 = 2400, but the toast may
    // name only what the partner could take in.
    givePartnerExp(account, partner(), static_cast<std::uint32_t>(need) - 100);
    chanYuanData.sendZuoChan(0, 1, nullptr);
    serve();
    openOver(director.runningScene(), zuoChanWindow, 0);
    clock::advance(3600);
    zuoChanWindow.layout().get<Layout>("place1")->get<MenuItem>("btnStop")->activate();
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(toast(), "坐禅的伙伴得到100经验");
}

TEST_F(Garden, WhoseTimeEndsWhileHeIsAskedAboutItIsToldNothingElse) {
    partner().level = 1;
    find(true);
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    openOver(director.runningScene(), zuoChanWindow, hall_);
    zuoChanWindow.layout().get<Layout>("place" + std::to_string(place_))->get<MenuItem>("btnStop")->activate();
    serve();
    clock::advance(4 * 3600 + 1);
    // The question is still open when the time runs out. The heartbeat makes the server notice the
    // end, so the confirmation below comes for a meditation that is already over.
    clientNet.send(packet::Heartbeat{});
    serve();
    EXPECT_FALSE(chanYuanData.isMeditating());
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_FALSE(toast().starts_with("坐禅的伙伴得到")) << toast();
}

TEST_F(Garden, AClientThatIsASecondAheadLosesNoMinute) {
    partner().level = 1;
    const std::uint32_t before = gatheredExp(partner());
    chanYuanData.sendZuoChan(0, 1, nullptr);
    serve();
    // One second short of the end is 239 full minutes. The client whose clock runs ahead believes
    // that it is over, so the server has to pay all 240.
    clock::advance(4 * 3600 - 1);
    chanYuanData.sendStopZuoChan();
    serve();
    EXPECT_EQ(gatheredExp(partner()), before + 4 * 60 * 40);
}

TEST_F(Garden, NobodyMeditatesForNothingUnasked) {
    openOver(director.runningScene(), zuoChanWindow, 0);
    const auto sit = [] { zuoChanWindow.layout().get<Layout>("place1")->get<MenuItem>("btnSit")->activate(); };
    // With only 100 exp to go, the button must ask before it sends anything, so the meditation
    // hasn't begun after the first tap.
    nearlyFull(100);
    sit();
    serve();
    EXPECT_EQ(toast(), format(GameString::ChanYuan_ExpIsFull, 100));
    EXPECT_FALSE(chanYuanData.isMeditating());
    alert.closeHandler();
    account.of<Player>().info.playerLv = 61;
    // The server's own steps at a new level are run by hand, since the level was simply written.
    // The partner may then learn further, and the same button starts the meditation without a
    // question.
    AtLevelUp::callAll(account);
    pushPlayer(account);
    serve();
    sit();
    serve();
    EXPECT_TRUE(chanYuanData.isMeditating()) << "he has room again";
}

TEST_F(Garden, WhoHasLearntAllThatHeCanLooksIt) {
    nearlyFull(100);
    openOver(director.runningScene(), zuoChanWindow, 0);
    // Sent directly, because the button in the window would first ask whether so little exp is
    // worth it.
    chanYuanData.sendZuoChan(0, 1, nullptr);
    serve();
    const auto gained = [] { return zuoChanWindow.layout().get<Layout>("place1")->get<TextLabel>("labExp")->text(); };
    // Each round is two minutes at 40 exp. The first shows 80. The second would make 160, but only
    // 100 fit, so the label stops there and says that he is full.
    for (const char* const text : {"+80 经验", "+100 已学满"}) {
        clock::advance(120);
        dataChanged();
        serve();
        EXPECT_EQ(gained(), text);
    }
}

TEST_F(Garden, WhoWinsAnotherPlaceLeavesHisOwn) {
    chanYuanData.sendSetZuoChanPartner(1, partnersOf(account).back().partnerID, nullptr);
    find(true);
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    // find() overwrites hall_ and place_ with the place of the opponent, so the old seat is
    // remembered here.
    const int oldHall = hall_, oldPlace = place_;
    clock::advance(600);
    const auto lettersBefore = letters();
    ASSERT_TRUE(find(false));
    // An attack may fail, so there are up to three. The level is set again for each, and the loop
    // ends as soon as the player holds the place.
    for (int tries = 0; tries < 3 && chanYuanData.getPlace(hall_, place_).PlayerID != account.playerID; ++tries) {
        partner().level = 200;
        chanYuanData.sendZuoChan(hall_, place_, nullptr);
        serve();
    }
    EXPECT_EQ(chanYuanData.getPlace(hall_, place_).PlayerID, account.playerID);
    // Winning has to empty the old seat in the same course, since nobody may hold two. The ten
    // minutes spent there are reported by letter.
    EXPECT_EQ(chanYuanData.getPlace(oldHall, oldPlace).PlayerID, 0u);
    EXPECT_EQ(letters(), lettersBefore + 1) << "what his partner has learnt there isn't lost";

    openOver(director.runningScene(), zuoChanWindow, hall_);
    dataChanged();
    director.frame(0.1f);
    auto* const row = zuoChanWindow.layout().get<Layout>("place" + std::to_string(place_));
    // On his own row the player must find the button to stop and not the one to seize, as he can't
    // drive himself away.
    EXPECT_TRUE(row->get("btnStop")->visible());
    EXPECT_FALSE(row->get("btnSeize")->visible());
}

TEST_F(Garden, NobodyLeavesACharmBehindUnasked) {
    find(true);
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    addItem(account, protections[0].itemID, 1, false);
    // The requests for the seat and for the charm go out one after the other and are served
    // together. The order matters, because the charm protects a seat that is already held.
    chanYuanData.sendProtectZuoChan(protections[0].itemID);
    serve();
    ASSERT_TRUE(find(false));
    openOver(director.runningScene(), zuoChanWindow, hall_);
    serve();
    // The tap only brings up the question. It has to name the protected seat that would be given
    // up as well as the price.
    zuoChanWindow.layout().get<Layout>("place" + std::to_string(place_))->get<MenuItem>("btnSeize")->activate();
    EXPECT_EQ(toast(), GameString::ChanYuan_LeavesProtected + std::string("\n需要1000铜钱"));
}

TEST_F(Garden, ACharmTellsThatItEndsWithTheMeditation) {
    find(true);
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    addItem(account, protections[0].itemID, 1, false);
    serve();
    openOver(director.runningScene(), zuoChanWindow, hall_);
    // Opens the charms anew each time, so the label is reckoned from the present time.
    const auto show = [&] {
        zuoChanWindow.layout().get<Layout>("place" + std::to_string(place_))->get<MenuItem>("btnProtect")->activate();
        return zuoChanWindow.layout().get<TextLabel>("labHours1")->text();
    };
    EXPECT_EQ(show(), "保护2小时");
    // After three of the four hours one is left, less than the two that the charm lasts. It must
    // therefore end with the meditation, and ProtectTime equals EndTime.
    clock::advance(3 * 3600);
    EXPECT_EQ(show(), "保护到坐满");
    chanYuanData.sendProtectZuoChan(protections[0].itemID);
    serve();
    EXPECT_EQ(chanYuanData.getPlace(hall_, place_).ProtectTime, chanYuanData.getPlace(hall_, place_).EndTime);
}

TEST_F(Garden, WhoOnlyWantsToSitDownFightsForNoPlaceThatWasTakenMeanwhile) {
    find(true);
    Other& other = somebodyTakesIt();
    const int seizures = timesLeft(account, TimesCDType::TCDT_QiangWeiZhi);
    // To the player's client the place is still free, so this is a wish to sit down. The server
    // may not turn it into an attack: the other one stays, no seizure is used up, and the toast
    // says who was quicker.
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    EXPECT_EQ(chanYuanData.getPlace(hall_, place_).PlayerID, other.account->playerID);
    EXPECT_EQ(timesLeft(account, TimesCDType::TCDT_QiangWeiZhi), seizures);
    EXPECT_EQ(toast(), "清风抢先一步坐在了这里");
    // Now the player knows who sits there, so his next request is an attack. It is refused as long
    // as the charm lasts and costs no seizure either.
    give(*other.account, {GetGameItemType::Item, protections[0].itemID, 1});
    other.link.send(packet::ProtectZuoChan{protections[0].itemID});
    pass(3);
    serve();
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    EXPECT_EQ(toast(), GameString::ChanYuan_QiangWeiZhi2);
    // When the hours of the charm are over, the same request is a real attack and uses up one
    // seizure, whether it is won or not.
    clock::advance(protections[0].hours * 3600);
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    EXPECT_EQ(timesLeft(account, TimesCDType::TCDT_QiangWeiZhi), seizures - 1) << "now he knows whom he drives away";
}

TEST_F(Garden, WhoComesForAPlaceThatIsLeftMeanwhileReadsIt) {
    find(true);
    Other& other = somebodyTakesIt();
    // Unlike in the test before, the player has seen the other one sitting there. When that one
    // has risen, the request was still meant for him, and the toast tells that he has gone.
    chanYuanData.sendQueryChanYuanInfo();
    chanYuanData.sendZuoChan(0, 1, nullptr);  // he sits elsewhere already
    serve();
    other.link.send(packet::StopZuoChan{});
    serve();
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    EXPECT_EQ(toast(), "清风已经起身离开了");
}

TEST_F(Garden, WhoLosesHisPlaceSeesWhoSitsThereNow) {
    find(true);
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    openOver(director.runningScene(), zuoChanWindow, hall_);
    zuoChanWindow.layout().get<Layout>("place" + std::to_string(place_))->get<MenuItem>("btnProtect")->activate();
    const Node* const charms = zuoChanWindow.layout().get("protectionDialog");
    EXPECT_TRUE(charms->visible());
    Other& robber = comeIn("清风");
    // Gives the robber the means to pay for an attack, so that the fights below are decided by the
    // partners' strength.
    givePoint(*robber.account, PlayerPoint::PT_GameToken, 10000);
    robber.link.send(packet::QueryChanYuan{});
    robber.link.send(packet::SetZuoChanPartner{1, partnersOf(*robber.account).front().partnerID});
    // The same attack is made twice. At his ordinary level the robber loses, and the player keeps
    // the seat and gets a letter. At level 250 he wins, and the open dialog of charms has to
    // close.
    const auto comes = [&] {
        robber.link.send(packet::ZuoChan{packet::ZuoChan::inHall, static_cast<std::uint8_t>(hall_),
                                         static_cast<std::uint8_t>(place_)});
        serve();
    };
    const auto lettersBefore = letters();
    comes();
    EXPECT_EQ(chanYuanData.getPlace(hall_, place_).PlayerID, account.playerID);
    EXPECT_EQ(letters(), lettersBefore + 1) << "he reads whom his partners have driven away";
    for (OwnedPartner& each : partnersOf(*robber.account)) each.level = 250;
    comes();
    EXPECT_EQ(chanYuanData.getPlace(hall_, place_).PlayerID, robber.account->playerID);
    EXPECT_FALSE(charms->visible()) << "there is nothing left to protect";
}

TEST_F(Garden, WhoRisesToChangeHisPartnerFindsHisPlaceFreeThoughSomebodyWouldHaveComeMeanwhile) {
    // An absolute time, unlike the local date of the fixture, is the same moment in each time
    // zone. That matters here because who sits where depends on the time.
    clock::skipTo(1'709'283'600);
    constexpr int hours = 3;  // somebody comes before they are over
    const auto freePlaces = [this] {
        chanYuanData.sendQueryChanYuanInfo();
        serve();
        std::set<std::pair<int, int>> places;
        for (int hall = 1; hall <= gardenHalls; ++hall)
            for (int place = 1; place <= gardenPlaces; ++place)
                if (!chanYuanData.getPlace(hall, place).PlayerID) places.emplace(hall, place);
        return places;
    };
    const auto before = freePlaces();
    clock::advance(hours * 3600);
    const auto after = freePlaces();
    // Looks three hours ahead for a place that is free now and taken then. Such a place would get
    // a visitor while the player sits on it.
    const auto wanted = std::ranges::find_if(before, [&](const auto& place) { return !after.contains(place); });
    ASSERT_NE(wanted, before.end());

    // Turns the clock back, so the player can take that very place before the visitor would have
    // come.
    clock::advance(-hours * 3600);
    chanYuanData.sendZuoChan(wanted->first, wanted->second, nullptr);
    serve();
    clock::advance(hours * 3600);
    // Stopping and sitting down again are sent together without serve() in between. The place must
    // not be filled between the two, although its visitor is due by now.
    chanYuanData.sendStopZuoChan();
    chanYuanData.sendZuoChan(wanted->first, wanted->second, nullptr);
    serve();
    EXPECT_EQ(chanYuanData.getPlace(wanted->first, wanted->second).PlayerID, account.playerID);
}

TEST_F(Garden, WhoTakesThePlayersPlaceSitsThere) {
    find(true);
    // At level 1 the partner can hardly defend the seat, so a robber whom the server plays will
    // win when he comes.
    partner().level = 1;
    refreshPartner(account, partner());
    chanYuanData.sendZuoChan(hall_, place_, nullptr);
    serve();
    // The clock isn't moved: each heartbeat is one more chance for an attack. The bound of 2000
    // keeps the test from running forever if nobody comes, and the checks on the robber then fail.
    for (int beat = 0; beat < 2000 && chanYuanData.isMeditating(); ++beat) {
        clientNet.send(packet::Heartbeat{});
        serve();
    }
    const std::uint64_t robber = chanYuanData.getPlace(hall_, place_).PlayerID;
    EXPECT_NE(robber, 0u);
    EXPECT_NE(robber, account.playerID);
    chanYuanData.sendQueryChanYuanInfo();
    serve();
    EXPECT_EQ(chanYuanData.getPlace(hall_, place_).PlayerID, robber) << "and stays";
    // The robber's time ends like anyone's. Four hours later the place may be free or somebody
    // else's, but not still his.
    clock::advance(4 * 3600);
    chanYuanData.sendQueryChanYuanInfo();
    serve();
    EXPECT_NE(chanYuanData.getPlace(hall_, place_).PlayerID, robber);
}
