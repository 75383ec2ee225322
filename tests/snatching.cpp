/*
 * Plays the snatching of treasure shards from both sides, as the player who robs and as the one
 * who is robbed. Taps and duobaoData send requests, serve() lets the server answer them, and the
 * results are read from the client's data, its windows and the server's account. The fixture opens
 * the treasure window for a player whose partners win their fights; tests that need a defeat lower
 * those partners afterwards. Windows, scenes, clock and chance are shared by the whole process, so
 * the fixture seeds the one and closes the others. After an answer, rest() is needed before the
 * next touch counts.
 */
#include "server/snatching.h"

#include "client/awards/awardData.h"
#include "client/bag/itemTemplateData.h"
#include "client/battle/battleScene.h"
#include "client/battle/instanceChouQianWindow.h"
#include "client/common/smallLoading.h"
#include "client/guide/guideWindow.h"
#include "client/loading/loadingWindow.h"
#include "client/mail/mailData.h"
#include "client/snatching/duobaoData.h"
#include "client/snatching/duobaoTenWindow.h"
#include "client/snatching/duobaoWindow.h"
#include "client/snatching/newDuoBaoWindow1.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/mainThread.h"
#include "engine/random.h"
#include "engine/textLabel.h"
#include "engine/touch.h"
#include "model/duelRules.h"
#include "model/packets/login.h"
#include "model/snatchingRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "server/times.h"
#include "tests/playing.h"
#include "tests/wholeClient.h"

using packet::items, PlayerPoint::PT_NaiLi;

namespace {

// The mirror is composed from one face and one case. The rope end belongs to another treasure and
// serves as the shard to be snatched.
constexpr std::uint16_t mirror = 37, mirrorFace = 241, mirrorCase = 242, ropeEnd = 243;

struct SnatchingTest : Playing {
    SnatchingTest() {
        // With a fixed seed the same draws come in every run, so the loops below that allow a
        // limited number of tries behave alike each time.
        engine::chance.seed(1);
        grow(account, 12);
        serve();
        openOver(director.runningScene(), duobaoWindow);
        serve();
    }
    // The windows are globals that outlive the fixture, so they are told to close before the next
    // test opens them.
    ~SnatchingTest() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    // Nobody of that level can beat him.
    static void grow(Account& account, std::uint16_t level) {
        // Changes the server's record and pushes it, but doesn't serve; the caller has to do that
        // before the client knows the new level.
        account.of<Player>().info.playerLv = level;
        for (OwnedPartner& partner : partnersOf(account)) partner.level = 250;
        pushPlayer(account);
    }
    void setEnergy(std::uint32_t points) {
        // Takes whatever is there before giving, so the result is the exact number and not a sum:
        // with 30 points left, setEnergy(7) ends at 7 and not at 37.
        take(account, PT_NaiLi, pointOf(account, PT_NaiLi));
        givePoint(account, PT_NaiLi, points);
        serve();
    }
    void openHolders(std::uint16_t shardID) {
        openOver(duobaoWindow.getWindow(), newDuoBaoWindow1, shardID);
        serve();
    }
    // The busy indicator keeps touches away for a moment after an answer.
    void rest() {
        // The clock and the frames are separate sources of time, so both are moved on by the same
        // three seconds.
        engine::clock::advance(3);
        director.frame(3);
        serve();
    }
    // Touches the middle of the button on the screen instead of activating the button itself.
    // Whatever lies above the rows can therefore keep the touch away, as it would for a player.
    static void tapRow(int row, const char* button) {
        const Rect box = newDuoBaoWindow1.layout().get("row" + std::to_string(row))->get(button)->screenBox();
        touch.began({box.x + box.width / 2, box.y + box.height / 2});
        touch.ended({box.x + box.width / 2, box.y + box.height / 2});
    }
    // The whole fight is as good as watched.
    void snatch(int row) {
        // Without this pause the busy indicator of the previous answer could swallow the tap, and
        // no fight would open.
        rest();
        tapRow(row, "btnSnatch");
        serve();
        EXPECT_TRUE(battleScene.isOpen());
        battleScene.popScene();
    }
    static bool asksForEnergy() { return newDuoBaoWindow1.layout().get("energyDialog")->visible(); }
    std::uint32_t energy() { return pointOf(account, PT_NaiLi); }

