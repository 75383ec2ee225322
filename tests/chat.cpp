/*
 * Plays the chat window and the running banners against a server in the same process. Lines are
 * either typed and sent through the window's own buttons or handed to chatData as if they had just
 * arrived, and the tests then read them back from chatData, the labels or another player's link.
 * Banners wait in a queue and need a hub to run on, so those tests change scenes and windows and
 * watch second by second what is shown. The window, chatData and the broadcasting object are
 * global and outlive a test, which is why the fixture tidies up after itself.
 */
#include "client/battle/levelUpWindow.h"
#include "client/campaign/instanceScene.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/inn/getPartnerNotice.h"
#include "client/inn/getTenPartnersNotice.h"
#include "client/player/playerInfoData.h"
#include "client/social/broadcasting.h"
#include "client/social/chatWindow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/gameTable.h"
#include "engine/keyboard.h"
#include "engine/textField.h"
#include "engine/textLabel.h"
#include "engine/touch.h"
#include "model/packets/item.h"
#include "model/packets/login.h"
#include "model/packets/player.h"
#include "model/roleRules.h"
#include "model/stopWords.h"
#include "server/guild.h"
#include "server/luck.h"
#include "server/others.h"
#include "tests/playing.h"

using ChatTab::guild, ChatTab::whisper, ChatTab::world;

namespace {

struct Chat : Playing {
    // The chat window belongs to the hub, so the hub is entered and given a moment before a test
    // touches it.
    Chat() {
        sceneManage.gotoScene(SceneID::HomeSceneID);
        pass(0.1);
    }
    // The windows are global objects. One left open would still be there for the next test.
    ~Chat() override { refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows}); }

    static void press(const char* button) { chatWindow.layout().get<MenuItem>(button)->activate(); }
    // Inputs and send buttons are numbered by their tab, so txtChat1 is the world's and txtChat2
    // the whispers'.
    static TextField& input(ChatTab::Value tab) {
        return *chatWindow.layout().get<TextField>("txtChat" + std::to_string(tab));
    }
    // Goes the way of a player, through the input and the button, so refusals and waits apply.
    // After it the server's answer has been handled.
    void say(ChatTab::Value tab, const std::string& text) {
        input(tab).setText(text);
        press(("btnSend" + std::to_string(tab)).c_str());
        serve();
    }
    // Hands the lines to the client without the server, so no wait between lines applies. The text
    // is the number, which makes order and gaps easy to read.
    static void hear(int from, int to) {
        for (int line = from; line <= to; ++line) chatData.receiveWorldChat({1, "甲", std::to_string(line)});
    }
    // Newest first.
    static std::string lines(ChatTab::Value tab) {
        std::string all;
        for (const ChatLine& line : chatData.getTab(tab).lines) all += (all.empty() ? "" : " ") + line.text;
        return all;
    }
    static std::string banner() {
        // A banner can hang in either of two places; the first one found counts. An empty string
        // means that none is shown.
        for (const char* const place : {"nodeText", "labScrollView"})
            if (const Node* const banner = director.runningScene()->find(place))
                return banner->get<TextLabel>("labContent")->text();
        return "";
    }
    // What the banners say, one after another.
    std::string banners(int seconds) {
        std::string all;
        // Looks once a second and adds a text when it differs from the last look. A banner that
        // stays is written once, one that returns after a gap is written again, and one that comes
        // and goes within a second is missed.
        for (std::string last; seconds > 0; --seconds) {
            pass(1);
            if (banner() != last && !banner().empty()) all += banner();
            last = banner();
        }
        return all;
    }
};

}  // namespace

