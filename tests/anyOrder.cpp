// The whole game, played without a plan: nothing that anybody does, in whatever order, may end it or leave it hanging.
//     SEED=7 MINUTES=600 build/check/tests --gtest_filter='AnyOrder.*'
// plays longer, and otherwise.
#include <fmt/format.h>

#include <cstdlib>
#include <set>
#include <sstream>

#include "client/login/logOut.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/error.h"
#include "engine/layout.h"
#include "engine/textLabel.h"
#include "server/bag.h"
#include "server/player.h"
#include "tests/eavesdropper.h"
#include "tests/randomFinger.h"
#include "tests/wholeClient.h"

namespace {

double numberFrom(const char* variable, double otherwise) {
    const char* const text = std::getenv(variable);
    return text ? std::atof(text) : otherwise;
}

// Layouts tell where the player is.
void gatherLayouts(const Node& node, std::string& names) {
    if (!node.visible()) return;
    if (dynamic_cast<const Layout*>(&node) && !node.name().empty()) names += node.name() + " ";
    for (const auto& child : node.children()) gatherLayouts(*child, names);
}

// But for what counts down, and what others say meanwhile.
void gatherTexts(const Node& node, std::string& texts) {
    if (!node.visible() || node.name() == "nodeWorldChat") return;
    if (const auto* const label = dynamic_cast<const TextLabel*>(&node); label && label->text().find(':') == 2)
        return;
    else if (label)
        texts += label->text() + "\n";
    for (const auto& child : node.children()) gatherTexts(*child, texts);
}

struct SameMorning {
    SameMorning() {
        clock::simulate(clock::fromLocalDate({2026, 3, 2, 10, 0, 0}));
        engine::chance.seed(seed);
    }
    const std::uint64_t seed = static_cast<std::uint64_t>(numberFrom("SEED", 1));
    const double minutes = numberFrom("MINUTES", 3);
};

class AnyOrder : protected SameMorning, public WholeClient {
protected:
    // The client reaches the server by way of him who listens.
    AnyOrder() { play("server configuration serverPort " + std::to_string(wire.port())); }

    // To these players everything is open.
    void logIn(int number) {
        const std::string account = "player" + std::to_string(number);
        loginOut();
        finger.note("logs in as " + account);
        play("until btnLogin");
        const bool isNew = known.insert(number).second;
        if (isNew) play("server role test@@" + account + " 游人" + std::to_string(number) + " 60");
        play("tap btnReset\ntap account\ntype " + account +
             "\ntap password\ntype secret\ntap btnLogin\nuntil btnLoginSDK\ntap btnLoginSDK\nuntil btnHeadBg");
        if (isNew)
            play(
                "server stage 200 3\nserver recharge 648\nserver give 5 1 50000000 quietly\n"
                "server give 5 11 500000 quietly\nserver give 5 22 5000 quietly\nserver give 5 18 50000 quietly\n"
                "server give 5 4 50000 quietly\nwait 1");
    }
    void logInSomebody() { logIn(static_cast<int>(chance.between(1, 4))); }