    // Skips the fight that shows, and leaves by this button of the lots.
    void leaveFight(const char* button) {
        // Worked off from the back: first btnSkip, then btnComplete, then the button asked for.
        // Each is removed once pressed, so none is pressed twice.
        std::vector<const char*> way{button, "btnComplete", "btnSkip"};
        // At 0.1 seconds a step this gives the fight up to 60 seconds to close, after which the
        // check at the end fails instead of the loop running forever.
        for (int step = 0; step < 600 && battleScene.isOpen(); ++step) {
            engine::clock::advance(0.1);
            while (runPosted() || loadingWindow.isOpen()) director.frame(0);
            serve();
            director.frame(0.1f);
            auto* const item = way.empty() ? nullptr : director.runningScene()->find<MenuItem>(way.back());
            // A button may exist before it can be used, so it is tried again at the next step
            // until it is visible and enabled.
            if (!item || !item->visibleOnScreen() || !item->enabled()) continue;
            way.pop_back();
            item->activate();
        }
        EXPECT_FALSE(battleScene.isOpen());
    }
};

class SnatchingOverABrokenLink : public WholeClient {};

}  // namespace

TEST_F(SnatchingTest, ShardsAreCountedBesideTheBagAndBecomeTheirTreasureOnce) {
    EXPECT_EQ(duobaoData.getTreasureShredCount(mirrorCase), 1) << "everybody's first";
    // With the case alone nothing can be composed, so there is no hint yet.
    EXPECT_FALSE(duobaoData.getNewDuoBaoTiShi());
    while (firstEmptyPos(account)) give(account, items(1, 1));
    // Every slot is taken by now, and still the shards are accepted, because they don't go into
    // the bag.
    EXPECT_TRUE(give(account, items(mirrorFace, 2)));
    serve();
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(mirrorFace), 0);
    EXPECT_TRUE(duobaoData.getNewDuoBaoTiShi());

    tap(duobaoWindow, "btnCompose");
    EXPECT_FALSE(duobaoWindow.layout().get("composeAnimation")->visible()) << "there is no room for it";
    // Goes past the window, which has just declined by itself, to see that the server refuses as
    // well and takes no shards.
    duobaoData.sendTreasurecompound(mirror);
    serve();
    EXPECT_FALSE(smallLoading.isLoading()) << "the server says the same";
    EXPECT_EQ(duobaoData.getTreasureShredCount(mirrorFace), 2);

    take(account, items(1, 5));
    give(account, items(mirrorCase, 1));
    rest();
    tap(duobaoWindow, "btnCompose");
    // Two faces and two cases would be enough for two mirrors. One of each must remain, so the
    // second quick tap has to be without effect.
    tap(duobaoWindow, "btnCompose");
    serve();
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(mirror), 1);
    EXPECT_EQ(duobaoData.getTreasureShredCount(mirrorFace), 1);
    EXPECT_EQ(duobaoData.getTreasureShredCount(mirrorCase), 1);
}

TEST_F(SnatchingTest, AfterATreasureIsMadeTheNextOneOfItsPageIsChosen) {
    // A shard of each of seven treasures, all of the ninth's, and one of the tenth's.
    for (const int shardID : {245, 248, 251, 255, 259, 263, 268, 269, 270, 271, 272, 273})
        give(account, items(static_cast<std::uint16_t>(shardID), 1));
    serve();
    // The way leads over the other tab and back again. Afterwards the treasure whose shards are
    // complete has to be the chosen one, or btnCompose would have nothing to make.
    for (const char* const button : {"btnNext", "tabJingShu", "tabFaBao"}) {
        tap(duobaoWindow, button);
        rest();
    }
    const auto shown = [] { return duobaoWindow.layout().get<TextLabel>("treasureName")->text(); };
    const std::string made = shown();
    tap(duobaoWindow, "btnCompose");
    serve();
    // Less time than rest() lets pass, so this looks at the window while the finished treasure is
    // still being shown.
    director.frame(0.7f);
    EXPECT_EQ(shown(), made) << "what shines is what was made";
    rest();
    rest();  // its shards go before the others come
    EXPECT_EQ(playerInfo.getBag().getPlayerItemNumByItemTemplateID(74), 1);
    EXPECT_EQ(shown(), "金刚琢");

    duobaoWindow.popWindow();
    guideWindow.initStep(MainStepType::JingYingFuBen);  // it waits on the map
    openOver(director.runningScene(), duobaoWindow);
    serve();
    EXPECT_EQ(shown(), "金刚琢") << "whoever collects its shards finds it again";
    // The name alone isn't enough: the list must also stand at the page on which the chosen
    // treasure is found.
    EXPECT_EQ(duobaoWindow.layout().get<KXDataList>("listFaBao")->page(), 2u);
}

