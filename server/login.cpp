#include "model/packets/login.h"

#include <map>
#include <stdexcept>

#include "engine/clock.h"
#include "engine/lookUp.h"
#include "engine/script.h"
#include "model/enumerations.h"
#include "server/gameServer.h"
#include "server/password.h"
#include "server/player.h"

using namespace packet;

namespace {
struct Realm {
    std::uint16_t id;
    const char* name;
    int opensInDays = 0;
};
constexpr Realm realms[] = {{1, "昆仑之巅"}, {2, "蓬莱仙岛"}, {3, "归墟海眼", 3}, {4, "不周风雪"}};

// Counted from the first question, so that a day that was announced stays the same.
struct FirstQuestion {
    std::int64_t time = 0;
};
std::uint32_t opening(GameServer& server, const Realm& realm) {
    std::int64_t& first = server.of<FirstQuestion>().time;
    if (!first || first > engine::clock::now()) first = engine::clock::now();  // the clock may have been ahead
    return static_cast<std::uint32_t>(first + realm.opensInDays * 86400);
}

// `server login full` refuses everybody, `server login open` lets them in again.
const std::map<std::string, LoginResult::Value, std::less<>> refusals{{"error", LoginResult::unknownError},
                                                                      {"wrong", LoginResult::wrongAccount},
                                                                      {"closing", LoginResult::closing},
                                                                      {"full", LoginResult::full},
                                                                      {"forbidden", LoginResult::forbidden}};
std::string refusingAll;

const engine::ServerWord loginWord("login", [](const std::vector<std::string>& words) {
    refusingAll = words.empty() || words[0] == "open" ? "" : words[0];
    if (!refusingAll.empty() && !refusals.contains(refusingAll)) throw std::runtime_error("no such refusal");
});

// The link breaks: now, when a certain packet comes ("cut 301"), or when it has been served ("cut 301 served").
const engine::ServerWord cut("cut", [](const std::vector<std::string>& words) {
    GameServer& server = GameServer::running();
    if (!words.empty()) return server.cutAt(static_cast<std::uint16_t>(std::stoi(words[0])), words.size() > 1);
    server.transport().setOpen(false);
    server.transport().setOpen(true);
});
// `server slow 2.5`: from now on each answer takes so many seconds.
const engine::ServerWord slow("slow", [](const std::vector<std::string>& words) {
    GameServer::running().answerAfter(std::stod(words.at(0)));
});
const engine::ServerWord down("down", [](const auto&) { GameServer::running().transport().setOpen(false); });
const engine::ServerWord up("up", [](const auto&) { GameServer::running().transport().setOpen(true); });

struct Passwords {
    std::map<std::string, std::string> hashes;  // by account
};
// Whoever comes first with an account's name chooses its password.
bool passwordFits(GameServer& server, const RequestServers& request) {
    // "test@" and "x" would make up the account of "@x".
    if (request.platformName.find('@') != request.platformName.npos) return false;
    const bool typed = request.platformName == "test" || request.platformName == "atest";
    if (!typed) return true;
    auto& hashes = server.of<Passwords>().hashes;
    if (const std::string* const hash = engine::lookUp(hashes, request.userID))
        return isPassword(request.loginToken, *hash);
    const std::string hash = hashPassword(request.loginToken);
    return !hash.empty() && hashes.emplace(request.userID, hash).second;
}

void answerServers(Visitor& visitor, const RequestServers& request) {
    Servers answer;
    if (!request.userID.empty() && passwordFits(visitor.server, request)) {
        visitor.server.letIn.insert(request.platformName + "@@" + request.userID);
        answer.result = 1;
        answer.accepted->userID = request.userID;
        answer.accepted->token = request.loginToken;
        for (const Realm& realm : realms)
            answer.accepted->servers.push_back({.serverID = realm.id,
                                                .serverName = realm.name,
                                                .serverIP = "127.0.0.1",
                                                .serverPort = visitor.server.port(),
                                                .startTime = opening(visitor.server, realm)});
    }
    visitor.send(answer);
}
const Serves<answerServers> servesServers;

void answerChoice(Visitor& visitor, const ChooseServer&) { visitor.send(ServerChosen{}); }
const Serves<answerChoice> servesChoice;

// Whoever plays at other hours, or hasn't found the place for codes, learns here what he misses.
constexpr const char* events = R"(<font size='28'>开服庆典</font>
每日登录，即可领取元宝与好礼。

<font size='28'>按时可得</font>
开饭啦：每天0点、6点、12点、18点起两小时，每顿50体力
世界首领：每天12点和20点
免耗体力：周五至周日19点到20点，闯关不耗体力，扫荡除外
限时神将：周一至周四，288元宝的招募满10次，另送金色神将

<font size='28'>礼包码</font>
BUZHOUSHAN和XIANYOU888，点左上角的头像，再点礼包兑换)";

LoginResult::Value enter(Visitor& visitor, const Login& login) {
    if (const auto refusal = refusals.find(refusingAll); refusal != refusals.end()) return refusal->second;
    if (!visitor.server.mayEnter(login.accountName)) return LoginResult::wrongAccount;
    for (const Realm& realm : realms)
        if (realm.id == login.serverID && opening(visitor.server, realm) > engine::clock::now())
            return LoginResult::closing;
    Account& account = visitor.server.logIn(visitor.session, accountOn(login.serverID, login.accountName));
    account.send(Announcement{events, "不周山的山门已经重开，各路仙友请结伴而行。\n\n每日零时更新副本次数。"});
    if (!account.playerID) return LoginResult::newPlayer;
    pushPlayer(account);
    return LoginResult::returningPlayer;
}
void answerLogin(Visitor& visitor, const Login& login) { visitor.send(LoginAnswer{enter(visitor, login)}); }
const Serves<answerLogin> servesLogin;

// Who lost his link comes back. Who was displaced by another client stays out until he logs in again.
void answerReconnect(Visitor& visitor, const Reconnect& request) {
    const Account* account = visitor.server.findPlayer(request.playerID);
    const bool comesBack = account && account->hasPlayed && !account->session;
    if (comesBack) visitor.server.logIn(visitor.session, account->accountName);
    visitor.send(ReconnectAnswer{comesBack});
}
const Serves<answerReconnect> servesReconnect;

void answerHeartbeat(Visitor& visitor, const Heartbeat&) {
    for (Account& account : visitor.server.accounts())
        if (account.session == visitor.session) AtHeartbeat::callAll(account);
    visitor.send(HeartbeatAnswer{.serverTime = static_cast<std::uint32_t>(engine::clock::now())});
}
const Serves<answerHeartbeat> servesHeartbeat;

// What a greater server would count.
void noteVisit(Visitor&, const VisitLog&) {}
void noteBeginning(Visitor&, const CreateCallBack&) {}
void noteGuideStep(Visitor&, const GuideStep&) {}
const Serves<noteVisit> notesVisit;
const Serves<noteBeginning> notesBeginning;
const Serves<noteGuideStep> notesGuideStep;
}  // namespace