    // All windows that scripts can open, but for those that pretend to be somebody else's, or never close.
    std::vector<std::string> samples() {
        static const std::set<std::string> pretended{
            "home",    "homeNew",         "homeUnlock",    "createRole",      "loading",
            "widgets", "partnerHeadItem", "treasureItems", "battleMinPlayer", "labBattleRound"};
        std::vector<std::string> names;
        try {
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

    // What somebody else, or the world, does meanwhile. Some of it can't happen to everybody.
    void happen() {
        static const std::vector<std::string> events{"server cut",
                                                     "server cut 301 served",
                                                     "server down\nwait 3\nserver up",
                                                     "server down\nwait 20\nserver up",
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
    void tell(const std::string& lines) {
        finger.note(lines);
        try {
            play(lines);
        } catch (const std::exception& error) {
            finger.note(error.what());
        }
    }

    // What the log has told since the last time, each complaint once.
    std::string complaints() {
        std::string all;
        if (!log.is_open()) log.open(folder + "log.txt");
        for (std::string line; std::getline(log, line);) {
            constexpr std::size_t time = 9;
            const std::string text = line.substr(std::min(time, line.size()));
            if (!text.starts_with("---") && told.insert(text).second) all += text + "\n";
        }
        log.clear();
        return all;
    }
    // The client has to know exactly what the server knows. Partners may be those of a sample fight.
    void compare() {
        Account* const account = server.findPlayer(playerInfo.getPlayerID());
        if (!account || !account->session) return;
        for (const int point : {PlayerPoint::PT_GameToken, PlayerPoint::PT_YuanBao, PlayerPoint::PT_DaoHun})
            EXPECT_EQ(playerInfo.getPlayerPointByPointType(point), pointOf(*account, point))
                << "point " << point << "\n"
                << finger.story();
        const GameContainer& bag = playerInfo.getBag();
        for (int pos = 1; pos <= BagSlotCount; ++pos) {
            const auto item = bag.getPlayerItemByPos(pos);
            const BagItem* const row = itemAt(*account, pos);
            EXPECT_EQ(item ? item->Count : 0, row ? row->item.count : 0) << "position " << pos << "\n"
                                                                         << finger.story();
        }
    }
    // Whether it can go on like this.
    void look() {
        EXPECT_EQ(complaints(), "") << finger.story();
        std::string now;
        gatherLayouts(*director.runningScene(), now);
        sameFor = now == where ? sameFor + 1 : 0;
        where = now;
        constexpr int patience = 400;
        if (sameFor % patience == patience - 1) {
            ADD_FAILURE() << "no tap leads out of " << where << "\n" << finger.story();
            logIn(1);
        }
        constexpr double longest = 40;
        if (!director.runningScene()->find("xiaoLoading")) busySince = clock::seconds();
        if (clock::seconds() > busySince + longest) {
            ADD_FAILURE() << "it waits for ever in " << where << "\n" << finger.story();
            busySince = clock::seconds();
        }
        if (playerInfo.getPlayerID()) awaySince = clock::seconds();
        if (clock::seconds() > awaySince + longest) logInSomebody();
    }

    void letGoOn(float seconds) {
        constexpr float longest = 0.1f;
        for (; seconds > 0; seconds -= longest) pass(std::min(seconds, longest));
    }
    bool pollOthers() override { return wire.poll(); }

    engine::Random chance{seed};
    RandomFinger finger{seed, [this](float seconds) { letGoOn(seconds); }};
    Eavesdropper wire{server.port()};
    std::ifstream log;
    std::set<std::string> told;
    std::set<int> known;
    std::string where;
    int sameFor = 0;
    double busySince = 0, awaySince = 0;
};

// One that a broken program might send, or somebody who wants to do harm.
std::string damaged(std::string fields, engine::Random& chance) {
    const auto place = [&] {
        return static_cast<std::size_t>(chance.between(0, static_cast<std::int64_t>(fields.size()) - 1));
    };
    if (fields.empty()) return fields;
    if (chance.fraction() < 0.03) return fields.substr(0, place());
    for (std::int64_t changes = chance.between(0, 3); changes > 0; --changes) {
        constexpr std::array extremes{'\0', '\1', '\x7f', '\x80', '\xff'};
        const std::size_t at = place();
        if (chance.fraction() < 0.5)
            fields[at] = chance.pick(extremes);
        else
            fields[at] = static_cast<char>(fields[at] + chance.between(-2, 2));
    }
    return fields;
}

}  // namespace

TEST_F(AnyOrder, NothingEndsTheGame) {
    start();
    logIn(1);
    const auto windows = samples();
    ASSERT_FALSE(windows.empty());
    double next = 0;
    while (clock::seconds() < minutes * 60) {
        finger.play();
        look();
        if (clock::seconds() < next) continue;
        letGoOn(1);
        compare();
        next = clock::seconds() + chance.fraction() * 30;
        const double kind = chance.fraction();
        if (kind < 0.05)
            logInSomebody();
        else if (kind < 0.6 && playerInfo.getPlayerID())
            tell("open " + chance.pick(windows));
        else
            happen();
    }
}

TEST_F(AnyOrder, TheNextPlayerFindsNothingOfTheLastOne) {
    const auto hub = [this] {
        logIn(2);
        play("wait 3");
        std::string texts;
        gatherTexts(*director.runningScene(), texts);
        loginOut();
        letGoOn(1);
        gatherTexts(*director.runningScene(), texts);
        return texts;
    };
    start();
    hub();  // the first time there is news
    const std::string fresh = hub();
    EXPECT_NE(fresh.find("游人2"), fresh.npos);
    const auto windows = samples();
    for (int times = 0; times < minutes; ++times) {
        logIn(1);
        for (int gestures = 0; gestures < 10; ++gestures) finger.play();
        if (playerInfo.getPlayerID()) tell("open " + chance.pick(windows) + "\nwait 0.4");
        EXPECT_EQ(hub(), fresh) << finger.story();
    }
}

TEST_F(AnyOrder, DamagedPacketsHurtNobody) {
    start();
    logIn(1);
    const auto windows = samples();
    // But for those that lead into the game: each would throw him out, or have a password checked.
    const auto oneOf = [this](const Eavesdropper::Heard& heard) {
        const auto first = heard.upper_bound(netPacketID::UserInfoPacketID);
        const auto kind = std::next(first, chance.between(0, std::distance(first, heard.end()) - 1));
        return engine::Frame{kind->first, damaged(chance.pick(kind->second), chance)};
    };
    for (int round = 0; clock::seconds() < minutes * 60; ++round) {
        finger.play();
        if (!playerInfo.getPlayerID()) logInSomebody();
        if (round % 8 == 0) tell("open " + chance.pick(windows));
        if (clock::seconds() < minutes * 20) continue;  // first he listens
        constexpr int many = 30;
        for (int packet = 0; packet < many; ++packet) {
            const engine::Frame answer = oneOf(wire.answers), request = oneOf(wire.requests);
            engine::guarded([&] { netEventListeners.dispatchNetPacket(answer.packetID, answer.fields); });
            clientNet.sendFrame(request.packetID, request.fields);
        }
        // Nobody gets below nothing.
        for (Account& account : server.accounts())
            for (const int point : {PlayerPoint::PT_GameToken, PlayerPoint::PT_YuanBao, PlayerPoint::PT_DaoHun})
                ASSERT_LT(pointOf(account, point), 4'000'000'000u) << "point " << point;
    }
    logIn(1);
}