TEST_F(SnatchingTest, AFailedOneIsTriedAgainFromTheLotsUntilTheEnergyIsSpent) {
    constexpr std::uint16_t goldenShard = 263;  // a low chance
    // Repeats until a snatch has failed, since trying again makes sense only then. Each round
    // closes the fight of the one before and fills the energy up again, so the loop ends with
    // exactly one duel's worth left.
    do {
        battleScene.popScene();
        setEnergy(2 * energyOfDuel);
        openHolders(goldenShard);
        rest();
        tapRow(1, "btnSnatch");
        tapRow(1, "btnSnatch");
        serve();
        ASSERT_TRUE(battleScene.isOpen());
        EXPECT_EQ(energy(), energyOfDuel) << "two quick taps are one snatch";
    } while (duobaoData.getRobResult() == SnatchResult::got);
    // The button closes this fight and asks for another, which opens when rest() serves. That
    // second duel uses up the remaining energy.
    leaveFight("btnDuoBaoAgain");
    rest();
    ASSERT_TRUE(battleScene.isOpen());
    EXPECT_EQ(energy(), 0u);
    battleScene.popScene();
    rest();
    tapRow(1, "btnSnatch");
    // At 0 energy the tap brings up the dialog instead of a fight. One potion is enough to close
    // it and pay for the next snatch.
    EXPECT_TRUE(asksForEnergy());

    give(account, items(energyPotion, 1));
    serve();
    tap(newDuoBaoWindow1, "btnUsePotion");
    serve();
    EXPECT_FALSE(asksForEnergy());
    snatch(1);
}

TEST_F(SnatchingTest, WithoutRoomThePrizeWaitsInTheGiftBox) {
    while (firstEmptyPos(account)) give(account, items(1, 1));
    openHolders(ropeEnd);
    // Whether a snatch brings a prize that needs a slot is left to chance, hence up to 30 tries.
    // The energy is renewed each time so that it can't end the series early.
    for (int tries = 0; tries < 30 && awardData.getGifts().empty(); ++tries) {
        setEnergy(20);
        snatch(1);
    }
    EXPECT_FALSE(awardData.getGifts().empty());
    // The prize must not have been squeezed into the full bag.
    EXPECT_EQ(playerInfo.getBag().Count(), BagSlotCount);
}

TEST_F(SnatchingTest, ATruceTellsWhenThereIsNothingToKeep) {
    const auto* const use = duobaoWindow.layout().get<TextLabel>("labTruceUse");
    EXPECT_EQ(use->text(), "没有多余的灵件，没人能来抢");
    // Two of a kind are the least that a truce can protect, because the last shard of a kind can't
    // be taken.
    gainShards(account, ropeEnd, 2, false);
    serve();
    EXPECT_EQ(use->text(), "免战两小时，没有人能来抢夺");
}

TEST_F(SnatchingTest, ATruceEndsWithASnatchFromAPlayerAndOnlyThen) {
    // Truces add up: two bought with ingots give 2 + 2 = 4 hours. The third request, without a
    // token to pay for it, must add nothing.
    duobaoData.sendProtect(packet::Protect::ingots);
    duobaoData.sendProtect(packet::Protect::ingots);
    duobaoData.sendProtect(packet::Protect::token);  // he has none
    serve();
    EXPECT_EQ(duobaoData.getProtectEndTime() - playerInfo.getNowForServerTime(), 4u * 3600);
    openHolders(ropeEnd);
    snatch(1);
    EXPECT_TRUE(duobaoData.getIsProtect());
    // Ends the truce on the client's side ahead of the answer. The server refuses a snatch from
    // oneself and still has the truce, so the client has to show it again.
    duobaoData.endProtect();
    duobaoData.sendStartBattle(ropeEnd, account.playerID, false);
    serve();
    EXPECT_TRUE(duobaoData.getIsProtect()) << "the snatch was refused";

    rest();
    // The third row holds a real player, unlike the first. Because this snatch costs the truce, a
    // question comes first, and until it is confirmed neither the fight nor the end of the truce
    // may happen.
    tapRow(3, "btnSnatch");
    serve();
    EXPECT_FALSE(battleScene.isOpen());
    EXPECT_TRUE(duobaoData.getIsProtect());
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_TRUE(battleScene.isOpen());
    EXPECT_FALSE(duobaoData.getIsProtect());
    // A fresh push from the server must not bring the truce back, which shows that it has ended
    // there too.
    pushPlayer(account);
    serve();
    EXPECT_FALSE(duobaoData.getIsProtect());
}

