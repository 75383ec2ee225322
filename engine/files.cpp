/*
 * Finds, reads and writes files below root folders that all Files objects share. Reading looks in
 * the writable root before the packaged ones, while writing and removing touch the writable root
 * alone and fail until setRoot() has named it. find(), write(), readRecord() and removeFolder()
 * first put the path through staysInside(). writeFile() fills a draft beside the target, then
 * renames it, so that a failed write leaves the old file as it was.
 */
#include "engine/files.h"

#include <fcntl.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <cstring>
#include <filesystem>
#include <memory>
#include <set>

#include "engine/error.h"

namespace engine {

namespace {
struct Roots {
    std::string writable;
    // True only after the trial write in setRoot() has succeeded, and until keepNothing().
    bool keeps = false;
    std::vector<std::string> packaged{"build/art/", "resource/"};
    // Where resources lie, in the order in which they are looked for.
    std::vector<std::string> all() const {
        std::vector<std::string> folders;
        // With "save/" as writable root the order is save/resource/, save/, then the packaged
        // folders, so a file put there hides the packaged one.
        if (!writable.empty()) folders = {writable + "resource/", writable};
        folders.insert(folders.end(), packaged.begin(), packaged.end());
        return folders;
    }
};
Roots& roots() {
    static Roots roots;
    return roots;
}

std::string withSlash(std::string folder) {
    // An empty name stays empty; with a slash it would mean the root of the whole file system.
    if (!folder.empty() && folder.back() != '/') folder += '/';
    return folder;
}

// The endings under which a resource may lie, as it is asked for first.
std::array<std::string_view, 3> endingsFor(std::string_view ending) {
    // Places not filled are empty, and find() stops at the first of them.
    if (ending == ".jpg") return {ending, ".png"};
    if (ending == ".mp3") return {ending, ".ogg", ".wav"};
    return {ending};
}

// Closes the file on every way out of a function. It must not be copied, or the same number would
// be closed twice.
struct Descriptor {
    int number;
    ~Descriptor() {
        if (number >= 0) close(number);
    }
};
}  // namespace

bool staysInside(std::string_view path) {
    // The length is given because the set contains a zero byte, which would otherwise end the
    // text.
    if (path.empty() || path.front() == '/' || path.find_first_of(std::string_view("\\:\0", 3)) != path.npos)
        return false;
    // Looks at whole parts between slashes: "a/../b" is refused, "a..b" is not. After the last
    // part, start is beyond the size and the loop ends.
    for (std::size_t start = 0; start <= path.size();) {
        const std::size_t end = std::min(path.find('/', start), path.size());
        if (path.substr(start, end - start) == "..") return false;
        start = end + 1;
    }
    return true;
}

bool Files::setRoot(const std::string& folder) {
    // Stays set even if the trial below fails, so files already there can still be read.
    roots().writable = withSlash(folder);
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    const std::string trial = roots().writable + "writable";
    // On a full disk only an empty file can be made.
    const std::string problem = error ? error.message() : writeFile(trial, std::string(1 << 16, ' '));
    // This overwrites error, so its message had to be taken into problem before.
    std::filesystem::remove(trial, error);
    roots().keeps = problem.empty();
    if (roots().keeps) return true;
    complain("Nothing can be kept in " + folder + " (" + problem + "): settings and updates will be lost");
    return false;
}

bool Files::keeps() const { return roots().keeps; }
void Files::keepNothing() { roots().keeps = false; }
const std::string& Files::GetRootPath() const { return roots().writable; }

void Files::setPackagedRoots(std::vector<std::string> folders) {
    for (std::string& folder : folders) folder = withSlash(std::move(folder));
    roots().packaged = std::move(folders);
}

std::string Files::find(std::string_view path) const {
    if (!staysInside(path)) return {};
    // Without a dot, rfind gives npos, which becomes the size: the ending is then empty and the
    // path is tried as it is.
    const std::size_t dot = std::min(path.rfind('.'), path.size());
    const auto endings = endingsFor(path.substr(dot));
    const auto findIn = [&](const std::string& root) {
        std::string whole;
        for (std::size_t i = 0; i < endings.size() && (i == 0 || !endings[i].empty()); ++i) {
            whole.assign(root).append(path.substr(0, dot)).append(endings[i]);
            std::error_code error;
            if (std::filesystem::is_regular_file(whole, error)) return whole;
        }
        return std::string();
    };
    // All endings are tried in one root before the next: for "a.mp3", an "a.ogg" in an earlier
    // root wins over "a.mp3" in a later one.
    for (const std::string& root : roots().all())
        if (std::string found = findIn(root); !found.empty()) return found;
    return {};
}

std::optional<std::string> Files::read(std::string_view path) const {
    const std::string found = find(path);
    return found.empty() ? std::nullopt : readFile(found);
}

std::vector<std::string> Files::below(std::string_view folder) const {
    // The set gives a name found below several roots only once, and sorts them.
    std::set<std::string> found;
    for (const std::string& root : roots().all()) {
        std::error_code error;
        // If the folder is missing under this root, the iterator is at its end at once and the
        // loop is skipped.
        std::filesystem::recursive_directory_iterator file(root + std::string(folder), error);
        for (; file != std::filesystem::recursive_directory_iterator(); file.increment(error))
            if (file->is_regular_file(error)) found.insert(file->path().string().substr(root.size()));
    }
    return {found.begin(), found.end()};
}

bool Files::write(std::string_view path, std::string_view bytes) const {
    // This text remains if no root is set or the path is refused.
    std::string problem = "there is no folder for it";
    if (!roots().writable.empty() && staysInside(path))
        problem = writeFile(roots().writable + std::string(path), bytes);
    if (problem.empty()) return true;
    complain("Can't write " + std::string(path) + ": " + problem);
    return false;
}

std::optional<std::string> Files::readRecord(std::string_view path) const {
    if (!staysInside(path)) return std::nullopt;
    // Unlike find(), this skips the writable "resource/" and tries no other endings. If the own
    // file can't be read, the packaged one serves.
    if (!roots().writable.empty())
        if (auto own = readFile(roots().writable + std::string(path))) return own;
    for (const std::string& root : roots().packaged)
        if (auto shipped = readFile(root + std::string(path))) return shipped;
    return std::nullopt;
}

bool Files::removeFolder(std::string_view path) const {
    // "." or "./" would mean the writable root itself. Folders whose name begins with a dot are
    // refused as well.
    const bool isRoot = std::filesystem::path(path).lexically_normal().string().starts_with('.');
    if (roots().writable.empty() || !staysInside(path) || isRoot) return false;
    std::error_code error;
    // A folder that doesn't exist is no error, so the answer is true then.
    std::filesystem::remove_all(roots().writable + std::string(path), error);
    if (error) complain("Can't remove " + std::string(path) + ": " + error.message());
    return !error;
}

std::optional<std::string> readFile(const std::string& path) {
    const Descriptor file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    std::error_code error;
    // A folder can be opened, too, and is said to be endlessly long.
    if (file.number < 0 || std::filesystem::is_directory(path, error)) return std::nullopt;
    const off_t size = lseek(file.number, 0, SEEK_END);
    lseek(file.number, 0, SEEK_SET);
    std::string bytes(size > 0 ? static_cast<std::size_t>(size) : 0, '\0');
    std::size_t done = 0;
    // One read may bring fewer bytes than asked for, and a signal may interrupt it.
    while (done < bytes.size()) {
        const ssize_t count = ::read(file.number, bytes.data() + done, bytes.size() - done);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return std::nullopt;
        if (count == 0) break;
        done += static_cast<std::size_t>(count);
    }
    // If the file became shorter since it was measured, only what was read remains.
    bytes.resize(done);
    return bytes;
}

static std::string writeDraft(const std::string& path, std::string_view bytes) {
    const Descriptor file{open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644)};
    if (file.number < 0) return std::strerror(errno);
    while (!bytes.empty()) {
        const ssize_t count = ::write(file.number, bytes.data(), bytes.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return std::strerror(errno);
        bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    // The bytes must be on the disk before writeFile() renames the draft, or a power cut could
    // leave the final name with incomplete content.
    return fsync(file.number) == 0 ? "" : std::strerror(errno);
}

std::string writeFile(const std::string& path, std::string_view bytes) {
    const std::filesystem::path folder = std::filesystem::path(path).parent_path();
    std::error_code error;
    if (!folder.empty()) std::filesystem::create_directories(folder, error);
    const std::string draft = path + ".new";
    std::string problem = writeDraft(draft, bytes);
    // Draft and target share a folder, so the rename replaces the old file in one step.
    if (problem.empty() && std::rename(draft.c_str(), path.c_str()) != 0) problem = std::strerror(errno);
    if (!problem.empty()) {
        std::filesystem::remove(draft, error);  // a full disk has no room for half a file
        return problem;
    }
    // The new name is safe only once its folder is.
    const Descriptor place{open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
    // The file already has its name here, so a failure no longer counts as a problem.
    if (place.number >= 0) fsync(place.number);
    return {};
}

}  // namespace engine
