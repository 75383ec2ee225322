#pragma once
#include <array>
#include <boost/pfr/core.hpp>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A packet is a struct; its members are the fields, in their order on the wire:
//
//     struct MailRow { std::uint32_t id = 0; std::uint8_t mailState = 0; std::string title; };
//     struct MailList { static constexpr auto packetID = 801; List<std::uint8_t, MailRow> mails; };
//     struct Bought { std::uint8_t result = 0; When<&Bought::result, std::uint32_t, 1, 2> price; };
//
// On the wire:
//   frame    u32 length of what follows, u16 packet id, then the fields. No padding, no checksum.
//   numbers  little endian in the width of the member; enumerations as their underlying type; bool as one byte.
//   string   u16 count of bytes, then the bytes in UTF-8, without a zero at the end.
//   List     the count in the width of its first argument, then the rows, field by field.
//   When     nothing, unless the named member (an earlier one of the same struct) has one of the listed values.
//   struct, std::array  their members or elements, one after the other, with nothing around them.
// MailList with one mail (id 5, state 1, title "Hi") is sent as
//   0c 00 00 00   21 03   01   05 00 00 00   01   02 00   48 69
// A packet that ends before its last field is refused as a whole; bytes after the last field are ignored.
namespace engine {

// Appends fields. A number wider than its field is cut to it, a string too long for its count ends at a whole letter.
class PacketWriter {
public:
    void number(std::uint64_t value, std::size_t width);
    void text(std::string_view value);
    std::string bytes;
};

// Takes fields from the front. Past the end it gives zeros and empty strings, and `endedEarly` stays true.
class PacketReader {
public:
    explicit PacketReader(std::string_view fields) : rest_(fields) {}
    std::uint64_t number(std::size_t width);
    std::string text();
    // How many rows follow. Each takes at least a byte, so a count above what is left ends the packet here.
    std::size_t count(std::size_t width);
    bool endedEarly() const { return endedEarly_; }

private:
    std::string_view take(std::size_t count);
    std::string_view rest_;
    bool endedEarly_ = false;
};

// Rows behind their count. More rows than the count can tell are not sent.
template <class Count, class Row>
struct List : std::vector<Row> {
    using std::vector<Row>::vector;
};

// A field that is there only when an earlier member of the same struct has one of the values. Several fields under one
// condition are a struct of their own.
template <auto Member, class T, auto... Values>
struct When {
    T value{};

