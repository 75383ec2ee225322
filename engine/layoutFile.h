#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/layoutElement.h"

namespace engine {

// The outermost element of layout/NAME.xml, kept for the next reader. A broken file answers what could be read of it.
// The folders below layout/ keep features apart: "mailwin" is found in any of them, "buff/fire" only there.
std::shared_ptr<const LayoutElement> layoutFile(std::string_view name);
// All layouts there are, as "mail/mailwin".
std::vector<std::string> layoutNames();
// After an update: layouts and the theme are read anew.
void forgetLayoutFiles();

}  // namespace engine
