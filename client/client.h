#pragma once
// What nearly every file of the game uses of the engine.
#include "engine/node.h"

using namespace engine;
