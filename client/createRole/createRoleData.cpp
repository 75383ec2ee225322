/*
 * Sends the request for a new role, with the account, server and device data it needs, and hands
 * the result to the login code. resultFun is looked up when the answer comes, not when the request
 * goes out, so the function set at that moment gets it.
 */
#include "client/createRole/createRoleData.h"

#include "client/config/config.h"
#include "client/login/loginData.h"
#include "client/net/netEventListeners.h"
#include "engine/clientNet.h"
#include "engine/phone.h"

using namespace engine;

CreateRoleDataModule createRoleData;

void CreateRoleDataModule::sendCreateRole(const std::string& roleName, std::uint8_t profession) {
    clientNet.send(packet::CreateRole{static_cast<std::uint16_t>(Config.ServerID), loginData.accountName, roleName,
                                      profession, Config.Channel_MARK, Config.MAC_ADDRESS, Config.IOS_IDFA,
                                      std::to_string(phone->platform())});
}

// Defined after createRoleData, to which it is tied, so the module is constructed first.
const Receives<&CreateRoleDataModule::receiveCreateRole> receivesCreateRole{createRoleData};
void CreateRoleDataModule::receiveCreateRole(const packet::RoleCreated& answer) { loginData.resultFun(answer.result); }
