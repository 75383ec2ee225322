#pragma once

// The entry of a map, or nullptr.
template <class Map, class Key>
auto lookUp(Map& map, const Key& key) -> decltype(&map.begin()->second) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}
