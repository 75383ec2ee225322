#pragma once
#include <map>

#include "engine/lookUp.h"
#include "engine/table.h"

// A game table by the column that names its rows, read at its first use:
//     const GameTable<&ItemTemplateRow::itemID> items{"xml/item.xml"};
//     if (const ItemTemplateRow* item = items.find(12)) ...
template <auto Column>
class GameTable;
template <class Row, class ID, ID Row::*Column>
class GameTable<Column> {
public:
    explicit constexpr GameTable(const char* path) : path_(path) {}

    const Row* find(std::uint32_t id) const { return engine::lookUp(rows(), id); }
    const std::map<std::uint32_t, Row>& rows() const {
        if (!read_) {
            read_ = true;
            for (Row& row : engine::readTable<Row>(path_)) {
                const std::uint32_t id = row.*Column;
                rows_[id] = std::move(row);
            }
        }
        return rows_;
    }

private:
    const char* path_;
    mutable bool read_ = false;
    mutable std::map<std::uint32_t, Row> rows_;
};
