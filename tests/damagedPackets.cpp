// Packets that a broken program might send, or somebody who wants to do harm.
#include <sys/socket.h>

#include "client/config/config.h"
#include "client/login/logOut.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "engine/error.h"
#include "engine/socket.h"
#include "model/packets/login.h"
#include "server/player.h"
#include "tests/anyOrder.h"

namespace {

// Draws the kind first and then one of its packets, so a kind heard once comes up as often as one
// heard twenty times. The range must not be empty, for there would be no kind to choose.
engine::Frame pick(Eavesdropper::Heard::const_iterator first, Eavesdropper::Heard::const_iterator end,
                   engine::Random& chance) {
    const auto kind = std::next(first, chance.between(0, std::distance(first, end) - 1));
    return {kind->first, chance.pick(kind->second)};
}

// Takes its own copy of the bytes, so the remembered sample stays whole and can be damaged
// differently the next time.
std::string damaged(std::string fields, engine::Random& chance) {
    const auto place = [&] {
        return static_cast<std::size_t>(chance.between(0, static_cast<std::int64_t>(fields.size()) - 1));
    };
    if (fields.empty()) return fields;
    // Cuts the packet short. The place lies before the end, so at least the last byte is lost, and
    // at place 0 nothing remains.
    if (chance.fraction() < 0.03) return fields.substr(0, place());
    // With 0 changes the packet stays as it was, so whole ones are mixed in with the damaged.
    for (std::int64_t changes = chance.between(0, 3); changes > 0; --changes) {
        // These are the borders of a byte, read with or without a sign; the other branch moves a
        // byte by at most 2 and wraps, so that 1 - 2 gives 255.
        constexpr std::array extremes{'\0', '\1', '\x7f', '\x80', '\xff'};
        const std::size_t at = place();
        if (chance.fraction() < 0.5)
            fields[at] = chance.pick(extremes);
        else
            fields[at] = static_cast<char>(fields[at] + chance.between(-2, 2));
    }
    return fields;
}

// The packet id stays whole, so the damaged fields still reach the code that reads this kind.
engine::Frame damaged(const engine::Frame& packet, engine::Random& chance) {
    return {packet.packetID, damaged(packet.fields, chance)};
}

// A list of game servers may be wrong, but must not send the client to somebody else's.
engine::Frame leadingHere(const engine::Frame& packet, std::uint16_t port) {
    // What is no server list, or one too damaged to decode, goes on unchanged. In the others each
    // row gets this address, while the rest of the damage that survived decoding is encoded again.
    packet::Servers list;
    if (packet.packetID != list.packetID || !engine::decode(packet.fields, list)) return packet;
    for (packet::ServerRow& row : list.accepted.value.servers) row.serverIP = Config.ServerIP, row.serverPort = port;
    return {packet.packetID, engine::encode(list)};
}

// Spending more than there is would wrap around in 32 unsigned bits: 10 - 11 gives 4294967295,
// which is above the limit. ASSERT_LT leaves just this function, so the calling test plays on
// after a failure.
void nobodyGetsBelowNothing(GameServer& server) {
    for (Account& account : server.accounts())
        for (const int point : {PlayerPoint::PT_GameToken, PlayerPoint::PT_YuanBao, PlayerPoint::PT_DaoHun})
            ASSERT_LT(pointOf(account, point), 4'000'000'000u) << "point " << point;
}

}  // namespace

// In the game, from the client and from the server.
TEST_F(AnyOrder, DamagedPacketsHurtNobody) {
    start();
    logIn(1);
    const auto windows = samples();
    // But for those that lead into the game: each would throw him out.
    const auto oneOf = [this](const Eavesdropper::Heard& heard) {
        // The samples are sorted by packet id, so this takes the ids above UserInfoPacketID; the
        // login test below takes the others.
        return damaged(pick(heard.upper_bound(netPacketID::UserInfoPacketID), heard.end(), chance), chance);
    };
    for (int round = 0; clock::seconds() < minutes * 60; ++round) {
        finger.play();
        // A damaged packet may have ended his game, and the rest of the round needs a player in
        // it.
        if (!playerInfo.getPlayerID()) logInSomebody();
        if (round % 8 == 0) tell("open " + chance.pick(windows));
        // The first third of the time gathers the samples from which the damaged packets are made.
        if (clock::seconds() < minutes * 20) continue;  // first he listens
        constexpr int many = 30;
        for (int packet = 0; packet < many; ++packet) {
            const engine::Frame answer = oneOf(wire.answers), request = oneOf(wire.requests);
            // Answers go straight to the client's listeners, without passing through the server or
            // the wire.
            engine::guarded([&] { netEventListeners.dispatchNetPacket(answer.packetID, answer.fields); });
            clientNet.sendFrame(request.packetID, request.fields);
        }
        nobodyGetsBelowNothing(server);
    }
    logIn(1);
}

// Before the game and on the way into it; and from strangers, who need not have logged in, nor keep to any frame.
TEST_F(AnyOrder, DamagedLoginsHurtNobody) {
    start();
    logIn(1);
    // This is the server's own port, not the wire's, so what the strangers send is not among the
    // remembered requests.
    const auto address = engine::findAddresses(Config.ServerIP, server.port()).at(0);
    std::array<engine::Socket, 5> strangers;
    while (clock::seconds() < minutes * 20) {
        loginOut();
        for (int gestures = 0; gestures < 30; ++gestures) {
            finger.play();
            for (int packet = 0; packet < 5; ++packet) {
                const auto end = wire.answers.upper_bound(netPacketID::UserInfoPacketID);
                // The address is set after the damage; the other way round, a changed byte could
                // lead the client elsewhere.
                const engine::Frame answer =
                    leadingHere(damaged(pick(wire.answers.begin(), end, chance), chance), wire.port());
                engine::guarded([&] { netEventListeners.dispatchNetPacket(answer.packetID, answer.fields); });
            }
            for (engine::Socket& stranger : strangers) {
                // The server may have hung up on a stranger, who then comes back on a new link.
                if (!stranger.isOpen()) stranger = engine::Socket::connectTo(address);
                const engine::Frame request = pick(wire.requests.begin(), wire.requests.end(), chance);
                // Here the finished frame is damaged, so its header can be hit as well as its
                // fields.
                stranger.send(damaged(engine::makeFrame(request.packetID, request.fields), chance));
                std::string answers;
                stranger.receive(answers);
            }
        }
        nobodyGetsBelowNothing(server);
        // After each round of damage an ordinary login has to work again.
        logIn(1);
    }
}
