// A role's name and head, and gift codes: windows, packets and the small server together.

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/config/config.h"
#include "client/createAction/createActionScene.h"
#include "client/createRole/createNameWindow.h"
#include "client/login/loginData.h"
#include "client/player/playerInfoData.h"
#include "client/profile/changeNameWindow.h"
#include "client/profile/headChangeWindow.h"
#include "client/profile/headSetWindow.h"
#include "client/profile/liBaoWindow.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/director.h"
#include "engine/editBox.h"
#include "engine/textLabel.h"
#include "model/roleRules.h"
#include "server/bag.h"
#include "server/partner.h"
#include "tests/playing.h"

namespace {

// Adds helpers for windows with a field and a button. They set the text and activate the button
// directly, past keyboard and touch, and return what the player is then told.
struct Role : Playing {
    // What is typed in and confirmed, and the toast that follows, if any.
    std::string confirm(const Window& window, const char* field, const char* button, std::string_view text) {
        // A message from an earlier call is closed first, or it could be taken for the answer to
        // this one.
        alert.closeHandler();
        window.layout().get<EditBox>(field)->setText(text);
        window.layout().get<MenuItem>(button)->activate();
        serve();
        return toast();
    }
    std::string createRole(std::string_view name) { return confirm(createNameWindow, "txtName", "btnCheck", name); }
    std::string changeName(std::string_view name) { return confirm(changeNameWindow, "txtName", "btnQueDing", name); }
    // Hides the `pass` of Playing. It runs many short frames instead of a single long one, and it
    // neither advances the clock nor serves by itself.
    static void pass(float seconds) {
        for (float time = 0; time < seconds; time += 0.1f) director.frame(0.1f);
    }
};

}  // namespace

TEST_F(Role, ANewPlayerGetsTheNameThatNobodyHas) {
    // No login window has run, so server and account name are set by hand. Together they make the
    // key test@@new#4, under which the server is asked below.
    Config.ServerID = 4;
    loginData.accountName = "test@@new";
    server.letIn.insert(loginData.accountName);
    openOver(director.runningScene(), createNameWindow);
    // What is typed takes the place of the name that was drawn.
    auto* const field = createNameWindow.layout().get<EditBox>("txtName");
    // Enter is pressed without typing anything, and the toast then asks for a name: the focus
    // alone has removed the drawn one.
    keyboard.focus(field);
    keyboard.press(Key::enter);
    serve();
    EXPECT_EQ(toast(), "请先为自己取一个名字");
    keyboard.focus(field);
    field->type("阿宝");
    keyboard.focus(nullptr);
    EXPECT_EQ(field->text(), "阿宝");
    // An empty name, one of six characters where five are allowed, and one with a forbidden word.
    // After each the server must still have no such account.
    for (const auto& [name, said] : {std::pair{"", "请先为自己取一个名字"},
                                     {"一二三四五六", "名字太长了，最多五个汉字"},
                                     {"我是管理员", "内容含有不当词语，请修改后再试"}}) {
        EXPECT_EQ(createRole(name), said);
        EXPECT_EQ(server.findAccount("test@@new#4"), nullptr);
    }
    // The player of the fixture already bears this name. The window has to stay open so that
    // another can be tried.
    EXPECT_EQ(createRole("阿宝"), "重名！！！");
    pass(1);
    ASSERT_TRUE(createNameWindow.isOpen());

    // Five characters are the most that is allowed, so this name just fits.
    createRole("一二三四五");
    pass(1);
    EXPECT_FALSE(createNameWindow.isOpen());
    EXPECT_EQ(playerInfo.getPlayerName(), "一二三四五");
}

