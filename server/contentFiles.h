#pragma once
#include <optional>
#include <string>
#include <string_view>

class GameServer;

// The update server's side: the configuration that each start fetches, the archives that bring new content, and the
// addresses that are told how far players come. Answers what lies at a path, or nothing.
std::optional<std::string> contentFile(GameServer& server, std::string_view path);
