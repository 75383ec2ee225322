/*
 * Checks how structs become bytes and come back, and how a byte stream is cut into frames. One
 * packet with every kind of field is compared with bytes written by hand, then decoded whole and
 * cut short. The frame tests feed a FrameReader in pieces and ask it for frames until it has no
 * more, or until it reports the link broken.
 */
#include "engine/packet.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
enum class Colour : std::uint16_t { red = 0x0102 };
struct Row {
    std::int8_t level = 0;
    std::string name;
};
struct Extra {
    std::uint8_t kind = 0;
    std::uint16_t price = 0;
};
struct Everything {
    static constexpr auto packetID = 0x0801;
    std::uint8_t result = 0;
    // Present only while result is 1 or 3; with other values encode leaves it out and decode
    // doesn't expect it.
    When<&Everything::result, Extra, 1, 3> extra;
    std::uint64_t player = 0;
    std::int16_t change = 0;
    Colour colour{};
    List<std::uint8_t, Row> rows;
    std::array<std::uint8_t, 2> slots{};
    List<std::uint32_t, std::uint16_t> ids;
};
struct Nothing {
    static constexpr auto packetID = 7;
};

using namespace std::string_literals;
// Numbers have their low byte first: \x2c\x01 is 0x012c, the price 300. The suffix s keeps the
// zero bytes, at which a plain C string would end.
const std::string fieldsByHand =
    "\x03"
    "\x09\x2c\x01"
    "\x08\x07\x06\x05\x04\x03\x02\x01"
    "\xfe\xff"
    "\x02\x01"
    "\x02"
    "\xff\x03\0\xe4\xbb\x99"
    "\x05\0\0"
    "\x0a\x0b"
    "\x01\0\0\0\x34\x12"s;
}  // namespace

TEST(Packet, MembersAreTheFieldsInTheirOrder) {
    const Everything packet{3,           Extra{9, 300},         0x0102030405060708, -2,
                            Colour::red, {{-1, "仙"}, {5, ""}}, {10, 11},           {0x1234}};
    EXPECT_EQ(encode(packet), fieldsByHand);
    // The length 0x24 is 36: 34 bytes of fields and 2 of packet ID. The four bytes of the length
    // itself aren't counted.
    EXPECT_EQ(makeFrame(packet), "\x24\0\0\0\x01\x08"s + fieldsByHand);

    Everything read;
    // Nine old rows must give way to the two that arrive, not stay in front of or behind them.
    read.rows.resize(9);
    ASSERT_TRUE(decode(fieldsByHand + "newer fields", read));
    EXPECT_EQ(read.extra->price, 300);
    EXPECT_EQ(read.change, -2);
    EXPECT_EQ(read.player, 0x0102030405060708u);
    ASSERT_EQ(read.rows.size(), 2u);
    EXPECT_EQ(read.rows[0].level, -1);
    EXPECT_EQ(read.rows[0].name, "仙");
    EXPECT_EQ(read.ids[0], 0x1234);
    EXPECT_EQ(encode(read), fieldsByHand);
}

TEST(Packet, ConditionalFieldsComeOnlyWithTheirValue) {
    // With result 2 the filled extra isn't written, which leaves 20 bytes. As many zeros are then
    // a whole packet, whose result 0 has no extra either.
    Everything packet{2, Extra{9, 300}, 0, 0, {}, {}, {}, {}};
    EXPECT_EQ(encode(packet).size(), 1u + 8 + 2 + 2 + 1 + 2 + 4);
    ASSERT_TRUE(decode(std::string(20, '\0'), packet));
    EXPECT_EQ(packet.extra->price, 0);  // nothing of an earlier packet stays
}

TEST(Packet, OneThatEndsEarlyIsRefusedWhereverItEnds) {
    for (std::size_t length = 0; length < fieldsByHand.size(); ++length) {
        Everything packet;
        EXPECT_FALSE(decode(std::string_view(fieldsByHand).substr(0, length), packet)) << length;
    }
    // A count of four billion rows costs neither time nor memory.
    struct Many {
        List<std::uint32_t, Row> rows;
    } many;
    // After the huge count comes one complete row, level 1 with an empty name. Even that one must
    // not be left in the list when decoding fails.
    EXPECT_FALSE(decode("\xff\xff\xff\xff\x01\0\0"s, many));
    EXPECT_TRUE(many.rows.empty());
}

TEST(Packet, StringsTooLongForTheirCountEndAtAWholeLetter) {
    PacketWriter writer;
    std::string text = "ab";
    while (text.size() < 70000) text += "仙";
    writer.text(text);
    // Two bytes of "ab" and 21844 letters of three bytes make 65534. One more letter would end at
    // 65537, beyond a 16-bit count.
    EXPECT_EQ(PacketReader(writer.bytes).text(), text.substr(0, 65534 - (65534 - 2) % 3));
}

TEST(Frames, AreCutFromWhateverPiecesArrive) {
    const std::string stream = makeFrame(Nothing{}) + makeFrame(300, "abc") + makeFrame(Nothing{});
    for (const std::size_t piece : {1, 5, 7, 100}) {
        FrameReader reader;
        Frame frame;
        std::string seen;
        for (std::size_t at = 0; at < stream.size(); at += piece) {
            // One piece may complete several frames, as 100 does with the whole stream of 21
            // bytes, or none, so the reader is emptied after each.
            reader.add(std::string_view(stream).substr(at, piece));
            while (reader.next(frame)) seen += std::to_string(frame.packetID) + frame.fields + " ";
        }
        EXPECT_EQ(seen, "7 300abc 7 ") << piece;
    }
}

TEST(Frames, ALengthThatNoFrameHasBreaksTheLink) {
    // The first four bytes are taken as a length: the first is huge, the second is 1 and has no
    // room for a two-byte ID, and the letters "HTTP" give more than a billion.
    for (const std::string& garbage : {"\xff\xff\xff\xff"s, "\x01\0\0\0\0"s, "HTTP/1.1 400"s}) {
        FrameReader reader;
        Frame frame;
        reader.add(garbage);
        EXPECT_FALSE(reader.next(frame));
        EXPECT_TRUE(reader.broken());
    }
}
