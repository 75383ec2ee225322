// Screens that stay open while the world goes on.
#include <set>

#include "client/activities/activityPanel.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/guild/xianMengData.h"
#include "client/guild/xianMengScene.h"
#include "client/menu/wayIn.h"
#include "client/shops/xianMengShopData.h"
#include "client/social/friendData.h"
#include "engine/bitmapLabel.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/textLabel.h"
#include "engine/touch.h"
#include "model/packets/ladder.h"
#include "server/guild.h"
#include "server/others.h"
#include "server/quests.h"
#include "server/times.h"
#include "tests/playing.h"

namespace {

// What the player reads, and which buttons answer him.
void look(const Node& node, std::vector<std::string>& seen) {
    if (!node.visible()) return;
    if (const auto* const label = dynamic_cast<const TextLabel*>(&node))
        seen.push_back(node.name() + " says " + label->text());
    if (const auto* const number = dynamic_cast<const BitmapLabel*>(&node))
        seen.push_back(node.name() + " says " + number->text());
    if (const auto* const button = dynamic_cast<const MenuItem*>(&node))
        seen.push_back(node.name() + (button->enabled() ? " answers" : " rests"));
    for (const auto& child : node.children()) look(*child, seen);
}

void gatherButtons(const Node& node, std::set<std::string>& names) {
    if (dynamic_cast<const MenuItem*>(&node) && !node.name().empty()) names.insert(node.name());
    for (const auto& child : node.children()) gatherButtons(*child, names);
}

struct LeftOpen : Playing {
    LeftOpen() {
        sceneManage.showLoading = nullptr;
        account.of<Player>().info.playerLv = 60;
        for (const int point : {PlayerPoint::PT_GameToken, PlayerPoint::PT_YuanBao, PlayerPoint::PT_GongXian})
            givePoint(account, point, 10'000'000);
        xianMengData.sendCreateGuild("紫竹林", "", [] {});
        serve();
    }
    ~LeftOpen() override { closeAll(); }

    void closeAll() {
        refreshWindowProtocol.dispatchEvent({.name = RWPType::CloseWindows});
        serve();
    }

    // Into all that the hub and the fair lead to, and to what a day changes behind that.
    using Ways = std::map<std::string, std::function<void()>>;
    static Ways findWays() {
        Ways ways{{"hub", [] { sceneManage.gotoScene(SceneID::HomeSceneID); }},
                  {"map", [] { sceneManage.gotoScene(SceneID::InstanceSceneID); }}};
        const auto add = [&](const std::string& name, const WayIn::Told& wayIn) {
            if (wayIn.door) ways[name] = [&wayIn] { go(wayIn.door, {.parent = director.runningScene()}); };
        };
        std::set<std::string> buttons;
        gatherButtons(*Layout::read("homeScene"), buttons);
        for (const std::string& button : buttons) add(button, WayIn::to(button));
        for (int system = SysytemID::BeiBao; system <= SysytemID::JingYinFuBen; ++system)
            add("system " + std::to_string(system), WayIn::to(system));
        for (int activity = 1; activity < 100; ++activity)
            if (const ActivityPanel* const panel = ActivityPanel::of(activity))
                ways["panel " + std::to_string(activity)] = [panel] { panel->open(director.runningScene()); };
        for (const auto& [system, button] : {std::pair{SysytemID::XianMeng, "btnFunction_1"},
                                             {SysytemID::XianMeng, "btnFunction_2"},
                                             {SysytemID::XianMeng, "btnFunction_3"},
                                             {SysytemID::XianMeng, "btnFunction_4"},
                                             {SysytemID::XianMeng, "btnMember"},
                                             {SysytemID::FengShenBang, "btnWeekEnemy"},
                                             {SysytemID::FengShenBang, "btnPaiHangBan"},
                                             {SysytemID::WorldBoss, "btnRank"},
                                             {SysytemID::ChanYuan, "btnHall1"}})
            ways[button] = [way = ways["system " + std::to_string(system)], button = button] {
                way();
                director.runningScene()->get<MenuItem>(button)->activate();
            };
        // The fair stays with the panel that the player looks at, and strangers come by chance.
        ways.erase("btnActivity");
        ways.erase("system " + std::to_string(SysytemID::XianYou));
        return ways;
    }

