/*
 * Runs game servers on an SQLite file, ends them by destructor or by SIGKILL or spoils the file,
 * and opens another server on the same path to see what came through. Two small requests, Count
 * and Note, are served beside the game's own packets; their handlers write into typed parts of an
 * account or of the server, and those parts are what the file keeps. One server at a time can keep
 * a file, so the one before must be gone first. Where client and server share a thread, both have
 * to be polled in turn.
 */
#include <signal.h>
#include <sqlite3.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "engine/clientNet.h"
#include "engine/files.h"
#include "model/packets/chat.h"
#include "model/packets/login.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/player.h"
#include "tests/ownFolder.h"

namespace {

struct Count {
    static constexpr auto packetID = 60001;
    std::uint32_t value = 0;
};
// One account's share of a request. The 300 strings of 27 characters make over 8000 bytes, more
// than one SQLite page of the default 4096, so a write cut off midway could leave old and new
// pages side by side.
struct Counter {
    std::uint32_t value = 0;
    std::vector<std::string> ballast = std::vector<std::string>(300, "so that it takes some pages");
};
// The server's own share, set to the same number as Counter by the same request: if the two differ
// after a restart, half a request was saved.
struct Everybody {
    std::uint32_t value = 0;
};
void count(Visitor& visitor, const Count& request) {
    visitor.server.logIn(visitor.session, "counter").of<Counter>().value = request.value;
    visitor.server.of<Everybody>().value = request.value;
    visitor.send(request);
}
const Serves<count> counts;

struct SavedGameTest : testing::Test {
    const std::string folder = ownFolder(), file = folder + "world.sqlite";
    // The ending picks a neighbour of the game file, such as SQLite's write-ahead log with "-wal";
    // a file that can't be read counts as empty.
    std::string bytes(const std::string& ending = "") const { return engine::readFile(file + ending).value_or(""); }
};

// A server in a process of its own, which can be killed.
struct Process {
    // The child opens the server and sends its port through a pipe; the parent blocks in read
    // until then, so port is valid once the constructor returns. The child never returns: it polls
    // until it is killed.
    explicit Process(const std::string& file) {
        int ends[2];
        if (pipe(ends) != 0) std::abort();
        id = fork();
        if (id == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            GameServer server(file);
            const std::uint16_t its = server.port();
            if (write(ends[1], &its, sizeof its) != sizeof its) std::abort();
            for (;;) server.poll();
        }
        if (read(ends[0], &port, sizeof port) != sizeof port) std::abort();
        close(ends[0]);
        close(ends[1]);
    }
    // SIGKILL can't be caught, so no destructor gets to save anything. waitpid returns once the
    // process is gone, and with it its hold on the file, which the next server needs.
    void kill() {
        ::kill(id, SIGKILL);
        waitpid(id, nullptr, 0);
    }
    pid_t id = 0;
    std::uint16_t port = 0;
};

struct Note {
    static constexpr auto packetID = 60002;
    std::string text;
};
struct Notes {
    std::string last;
};
void keepNote(Visitor& visitor, const Note& request) { visitor.server.of<Notes>().last = request.text; }
const Serves<keepNote> keepsNotes;

}  // namespace

TEST_F(SavedGameTest, GoesOnWhereItWas) {
    std::uint64_t firstID = 0;
    std::uint32_t attack = 0;
    {
        GameServer server(file);
        Account& account = server.logIn(0, "lanhe#4");
        firstID = account.playerID = server.newPlayerID();
        account.playerName = "青山客";
        EXPECT_GT(firstID, std::uint64_t{1} << 32);
        pushPlayer(account);
        give(account, {{GetGameItemType::Item, 430, 5}, {GetGameItemType::Point, PlayerPoint::PT_YuanBao, 77}});
        takeItem(account, 1, 1);
        removePartner(account, partnersOf(account).back().partnerID);
        attack = partnersOf(account).front().Attack;
    }
    // Who only looks in loses nothing of what he doesn't ask for.
    { GameServer server(file); }
    GameServer server(file);
    Account* const account = server.findPlayerByName("青山客");
    ASSERT_TRUE(account);
    EXPECT_EQ(account->accountName, "lanhe#4");
    EXPECT_EQ(account->playerID, firstID);
    EXPECT_EQ(server.newPlayerID(), firstID + 1);
    EXPECT_EQ(countItem(*account, 430), 5u);
    EXPECT_EQ(countItem(*account, 1), 0u);
    EXPECT_EQ(partnersOf(*account).size(), 3u);
    EXPECT_EQ(partnersOf(*account).front().Attack, attack);
    EXPECT_EQ(pointOf(*account, PlayerPoint::PT_YuanBao), 577u);
}

