/*
 * Takes the update archive that lies in the writable root and puts its content over the game's, in
 * slices short enough to run between frames. Entries are unpacked into a first folder, which is
 * renamed to the second once it is complete and on the disk; from there the files are moved to
 * their places. That rename divides the two ways a start recovers: work from before it is thrown
 * away, work from after it is carried on. Both ways end in layOver, which can be repeated because
 * what was moved has left the ready folder.
 */
#include "engine/archive.h"

#include <unistd.h>
#include <zip.h>

#include <chrono>
#include <cstdio>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "engine/error.h"
#include "engine/files.h"

namespace fs = std::filesystem;

namespace engine {

namespace {
// The second name says that all is there and checked.
constexpr char unpackingFolder[] = "update.unpacking", readyFolder[] = "update.ready";
// What lies beside it in the writable root is the game's own: settings, records, saved games.
constexpr char contentFolder[] = "resource/";

// Names that end in a slash are the archive's folders. They are left out because folders are made
// as files need them, so an empty one is not installed.
bool isContent(std::string_view name) { return name.starts_with(contentFolder) && !name.ends_with('/'); }

// A folder where a file is to stand, or a file where a folder is to, is old content too.
void makeWay(const fs::path& root, const fs::path& relative) {
    fs::path path = root;
    for (const fs::path& part : relative.parent_path()) {
        // For resource/a/b.png this looks at resource, then resource/a. A plain file in either
        // place has to go, or creating the folders would fail.
        path /= part;
        if (fs::exists(path) && !fs::is_directory(path)) fs::remove(path);
    }
    fs::create_directories(path);
    if (fs::is_directory(root / relative)) fs::remove_all(root / relative);
}

void layOver() {
    const fs::path root = files.GetRootPath(), ready = root / readyFolder;
    // The list is complete before the first move, since moving files out of a folder while walking
    // through it makes what the walk still finds uncertain.
    std::vector<fs::path> found;
    for (const auto& entry : fs::recursive_directory_iterator(ready))
        if (entry.is_regular_file()) found.push_back(entry.path().lexically_relative(ready));
    for (const fs::path& file : found) {
        makeWay(root, file);
        fs::rename(ready / file, root / file);
    }
    // The moves have to be on the disk before the ready folder goes, because that folder is the
    // only sign for the next start that work is left.
    sync();
    fs::remove_all(ready);
}
}  // namespace

// Keeps one pass through the archive alive between calls. An entry and its target file are open
// together, and `next` moves on only after both are closed.
struct ArchiveInstallation::Unpacking {
    fs::path root = files.GetRootPath();
    zip_t* zip = nullptr;
    zip_file_t* entry = nullptr;
    std::FILE* file = nullptr;
    zip_int64_t next = 0;
    zip_uint64_t left = 0;
    std::string name;

    Unpacking() {
        // Leftovers go first, so that their room counts as available when check() measures it.
        fs::remove_all(root / unpackingFolder);
        int error = 0;
        zip = zip_open((root / updateArchive).c_str(), ZIP_RDONLY | ZIP_CHECKCONS, &error);
        if (!zip) throw std::runtime_error("it is no archive, or a damaged one");
        try {
            check();
        } catch (...) {
            // A constructor that throws gets no destructor call, so the archive has to be given
            // back here.
            zip_discard(zip);
            throw;
        }
    }
    ~Unpacking() {
        if (file) std::fclose(file);
        if (entry) zip_fclose(entry);
        zip_discard(zip);
    }

    zip_stat_t info(zip_int64_t index) const {
        zip_stat_t info;
        constexpr zip_uint64_t needed = ZIP_STAT_NAME | ZIP_STAT_SIZE | ZIP_STAT_CRC;
        if (zip_stat_index(zip, static_cast<zip_uint64_t>(index), 0, &info) != 0 || (info.valid & needed) != needed)
            throw std::runtime_error("its list of contents is damaged");
        return info;
    }

