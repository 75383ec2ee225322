#pragma once
#include <memory>

namespace engine {

// Where an update lies in the writable root until it is installed, and before it has arrived in whole. Nobody else's
// files have these names, so a start can clear away what was left there.
inline constexpr char updateArchive[] = "update.zip", updateDraft[] = "update.zip.part";

// Installs what the archive holds below "resource/" over the content of the writable root; other names are left out,
// and an archive without any such name is a bad one. First all of it is checked and unpacked into a folder
// of its own; only then its files take the places of the old ones, one by one. So a damaged archive changes nothing,
// and what a crash interrupts is finished by `finishInstallation` or never began.
class ArchiveInstallation {
public:
    // The archive is removed in the end, whether it could be installed or not.
    ArchiveInstallation();
    ~ArchiveInstallation();

    enum class State : std::uint8_t { working, installed, failed };
    // Goes on for a few milliseconds, so that frames go on as well. What went wrong is told once.
    State step();

private:
    struct Unpacking;
    std::unique_ptr<Unpacking> unpacking_;
};

// To be called at start, before anything is read. False, and said, if an installation can't be finished.
bool finishInstallation();

}  // namespace engine
