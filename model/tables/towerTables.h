#pragma once
#include <cstdint>

// dttavatar.xml: who waits on a layer of the tower.
struct DTTAvatarRow {
    std::uint16_t id = 0;  // the layer
    bool isboss = false;
    std::uint16_t hbid = 0;  // the partner whose picture shows him
};

// dttaward.xml, the lowest layers first. An id of 0 is no award.
struct DTTAwardRow {
    std::uint16_t layer = 0;
    std::uint8_t award1type = 0;  // GetGameItemType
    std::uint16_t award1id = 0;
    std::uint32_t award1num = 0;
    std::uint8_t award2type = 0;
    std::uint16_t award2id = 0;
    std::uint32_t award2num = 0;
    std::uint8_t award3type = 0;
    std::uint16_t award3id = 0;
    std::uint32_t award3num = 0;
};