    When() = default;
    When(T given) : value(std::move(given)) {}
    operator const T&() const { return value; }
    T* operator->() { return &value; }
    const T* operator->() const { return &value; }
};

// The loops over fields are compiled once. For each struct the templates only list where a member lies and what writes
// and reads its type: some hundred packets have to compile quickly.
namespace packetCode {
struct Type {
    void (*write)(PacketWriter&, const void* field, const void* packet);
    void (*read)(PacketReader&, void* field, const void* packet);
};
struct Field {
    std::size_t offset;
    const Type* type;
};
class Fields {
public:
    explicit Fields(const void* sample) : sample_(static_cast<const char*>(sample)) {}
    void add(const void* member, const Type& type);
    void write(PacketWriter& writer, const void* packet) const;
    void read(PacketReader& reader, void* packet) const;
    std::string encode(const void* packet) const;
    bool decode(std::string_view fields, void* packet) const;

private:
    const char* sample_;
    std::vector<Field> fields_;
};

template <class T>
struct Code;
template <class T>
inline constexpr Type typeOf{&Code<T>::write, &Code<T>::read};

// Which packet it is given matters only for its type.
template <class Packet>
const Fields& fieldsOf(const Packet& sample) {
    static const Fields fields = [&sample] {
        Fields found(&sample);
        if constexpr (!std::is_empty_v<Packet>)
            boost::pfr::for_each_field(sample, [&found](const auto& member) {
                found.add(&member, typeOf<std::remove_cvref_t<decltype(member)>>);
            });
        return found;
    }();
    return fields;
}

template <class T>
struct Code {
    static void write(PacketWriter& writer, const void* field, const void*) {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            writer.number(static_cast<std::uint64_t>(*static_cast<const T*>(field)), sizeof(T));
        else
            fieldsOf(*static_cast<const T*>(field)).write(writer, field);
    }
    static void read(PacketReader& reader, void* field, const void*) {
        if constexpr (std::is_integral_v<T> || std::is_enum_v<T>)
            *static_cast<T*>(field) = static_cast<T>(reader.number(sizeof(T)));
        else
            fieldsOf(*static_cast<const T*>(field)).read(reader, field);
    }
};

template <>
struct Code<std::string> {
    static void write(PacketWriter& writer, const void* field, const void*);
    static void read(PacketReader& reader, void* field, const void*);
};

template <class T, std::size_t N>
struct Code<std::array<T, N>> {
    static void write(PacketWriter& writer, const void* field, const void* packet) {
        for (const T& element : *static_cast<const std::array<T, N>*>(field)) Code<T>::write(writer, &element, packet);
    }
    static void read(PacketReader& reader, void* field, const void* packet) {
        for (T& element : *static_cast<std::array<T, N>*>(field)) Code<T>::read(reader, &element, packet);
    }
};

template <class Count, class Row>
struct Code<List<Count, Row>> {
    static_assert(std::is_unsigned_v<Count>);
    static_assert(!std::is_empty_v<Row>, "rows without fields would let a count stand for nothing");
    static void write(PacketWriter& writer, const void* field, const void* packet) {
        const auto& rows = *static_cast<const List<Count, Row>*>(field);
        const std::size_t count = rows.size() < static_cast<Count>(-1) ? rows.size() : static_cast<Count>(-1);
        writer.number(count, sizeof(Count));
        for (std::size_t i = 0; i < count; ++i) Code<Row>::write(writer, &rows[i], packet);
    }
    static void read(PacketReader& reader, void* field, const void* packet) {
        // Made one by one: a count that is garbage would cost far more memory than the packet has bytes.
        std::vector<Row> rows;
        for (std::size_t left = reader.count(sizeof(Count)); left > 0 && !reader.endedEarly(); --left)
            Code<Row>::read(reader, &rows.emplace_back(), packet);
        static_cast<List<Count, Row>*>(field)->swap(rows);
    }
};

template <class Packet, class Kind, Kind Packet::*Member, class T, auto... Values>
struct Code<When<Member, T, Values...>> {
    static bool present(const void* packet) {
        const Kind kind = static_cast<const Packet*>(packet)->*Member;
        return ((kind == static_cast<Kind>(Values)) || ...);
    }
    static void write(PacketWriter& writer, const void* field, const void* packet) {
        const T& value = static_cast<const When<Member, T, Values...>*>(field)->value;
        if (present(packet)) Code<T>::write(writer, &value, packet);
    }
    static void read(PacketReader& reader, void* field, const void* packet) {
        T& value = static_cast<When<Member, T, Values...>*>(field)->value;
        value = {};
        if (present(packet)) Code<T>::read(reader, &value, packet);
    }
};
}  // namespace packetCode

// The fields of a packet as bytes.
template <class Packet>
std::string encode(const Packet& packet) {
    return packetCode::fieldsOf(packet).encode(&packet);
}

// False if the bytes end before the fields do: then the packet is not to be used.
template <class Packet>
[[nodiscard]] bool decode(std::string_view fields, Packet& packet) {
    return packetCode::fieldsOf(packet).decode(fields, &packet);
}

// Length, id and fields: what travels.
std::string makeFrame(std::uint16_t packetID, std::string_view fields);
template <class Packet>
std::string makeFrame(const Packet& packet) {
    return makeFrame(static_cast<std::uint16_t>(Packet::packetID), encode(packet));
}

struct Frame {
    std::uint16_t packetID = 0;
    std::string fields;
};

// Cuts what a link delivers into frames.
class FrameReader {
public:
    void add(std::string_view bytes) { bytes_.append(bytes); }
    // False if no whole frame has arrived yet.
    bool next(Frame& frame);
    // The peer doesn't speak this protocol: a length that no frame has. Nothing more can be read from it.
    bool broken() const { return broken_; }

private:
    std::string bytes_;
    std::size_t start_ = 0;
    bool broken_ = false;
};

}  // namespace engine
