#pragma once
#include <cstdint>
#include <vector>

#include "client/client.h"

// Puts those who fought on the places of a group, "place1" (the foremost), "place2"..., as many as there are, and these
// into the middle. Who has won is a living figure, who has lost a picture of his own. `heroes` are the `image` of their
// templates.
void showHeroes(Node& group, const std::vector<std::uint16_t>& heroes);