TEST_F(Role, AnotherNameCostsACardOrYuanBao) {
    // This player is made directly on the server and has no client. He is only there to own a
    // name.
    server.logIn(0, "other").playerID = server.newPlayerID();
    server.findAccount("other")->playerName = "青山";
    openOver(director.runningScene(), headSetWindow);
    openOver(director.runningScene(), changeNameWindow);
    give(account, {GetGameItemType::Item, renameCard, 1});
    serve();
    const std::uint32_t yuanBao = playerInfo.getYuanBao();
    // `changeName` would serve at once, and the loading state between the tap and the answer
    // couldn't be seen.
    changeNameWindow.layout().get<EditBox>("txtName")->setText("青山");
    changeNameWindow.layout().get<MenuItem>("btnQueDing")->activate();
    EXPECT_TRUE(smallLoading.isLoading()) << "a second tap would pay again";
    serve();
    EXPECT_FALSE(smallLoading.isLoading());
    EXPECT_EQ(toast(), "这个名字已经有人用了，换一个吧");
    // A refused name costs nothing, so the card is still there for the next try.
    EXPECT_EQ(countItem(account, renameCard), 1u);
    EXPECT_EQ(changeName("云中客"), "改名成功");
    EXPECT_FALSE(changeNameWindow.isOpen());
    EXPECT_EQ(headSetWindow.layout().get<TextLabel>("labCurrUserName")->text(), "云中客");
    // The card has paid, so the yuan bao must be untouched.
    EXPECT_EQ(countItem(account, renameCard), 0u);
    EXPECT_EQ(playerInfo.getYuanBao(), yuanBao);

    // Without a card the player is asked first.
    openOver(director.runningScene(), changeNameWindow);
    // The question has a text label of the same name as a toast, so `toast` reads it too. Until it
    // is confirmed, the name on the server stays.
    EXPECT_EQ(changeName("月下客"), "改名需要花费100元宝，确定改名？");
    EXPECT_EQ(account.playerName, "云中客");
    director.runningScene()->get<MenuItem>("btnqueding")->activate();
    serve();
    EXPECT_EQ(account.playerName, "月下客");
    EXPECT_EQ(playerInfo.getYuanBao(), yuanBao - renamePrice);

    // Leaves him exactly 99, one less than the price that the question named.
    take(account, PlayerPoint::PT_YuanBao, playerInfo.getYuanBao() - 99);
    serve();
    openOver(director.runningScene(), changeNameWindow);
    EXPECT_EQ(changeName("江上客"), GameString::errorTip_noYuanBao);
}

TEST_F(Role, HeadsAreThoseOfAllAndOfSilverPartners) {
    constexpr std::uint16_t silver = 217, otherSilver = 57, gold = 1;  // everybody begins with the first one
    // He owns a gold partner as well from here on, yet the list below must show a single head, the
    // silver one.
    addPartner(account, gold);
    serve();
    openOver(director.runningScene(), headChangeWindow);
    EXPECT_EQ(headChangeWindow.layout().get<KXDataList>("baseList")->count(), std::size(baseHeads));
    auto* own = headChangeWindow.layout().get<KXDataList>("partnerList");
    ASSERT_EQ(own->count(), 1u);
    own->get<MenuItem>("frame")->activate();
    serve();
    EXPECT_EQ(playerInfo.getPlayerHeadImg(), silver);
    // Sent past the window, which offers only heads of his own partners, so here the server itself
    // has to refuse.
    playerInfoData.sendPlayerHeadID(otherSilver);
    serve();
    EXPECT_EQ(playerInfo.getPlayerHeadImg(), silver) << "he hasn't got that one";
}

TEST_F(Role, AGiftCodeGivesOnce) {
    const std::uint32_t gold = playerInfo.getGold();
    // The order matters: the third code is the second one in other letter case, and the fourth
    // belongs to the same kind of gift. Both are refused only because the second was accepted.
    for (const auto& [code, said] : {std::pair{"XIANYOU", "兑换码不存在，请检查后重新输入"},
                                     {"XIANYOU666", "兑换成功，礼物已经归您"},
                                     {"Xianyou666", "这个兑换码已经被使用"},
                                     {"XIANYOU888", "您已经领取过同类礼包"}}) {
        openOver(director.runningScene(), liBaoWindow);
        EXPECT_EQ(confirm(liBaoWindow, "txtCode", "btnQueDing", code), said);
        pass(1);
        EXPECT_FALSE(liBaoWindow.isOpen());
    }
    // Four codes were tried, but just one of them may have paid.
    EXPECT_EQ(playerInfo.getGold(), gold + 50000);

    constexpr std::uint16_t blade = 1;
    // Fills the bag: the loop ends when `give` reports that another blade no longer fits.
    while (give(account, {GetGameItemType::Item, blade, 1})) {
    }
    serve();
    // The same code is tried twice. The first time the bag is full; then a blade is taken out,
    // which frees the one place needed. The refusal must not have used up the code.
    for (const char* const said : {"背包空间不足，至少需要1个空格", "兑换成功，礼物已经归您"}) {
        openOver(director.runningScene(), liBaoWindow);
        EXPECT_EQ(confirm(liBaoWindow, "txtCode", "btnQueDing", "BUZHOUSHAN"), said);
        takeItem(account, blade, 1);
        pass(1);
    }
}

TEST_F(Role, ALogOutWhileNamingStartsNoStory) {
    sceneManage.gotoScene(SceneID::CreateActionSceneID);
    pass(1);
    bool played = false;
    createNameWindow.setEndFun([&] { played = true; });
    // Closes the naming window from outside, as no name has been confirmed. Its end function must
    // not run, or the story would begin for a player who has left.
    refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
    EXPECT_FALSE(played);
    EXPECT_FALSE(createActionScene.isOpen());
}
