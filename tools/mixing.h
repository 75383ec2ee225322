#pragma once
#include <string>

#include "tools/instruments.h"

namespace art {

// Adds the echoes of a small hall; `share` of what is heard is theirs.
Samples withHall(const Samples& dry, double share);

// The same for music that begins again where it ends: its last echoes reach into the start.
Samples loopWithHall(const Samples& dry, double share);

// How loud it sounds, in decibels: music on average, anything else in its loudest moment.
double loudness(const Samples& samples, bool music);

// 16 bits, mono.
std::string wavFile(const Samples& samples);

}  // namespace art
