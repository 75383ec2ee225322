#pragma once
#include <string>

// Applies a configuration file to Config. False if it holds not a single row: then nothing was downloaded that could be
// used.
bool updatePlatformInfo(const std::string& file);