// The client can know less than the server, since a request may be done while its answer is lost.
// With told at 20 and asked at 23, the file may hold 20 to 23: less would break what was told,
// more was never asked for. Both numbers run on through the rounds, as does the file.
TEST_F(SavedGameTest, LosesNothingThatWasToldWhenItIsKilled) {
    std::uint32_t told = 0, asked = 0;
    for (int round = 0; round < 8; ++round) {
        Process process(file);
        engine::ClientNet link;
        link.registerScriptHandler([&](const engine::Frame& packet) {
            Count answer;
            ASSERT_TRUE(engine::decode(packet.fields, answer));
            told = answer.value;
        });
        link.ConnectServer("127.0.0.1", process.port);
        // Always some on their way, so that it dies at any moment.
        for (const std::uint32_t enough = told + 20 + round * 7; told < enough;) {
            while (asked < told + 4) link.send(Count{++asked});
            // The loop ends just after told has grown, so asked is then below told + 4 and the
            // next round begins by sending: after 20 and 23 comes request 24.
            link.poll();
        }
        process.kill();
        GameServer server(file);
        const std::uint32_t kept = server.logIn(0, "counter").of<Counter>().value;
        EXPECT_GE(kept, told);
        EXPECT_LE(kept, asked);
        EXPECT_EQ(server.of<Everybody>().value, kept) << "all of an answer or nothing";
    }
}

TEST_F(SavedGameTest, KeepsAtOnceWhatNobodyWaitsAnAnswerFor) {
    GameServer server(file);
    engine::ClientNet link;
    link.ConnectServer("127.0.0.1", server.port());
    link.send(Note{"tonight at the bridge"});
    while (server.of<Notes>().last.empty()) link.poll(), server.poll();
    // The loop ends right after the poll that brought the note, and the server is still open, so
    // that same poll must have written it. New pages go to the log first, hence the ending.
    EXPECT_NE(bytes("-wal").find("tonight at the bridge"), std::string::npos);
}

// Four kinds of damage: text that is no database, half a file, broken JSON, and a changed digit
// that still parses, which only a check of the content can notice.
TEST_F(SavedGameTest, ADamagedFileIsSetAside) {
    {
        GameServer server(file);
        server.logIn(0, "counter").of<Counter>().value = 1;
    }
    // Read after the server has closed, when the log has been folded into the main file. Both
    // replacements keep the length, so nothing else in the file moves.
    const std::string whole = bytes();
    std::string unreadable = whole;
    unreadable.replace(unreadable.find("{\"value\":1"), 1, "[");
    std::string otherDigit = whole;
    otherDigit.replace(otherDigit.find("{\"value\":1"), 10, "{\"value\":7");
    int number = 0;
    for (const std::string& damaged :
         {std::string("no game at all"), whole.substr(0, whole.size() / 2), unreadable, otherDigit}) {
        std::ofstream(file, std::ios::binary) << damaged;
        const std::string ending = ++number == 1 ? ".damaged" : ".damaged" + std::to_string(number);
        {
            GameServer server(file);
            EXPECT_EQ(server.aside(), file + ending);
            EXPECT_FALSE(server.findAccount("counter"));
            server.logIn(0, "counter").of<Counter>().value = 2;
        }
        EXPECT_TRUE(GameServer(file).findAccount("counter"));
        EXPECT_EQ(bytes(ending), damaged);
    }
}

// As the first versions kept it, with things that have left the tables since.
TEST_F(SavedGameTest, SkipsWhatNoTableKnows) {
    // Writes the table by hand, one row of JSON for each part of an account. Template 9999 is the
    // unknown one: partner 1 and the item in place 1 go, while partner 2 stays without its
    // equipment.
    sqlite3* before = nullptr;
    sqlite3_open(file.c_str(), &before);
    EXPECT_EQ(sqlite3_exec(before, R"(
        CREATE TABLE kept (owner TEXT, part TEXT, json TEXT, PRIMARY KEY (owner, part)) WITHOUT ROWID;
        INSERT INTO kept VALUES
            ('lanhe#4', 'Partners', '{"owned":[{"partnerID":1,"templateID":9999,"level":1},
                                               {"partnerID":2,"templateID":436,"level":3,
                                                "equipment":[{"itemID":5,"templateID":9999,"pos":1}]}],"lastID":2}'),
            ('lanhe#4', 'Bag', '{"items":[[1,{"item":{"itemID":1,"templateID":9999,"pos":1}}],
                                          [2,{"item":{"itemID":2,"templateID":126,"pos":2}}]],"lastItemID":5}'))",
                           nullptr, nullptr, nullptr),
              SQLITE_OK);
    sqlite3_close(before);
    GameServer server(file);
    Account& account = server.logIn(0, "lanhe#4");
    pushPlayer(account);
    ASSERT_EQ(partnersOf(account).size(), 1u);
    EXPECT_EQ(partnersOf(account)[0].level, 3);
    EXPECT_TRUE(partnersOf(account)[0].equipment.empty());
    EXPECT_FALSE(itemAt(account, 1));
    EXPECT_EQ(countItem(account, 126), 1u);
}

