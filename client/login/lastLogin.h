#pragma once
#include <cstdint>
#include <string>

// The account and the game server that the login offers: where the player last had a role. If a mistyped account or a
// look at another server took their place, his role would seem lost.
std::string lastAccount();
// Of whoever is logged in, as several may share the game; of the last player if he is new.
std::uint16_t lastServer();
// He has a role here, or enters for the first time.
void keepLogin();
// So that he needn't type it again before that.
void keepFirstAccount(const std::string& account);
