#pragma once
#include <algorithm>
#include <charconv>
#include <cstdint>
#include <string>
#include <string_view>
#include <system_error>
#include <vector>

// Some packets name the partners of a line-up in one text: "1,9,17".
inline std::string lineUpText(const std::vector<std::uint16_t>& partnerIDs) {
    std::string text;
    for (const std::uint16_t id : partnerIDs) text += (text.empty() ? "" : ",") + std::to_string(id);
    return text;
}

// What is no number is nobody.
inline std::vector<std::uint16_t> lineUpOf(std::string_view text) {
    std::vector<std::uint16_t> partnerIDs;
    while (!text.empty()) {
        const std::string_view id = text.substr(0, text.find(','));
        text.remove_prefix(std::min(id.size() + 1, text.size()));
        std::uint16_t partnerID = 0;
        if (std::from_chars(id.data(), id.data() + id.size(), partnerID).ec == std::errc{})
            partnerIDs.push_back(partnerID);
    }
    return partnerIDs;
}
