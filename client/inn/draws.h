#pragma once
#include <cstdint>

// What the inn's draws cost, and whether the player can make one. Kinds are XianGuanHuoBanType.

int recruitTokens();  // that the player has
bool drawIsFree(int kind);
// In ingots, for one draw or for ten; a token costs none.
std::uint32_t drawPrice(int kind, int count = 1);
// False, after a toast that names what is missing.
bool canDraw(int kind, int count = 1);
void draw(int kind, int count = 1);
// Premium draws until a rare partner comes for certain, with the one that brings him.
int drawsToRare();