TEST_F(Chat, TheNewestFifteenStandInOrder) {
    press("btnMax");
    hear(1, 40);
    // Of 40 lines the newest 15 stay, 40 down to 26.
    EXPECT_EQ(lines(world), "40 39 38 37 36 35 34 33 32 31 30 29 28 27 26");
    press("btnStop");
    hear(41, 60);
    // While stopped, the tab keeps its old lines and the 20 new ones are held back. Playing again
    // brings them at once, cut to 60 down to 46.
    EXPECT_EQ(lines(world).substr(0, 2), "40");
    press("btnPlay");
    EXPECT_EQ(lines(world), "60 59 58 57 56 55 54 53 52 51 50 49 48 47 46");
    pass(0.1);
    const auto* const list = chatWindow.layout().get<KXDataList>("scrollChatContent1");
    EXPECT_EQ(list->item(0)->get<TextLabel>("labTalkOthers")->text(), "60");
    press("btnStop");
    say(world, "我也在");
    EXPECT_EQ(lines(world).find("我也在"), 0u) << "a pause ends when he speaks himself";
}

TEST_F(Chat, ANewNameStandsOnEarlierLinesToo) {
    chatData.receiveWorldChat({7, "阿紫", "早"});
    chatData.setWhisperTarget({7, "阿紫"});
    // The whisper carries the same ID under another name. Both the older line and the chosen
    // target have to follow it.
    chatData.receiveWhisper({7, "阿青", "是我"});
    EXPECT_EQ(chatData.getTab(world).lines.front().playerName, "阿青");
    EXPECT_EQ(chatData.getWhisperTarget().playerName, "阿青");
    say(world, "我也早");
    playerInfoData.sendChangePlayerName("阿财");
    serve();
    EXPECT_EQ(chatData.getTab(world).lines.front().playerName, "阿财");
}

TEST_F(Chat, WhatIsTypedShowsAsTyped) {
    // The text holds a tag, a slash and a format sign, which would be changed or swallowed if it
    // were ever taken for markup or a pattern.
    say(world, "3/4 <u>%s");
    EXPECT_EQ(lines(world), "3/4 <u>%s");
    EXPECT_EQ(chatWindow.layout().get<TextLabel>("labMinContent")->text(), "3/4 <u>%s");
    EXPECT_EQ(input(world).text(), "");
    say(world, "再说一句");
    EXPECT_EQ(toast(), "喝口水休息下吧,15秒后再来");
    alert.closeHandler();

    // The hubs take turns, the chat goes on.
    homeScene.popScene();
    sceneManage.gotoScene(SceneID::InstanceSceneID);
    EXPECT_EQ(lines(world), "3/4 <u>%s");
    // No time has passed since he spoke, so the whole wait must have survived the change of hub.
    EXPECT_EQ(chatData.getCoolDown(), 15);
    pass(15);
    say(world, "/give 1");
    EXPECT_EQ(lines(world).find("/give 1"), 0u) << "commands do nothing here";
    EXPECT_EQ(input(world).text(), "");
    instanceScene.popScene();
}

TEST_F(Chat, WhatCannotBeSaidStaysInItsInput) {
    const struct {
        ChatTab::Value tab;
        std::string text;
        const char* toast;
    } cases[] = {
        {world, "", GameString::errorTip_ChatTextEmpty},
        {world, std::string(91, 'a'), GameString::errorTip_ChatTextMax},
        {guild, "我卖元宝", GameString::CheckHaveStopwords_str},
        {guild, "有人吗", "加入仙盟后才能在这里说话"},
        {whisper, "有人吗", ""},  // to nobody
    };
    for (const auto& [tab, text, reason] : cases) {
        // Each case must leave the text where it was, so that the player can correct it. The toast
        // is closed at the end, or the next case would read the old one.
        say(tab, text);
        EXPECT_EQ(toast(), reason);
        EXPECT_EQ(input(tab).text(), text);
        alert.closeHandler();
    }
    EXPECT_EQ(lines(world), "");
    // Before he has chosen somebody, he can't begin.
    press("btnMax");
    pass(0.1);
    EXPECT_FALSE(input(whisper).touchEnabled());
    chatData.setWhisperTarget({7, "阿青"});
    // The target is set behind the window's back, so the change has to be announced and drawn
    // before the input opens.
    dataChanged();
    pass(0.1);
    EXPECT_TRUE(input(whisper).touchEnabled());
}

