/*
 * Plays friendship from both ends: the player acts through friendData and the friend window, while
 * other players come in and send packets over links of their own. A test sends something, calls
 * serve() so that the other side gets it, and then compares the lists, the toast, the cards or the
 * last packet that the other received. The gift of stamina hangs on the game day, so the clock is
 * moved by hand. The later tests fill the list up to its limit and wait for the answers of those
 * whom the server plays.
 */
#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/mail/mailData.h"
#include "client/social/friendData.h"
#include "client/social/friendWindow.h"
#include "client/text/gameString.h"
#include "engine/clock.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/keyboard.h"
#include "engine/textField.h"
#include "model/packets/mail.h"
#include "server/times.h"
#include "tests/playing.h"

namespace {

struct Friends : Playing {
    Friends() {
        openOver(director.runningScene(), friendWindow);
        serve();
    }
    // What shows on a card, from 0.
    static MenuItem* button(const char* list, std::size_t card, const char* name) {
        // The card is looked up anew at each call, by its place in the list at that moment. After
        // the list has changed, the same index can belong to somebody else.
        return friendWindow.layout().get<KXDataList>(list)->item(card)->get<MenuItem>(name);
    }
    // The answer buttons belong to the window and not to a card, so all cards share one menu.
    // btnPartner on the card has to come first, as it tells the menu whom the answer is for.
    void choose(const char* list, std::size_t card, const char* answer) {
        button(list, card, "btnPartner")->activate();
        friendWindow.layout().get<MenuItem>(answer)->activate();
    }
    // The lists by names, in their order.
    template <class Row>
    static std::string names(const std::vector<Row>& rows) {
        std::string text;
        // A space follows the last name too: two rows give "阿紫 阿牛 ", and an empty list gives an
        // empty text.
        for (const Row& row : rows) text += row.who.playerName + " ";
        return text;
    }
    // The level is written into the server's account before the request goes out, so the request
    // is made at that level.
    Other& askedBy(const char* name, int level) {
        Other& other = comeIn(name);
        other.account->of<Player>().info.playerLv = static_cast<std::uint16_t>(level);
        other.link.send(packet::AskForFriendship{account.playerID});
        serve();
        return other;
    }
    void befriend(Other& other) {
        other.link.send(packet::AskForFriendship{account.playerID});
        // The request must have arrived before the player can agree to it, and the agreement is
        // served as well, so both are friends when this returns.
        serve();
        friendData.sendFriendAgree(other.account->playerID);
        serve();
    }
};

}  // namespace

TEST_F(Friends, OneFindsTheOtherAndSendsStaminaOnceADay) {
    Other& other = comeIn("阿紫");
    // Both rounds must offer the newcomer. The name is searched for within the text, because
    // others may be offered beside him.
    for (int i = 0; i < 2; ++i) {
        friendData.sendFriendOtherList();
        serve();
        EXPECT_NE(names(friendData.friendOtherAry()).find("阿紫 "), std::string::npos) << "round " << i;
    }
    auto* const field = friendWindow.layout().get<TextField>("txtSearch");
    // Nobody named 阿青 has come in. The second search must leave 阿紫 as the only row, which the card
    // index 0 below relies on.
    for (const char* const name : {"阿青", "阿紫"}) {
        field->setText(name);
        keyboard.focus(field);
        keyboard.press(Key::enter);
        alert.closeHandler();
        serve();
    }
    ASSERT_EQ(names(friendData.friendOtherAry()), "阿紫 ");
    button("scrollWangYou", 0, "btnAddFriend")->activate();
    serve();
    EXPECT_EQ(toast(), GameString::FriendWindow_friendRequestSucc);
    EXPECT_TRUE(friendWindow.layout().get<KXDataList>("scrollWangYou")->item(0)->get("requested")->visible());
    EXPECT_EQ(other.last<packet::FriendRequested>().request.who.playerID, account.playerID);
    // The other one accepts over his own link. That must reach the player unasked and also take
    // the "requested" mark off the card that is still on display.
    other.link.send(packet::AcceptFriend{account.playerID});
    serve();
    EXPECT_EQ(other.last<packet::FriendAdded>().newFriend.who.playerName, "阿宝");
    ASSERT_EQ(names(friendData.friendAry()), "阿紫 ");
    EXPECT_FALSE(friendWindow.layout().get<KXDataList>("scrollWangYou")->item(0)->get("requested")->visible());

    const auto stamina = [&] { return pointOf(*other.account, PlayerPoint::PT_TiLi); };
    const std::uint32_t before = stamina();
    // A gift travels as a mail, and the stamina rises when the receiver claims it. If no new mail
    // comes, last() still yields the earlier one, so a refused gift also tests that a mail can't
    // be claimed twice.
    const auto give = [&] {
        alert.closeHandler();
        friendData.sendFriendSendTiLi(other.account->playerID);
        serve();
        other.link.send(packet::ClaimMail{other.last<packet::NewMail>().id});
        serve();
    };
    give();
    EXPECT_EQ(stamina(), before + 5);
    EXPECT_EQ(friendData.friendAry()[0].tiLiCD, midnight(gameDay() + 1));
    // Nor by becoming friends anew.
    friendData.sendFriendDelete(other.account->playerID);
    serve();
    EXPECT_TRUE(other.last<packet::FriendList>().friends.empty());
    befriend(other);
    give();
    EXPECT_EQ(toast(), GameString::FriendWindow_receiveFriendSendTiLi);
    EXPECT_EQ(stamina(), before + 5);
    // This is the moment that tiLiCD named above, so the next gift is due.
    engine::clock::skipTo(midnight(gameDay() + 1));
    give();
    EXPECT_GT(stamina(), before + 5);
}