    void check() const {
        const std::uintmax_t room = fs::space(root).available;
        std::uintmax_t size = 0;
        bool any = false;
        for (zip_int64_t i = 0; i < zip_get_num_entries(zip, 0); ++i) {
            const zip_stat_t entryInfo = info(i);
            // This stands before the filter: one name that leads out refuses the archive, even if
            // that entry would not be unpacked.
            if (!staysInside(entryInfo.name))
                throw std::runtime_error(std::string(entryInfo.name) + " leads out of its folder");
            if (!isContent(entryInfo.name)) continue;
            any = true;
            // Subtracting keeps the sum from overflowing, as size never exceeds room. With room
            // 100 and size 70, an entry of 40 is more than the remaining 30 and is refused.
            if (entryInfo.size > room - size) throw std::runtime_error("there is too little room for it");
            size += entryInfo.size;
        }
        if (!any) throw std::runtime_error(std::string("it holds nothing below ") + contentFolder);
    }

    // False once all is unpacked.
    bool step() {
        // One call opens an entry if none is open and copies at most 65536 bytes. If reads fill
        // the buffer, 100000 bytes take three calls: 65536, 34464, and an empty read that closes
        // the file.
        if (!entry) {
            if (next == zip_get_num_entries(zip, 0)) return false;
            const zip_stat_t entryInfo = info(next);
            name = entryInfo.name;
            left = entryInfo.size;
            if (!isContent(name)) return ++next, true;
            const fs::path target = root / unpackingFolder / name;
            fs::create_directories(target.parent_path());
            entry = zip_fopen_index(zip, static_cast<zip_uint64_t>(next), 0);
            file = std::fopen(target.c_str(), "wb");
            if (!entry || !file) throw std::runtime_error(name + " can't be unpacked");
        }
        char bytes[1 << 16];
        // Reading on to the end also compares the checksum.
        const zip_int64_t count = zip_fread(entry, bytes, sizeof bytes);
        // More bytes than the list promised are refused as well as fewer, so the room counted in
        // check() holds.
        if (count < 0 || static_cast<zip_uint64_t>(count) > left || (count == 0 && left > 0))
            throw std::runtime_error(name + " is damaged");
        left -= static_cast<zip_uint64_t>(count);
        if (std::fwrite(bytes, 1, static_cast<std::size_t>(count), file) != static_cast<std::size_t>(count))
            throw std::runtime_error(name + " can't be written");
        if (count > 0) return true;
        zip_fclose(entry);
        entry = nullptr;
        // Closing writes what is still buffered, so a full disk may show only here. The pointer is
        // cleared before the throw, or the destructor would close the file twice.
        const bool written = std::fclose(file) == 0;
        file = nullptr;
        if (!written) throw std::runtime_error(name + " can't be written");
        ++next;
        return true;
    }
};

ArchiveInstallation::ArchiveInstallation() = default;
ArchiveInstallation::~ArchiveInstallation() = default;

// To be called until the answer is no longer `working`; a call after that would start anew and
// look for an archive that has been removed.
ArchiveInstallation::State ArchiveInstallation::step() {
    using Clock = std::chrono::steady_clock;
    const fs::path root = files.GetRootPath();
    State state = State::working;
    try {
        if (!unpacking_) unpacking_ = std::make_unique<Unpacking>();
        const auto end = Clock::now() + std::chrono::milliseconds(8);
        while (state == State::working && Clock::now() < end) {
            if (unpacking_->step()) continue;
            fs::create_directories(root / unpackingFolder);
            // The new name vouches for the content, so the content has to reach the disk before
            // the rename.
            sync();
            fs::remove_all(root / readyFolder);
            fs::rename(root / unpackingFolder, root / readyFolder);
            layOver();
            state = State::installed;
        }
    } catch (const std::exception& error) {
        complain(std::string("The update can't be installed: ") + error.what());
        state = State::failed;
    }
    if (state == State::working) return state;
    unpacking_.reset();
    // Failing to clear up doesn't change the result. The ready folder is not touched here: if
    // layOver failed, finishInstallation goes on from it.
    std::error_code ignored;
    fs::remove_all(root / unpackingFolder, ignored);
    fs::remove(root / updateArchive, ignored);
    return state;
}

bool finishInstallation() {
    const fs::path root = files.GetRootPath();
    if (root.empty()) return true;
    try {
        if (fs::exists(root / readyFolder)) layOver();
        fs::remove_all(root / unpackingFolder);
        for (const char* left : {updateArchive, updateDraft}) fs::remove(root / left);
        return true;
    } catch (const std::exception& error) {
        complain(std::string("An update can't be finished: ") + error.what());
        return false;
    }
}

}  // namespace engine