TEST_F(Chat, WhoAnswersCanBeWhisperedToAndAnswersAgain) {
    press("btnMax");
    say(world, "你好");
    // The server's own players answer within eight seconds.
    pass(8.1);
    ASSERT_GE(chatData.getTab(world).lines.size(), 2u);
    const ChatLine answer = chatData.getNewest();
    EXPECT_TRUE(findOther(answer.playerID));
    const auto* const first = chatWindow.layout().get<KXDataList>("scrollChatContent1")->item(0);
    first->get<MenuItem>("btnWhisper")->activate();
    EXPECT_EQ(chatData.getCurrentTab(), whisper);
    say(whisper, "在吗");
    // He leaves the whispers before the answer comes, so it arrives unseen and is counted. Only
    // going back to the tab clears the count.
    press("btnWorld");
    pass(8.1);
    ASSERT_EQ(chatData.getTab(whisper).lines.size(), 2u) << "his own line and the answer";
    EXPECT_EQ(chatData.getTab(whisper).lines[0].playerID, answer.playerID);
    EXPECT_EQ(chatData.unreadWhispers(), 1);
    press("btnXianMeng");
    press("btnWhisper");
    pass(0.1);
    EXPECT_EQ(chatData.unreadWhispers(), 0);
}

TEST_F(Chat, ATapOnAWhisperAnswersIt) {
    const auto tapWhisper = [this](std::size_t line) {
        pass(0.5);
        // Touches the middle of the row as it lies on the screen. Row 0 is the newest whisper, and
        // the half second before it lets the list settle.
        const Rect box = chatWindow.layout().get<KXDataList>("scrollChatContent2")->item(line)->screenBox();
        touch.began({box.x + box.width / 2, box.y + box.height / 2});
        touch.ended({box.x + box.width / 2, box.y + box.height / 2});
    };
    press("btnMax");
    press("btnWhisper");
    chatData.receiveWhisper({7, "阿青", "在吗"});
    tapWhisper(0);
    EXPECT_EQ(chatData.getWhisperTarget().playerID, 7u);
    chatData.receiveWhisper({8, "阿紫", "我也在"});
    // A begun text holds the target in place. Sending empties the input, and then the same tap
    // moves on to the other player.
    input(whisper).setText("在，什么事");
    tapWhisper(0);
    EXPECT_EQ(chatData.getWhisperTarget().playerID, 7u) << "what he is writing isn't for her";
    press("btnSend2");
    tapWhisper(0);
    EXPECT_EQ(chatData.getWhisperTarget().playerID, 8u);
}

// There are only five ways to say it.
TEST_F(Chat, NobodyRepeatsTheLastAnswer) {
    std::string last;
    for (int thanks = 0; thanks < 20; ++thanks) {
        chatData.sendWhisper(otherOn(gameServerOf(account), 7).playerID, "谢谢");
        pass(8.1);
        const std::string answer = chatData.getTab(whisper).lines.front().text;
        // The first round compares with nothing, the other 19 with the answer before. If one of
        // five were simply drawn each time, all 19 would differ only about once in seventy runs
        // (0.8 to the 19th power).
        EXPECT_NE(answer, last);
        last = answer;
    }
}

TEST_F(Chat, WhispersThatNobodyHasSeenAreCountedOnTheirTab) {
    // Leaves the chat small, stopped and on another tab, so neither whisper can count as seen.
    for (const char* const button : {"btnMax", "btnStop", "btnXianMeng", "btnMin"}) press(button);
    chatData.receiveWhisper({account.playerID, account.playerName, "稍等"});
    chatData.receiveWhisper({7, "阿青", "急事"});
    press("btnMax");
    pass(0.1);
    EXPECT_TRUE(chatWindow.layout().get("imgUnreadCount")->visible());
    EXPECT_EQ(chatWindow.layout().get<TextLabel>("labUnreadCount")->text(), "1") << "he knows what he said himself";
}

