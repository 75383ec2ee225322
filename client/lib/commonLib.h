#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "client/client.h"
#include "client/lib/colorLib.h"

namespace engine {
class BitmapLabel;
class Layout;
}  // namespace engine

// Covers a node, below its other children, so that nothing beneath the node reacts to touches. A tap on the mask calls
// the handler.
Node* addMaskLayer(Node& node, bool dimmed, std::function<void()> onTap = nullptr);

// Reads a layout and puts it in the middle of a node.
Layout* addLayout(Node& parent, std::string_view file);

// Shows the first ones of a row's or a grid's places. They stay in the middle, or where the row's anchor is.
void showFirst(Node& row, std::size_t count);
// The first lines of a column share its height, so that few of them leave no hole below; the others are hidden.
void shareHeight(Node& column, std::size_t lines);

// Drops pictures that nothing shows any more, half a second from now, however often it is asked for meanwhile.
void removeUnusedTextures();

// Shows how many there are: 10000 and more in 万, unless told. With `need` it shows both, what the player has in red if
// it is too little: "3/15".
void setCCLabelBMFont(BitmapLabel* label, std::uint32_t have, std::optional<std::uint32_t> need = {},
                      bool abbreviate = true);

// A number in the red digits that the fonts of pictures hold.
std::string redDigits(std::uint32_t number);
