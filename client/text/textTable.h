#pragma once

#include <cstddef>
#include <type_traits>

// A constant list that answers any index: codes come from packets and tables, and one without an entry gives an empty
// value. Entry 0 of a list by code is unused.
template <class T>
class Table {
public:
    constexpr Table() = default;
    template <std::size_t N>
    constexpr Table(const T (&entries)[N]) : entries_(entries), size_(N) {}

    constexpr T operator[](std::size_t index) const {
        if (index < size_) return entries_[index];
        if constexpr (std::is_same_v<T, const char*>)
            return "";
        else
            return T{};
    }
    constexpr std::size_t size() const { return size_; }
    constexpr const T* begin() const { return entries_; }
    constexpr const T* end() const { return entries_ + size_; }

private:
    const T* entries_ = nullptr;
    std::size_t size_ = 0;
};

using Texts = Table<const char*>;
