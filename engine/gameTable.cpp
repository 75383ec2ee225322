#include "engine/gameTable.h"

namespace engine {

// Tables of all files enter themselves while the program starts, in no particular order.
static constinit TableData* first = nullptr;

TableData::TableData() : next_(std::exchange(first, this)) {}

void TableData::forgetAll() {
    for (TableData* each = first; each; each = each->next_) each->forget();
}

void TableData::readAll() {
    for (const TableData* each = first; each; each = each->next_) each->read();
}

}  // namespace engine