TEST_F(Chat, PlayersHearEachOther) {
    Other& friendOfHis = comeIn("阿紫");
    say(world, "大家好");
    EXPECT_EQ(friendOfHis.last<packet::WorldChat>().text, "大家好");
    friendOfHis.link.send(packet::SendWhisper{account.playerID, "只对你说"});
    // Too long for a line. The server has to drop it even though no window checked it, so the list
    // below holds only the first one.
    friendOfHis.link.send(packet::SendWhisper{account.playerID, std::string(91, 'a')});
    serve();
    EXPECT_EQ(lines(whisper), "只对你说");
    EXPECT_EQ(friendOfHis.last<packet::Whisper>().text, "只对你说") << "his own line comes back";
    friendOfHis.link.send(packet::SendWorldChat{"盟里有人吗", ChatChannel::guild});
    serve();
    EXPECT_EQ(lines(guild), "") << "he has none";

    // Enter sends, and the next line can follow at once.
    press("btnMax");
    press("btnWhisper");
    pass(1);
    chatData.setWhisperTarget({friendOfHis.account->playerID, "阿紫"});
    keyboard.focus(&input(whisper));
    // The input is focused once, before the loop. The second line arrives only if Enter leaves the
    // focus there and whispers need no wait.
    for (const char* const line : {"在", "你呢"}) {
        keyboard.type(line);
        keyboard.press(Key::enter);
        serve();
        EXPECT_EQ(friendOfHis.last<packet::Whisper>().text, line);
    }
    friendOfHis.link.Stop();
    serve();
    chatData.sendWhisper(friendOfHis.account->playerID, "明天见");
    serve();
    // The name changes while the whisper waits for the absent player. It is delivered with the day
    // it was written and under the sender's present name.
    account.playerName = "阿青";
    friendOfHis.link.ConnectServer("127.0.0.1", server.port());
    friendOfHis.link.send(packet::Reconnect{friendOfHis.account->playerID});
    friendOfHis.link.send(packet::QueryPlayerInfo{});
    serve();
    EXPECT_EQ(friendOfHis.last<packet::Whisper>().text, "3月2日 明天见") << "he was away";
    EXPECT_EQ(friendOfHis.last<packet::Whisper>().playerName, "阿青");
}

// It runs on Playing because the Chat fixture would already have entered the hub. The whisper
// comes first and must still be there, unread, when the hub opens.
TEST_F(Playing, WhatIsWhisperedOnTheWayToTheHubIsThereWhenThePlayerComes) {
    chatData.receiveWhisper({7, "阿青", "在吗"});
    sceneManage.gotoScene(SceneID::HomeSceneID);
    director.frame(0.1f);
    EXPECT_EQ(chatData.getNewest().text, "在吗");
    EXPECT_EQ(chatData.unreadWhispers(), 1);
}

TEST_F(Chat, BannersTakeTurnsAndNoneIsLost) {
    // A battle that ends while its first notice still plays.
    const auto battle = make<Scene>();
    director.pushScene(battle);
    for (const char* const notice : {"一", "二", "三"}) broadcasting.addBroadcasting(notice);
    pass(0.1);
    EXPECT_EQ(banner(), "一");
    // The scene that shows the first notice goes away. The notice has to move to the hub below and
    // not vanish with it.
    director.removeScene(battle.get());
    pass(0.1);
    EXPECT_EQ(banner(), "一");
    const std::uint32_t now = playerInfo.getNowForServerTime();
    broadcasting.chatDataBroadcast({"新闻", now, now + 52, 1});
    // The news take turns with the notices, and the one they interrupted comes first among those
    // still waiting.
    EXPECT_EQ(banners(80), "新闻一新闻二新闻三") << "the last run began before the news were over";
    EXPECT_EQ(banner(), "");
    // One that still hangs there when another player comes goes by itself.
    broadcasting.addBroadcasting("四");
    pass(0.1);
    forgetPlayer();
    pass(5);
    EXPECT_EQ(banner(), "");
}

