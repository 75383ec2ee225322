// What a player makes of his role: its name, its head.
#include "model/packets/role.h"

#include <algorithm>
#include <stdexcept>

#include "engine/script.h"
#include "model/packets/login.h"
#include "model/roleRules.h"
#include "model/stopWords.h"
#include "server/gameServer.h"
#include "server/others.h"
#include "server/partner.h"
#include "server/player.h"

using namespace packet;

namespace {

bool mayBeRoleName(const std::string& name) {
    return !name.empty() && name.size() <= longestRoleName && !holdsStopWord(name);
}

bool isTaken(const Account& account, const std::string& name) {
    return GameServer::running().findPlayerByName(name) || findOtherByName(gameServerOf(account), name);
}

// The answer may have got lost with the link: who asks again has his role already.
LoginResult::Value create(GameServer& server, Account& account, const std::string& name) {
    if (!account.playerID) {
        if (!mayBeRoleName(name)) return LoginResult::unknownError;
        if (isTaken(account, name)) return LoginResult::nameTaken;
        account.playerID = server.newPlayerID();
        account.playerName = name;
        account.of<Player>().headImageID = storyHero;
    }
    pushPlayer(account);
    return LoginResult::roleCreated;
}

void createRole(Visitor& visitor, const CreateRole& request) {
    if (!visitor.server.mayEnter(request.accountName)) return visitor.send(RoleCreated{LoginResult::wrongAccount});
    Account& account = visitor.server.logIn(visitor.session, accountOn(request.serverID, request.accountName));
    visitor.send(RoleCreated{create(visitor.server, account, request.roleName)});
}
const Serves<createRole> servesRole;

// The client sends only names that it has looked at, and that the player can pay for.
void changeName(Account& account, const ChangePlayerName& request) {
    if (!mayBeRoleName(request.playerName)) return;
    // The answer may have got lost with the link: who asks again has paid already.
    if (request.playerName == account.playerName) return account.send(PlayerNameChanged{1});
    if (isTaken(account, request.playerName)) return account.send(PlayerNameChanged{0});
    if (!take(account, {GetGameItemType::Item, renameCard, 1}) && !take(account, PlayerPoint::PT_YuanBao, renamePrice))
        return;
    account.playerName = request.playerName;
    account.send(PlayerNameChanged{1});
    AtNewLook::callAll(account);
}
const Serves<changeName> servesName;

// For scripts that play somebody who comes back: `server role test@@lanhe 青山客`, or as player of level 33
// `server role test@@lanhe 青山客 33`.
const engine::ServerWord roleWord("role", [](const std::vector<std::string>& words) {
    constexpr std::uint16_t latest = 4;  // the game server that is chosen unless told
    GameServer& server = GameServer::running();
    Account& account = server.logIn(0, accountOn(latest, words.at(0)));
    if (create(server, account, words.at(1)) != LoginResult::roleCreated) throw std::runtime_error("no such name");
    if (words.size() > 2) account.of<Player>().info.playerLv = static_cast<std::uint16_t>(std::stoi(words[2]));
});

bool mayShowHead(Account& account, std::uint16_t templateID) {
    if (templateID == 0 || std::ranges::count(baseHeads, templateID)) return true;
    const PartnerTemplateRow* const partner = findPartnerTemplate(templateID);
    return partner && partner->quality == PartnerQuality::silver && findPartnerByTemplate(account, templateID);
}
void changeHead(Account& account, const PlayerHeadImage& request) {
    std::uint16_t& head = account.of<Player>().headImageID;
    if (mayShowHead(account, request.headImageID)) head = request.headImageID;
    account.send(PlayerHeadImage{head});
    AtNewLook::callAll(account);
}
const Serves<changeHead> servesHead;

}  // namespace
