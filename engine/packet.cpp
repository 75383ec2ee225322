/*
 * Turns packet structs into bytes and back, and cuts a byte stream into frames. Fields walks a
 * table of offsets and types, handing each member to the writer or reader. Reading past the end
 * throws nothing: the reader notes it and yields zeros, so callers check once, after the last
 * field. FrameReader keeps what has arrived until next() finds a whole frame.
 */
#include "engine/packet.h"

#include <algorithm>

namespace engine {

namespace {
constexpr std::size_t lengthWidth = 4, packetIDWidth = 2;
// Far above any packet of the game, and low enough that a peer that sends garbage can't fill the memory.
constexpr std::size_t longestFrame = 1 << 20;
}  // namespace

void PacketWriter::number(std::uint64_t value, std::size_t width) {
    for (; width > 0; --width, value >>= 8) bytes.push_back(static_cast<char>(value & 0xff));
}

void PacketWriter::text(std::string_view value) {
    constexpr std::size_t longest = 0xffff;
    if (value.size() > longest) {
        // value[end] is the first byte to be cut. If a three-byte letter starts at 65534, end
        // steps back from 65535 to 65534 and the whole letter goes.
        std::size_t end = longest;
        while (end > 0 && (value[end] & 0xc0) == 0x80) --end;
        value = value.substr(0, end);
    }
    number(value.size(), 2);
    bytes.append(value);
}

std::string_view PacketReader::take(std::size_t count) {
    if (count > rest_.size()) {
        endedEarly_ = true;
        // Dropping the rest keeps a later, narrower field from being filled with bytes that
        // belonged to this one.
        rest_ = {};
        return {};
    }
    const std::string_view taken = rest_.substr(0, count);
    rest_.remove_prefix(count);
    return taken;
}

std::uint64_t PacketReader::number(std::size_t width) {
    const std::string_view taken = take(width);
    std::uint64_t value = 0;
    // From the last byte to the first: 21 03 gives 0x03, then 0x0321, which is 801.
    for (std::size_t i = taken.size(); i > 0; --i) value = value << 8 | static_cast<std::uint8_t>(taken[i - 1]);
    return value;
}

std::size_t PacketReader::count(std::size_t width) {
    const std::uint64_t count = number(width);
    if (count <= rest_.size()) return count;
    endedEarly_ = true;
    rest_ = {};
    return 0;
}

std::string PacketReader::text() { return std::string(take(number(2))); }

namespace packetCode {
void Fields::add(const void* member, const Type& type) {
    fields_.push_back({static_cast<std::size_t>(static_cast<const char*>(member) - sample_), &type});
}

void Fields::write(PacketWriter& writer, const void* packet) const {
    for (const Field& field : fields_)
        field.type->write(writer, static_cast<const char*>(packet) + field.offset, packet);
}

void Fields::read(PacketReader& reader, void* packet) const {
    // The order matters: a When looks at an earlier member of the packet, which must have been
    // read by then.
    for (const Field& field : fields_) field.type->read(reader, static_cast<char*>(packet) + field.offset, packet);
}

std::string Fields::encode(const void* packet) const {
    PacketWriter writer;
    write(writer, packet);
    return std::move(writer.bytes);
}

bool Fields::decode(std::string_view fields, void* packet) const {
    PacketReader reader(fields);
    read(reader, packet);
    // On false the packet has already been overwritten, with zeros and empty strings from where
    // the bytes ended.
    return !reader.endedEarly();
}

void Code<std::string>::write(PacketWriter& writer, const void* field, const void*) {
    writer.text(*static_cast<const std::string*>(field));
}

void Code<std::string>::read(PacketReader& reader, void* field, const void*) {
    *static_cast<std::string*>(field) = reader.text();
}
}  // namespace packetCode

std::string makeFrame(std::uint16_t packetID, std::string_view fields) {
    PacketWriter writer;
    writer.bytes.reserve(lengthWidth + packetIDWidth + fields.size());
    // The length counts the id but not itself: 3 bytes of fields give 5.
    writer.number(packetIDWidth + fields.size(), lengthWidth);
    writer.number(packetID, packetIDWidth);
    writer.bytes.append(fields);
    return std::move(writer.bytes);
}

bool FrameReader::next(Frame& frame) {
    const std::string_view arrived = std::string_view(bytes_).substr(start_);
    PacketReader reader(arrived);
    const std::size_t length = reader.number(lengthWidth);
    // A length cut short reads as 0, so it must not be judged before all four bytes are there.
    if (!reader.endedEarly() && (length < packetIDWidth || length > longestFrame)) broken_ = true;
    if (broken_) return false;
    if (reader.endedEarly() || arrived.size() < lengthWidth + length) {
        // Frames already handed out are erased only here, so a batch of them moves the remaining
        // bytes once.
        bytes_.erase(0, start_);
        start_ = 0;
        return false;
    }
    frame.packetID = static_cast<std::uint16_t>(reader.number(packetIDWidth));
    frame.fields = arrived.substr(lengthWidth + packetIDWidth, length - packetIDWidth);
    start_ += lengthWidth + length;
    return true;
}

}  // namespace engine
