/*
 * Plays the whole client at random against the server in simulated time, and fails when the client
 * hangs, complains in its log or knows something else than the server. The test's loop lets the
 * finger tap and look() judge; at random intervals of up to 30 s it also runs compare() and then
 * logs somebody in, opens a window or lets an event happen. Random choices start from one seed, so
 * a run can be repeated. What is done is noted with the finger, whose story goes with the
 * failures.
 */
#include "tests/anyOrder.h"

#include <fmt/format.h>

#include <cstdlib>
#include <sstream>

#include "client/common/smallLoading.h"
#include "client/login/logOut.h"
#include "client/login/loginData.h"
#include "client/login/loginScene.h"
#include "client/player/playerInfo.h"
#include "engine/layout.h"
#include "server/bag.h"
#include "server/player.h"

namespace {

// Text that is no number becomes 0, not the default. A seed passes through a double too, so it is
// exact up to 2^53.
double numberFrom(const char* variable, double otherwise) {
    const char* const text = std::getenv(variable);
    return text ? std::atof(text) : otherwise;
}

// Layouts tell where the player is.
void gatherLayouts(const Node& node, std::string& names) {
    // A hidden node hides what is below it, so its children are not visited. The names come out in
    // the order of the tree, and equal strings mean that the player sees the same layouts.
    if (!node.visible()) return;
    if (dynamic_cast<const Layout*>(&node) && !node.name().empty()) names += node.name() + " ";
    for (const auto& child : node.children()) gatherLayouts(*child, names);
}

}  // namespace

// This is the first base class of AnyOrder, so clock and global chance are set before the client
// and server of the second base are built.
SameMorning::SameMorning()
    : seed(static_cast<std::uint64_t>(numberFrom("SEED", 1))), minutes(numberFrom("MINUTES", 3)) {
    clock::simulate(clock::fromLocalDate({2026, 3, 2, 10, 0, 0}));
    engine::chance.seed(seed);
}

// The body runs after the members are built, so wire already has its port. The client is sent
// there and not straight to the server, which lets wire hear both sides.
AnyOrder::AnyOrder() { play("server configuration serverPort " + std::to_string(wire.port())); }

void AnyOrder::logIn(int number) {
    const std::string account = "player" + std::to_string(number);
    loginOut();
    finger.note("logs in as " + account);
    play("until btnLogin");
    // insert() tells whether the number is new in this run. The account and role of a newcomer are
    // made before he logs in, the gifts follow once he is inside; a known one keeps what he has.
    const bool isNew = known.insert(number).second;
    if (isNew) play("server role test@@" + account + " 游人" + std::to_string(number) + " 60");
    play("tap btnReset\ntap account\ntype " + account + "\ntap password\ntype secret\ntap btnLogin\nuntil btnLoginSDK");
    loginScene.chooseServer(loginData.servers.rbegin()->first);  // where his role is
    play("tap btnLoginSDK\nuntil btnHeadBg");
    if (isNew)
        play(
            "server stage 200 3\nserver recharge 648\nserver give 5 1 50000000 quietly\n"
            "server give 5 11 500000 quietly\nserver give 5 22 5000 quietly\nserver give 5 18 50000 quietly\n"
            "server give 5 4 50000 quietly\nwait 1");
}

std::vector<std::string> AnyOrder::samples() {
    static const std::set<std::string> pretended{
        "home",    "homeNew",         "homeUnlock",    "createRole",      "loading",
        "widgets", "partnerHeadItem", "treasureItems", "battleMinPlayer", "labBattleRound"};
    std::vector<std::string> names;
    try {
        // The list of windows comes as the text of an error. Words up to "only:" are dropped, and
        // what follows are names: "no ? only: bag home mail" would give bag and mail, as home is
        // among the pretended. Without an error the list stays empty, and the test stops at its
        // assertion.
        play("open ?");
    } catch (const std::exception& error) {
        std::istringstream answer(error.what());
        for (std::string word; answer >> word;)
            if (word == "only:")
                names.clear();
            else if (!pretended.contains(word))
                names.push_back(word);
    }
    return names;
}

void AnyOrder::tell(const std::string& lines) {
    // Noted before it is played, so the story has the line even if it throws. An error is noted as
    // well and doesn't fail the test.
    finger.note(lines);
    try {
        play(lines);
    } catch (const std::exception& error) {
        finger.note(error.what());
    }
}

void AnyOrder::happen() {
    // Entries of several lines are played as one script, so that a server taken down comes up
    // again in the same event.
    static const std::vector<std::string> events{"server cut",
                                                 "server cut 301 served",
                                                 "server down\nwait 3\nserver up",
                                                 "server down\nwait 20\nserver up",
                                                 "server slow 2.5",
                                                 "server day",
                                                 "server day 12",
                                                 "server day 20",
                                                 "server give 5 6 5000",
                                                 "server give 5 6 100000",
                                                 "server give 5 7 100 quietly",
                                                 "server give 5 15 50 quietly",
                                                 "server give 5 2 5000 quietly",
                                                 "server give 3 138 3",
                                                 "server give 1 17 1",
                                                 "server train 30",
                                                 "server guild join",
                                                 "server guild expel",
                                                 "server guild points 5000",
                                                 "server invite",
                                                 "server rob",
                                                 "server seize",
                                                 "server mail 1",
                                                 "server mail 3",
                                                 "server say 你好",
                                                 "server broadcast 今晚有流星雨",
                                                 "server befriend 3",
                                                 "server befriend ask",
                                                 "server boss",
                                                 "server boss 10",
                                                 "server havoc 5",
                                                 "server tower 20 30",
                                                 "server battle <0,311>",
                                                 "server recharge 30",
                                                 "server activity 1 9000",
                                                 "server activity 9 60",
                                                 "server activity 20 3600",
                                                 "server activity 30 9000"};
    tell(chance.pick(events));
}

