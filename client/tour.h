#pragma once
#include <string>

// Plays every script of resource/tour, each in a fresh process and several at once, and leaves the pictures they save
// in build/tour. Answers whether all went through.
bool playTour(const std::string& program, const std::string& size);
