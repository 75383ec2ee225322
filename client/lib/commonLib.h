#pragma once
#include <functional>

#include "client/client.h"

// Covers a node, below its other children, so that nothing beneath the node reacts to touches. A tap on the mask calls
// the handler.
Node* addMaskLayer(Node& node, bool dimmed, std::function<void()> onTap = nullptr);

// Drops pictures that nothing shows any more, half a second from now, however often it is asked for meanwhile.
void removeUnusedTextures();
