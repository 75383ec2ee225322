#pragma once
#include <string_view>

namespace engine {

// Where a table's file names a column differently than its member (see table.h).
struct ColumnName {
    std::string_view member, column;
};

}  // namespace engine
