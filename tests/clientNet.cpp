#include "engine/clientNet.h"

#include <gtest/gtest.h>

#include "engine/clock.h"
#include "server/transport.h"

using namespace engine;

namespace {
struct Hello {
    static constexpr auto packetID = 96;
    std::string text;
};
}  // namespace

// Servers that write down what happens to them ("1+" a link, "1:text" a packet, "1-" its end), and a client that does
// the same with its callbacks. All run in this thread, on a simulated clock.
class ClientNetTest : public testing::Test {
protected:
    struct Server {
        std::string seen;
        bool closesAtOnce = false;
        Transport transport{{[this](auto session) {
                                 note(session, "+");
                                 if (closesAtOnce) transport.close(session);
                             },
                             [this](auto session, const Frame& packet) {
                                 Hello hello;
                                 note(session, ":" + (decode(packet.fields, hello) ? hello.text : "damaged"));
                             },
                             [this](auto session) { note(session, "-"); }, [](auto) { return std::nullopt; }}};
        void note(Transport::Session session, const std::string& what) { seen += std::to_string(session) + what + " "; }
    };

    void SetUp() override {
        clientNet.registerScriptHandler([this](const Frame& packet) {
            called += "packet" + std::to_string(packet.packetID) + " ";
            if (onPacket) onPacket();
        });
        clientNet.registerConnectionHandler([this] {
            called += "connected ";
            clientNet.send(Hello{"visit"});
        });
        clientNet.registerConnectFailHandler([this] { called += "failed "; });
        clientNet.registerDisconnectionHandler([this] {
            called += "lost ";
            clientNet.ReconnectServer();
        });
        clientNet.registerStartReconnectionHandler([this] { called += "reconnecting "; });
        clientNet.registerReconnectionHandler([this] {
            called += "reconnected ";
            clientNet.send(Hello{"again"});
        });
    }

    // Lets some seconds pass, each with frames in which client and servers work until none has more to do.
    void wait(int seconds = 1) {
        for (int i = 0; i < seconds; ++i) {
            clock::advance(1);
            for (int idle = 0; idle < 3; ++idle)
                while (clientNet.poll() | first.transport.poll() | second.transport.poll()) idle = 0;
        }
    }
    void connect(Server& server) { clientNet.ConnectServer("127.0.0.1", server.transport.port()); }

    Server first, second;
    std::string called;
    std::function<void()> onPacket;
};

TEST_F(ClientNetTest, WhatAFrameSendsGoesToTheServerNamedLast) {
    clientNet.send(Hello{"early"});
    connect(first);
    EXPECT_EQ(called, "");  // never inside the call
    wait();
    EXPECT_EQ(first.seen, "1+ 1:visit 1:early ");

    // The player chooses a game server: the choice is written just before the link moves.
    clientNet.send(Hello{"choice"});
    connect(second);
    wait();
    EXPECT_EQ(first.seen, "1+ 1:visit 1:early 1- ");
    EXPECT_EQ(second.seen, "1+ 1:visit 1:choice ");

    // Its answer ends that link, and the login follows on a new one to the same server.
    onPacket = [] {
        clientNet.Stop();
        clientNet.send(Hello{"login"});
    };
    second.seen.clear();
    second.transport.send(1, Hello{"chosen"});
    second.transport.send(1, Hello{"too late"});
    wait();
    EXPECT_EQ(second.seen, "1- 2+ 2:visit 2:login ");
    EXPECT_EQ(called, "connected connected packet96 connected ");

    // Log-out: back to the first server, whatever order the calls come in.
    connect(first);
    clientNet.Stop();
    clientNet.send(Hello{"servers"});
    first.seen.clear();
    wait();
    EXPECT_EQ(first.seen, "2+ 2:visit 2:servers ");
}

TEST_F(ClientNetTest, ALostLinkIsMadeAgain) {
    connect(first);
    wait();
    const std::string garbage[] = {"", "\xff\xff\xff\xff garbage", "HTTP/1.1 400 Bad Request\r\n\r\n"};
    for (Transport::Session session = 1; session <= 3; ++session) {
        called.clear();
        first.seen.clear();
        first.transport.sendBytes(session, garbage[session - 1]);
        first.transport.send(session, Hello{"last words"});
        if (session == 1) first.transport.close(session);
        clientNet.send(Hello{"kept"});
        wait(2);
        EXPECT_EQ(called, std::string(session == 1 ? "packet96 " : "") + "lost reconnecting reconnected ");
        EXPECT_NE(first.seen.find(std::to_string(session + 1) + ":again "), std::string::npos) << first.seen;
    }
    // One that takes packets and never answers.
    called.clear();
    clientNet.send(Hello{"anyone?"});
    wait(89);
    EXPECT_EQ(called, "");
    wait(3);
    EXPECT_EQ(called, "lost reconnecting reconnected ");
}

TEST_F(ClientNetTest, WhatGreetsALinkThatBreaksDoesNotPileUp) {
    connect(first);
    wait();
    first.closesAtOnce = true;
    first.transport.close(1);
    wait();
    clientNet.send(Hello{"kept"});
    wait(4);
    first.closesAtOnce = false;
    first.seen.clear();
    wait(2);
    EXPECT_EQ(first.seen.substr(first.seen.find(':')), ":again " + first.seen.substr(0, 1) + ":kept ");
}

TEST_F(ClientNetTest, AFailedConnectIsToldOnceAndKeepsWhatWaits) {
    clientNet.send(Hello{"kept"});
    const auto port = [] { return Socket::listenHere(0).port(); }();  // nobody listens there any more
    clientNet.ConnectServer("127.0.0.1", port);
    wait(20);
    EXPECT_EQ(called, "failed ");
    for (const char* host : {"no such host", ""}) {
        called.clear();
        clientNet.ConnectServer(host, 1);
        wait(20);
        EXPECT_EQ(called, "failed ") << host;
    }
    connect(first);
    wait();
    EXPECT_EQ(first.seen, "1+ 1:visit 1:kept ");
}