TEST_F(SnatchingTest, AnotherListBringsOthersAndNobodyOfTheOldOneIsChallengedMeanwhile) {
    grow(account, 50);  // few have that level
    openHolders(ropeEnd);
    const auto player = [] { return duobaoData.getHolders(ropeEnd)->back().playerID; };
    for (int list = 0; list < 20; ++list) {
        rest();
        const std::uint64_t before = player();
        tap(newDuoBaoWindow1, "btnRefresh");
        // Tapped before the new list has been served, while the old rows are still those the
        // client knows. No fight may come of it, which the result 0 after all twenty rounds
        // confirms.
        tapRow(1, "btnSnatch");
        serve();
        EXPECT_NE(player(), before);
    }
    EXPECT_EQ(duobaoData.getRobResult(), 0);
}

TEST_F(SnatchingTest, TenAtOnceEndWithTheShardOrTheEnergy) {
    grow(account, 50);
    // A duel costs 2, so 7 points pay for three attempts: 7 - 3 * 2 = 1 is too little for a
    // fourth. Fewer than three are possible only if the shard was won earlier.
    setEnergy(7);
    openHolders(ropeEnd);
    const int before = duobaoData.getTreasureShredCount(ropeEnd);
    rest();
    tapRow(1, "btnTen");
    // The answer hasn't been served yet, so there is nothing to draw.
    EXPECT_FALSE(duobaoTenWindow.layout().get<MenuItem>("btnDraw")->enabled());
    serve();
    const TenSnatches ten = *duobaoData.getSnatchedTen();
    EXPECT_TRUE(ten.attempts == 3 || ten.shardID);
    EXPECT_LE(ten.attempts, 3);
    EXPECT_EQ(ten.prizes.size(), static_cast<std::size_t>(ten.attempts));
    EXPECT_EQ(energy(), 7 - energyOfDuel * static_cast<std::uint32_t>(ten.attempts));
    // The comparison counts as 1 if a shard was won and as 0 if not.
    EXPECT_EQ(duobaoData.getTreasureShredCount(ropeEnd), before + (ten.shardID != 0));

    // A prize is what its kind says: coins aren't the first item of all.
    duobaoData.receiveSnatchTen({1, 0, {3}});
    rest();
    tap(duobaoTenWindow, "btnDraw");
    const Node* const prize = duobaoTenWindow.layout().get("prizeGrid")->children().front().get();
    EXPECT_EQ(prize->get<TextLabel>("name")->text(),
              GameString::PlayerPoint[PlayerPoint::PT_GameToken] + std::string("*2000"));
}

TEST_F(SnatchingTest, WhoLeavesBeforeTheTenAreOverStillLearnsThatHeHasTheShard) {
    playerInfo.setIsLogined();
    grow(account, 50);
    setEnergy(10 * energyOfDuel);
    openHolders(ropeEnd);
    rest();
    tapRow(1, "btnTen");
    // Closed before serve(), so the answer finds no window to show it and the news has to reach
    // the player over the running scene.
    duobaoTenWindow.popWindow();
    serve();
    // The seed decides whether the shard is among the ten. Without it there would be no notice to
    // look for.
    ASSERT_TRUE(duobaoData.getSnatchedTen()->shardID);
    const auto* const notice = director.runningScene()->find<TextLabel>("labText");
    ASSERT_TRUE(notice);
    EXPECT_EQ(notice->text(), itemTemplateData.getItemTemplate(ropeEnd)->itemName);
}

