/*
 * Runs a client and a server in one thread over a local connection, so that a test can act on one
 * side and check the other. The constructor logs a player in and serves until both sides are
 * quiet. After that `serve` carries packets both ways, and `pass` also moves the clock. Other
 * players come in over links of their own, which `serve` polls too.
 */
#include "tests/playing.h"

#include "client/lib/perLogin.h"
#include "client/net/netEventListeners.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/textLabel.h"
#include "engine/touch.h"

namespace {

constexpr std::uint16_t serverID = 4;

struct ComeIn {
    static constexpr auto packetID = 60000;
    std::string accountName;
};
// The ID is set before the player is pushed: the client's `logIn` loops until the client knows a
// player ID.
void letIn(Visitor& visitor, const ComeIn& request) {
    Account& account = visitor.server.logIn(visitor.session, accountOn(serverID, request.accountName));
    account.playerID = visitor.server.newPlayerID();
    account.playerName = request.accountName;
    pushPlayer(account);
}
const Serves<letIn> letsIn;

Account& logIn(GameServer& server) {
    director.pushScene(make<Scene>());
    netEventListeners.regHandlers();
    clientNet.registerScriptHandler(
        [](const Frame& packet) { netEventListeners.dispatchNetPacket(packet.packetID, packet.fields); });
    clientNet.ConnectServer("127.0.0.1", server.port());
    clientNet.send(ComeIn{"阿宝"});
    while (!playerInfo.getPlayerID()) clientNet.poll(), server.poll();
    return *server.findAccount(accountOn(serverID, "阿宝"));
}

}  // namespace

// `server` is declared before `account`, so it already exists when `logIn` receives it.
Playing::Playing() : account(logIn(server)) { serve(); }

Playing::~Playing() {
    director.forgetAllScenes();
    forgetPlayer();
}

void Playing::pass(double seconds) {
    // What is still under way is handled at the old time, before the clock moves.
    serve();
    engine::clock::advance(seconds);
    director.frame(static_cast<float>(seconds));
    serve();
}

std::string Playing::toast() {
    const auto* text = director.runningScene()->find<TextLabel>("labText");
    return text ? text->text() : "";
}

void Playing::tap(const Screen& screen, const char* button) {
    const Rect box = screen.layout().get(button)->screenBox();
    touch.began({box.x + box.width / 2, box.y + box.height / 2});
    touch.ended({box.x + box.width / 2, box.y + box.height / 2});
}

Playing::Other& Playing::comeIn(const std::string& name) {
    // A list never moves its elements, so the handler's reference to `other` holds when more
    // players come in.
    Other& other = others_.emplace_back();
    other.link.registerScriptHandler([&other](const Frame& packet) { other.heard[packet.packetID] = packet.fields; });
    other.link.ConnectServer("127.0.0.1", server.port());
    other.link.send(ComeIn{name});
    while (!(other.account = server.findAccount(accountOn(serverID, name)))) serve();
    return other;
}

void Playing::serve() {
    // A packet sets `idle` back to 0, so two more rounds without any must follow before the loop
    // ends. An answer to an answer is thus still carried over.
    for (int idle = 0; idle < 3; ++idle) {
        while (clientNet.poll() | server.poll()) idle = 0;
        for (Other& other : others_)
            while (other.link.poll()) idle = 0;
    }
    director.frame(0);  // windows show what has changed
}
