#pragma once
#include <functional>
#include <string_view>

#include "client/client.h"

namespace engine {
class Layout;
}

// Covers a node, below its other children, so that nothing beneath the node reacts to touches. A tap on the mask calls
// the handler.
Node* addMaskLayer(Node& node, bool dimmed, std::function<void()> onTap = nullptr);

// Reads a layout and puts it in the middle of the window.
Layout* addLayout(Node& parent, std::string_view file);

// Drops pictures that nothing shows any more, half a second from now, however often it is asked for meanwhile.
void removeUnusedTextures();