TEST_F(SnatchingOverABrokenLink, TenAtOnceAreTakenOnceAndTold) {
    start();
    comeIn("lanhe", "青山客");
    play("tap btnClose\nwait 0.5\ntap btnClose\nwait 0.5");
    Account& account = *server.findPlayer(playerInfo.getPlayerID());
    account.of<Player>().info.playerLv = snatchTenLevel;
    pushPlayer(account);
    const std::string logInAgain =
        "logout\nuntil btnLogin\ntap password\ntype secret\ntap btnLogin\nuntil btnLoginSDK\ntap btnLoginSDK\n"
        "until btnHeadBg\nwait 1";
    // The cut falls after the server has done its work (" served") or before, and the last round
    // follows a new login. The first pair fixes the type as two const char*, hence c_str(); the
    // string has to live as long as the loop.
    for (const auto& [before, cut] : {std::pair{"", " served"}, {"", ""}, {"", " served"}, {logInAgain.c_str(), ""}}) {
        play(before);
        take(account, PT_NaiLi, pointOf(account, PT_NaiLi));
        givePoint(account, PT_NaiLi, 10 * energyOfDuel);
        play("wait 0.5");
        openOver(sceneManage.getCurrScene(), newDuoBaoWindow1, ropeEnd);
        play("wait 1\nserver cut 907" + std::string(cut) + "\ntap btnTen\nwait 3\ntap btnDraw\nwait 0.5");
        ASSERT_TRUE(duobaoData.getSnatchedTen()) << cut;
        const auto attempts = static_cast<std::uint32_t>(duobaoData.getSnatchedTen()->attempts);
        // Even when the request itself was lost, the snatches have to take place in the end.
        EXPECT_GT(attempts, 0u) << cut;
        // Shows that they were paid for once. If four attempts are told, six duels' worth must be
        // left; a request carried out twice would leave less.
        EXPECT_EQ(pointOf(account, PT_NaiLi), (10 - attempts) * energyOfDuel) << cut;
        duobaoTenWindow.popWindow();
        newDuoBaoWindow1.popWindow();
    }
}

TEST_F(SnatchingTest, TheTutorialsSnatchCannotFail) {
    for (int player = 0; player < 12; ++player) {
        Other& other = comeIn("新人" + std::to_string(player));
        other.account->of<Player>().info.playerLv = 10;
        // The list has to be asked for first, since a snatch from somebody who wasn't offered
        // fails. Twelve newcomers in a row make sure that success isn't luck.
        other.link.send(packet::QueryTreasurePlayers{1, mirrorFace, 1});
        serve();
        other.link.send(
            packet::RobTreasure{mirrorFace, other.last<packet::TreasurePlayers>().players.at(0).playerID, 1});
        serve();
        EXPECT_EQ(other.last<packet::TreasureRobbed>().result, SnatchResult::got);
    }
}

TEST_F(SnatchingTest, WhatAPlayerHasTwiceMayBeTakenUnlessATruceProtectsIt) {
    const auto held = [] { return duobaoData.getTreasureShredCount(ropeEnd); };
    const auto playOn = [this] {
        // Thieves come by chance while the player is in the game, so many heartbeats are sent to
        // make a visit as good as certain.
        for (int heartbeat = 0; heartbeat < 500; ++heartbeat) clientNet.send(packet::Heartbeat{});
        serve();
    };
    give(account, items(ropeEnd, 4));
    grow(account, 9);
    playOn();
    EXPECT_EQ(held(), 4) << "he can't snatch yet";
    grow(account, 12);
    playOn();
    EXPECT_EQ(held(), 4) << "his partners drive the thief away";
    EXPECT_EQ(mailData.getPlayerMails().front().mailType, MailType::duobao);
    for (OwnedPartner& partner : partnersOf(account)) partner.level = 1;
    pushPlayer(account);
    // One thief a day is the limit, and the one driven away was today's. Without this day the
    // truce below would have nobody to send away.
    engine::clock::advance(86400);
    duobaoData.sendProtect(packet::Protect::ingots);
    playOn();
    // Just past the two hours of the truce, but still the same day, so no further thief may come.
    engine::clock::advance(2 * 3600 + 1);
    playOn();
    EXPECT_EQ(held(), 4) << "whom a truce has sent away doesn't wait for its end";
    engine::clock::advance(86400);
    playOn();
    // Of the 4 shards one is gone, although 500 heartbeats would leave time for more.
    EXPECT_EQ(held(), 3) << "once a day";
    EXPECT_EQ(mailData.getPlayerMails().front().mailType, MailType::duobao);

    Other& other = comeIn("阿牛");
    grow(*other.account, 12);
    const auto rob = [&] {
        other.link.send(packet::RobTreasure{ropeEnd, account.playerID, 0});
        serve();
        return other.last<packet::TreasureRobbed>().result;
    };
    EXPECT_EQ(rob(), SnatchResult::failed) << "nobody has offered him";
    other.link.send(packet::QueryTreasurePlayers{0, ropeEnd, 1});
    serve();
    EXPECT_EQ(other.last<packet::TreasurePlayers>().players.back().playerID, account.playerID);
    // Winning the fight doesn't assure the shard, so up to 30 tries are allowed. The energy is
    // given anew for each, and the loop stops as soon as the count falls from 3 to 2.
    for (int snatch = 0; snatch < 30 && held() == 3; ++snatch) {
        givePoint(*other.account, PT_NaiLi, energyOfDuel);
        rob();
    }
    EXPECT_EQ(held(), 2);
    duobaoData.sendProtect(packet::Protect::ingots);
    serve();
    EXPECT_EQ(rob(), SnatchResult::truce);
    engine::clock::advance(2 * 3600 + 1);
    // Nothing is pushed here: the server fights with its own records, so the new levels count at
    // once.
    const auto setLevels = [](Account& of, std::uint8_t level) {
        for (OwnedPartner& partner : partnersOf(of)) partner.level = level;
    };
    // The roles are turned round: the thief is now the weaker one and has to lose, and the owner
    // gets a letter about it.
    setLevels(*other.account, 1);
    setLevels(account, 250);
    const auto letters = [] { return mailData.getPlayerMails().size(); };
    const auto lettersBefore = letters();
    givePoint(*other.account, PT_NaiLi, energyOfDuel);
    EXPECT_EQ(rob(), SnatchResult::lost);
    EXPECT_EQ(letters(), lettersBefore + 1) << "he reads whom his partners have driven away";
    setLevels(*other.account, 250);
    setLevels(account, 1);
    for (int snatch = 0; snatch < 30 && held() == 2; ++snatch) {
        givePoint(*other.account, PT_NaiLi, energyOfDuel);
        rob();
    }
    // One shard is left by now, and the last one stays with its owner even though the thief would
    // win.
    EXPECT_EQ(rob(), SnatchResult::lastShard);
}