// In each part a notice is added while something forbids banners, nothing may show, and it must
// run once the way is clear. So a notice is delayed but never dropped.
TEST_F(Chat, NoBannerCoversTheStoryNewPartnersOrANewLevel) {
    homeScene.popScene();
    broadcasting.addBroadcasting("零");
    EXPECT_EQ(banners(2), "");
    guideWindow.initStep(MainStepType::FuBen1Battle);
    sceneManage.gotoScene(SceneID::HomeSceneID);
    EXPECT_EQ(banners(2), "") << "its first fight runs above the hub";
    guideWindow.setIsGuide(false);
    EXPECT_EQ(banners(5), "零");
    getTenPartnersNotice.showTenPartnerResult({17, 41});
    broadcasting.addBroadcasting("一");
    EXPECT_EQ(banners(2), "");
    getTenPartnersNotice.popWindow();
    EXPECT_EQ(banners(5), "一");
    getPartnerNotice.showGetParnter(17);
    broadcasting.addBroadcasting("二");
    EXPECT_EQ(banners(2), "");
    getPartnerNotice.popWindow();
    EXPECT_EQ(banners(5), "二");
    broadcasting.addBroadcasting("三");
    pass(0.1);
    EXPECT_EQ(banner(), "三");
    // Here the banner is already running when the window opens; it disappears and comes back after
    // the window is closed.
    openOver(sceneManage.getCurrScene(), levelUpWindow);
    EXPECT_EQ(banners(5), "") << "it makes room, too";
    levelUpWindow.popWindow();
    EXPECT_EQ(banners(2), "三");
}

TEST_F(Chat, NewsThatComeEarlyWaitForTheirStart) {
    const std::uint32_t now = playerInfo.getNowForServerTime();
    broadcasting.chatDataBroadcast({"新闻", now + 30, now + 60, 100});
    // The start is 30 seconds away: the first 25 stay quiet, and the next 10 reach past it.
    EXPECT_EQ(banners(25), "");
    EXPECT_EQ(banners(10), "新闻");
    homeScene.popScene();
    // The start lies 500 seconds ahead, but it came while no hub was there. It is shown as soon as
    // a hub opens, without waiting for that time.
    broadcasting.chatDataBroadcast({"旧闻", now + 500, now + 600, 100});
    sceneManage.gotoScene(SceneID::HomeSceneID);
    EXPECT_EQ(banners(2), "旧闻") << "without a hub they play on the next one";
    banners(25);
    EXPECT_EQ(banner(), "");
    homeScene.popScene();
    sceneManage.gotoScene(SceneID::InstanceSceneID);
    EXPECT_EQ(banners(2), "旧闻") << "and on each new one at once";
    instanceScene.popScene();
}

TEST_F(Chat, GreatLuckIsToldToEverybodyButSeldom) {
    Other& neighbour = comeIn("阿紫");
    const auto told = [&] { return neighbour.heard.contains(packet::GetItemBroadcast::packetID); };
    const packet::Reward treasure{GetGameItemType::Item, 73}, coins{GetGameItemType::Point, PlayerPoint::PT_GameToken};
    // Coins and the inn's common guest are no great luck, so ten seconds later the neighbour must
    // have heard nothing.
    tellLuck(account, LuckKind::fromChest, coins);
    tellLuck(account, LuckKind::recruited, bestLot);  // a guest of the inn like any other
    pass(10);
    EXPECT_FALSE(told());
    tellLuck(account, LuckKind::fromChest, treasure);
    // Told in the same moment as the treasure from the chest, so it has to wait. After 110 seconds
    // it is still unheard, after 130 it has come.
    tellLuck(account, LuckKind::composed, treasure);
    pass(10);
    EXPECT_TRUE(told());
    EXPECT_EQ(banner(), "阿宝打开宝箱，金光一闪，竟然得到了番天印！");
    neighbour.heard.clear();
    pass(100);
    EXPECT_FALSE(told());
    pass(20);
    EXPECT_TRUE(told());
}

TEST(ChatLines, MayAllBeSaid) {
    struct Line {
        std::string in, to, text;
    };
    std::size_t said = 0;
    for (const Line& line : engine::readTable<Line>("server/chatLines.xml")) {
        EXPECT_TRUE(line.text.size() <= longestChatLine && !line.text.starts_with('/') && !holdsStopWord(line.text))
            << line.text;
        // A line belongs either to a channel or to an occasion for a whisper, so exactly one of
        // the two fields is filled.
        EXPECT_NE(line.in.empty(), line.to.empty()) << line.text;
        ++said;
    }
    // Without this count a table that came back empty would pass, since the loop would check
    // nothing.
    EXPECT_GT(said, 50u);
}