std::string AnyOrder::complaints() {
    std::string all;
    // Tried again at the next call if the log can't be opened yet. Once open it stays so, and
    // reading goes on where it stopped.
    if (!log.is_open()) log.open(folder + "log.txt");
    for (std::string line; std::getline(log, line);) {
        constexpr std::size_t time = 9;
        // Cuts off the time at the start, so the same complaint at 10:00:05 and at 10:03:00 is
        // told once. The minimum keeps substr from throwing on a line shorter than that.
        const std::string text = line.substr(std::min(time, line.size()));
        if (!text.starts_with("---") && told.insert(text).second) all += text + "\n";
    }
    // Reading to the end leaves the stream in a failed state; without this, lines written later
    // would not be read.
    log.clear();
    return all;
}

// Partners may be those of a sample fight.
void AnyOrder::compare() {
    Account* const account = server.findPlayer(playerInfo.getPlayerID());
    // After a broken link it asks what has happened.
    if (!account || !account->session || smallLoading.isLoading()) return;
    for (const int point : {PlayerPoint::PT_GameToken, PlayerPoint::PT_YuanBao, PlayerPoint::PT_DaoHun})
        EXPECT_EQ(playerInfo.getPlayerPointByPointType(point), pointOf(*account, point)) << "point " << point << "\n"
                                                                                         << finger.story();
    const GameContainer& bag = playerInfo.getBag();
    for (int pos = 1; pos <= BagSlotCount; ++pos) {
        const auto item = bag.getPlayerItemByPos(pos);
        const BagItem* const row = itemAt(*account, pos);
        // An empty position counts as 0 on either side, so an item that just one side knows shows
        // up as a difference.
        EXPECT_EQ(item ? item->Count : 0, row ? row->item.count : 0) << "position " << pos << "\n" << finger.story();
    }
}

void AnyOrder::look() {
    EXPECT_EQ(complaints(), "") << finger.story();
    std::string now;
    gatherLayouts(*director.runningScene(), now);
    // Counts the looks in a row that found the same layouts, and starts at 0 with each change.
    sameFor = now == where ? sameFor + 1 : 0;
    where = now;
    constexpr int patience = 400;
    // True at 399, 799 and so on, so a place without a way out is reported once in 400 looks and
    // not at every one. Then player 1 logs in, so that the game goes on elsewhere.
    if (sameFor % patience == patience - 1) {
        ADD_FAILURE() << "no tap leads out of " << where << "\n" << finger.story();
        logIn(1);
    }
    constexpr double longest = 40;
    // Moves along while no busy indicator shows and stands still while one does, so the difference
    // to now is how long it has been showing. After a report it starts anew, or the next look
    // would report the same wait.
    if (!director.runningScene()->find("xiaoLoading")) busySince = clock::seconds();
    if (clock::seconds() > busySince + longest) {
        ADD_FAILURE() << "it waits for ever in " << where << "\n" << finger.story();
        busySince = clock::seconds();
    }
    if (playerInfo.getPlayerID()) awaySince = clock::seconds();
    // Being without a player for 40 s is no failure, since links break and log-outs happen;
    // somebody simply logs in.
    if (clock::seconds() > awaySince + longest) logInSomebody();
}

void AnyOrder::letGoOn(float seconds) {
    constexpr float longest = 0.1f;
    // Long waits are cut into frames of at most 0.1 s: 0.25 becomes 0.1, 0.1 and about 0.05.
    for (; seconds > 0; seconds -= longest) pass(std::min(seconds, longest));
}

TEST_F(AnyOrder, NothingEndsTheGame) {
    start();
    logIn(1);
    const auto windows = samples();
    ASSERT_FALSE(windows.empty());
    double next = 0;
    // These are simulated seconds, so the minutes are those of the game and not of the machine.
    while (clock::seconds() < minutes * 60) {
        finger.play();
        look();
        if (clock::seconds() < next) continue;
        // Gives messages under way a second to arrive before the two sides are compared.
        letGoOn(1);
        compare();
        next = clock::seconds() + chance.fraction() * 30;
        const double kind = chance.fraction();
        // About 5 % log somebody in, 55 % open a window and 40 % bring an event. Without a player
        // no window can be opened, and that share goes to the events.
        if (kind < 0.05)
            logInSomebody();
        else if (kind < 0.6 && playerInfo.getPlayerID())
            tell("open " + chance.pick(windows));
        else
            happen();
    }
}
