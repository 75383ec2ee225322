#pragma once
#include <cstdint>
#include <functional>
#include <string_view>

#include "engine/layout.h"

// What can be done with one person of a list: the panel of the layout's group "operations", beside his row. It names
// him, for it belongs to the person and not to the row, which may show somebody else after the next packet; so windows
// close it when he has left the list. A tap elsewhere closes it too.
class PersonPanel {
public:
    // What one of its buttons does with him. The panel closes at the tap.
    void onTap(engine::Layout& layout, std::string_view button, std::function<void(std::uint64_t playerID)> does);

    std::uint64_t playerID() const { return playerID_; }  // 0 while it is closed
    void open(engine::Layout& layout, std::uint64_t playerID, const engine::Node& row);
    void close(engine::Layout& layout);

private:
    std::uint64_t playerID_ = 0;
};
