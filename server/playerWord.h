#pragma once
#include <string>
#include <utility>
#include <vector>

#include "engine/script.h"
#include "server/gameServer.h"

// A word of scripts that does something with everybody who plays:
//
//     // `server stamina 4`
//     const PlayerWord staminaWord("stamina", [](Account& account, const auto& words) { ... });
struct PlayerWord : engine::ServerWord {
    using Words = std::vector<std::string>;
    PlayerWord(std::string name, void (*obey)(Account& account, const Words& words))
        : ServerWord(std::move(name), [obey](const Words& words) {
              for (Account& account : GameServer::running().accounts())
                  if (account.session) obey(account, words);
          }) {}
};
