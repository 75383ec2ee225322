#pragma once
#include <cstddef>
#include <cstdint>
#include <functional>
#include <iterator>

#include "engine/random.h"

// The place of one element of a list that isn't empty. Each comes as often as its weight says against the others':
// drawByWeight(awards, &HavocAward::weights).
template <class List, class Weight = std::identity>
std::size_t drawByWeight(const List& list, Weight weight = {}) {
    std::int64_t sum = 0;
    for (const auto& each : list) sum += std::invoke(weight, each);
    std::int64_t lot = engine::chance.between(1, sum);
    std::size_t place = 0;
    while (place + 1 < std::size(list) && (lot -= std::invoke(weight, list[place])) > 0) ++place;
    return place;
}