TEST_F(SnatchingTest, TheNextPlayerSeesNothingOfTheLastOne) {
    duobaoData.sendProtect(packet::Protect::ingots);
    openHolders(ropeEnd);
    forgetPlayer();
    EXPECT_FALSE(duobaoData.getIsProtect());
    EXPECT_FALSE(duobaoData.getHolders(ropeEnd));
    // Everybody starts with one case, so 0 shows that the count was cleared and not merely left as
    // it was at first.
    EXPECT_EQ(duobaoData.getTreasureShredCount(mirrorCase), 0);
}

TEST_F(SnatchingTest, WhatTakesTimeToComposeIsClaimedOnceItIsReady) {
    constexpr auto claim = netPacketID::ComposeCompletePacketID;
    const std::uint32_t now = playerInfo.getNowForServerTime();
    duobaoData.receiveComposeInfo({{{mirror, now + 10, 0}, {1, now + 10, 0}}});
    // Moves on second by second and stops at the first claim. Nothing is served, so a claim that
    // was sent stays waiting where it can be seen.
    const auto claimedAfter = [](int seconds) {
        for (; seconds > 0; --seconds) {
            engine::clock::advance(1);
            director.frame(1);
            if (clientNet.waits(claim)) return true;
        }
        return false;
    };
    // Ten seconds bring the clock just to the end time, which isn't enough. The claim has to
    // follow within the next two.
    EXPECT_FALSE(claimedAfter(10));
    EXPECT_TRUE(claimedAfter(2));
    // The end time is cleared together with the claim, so later frames have no reason to claim
    // again.
    EXPECT_EQ(duobaoData.getComposeTimer(mirror)->endTime, 0u) << "once";
}

TEST_F(SnatchingTest, LosingOnPurposeEndsWithTheEnergy) {
    for (OwnedPartner& partner : partnersOf(account)) partner.level = 1;
    // Stops one short of consoledSnatches, so the next defeat is the last that leaves the energy
    // as it was.
    for (int lost = 1; lost < consoledSnatches; ++lost) countUse(account, TimesCDType::TCDT_Snatch);
    setEnergy(2 * energyOfDuel);
    openHolders(ropeEnd);
    snatch(3);
    EXPECT_EQ(energy(), 2 * energyOfDuel);
    // From here on a defeat costs its duel, so of two duels' worth one is left.
    snatch(3);
    EXPECT_EQ(energy(), energyOfDuel);
}
