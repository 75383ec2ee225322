/*
 * Draws a small striped picture through a NineSlice, saves the scene as a PNG and compares the
 * files byte by byte. Two settings look the same exactly when their files are equal.
 */
#include "engine/sprite.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/director.h"
#include "engine/display.h"
#include "tests/ownFolder.h"

using namespace engine;

TEST(NineSlice, ItsEdgesRepeatWhenTheyShall) {
    display.openWindow("", 1024, 768, true);
    // A picture of two rows whose columns are as bright as the digits say, shown ten points long.
    const auto saved = [](std::string_view columns, bool repeated) {
        // Each column has two pixels of four bytes, hence the 8. Only the first three bytes are
        // overwritten below, so the fourth stays 255.
        Pixels pixels{static_cast<int>(columns.size()), 2, std::vector<std::uint8_t>(columns.size() * 8, 255)};
        for (int x = 0; x < pixels.width; ++x)
            for (int y = 0; y < 2; ++y)
                std::fill_n(pixels.at(x, y), 3,
                            static_cast<std::uint8_t>(25 * (columns[static_cast<std::size_t>(x)] - '0')));
        const Size size{static_cast<float>(columns.size()), 2};
        const auto slice = make<NineSlice>();
        // With edges of one point, "9183" keeps 9 and 3 as ends and has "18" as its middle.
        slice->setFrame(std::make_shared<const SpriteFrame>(
            SpriteFrame{std::make_shared<Texture>(pixels), {0, 0, size.width, 2}, size, {1, 1, 1, 1}}));
        slice->setSize(10, 2);
        slice->setRepeated(repeated);
        slice->setPosition(20, 20);
        const auto scene = make<Scene>();
        scene->addChild(slice);
        const std::string path = ownFolder() + "slice.png";
        EXPECT_TRUE(display.save(*scene, path));
        std::ifstream file(path, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    // Ten points less two edges leave eight for the middle, so "18" fits four times: 9 18181818 3.
    // The ten-column picture already has that length, so nothing in it is stretched.
    EXPECT_EQ(saved("9183", true), saved("9181818183", false));
    EXPECT_NE(saved("9183", false), saved("9181818183", false));
    display.close();
}
