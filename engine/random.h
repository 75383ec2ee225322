#pragma once
#include <cstdint>
#include <iterator>

namespace engine {

// A source of chance. The same seed gives the same draws on every device, so that a fight can be repeated.
class Random {
public:
    explicit Random(std::uint64_t seed) : state_(seed) {}
    void seed(std::uint64_t seed) { state_ = seed; }

    // A whole number, both ends included, all equally likely.
    std::int64_t between(std::int64_t first, std::int64_t last);
    // From 0, which may come, to 1, which never does.
    double fraction();
    // One element of a list that isn't empty.
    template <class List>
    decltype(auto) pick(const List& list) {
        return list[static_cast<std::size_t>(between(0, static_cast<std::int64_t>(std::size(list)) - 1))];
    }

private:
    std::uint64_t next();
    std::uint64_t state_;
};

// The game's one source, seeded with the time at start.
extern Random chance;

}  // namespace engine
