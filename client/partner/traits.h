#pragma once
#include <string>
#include <vector>

#include "client/client.h"
#include "engine/layout.h"

struct Partner;
struct XianYuanRow;

// What makes a partner stronger besides his values: a bond, a piece of equipment that was made for him, or a talent.
struct Trait {
    const char* picture;
    std::string name, des;
    bool works;
};
std::vector<Trait> bondsOf(const Partner& partner);  // and pieces
std::string gainOf(const XianYuanRow& bond);         // what it gives, in words
std::vector<Trait> traitsOf(const Partner& partner);
// In a row "partnertipwinitem".
void showTrait(Layout& row, const Trait& trait);
