#pragma once
#include <algorithm>

namespace engine {

// The entry of a map, or nullptr.
template <class Map, class Key>
auto lookUp(Map& map, const Key& key) -> decltype(&map.begin()->second) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

// The first row of a list whose member has this value, or nullptr: lookUp(mails, 12, &Mail::id).
template <class List, class Value, class Member>
auto lookUp(List& list, const Value& value, Member member) -> decltype(&*list.begin()) {
    const auto found = std::ranges::find(list, value, member);
    return found == list.end() ? nullptr : &*found;
}

}  // namespace engine
