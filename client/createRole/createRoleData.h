#pragma once
#include <cstdint>
#include <string>

#include "model/packets/role.h"

// Asks the game server for a new player's role. What it answers, loginData.resultFun acts on.
struct CreateRoleDataModule {
    void sendCreateRole(const std::string& roleName, std::uint8_t profession);  // ZhiYe
    void receiveCreateRole(const packet::RoleCreated& answer);
};
extern CreateRoleDataModule createRoleData;