    // After ten seconds; then it closes.
    void expectAsOpenedAnew(const std::string& name, const std::function<void()>& open) {
        for (int second = 0; second < 10; ++second) pass();
        std::vector<std::string> left, anew;
        look(*director.runningScene(), left);
        closeAll();
        open();
        serve();
        look(*director.runningScene(), anew);
        closeAll();
        for (std::size_t line = 0; left != anew; ++line) {
            const std::string before = line < left.size() ? left[line] : "", now = line < anew.size() ? anew[line] : "";
            if (before == now) continue;
            ADD_FAILURE() << name << ": \"" << before << "\" instead of \"" << now << '"';
            break;
        }
    }

    // Uses up what there is today.
    void liveTheDay() {
        for (int counter = 1; counter < 200; ++counter) useTimes(account, counter);
        count(account, Deed::meditated);
        xianMengData.sendXianMengJianShe(1);
        xianMengShopData.sendXMShopBuyInfo(1, 1);
        serve();
    }
};

}  // namespace

TEST_F(LeftOpen, AreOnANewDayAsIfTheyWereOpenedAnew) {
    int sunday = 8;  // of March; events come every two weeks
    for (const auto& [name, open] : findWays()) {
        engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, sunday, 23, 59, 55}));
        sunday += 14;
        serve();
        liveTheDay();
        open();
        expectAsOpenedAnew(name, open);
    }
}

// A guild mate and friend takes new names, the others build, sit down somewhere and strike the boss.
TEST_F(LeftOpen, ShowWhatOthersDoMeanwhile) {
    Other& mate = comeIn("阿紫");
    mate.link.send(packet::ApplyJoin{account.of<Player>().info.guildID});
    mate.link.send(packet::AskForFriendship{account.playerID});
    mate.link.send(packet::QueryFSBInfo{});
    givePoint(*mate.account, PlayerPoint::PT_LingQi, 1'000'000);
    serve();
    xianMengData.sendCheckPass(mate.account->playerID);
    friendData.sendFriendAgree(mate.account->playerID);
    serve();
    for (int number = 1; number <= 200; ++number) guildOf(account)->members[otherOn(4, number).playerID] = {};
    int turn = 0;
    Ways ways = findWays();
    ways.erase("btnZaiXian");  // the hub, which doesn't stand behind it here, counts for it
    for (const auto& [name, open] : ways) {
        engine::clock::skipTo(engine::clock::fromLocalDate({2026, 3, 8 + turn, 11, 59, 55}));
        serve();
        open();
        serve();
        engine::clock::skipTo(engine::clock::now() + 900);
        mate.account->playerName = fmt::format("阿紫{}", ++turn);
        expectAsOpenedAnew(name, open);
    }
}

TEST_F(LeftOpen, StayAsTheyAreUnderAFingerAndWhileAQuestionWaits) {
    sceneManage.gotoScene(SceneID::XianMengSceneID);
    serve();
    Guild& guild = *guildOf(account);
    const auto shows = [&] {
        guild.info.announcement += "早";
        pass(6);
        return xianMengScene.layout().get<TextLabel>("labGuildGongGao")->text() == guild.info.announcement;
    };
    EXPECT_TRUE(shows());
    touch.began({1, 1});
    EXPECT_FALSE(shows());
    touch.ended({1, 1});
    EXPECT_TRUE(shows());
    alert.show("?", Alert::OK_And_CANCEL);
    EXPECT_FALSE(shows());
    alert.closeHandler();
    EXPECT_TRUE(shows());
}
