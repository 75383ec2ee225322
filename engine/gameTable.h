#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "engine/lookUp.h"
#include "engine/table.h"

// Game tables as constants of whoever needs them. They are read at their first use, and anew after an update:
//
//     const GameTable<&ItemTemplateRow::itemID> items{"xml/item.xml"};     // rows by the column that names them
//     if (const ItemTemplateRow* item = items.find(12)) ...
//     const GameList<VipExtraTimes> extraTimes{"xml/vipextratimes.xml"};   // rows in the order of the file
//     for (const VipExtraTimes& row : *extraTimes) ...
//     const FromTables<std::map<int, Chest>> chests{readChests};           // what a function makes of tables
namespace engine {

class TableData {
public:
    TableData(const TableData&) = delete;
    TableData& operator=(const TableData&) = delete;

    // After an update. Nobody may keep a row longer than this.
    static void forgetAll();
    static void readAll();

protected:
    TableData();
    ~TableData() = default;  // they live as long as the program

private:
    virtual void read() const = 0;
    virtual void forget() = 0;

    TableData* next_;
};

template <class T>
class TableDataOf : TableData {
public:
    const T& operator*() const {
        if (!held_) held_ = build();
        return *held_;
    }
    T& operator*() { return const_cast<T&>(*std::as_const(*this)); }
    const T* operator->() const { return &**this; }

protected:
    ~TableDataOf() = default;

private:
    virtual T build() const = 0;
    void read() const override { **this; }
    void forget() override { held_.reset(); }

    mutable std::optional<T> held_;
};

template <class T>
class FromTables final : public TableDataOf<T> {
public:
    explicit FromTables(T (*from)()) : from_(from) {}

private:
    T build() const override { return from_(); }
    T (*from_)();
};

template <class Row>
class GameList final : public TableDataOf<std::vector<Row>> {
public:
    explicit GameList(const char* path) : path_(path) {}

private:
    std::vector<Row> build() const override { return readTable<Row>(path_); }
    const char* path_;
};

template <auto Column>
class GameTable;
template <class Row, class ID, ID Row::*Column>
class GameTable<Column> final : public TableDataOf<std::map<std::uint32_t, Row>> {
public:
    explicit GameTable(const char* path) : path_(path) {}

    const Row* find(std::uint32_t id) const { return lookUp(rows(), id); }
    const std::map<std::uint32_t, Row>& rows() const { return **this; }

private:
    std::map<std::uint32_t, Row> build() const override {
        std::map<std::uint32_t, Row> rows;
        for (Row& row : readTable<Row>(path_)) {
            const std::uint32_t id = row.*Column;
            rows[id] = std::move(row);
        }
        return rows;
    }
    const char* path_;
};

}  // namespace engine
