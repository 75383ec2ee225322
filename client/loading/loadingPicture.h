#pragma once
#include <functional>
#include <string>
#include <vector>

#include "client/client.h"

// What loading scene and loading window share.

// Gives the layout "loading/sceneLoading" a tip and somebody who is on his way, both by chance.
void showLoadingPicture(Node& layout);

// Loads all pictures in the background, tells of each one, and then that all are done; one that can't be loaded counts
// too. Nothing is told once the screen has gone.
void loadPictures(Node& screen, const std::vector<std::string>& pictures, std::function<void(std::size_t done)> each,
                  std::function<void()> all);
