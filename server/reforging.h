#pragma once
#include "model/packets/forge.h"
#include "server/account.h"

// What a piece has gained by reforging or refining; nullptr if it never was.
const packet::Reforged* reforgedPiece(Account& account, std::uint32_t itemID);
