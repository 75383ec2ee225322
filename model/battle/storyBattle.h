#pragma once
#include <optional>
#include <string_view>

#include "model/battle/record.h"

// A fight of the story, whose course stands in resource/story: battleData1 explains how it is written. A record serves
// one play, since its fighters lose their life in it. Nothing if there is no such story.
std::optional<BattleData> createBattData(std::string_view name);
