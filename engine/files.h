#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Every file of the game: resources by relative path, and the one folder that may be written. What an update has put
// into that folder is found before what the game came with. No path leads out of these folders.
class Files {
public:
    // The writable root, made if it is missing. False, and said, if nothing can be kept there: it is read-only, or the
    // disk is full.
    bool setRoot(const std::string& folder);
    // What setRoot found out, unless somebody has learned since that nothing of this game can be kept.
    bool keeps() const;
    void keepNothing();
    // Ends with a slash; empty as long as there is none.
    const std::string& GetRootPath() const;
    // Where the game's own resources lie, the first one first. Without a call: build/art and resource.
    void setPackagedRoots(std::vector<std::string> folders);

    // --- resources. A picture or sound is also found in the format that the game is built with (.png for .jpg, .ogg or
    // .wav for .mp3).
    // The whole path to open it by, or nothing.
    std::string find(std::string_view path) const;
    bool exists(std::string_view path) const { return !find(path).empty(); }
    std::optional<std::string> read(std::string_view path) const;
    // The paths of all files in a folder and in those inside it.
    std::vector<std::string> below(std::string_view folder) const;

    // --- the writable root. After a crash a file is either the old or the new one. False, and said, if it fails.
    bool write(std::string_view path, std::string_view bytes) const;
    // A record of the game's own, as it was written last or as the game came with it. What an update put into its
    // folder doesn't count.
    std::optional<std::string> readRecord(std::string_view path) const;
    bool removeFolder(std::string_view path) const;
};
inline constinit Files files;

// False for a path that leads out of the folder it is relative to, or might on some system.
bool staysInside(std::string_view path);

// Reads and writes by whole path; for this library's own use. Writing answers what went wrong, or nothing.
std::optional<std::string> readFile(const std::string& path);
std::string writeFile(const std::string& path, std::string_view bytes);

}  // namespace engine
