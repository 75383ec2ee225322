#pragma once
#include <memory>
#include <string>
#include <vector>

#include "server/parts.h"

struct sqlite3;
struct sqlite3_stmt;

// An SQLite file with a row for each part of each player, and of the server itself, whose name is empty.
class SavedGame {
public:
    // Begins a new one where there is none. A damaged file is told, and set aside under another name. Throws where none
    // can be kept.
    explicit SavedGame(const std::string& path);

    struct Row {
        std::string owner, part, json;
    };
    // What the file held at the beginning; once.
    std::vector<Row> takeRows() { return std::move(rows_); }

    // Where the damaged file lies now; empty if there was none.
    const std::string& aside() const { return aside_; }

    // All or nothing, and on the disk afterwards. False, and told once, if it fails: then the next try may be luckier.
    bool write(const std::vector<Parts::Change>& changes);

private:
    struct Close {
        void operator()(sqlite3* database) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    using Statement = std::unique_ptr<sqlite3_stmt, Close>;

    void open();
    void setAside();
    void run(const char* sql);
    Statement prepare(const char* sql);
    // False after the last row.
    bool step(const Statement& statement);
    void check(int result) const;

    std::string path_, aside_;
    std::unique_ptr<sqlite3, Close> database_;
    std::vector<Row> rows_;
    Statement writing_;  // goes before its database does
    bool failing_ = false;
};