TEST_F(Friends, TwoWhoAskEachOtherAreFriends) {
    // The player asks somebody whose request is already waiting for him. That counts as agreement:
    // both lists are settled without sendFriendAgree().
    friendData.sendFriendRequest(askedBy("阿紫", 45).account->playerID);
    serve();
    EXPECT_EQ(names(friendData.friendAry()), "阿紫 ");
    EXPECT_TRUE(friendData.friendRequestAry().empty());
    EXPECT_EQ(toast(), GameString::FriendWindow_isFriend);
}

TEST_F(Friends, AnAnswerBelongsToWhomItWasGiven) {
    askedBy("阿紫", 45);
    askedBy("阿牛", 30);
    EXPECT_EQ(names(friendData.friendRequestAry()), "阿紫 阿牛 ");
    choose("scrollQingQiu", 0, "btnAgree");
    choose("scrollQingQiu", 1, "btnAgree");
    // These two answers are handed over before the server's own are served. Only a result is
    // filled in, so they are matched with the agreements in the order of sending: otherFull leaves
    // 阿紫 in the list, accepted takes 阿牛 out.
    friendData.receiveFriendAgree({packet::FriendAccepted::otherFull});
    friendData.receiveFriendAgree({packet::FriendAccepted::accepted});
    EXPECT_EQ(names(friendData.friendRequestAry()), "阿紫 ");
    serve();
    EXPECT_EQ(names(friendData.friendAry()), "阿紫 阿牛 ");

    // Somebody else takes his place under the open menu.
    friendData.sendFriendList();
    askedBy("小玉", 20);
    button("scrollQingQiu", 0, "btnPartner")->activate();
    // The menu was opened for 小玉 on card 0, where 云中客 with his higher level now stands. The
    // rejection must still strike 小玉.
    askedBy("云中客", 50);
    friendWindow.layout().get<MenuItem>("btnReject")->activate();
    EXPECT_EQ(names(friendData.friendRequestAry()), "云中客 ");
}

TEST_F(Friends, FifteenAreTheMostOnBothSides) {
    Other& fifteenth = comeIn("阿紫");
    // Fourteen come from this loop, as i runs from 1 to 14, and 阿紫 is the fifteenth.
    for (int i = 1; i < 15; ++i) befriend(comeIn(fmt::format("仙友{}", i)));
    befriend(fifteenth);
    ASSERT_EQ(friendData.friendAry().size(), 15u);
    Other& other = askedBy("阿牛", 1);
    EXPECT_EQ(other.last<packet::FriendshipAsked>().result, packet::FriendshipAsked::otherFull);
    friendData.sendFriendRequest(other.account->playerID);  // as from his line in the chat
    serve();
    EXPECT_EQ(toast(), GameString::FriendWindow_addFriendFull);

    // The friend ends it from his side, which must free a place on the player's side too: 15, then
    // 14, then 15 again with 阿牛.
    fifteenth.link.send(packet::DeleteFriend{account.playerID});
    serve();
    EXPECT_EQ(friendData.friendAry().size(), 14u);
    befriend(other);
    EXPECT_EQ(friendData.friendAry().size(), 15u);
}

TEST_F(Friends, ThoseWhomTheServerPlaysAnswerAndSendStamina) {
    engine::clock::skipTo(midnight(gameDay() + 1));  // nobody has sent anything yet
    // One of three refuses, so several are asked.
    for (int i = 0; i < 4; ++i) {
        for (const auto& each : friendData.friendOtherAry()) friendData.sendFriendRequest(each.who.playerID);
        friendData.sendFriendOtherList();
        serve();
    }
    EXPECT_TRUE(friendData.friendAry().empty());
    // The answers come with a delay: none has arrived right after asking, several have twelve
    // seconds later. With fewer than two friends, the check for a single letter below would prove
    // nothing.
    engine::clock::advance(12);
    serve();
    const std::size_t count = friendData.friendAry().size();
    ASSERT_GT(count, 1u);
    const std::uint64_t playerID = friendData.friendAry()[0].who.playerID;

    mailData.sendMailFriendSend(playerID, "早", "在吗");
    serve();
    const std::size_t mails = mailData.getPlayerMails().size();
    engine::clock::advance(45);
    serve();
    EXPECT_EQ(mailData.getPlayerMails().size(), mails + 1);

    const std::uint32_t before = pointOf(account, PlayerPoint::PT_TiLi);
    engine::clock::skipTo(atHour(gameDay(), 6));
    // The second round of heartbeats must not send the stamina again. Three friends, for instance,
    // give 3 * 5 = 15 once, here without a mail being claimed.
    for (int i = 0; i < 2; ++i) AtHeartbeat::callAll(account);
    serve();
    EXPECT_EQ(pointOf(account, PlayerPoint::PT_TiLi), before + 5 * count);
    EXPECT_EQ(mailData.getPlayerMails().size(), mails + 2) << "one letter for all that waited";
}

TEST_F(Friends, WhoAnswersNobodyForWeeksCanStillBeAsked) {
    // Thirty days of sixty heartbeats each let unanswered requests gather. They may not use up the
    // room that a real player's request needs.
    for (int day = 0; day < 30; ++day) {
        engine::clock::skipTo(midnight(gameDay() + 1));
        for (int minute = 0; minute < 60; ++minute) AtHeartbeat::callAll(account);
    }
    serve();
    EXPECT_GT(friendData.friendRequestAry().size(), 0u);
    EXPECT_EQ(askedBy("阿牛", 1).last<packet::FriendshipAsked>().result, packet::FriendshipAsked::asked);
}