TEST_F(SavedGameTest, WhereNothingCanBeKeptItPlaysInMemory) {
    // The order counts: first takes the file, second finds it taken, and nowhere names a folder
    // that doesn't exist.
    GameServer first(file), second(file), nowhere(folder + "missing/world.sqlite");
    EXPECT_TRUE(first.keeps());
    for (GameServer* server : {&second, &nowhere}) {
        EXPECT_FALSE(server->keeps());
        server->logIn(0, "counter").of<Counter>().value = 3;
    }
    EXPECT_FALSE(first.findAccount("counter"));
}

TEST_F(SavedGameTest, PlayersReadThatTheDiskIsFullAndLoseNothingOnceItIsnt) {
    std::uint32_t value = 0;
    {
        GameServer server(file);
        packet::Broadcasting news;
        engine::ClientNet link;
        link.registerScriptHandler([&](const engine::Frame& packet) {
            if (packet.packetID != packet::Broadcasting::packetID) return;
            EXPECT_TRUE(engine::decode(packet.fields, news));
        });
        link.ConnectServer("127.0.0.1", server.port());
        rlimit before;
        getrlimit(RLIMIT_FSIZE, &before);
        // Writes beyond 131072 bytes fail, as on a full disk. Only the soft limit changes, since a
        // process may raise that again up to the hard one.
        const rlimit full{1 << 17, before.rlim_max};
        // By default this signal ends the process; ignored, it lets the write return an error
        // instead.
        signal(SIGXFSZ, SIG_IGN);
        setrlimit(RLIMIT_FSIZE, &full);
        while (news.text.empty()) link.send(Count{++value}), link.poll(), server.poll();
        setrlimit(RLIMIT_FSIZE, &before);
        // Requests may still be on their way, so the server's number counts and not the last one
        // sent.
        value = server.findAccount("counter")->of<Counter>().value;
    }
    EXPECT_EQ(GameServer(file).findAccount("counter")->of<Counter>().value, value);
}

TEST_F(SavedGameTest, PasswordsDontLieInItNorWhoHasShownHis) {
    const auto ask = []<class Answer>(GameServer& server, const auto& request, Answer answer) {
        bool answered = false;
        engine::ClientNet link;
        link.registerScriptHandler([&](const engine::Frame& packet) {
            if (packet.packetID == Answer::packetID) answered = engine::decode(packet.fields, answer);
        });
        link.ConnectServer("127.0.0.1", server.port());
        link.send(request);
        while (!answered) link.poll(), server.poll();
        return answer.result;
    };
    const auto accepts = [&](GameServer& server, const std::string& password) {
        const packet::RequestServers request{.userID = "lanhe", .loginToken = password, .platformName = "test"};
        return ask(server, request, packet::Servers{}) == 1;
    };
    // The account name joins platform and user as accepts sends them. It comes over another
    // connection, so the server itself has to remember who has shown his password.
    const auto enter = [&](GameServer& server) {
        return ask(server, packet::Login{.serverID = 4, .accountName = "test@@lanhe"}, packet::LoginAnswer{});
    };
    {
        GameServer server(file);
        EXPECT_TRUE(accepts(server, "mountain pass"));
        EXPECT_EQ(enter(server), packet::LoginResult::newPlayer);
        EXPECT_NE(bytes("-wal").find("lanhe"), std::string::npos);
        EXPECT_EQ(bytes("-wal").find("mountain"), std::string::npos);
    }
    GameServer server(file);
    EXPECT_EQ(enter(server), packet::LoginResult::wrongAccount);
    EXPECT_FALSE(accepts(server, "mountain"));
    // These are the 13 right characters and a zero byte: a comparison that stops at the zero would
    // let them through.
    EXPECT_FALSE(accepts(server, std::string("mountain pass\0", 14)));
    EXPECT_TRUE(accepts(server, "mountain pass"));
    EXPECT_EQ(bytes().find("mountain"), std::string::npos);
}
