/*
 * Keeps parts of the game as JSON in an SQLite file, one row for each owner and part, and reads
 * them all when it is opened. The constructor opens the file and, if its content proves damaged,
 * moves it aside and begins an empty one; other errors go to the caller. After that write() stores
 * each batch of changes as one transaction, through a single statement that is prepared once the
 * table is complete. Every result of SQLite goes through check(), whose choice of exception
 * decides between setting the file aside and giving up.
 */
#include "server/savedGame.h"

#include <fmt/format.h>
#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>

#include "engine/error.h"

namespace {
// The file can be read, but makes no sense.
struct Damage : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string textOf(sqlite3_stmt* statement, int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    // The text must be fetched before its size, because fetching may convert the value. NULL
    // becomes an empty string.
    return {text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement, column))};
}

void bindText(sqlite3_stmt* statement, int place, std::string_view text) {
    // With SQLITE_STATIC the text isn't copied, so it has to live until the statement has run.
    sqlite3_bind_text(statement, place, text.data(), static_cast<int>(text.size()), SQLITE_STATIC);
}

// SQLite doesn't notice a digit that has changed on the disk. (FNV-1a)
std::int64_t checksum(std::string_view owner, std::string_view part, std::string_view json) {
    std::uint64_t sum = 14695981039346656037u;
    // Without the cast, bytes above 127 would be negative where char is signed, and the sum would
    // depend on the platform.
    for (const std::string_view text : {owner, part, json})
        for (const char byte : text) sum = (sum ^ static_cast<unsigned char>(byte)) * 1099511628211u;
    return static_cast<std::int64_t>(sum);
}
}  // namespace

void SavedGame::Close::operator()(sqlite3* database) const { sqlite3_close(database); }
void SavedGame::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

SavedGame::SavedGame(const std::string& path) : path_(path) {
    try {
        open();
    } catch (const Damage& damage) {
        engine::complain(fmt::format("{} is damaged: {}", path_, damage.what()));
        setAside();
        open();
    }
    // Four values need the fourth column, which open() adds to older files.
    writing_ = prepare("INSERT OR REPLACE INTO kept VALUES (?, ?, ?, ?)");
}

void SavedGame::open() {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(path_.c_str(), &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    // SQLite usually hands out a connection even when opening fails. It is stored before the
    // check, so that it gets closed and can tell the reason.
    database_.reset(opened);
    check(result);
    sqlite3_busy_timeout(opened, 1000);  // the game that was just closed may still write
    // Two servers with one file would undo what the other has saved.
    run("PRAGMA locking_mode = EXCLUSIVE");
    // A sound file yields the single row "ok"; anything else is the first fault found.
    if (const Statement health = prepare("PRAGMA quick_check(1)"); step(health))
        if (const std::string found = textOf(health.get(), 0); found != "ok") throw Damage(found);
    run("PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL;"
        "CREATE TABLE IF NOT EXISTS kept (owner TEXT, part TEXT, json TEXT, PRIMARY KEY (owner, part)) WITHOUT ROWID");
    // The first games were kept without checksums.
    if (!step(prepare("SELECT 1 FROM pragma_table_info('kept') WHERE name = 'checksum'")))
        run("ALTER TABLE kept ADD COLUMN checksum INTEGER");
    const Statement rows = prepare("SELECT owner, part, json, checksum FROM kept");
    while (step(rows)) {
        const auto& [owner, part, json] =
            rows_.emplace_back(textOf(rows.get(), 0), textOf(rows.get(), 1), textOf(rows.get(), 2));
        // Rows from before the checksums have NULL here. They only have to be valid JSON.
        const bool summed = sqlite3_column_type(rows.get(), 3) != SQLITE_NULL;
        if ((summed && sqlite3_column_int64(rows.get(), 3) != checksum(owner, part, json)) || !engine::isJson(json))
            throw Damage(fmt::format("{} of \"{}\" can't be read", part, owner));
    }
}

void SavedGame::setAside() {
    // open() may have read some rows before it met the damage, and they don't belong to the new
    // game.
    rows_.clear();
    // Or closing would still write into it.
    sqlite3_db_config(database_.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);
    // SQLite doesn't close a connection that still has statements. Those of open() were destroyed
    // when it threw, and writing_ isn't prepared yet.
    database_.reset();
    std::string& aside = aside_ = path_ + ".damaged";
    // The first damaged file gets ".damaged", the next ".damaged2", so that none is overwritten.
    for (int number = 2; std::filesystem::exists(aside); ++number) aside = fmt::format("{}.damaged{}", path_, number);
    std::filesystem::rename(path_, aside);
    // The log may hold changes that aren't in the main file yet, and SQLite looks for it by the
    // name of the database, so both move together.
    if (std::filesystem::exists(path_ + "-wal")) std::filesystem::rename(path_ + "-wal", aside + "-wal");
    engine::complain(fmt::format("It lies in {} now, and a new game begins", aside));
}

// Either all changes are saved or none. Only the first of several failures in a row is reported.
bool SavedGame::write(const std::vector<Parts::Change>& changes) {
    try {
        run("BEGIN");
        for (const auto& [owner, name, json, saved] : changes) {
            bindText(writing_.get(), 1, owner);
            bindText(writing_.get(), 2, name);
            bindText(writing_.get(), 3, json);
            sqlite3_bind_int64(writing_.get(), 4, checksum(owner, name, json));
            step(writing_);
            // A statement has to be reset before it can take new values.
            sqlite3_reset(writing_.get());
        }
        run("COMMIT");
        failing_ = false;
        return true;
    } catch (const std::exception& error) {
        sqlite3_reset(writing_.get());
        // Not through run(), which would throw out of this handler if there is nothing to roll
        // back, as when BEGIN has failed.
        sqlite3_exec(database_.get(), "ROLLBACK", nullptr, nullptr, nullptr);
        if (!failing_) engine::complain(fmt::format("{}: {}. What happens now isn't saved", path_, error.what()));
        failing_ = true;
        return false;
    }
}

void SavedGame::run(const char* sql) { check(sqlite3_exec(database_.get(), sql, nullptr, nullptr, nullptr)); }

SavedGame::Statement SavedGame::prepare(const char* sql) {
    sqlite3_stmt* statement = nullptr;
    check(sqlite3_prepare_v2(database_.get(), sql, -1, &statement, nullptr));
    return Statement(statement);
}

// True if there is a row to read, false at the end.
bool SavedGame::step(const Statement& statement) {
    const int result = sqlite3_step(statement.get());
    if (result != SQLITE_ROW && result != SQLITE_DONE) check(result);
    return result == SQLITE_ROW;
}

void SavedGame::check(int result) const {
    if (result == SQLITE_OK) return;
    const char* const reason = database_ ? sqlite3_errmsg(database_.get()) : sqlite3_errstr(result);
    // The low byte is the basic code of an extended one: 517, a kind of SQLITE_BUSY, becomes 5.
    switch (result & 0xff) {
        case SQLITE_BUSY:
            throw std::runtime_error("another game has it open");
        case SQLITE_CORRUPT:
        case SQLITE_NOTADB:
        case SQLITE_ERROR:  // something else than a saved game
            throw Damage(reason);
        default:
            throw std::runtime_error(reason);
    }
}
