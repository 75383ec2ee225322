#include "server/contentFiles.h"

#include <fmt/format.h>
#include <zip.h>

#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "engine/files.h"
#include "engine/script.h"
#include "server/gameServer.h"

using Words = std::vector<std::string>;

namespace {
// What scripts change before the game asks.
std::map<std::string, std::string> changedRows;
std::string filesAre = "there";
bool archiveDamaged = false;

// `server configuration forcedUpdate 1`
const engine::ServerWord configurationWord("configuration", [](const Words& words) {
    if (words.size() != 2) throw std::runtime_error("it takes a name and a value");
    changedRows[words[0]] = words[1];
});

// `server update 2` offers a new version; `damaged`, `slow` and `whole` say how its archive travels.
const engine::ServerWord updateWord("update", [](const Words& words) {
    for (const std::string& word : words) {
        if (word == "damaged" || word == "whole")
            archiveDamaged = word == "damaged";
        else if (word == "slow")
            GameServer::running().transport().setDownloadRate(1 << 20);
        else
            changedRows["version"] = word;
    }
});

// `server files missing`, `empty` or `there`
const engine::ServerWord filesWord("files", [](const Words& words) { filesAre = words.at(0); });

std::string configuration(const GameServer& server) {
    const std::string http = fmt::format("http://127.0.0.1:{}", server.httpPort());
    std::map<std::string, std::string> rows{{"serverIP", "127.0.0.1"},
                                            {"serverPort", std::to_string(server.port())},
                                            {"version", "1"},
                                            {"packageversion", "1.0"},
                                            {"PLATFORM_ID", "13"},
                                            {"PLATFORM", "test"},
                                            {"Monitor_URL", http + "/api/userCourse.do"},
                                            {"GuideMonitor_URL", http + "/api/userCourseNode.do"},
                                            {"CreateCallBack", http + "/dot.htm"}};
    for (const auto& [name, value] : changedRows) rows[name] = value;
    pugi::xml_document document;
    auto root = document.append_child("config");
    for (const auto& [name, value] : rows) {
        auto row = root.append_child("row");
        row.append_attribute("name") = name.c_str();
        row.append_attribute("value") = value.c_str();
    }
    std::ostringstream text;
    document.save(text);
    return text.str();
}

// An update brings the game's tables and music as they are here.
std::string archive() {
    namespace fs = std::filesystem;
    zip_error_t error;
    zip_error_init(&error);
    zip_source_t* made = zip_source_buffer_create(nullptr, 0, 0, &error);
    zip_t* zip = zip_open_from_source(made, ZIP_TRUNCATE, &error);
    if (!zip) throw std::runtime_error("the update's archive can't be made");
    zip_source_keep(made);
    for (const char* folder : {"resource/xml", "build/art/music"}) {
        if (!fs::exists(folder)) continue;
        for (const auto& entry : fs::directory_iterator(folder)) {
            const std::string name =
                "resource/" + (entry.path().parent_path().filename() / entry.path().filename()).string();
            zip_source_t* file = zip_source_file(zip, entry.path().c_str(), 0, -1);
            const zip_int64_t index = zip_file_add(zip, name.c_str(), file, ZIP_FL_ENC_UTF_8);
            zip_set_file_compression(zip, static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
        }
    }
    zip_close(zip);
    zip_stat_t info;
    std::string bytes;
    if (zip_source_open(made) == 0 && zip_source_stat(made, &info) == 0) {
        bytes.resize(info.size);
        zip_source_read(made, bytes.data(), bytes.size());
        zip_source_close(made);
    }
    zip_source_free(made);
    return bytes;
}
}  // namespace

std::optional<std::string> contentFile(GameServer& server, std::string_view path) {
    if (path.starts_with("/api/") || path.starts_with("/dot.htm")) return "";
    if (filesAre == "missing") return std::nullopt;
    if (filesAre == "empty") return "";
    if (path.starts_with("/alpha/config_") && path.ends_with(".xml")) return configuration(server);
    if (path.starts_with("/alpha/data_") && path.ends_with(".zip")) {
        std::string bytes = archive();
        if (archiveDamaged) bytes[bytes.size() / 2] ^= 1;
        return bytes;
    }
    return std::nullopt;
}
