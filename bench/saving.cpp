#include <fmt/format.h>

#include "bench/measure.h"
#include "engine/json.h"
#include "model/packets/item.h"

// What an answer costs the small server besides the disk: parts that were looked at are written out and compared.
void measureSaving() {
    packet::PlayerBagItemList bag;
    for (std::uint8_t pos = 1; pos <= 200; ++pos) bag.items.push_back({{pos, 430, pos, 5}, 0, {12, 13}});
    std::size_t bytes = 0;
    const auto cost =
        compare([&] { bytes += engine::toJson(bag).size(); }, [&] { bytes += engine::encode(bag).size(); }, 100);
    report("writing out a full bag to save it", cost.first, 0.5, "ms",
           fmt::format("as a packet: {:.2f} ms", cost.second));
    if (!bytes) report("bytes", 0, 1, "", "");
}
