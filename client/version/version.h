#pragma once
#include <cstdint>
#include <string>

#include "engine/httpLoader.h"

// The road before the login: fetches the configuration, connects, compares the content on this device with the one on
// offer, and installs an update if the player agrees.
class Version {
public:
    // Begins all of it; once.
    void DownLoadConfigFile();
    void DownLoadUpdate();

    bool GetIsUpdateComplete() const { return complete_; }
    // Of the update's archive, in bytes; the total is 0 as long as it is unknown.
    std::uint64_t GetMaxLoadSize() const { return total_; }
    std::uint64_t GetHadLoadedSize() const { return loaded_; }
    int GetLocalVersion() const { return local_; }

private:
    void requestConfiguration();
    void OnDownLoadConfigFile(const std::string& file);
    void ParseVersionFile();
    void OnDownLoadUpdate(const engine::HttpLoader::Report& report);

    std::uint64_t loaded_ = 0, total_ = 0;
    int local_ = 1, failures_ = 0;
    bool complete_ = false;
};
extern Version version;
