/*
 * Turns structs into JSON and back by the names of their fields. One test sends nested containers,
 * optionals and extreme values both ways; the other reads text whose fields don't match the
 * struct.
 */
#include "engine/json.h"

#include <gtest/gtest.h>

#include <map>
#include <set>
#include <vector>

namespace {

enum class Mood : std::uint8_t { calm, angry = 200 };
struct Pet {
    std::string name;
    std::optional<std::uint32_t> age;
};
struct Owner {
    std::vector<Pet> pets;
    std::map<std::string, Pet> byPlace;
    std::set<int> numbers;
    std::array<std::int16_t, 2> place{};
    Mood mood = Mood::calm;
    bool asleep = false;
    std::uint64_t id = 0;
};

}  // namespace

TEST(Json, ReadsWhatItWrote) {
    const Owner owner{.pets = {{"小\"黑\"\n[", 3}, {"\xff", {}}},
                      .byPlace = {{"{", {"a", 0}}, {"门", {}}},
                      .numbers = {-1, 7},
                      .place = {-300, 4},
                      .mood = Mood::angry,
                      .asleep = true,
                      .id = ~std::uint64_t{0}};
    // Starts with a pet that has to vanish, since reading replaces a list instead of adding to it.
    Owner read{.pets = {{"gone"}}};
    ASSERT_TRUE(engine::fromJson(engine::toJson(owner), read));
    EXPECT_EQ(read.pets.at(0).name, owner.pets[0].name);
    EXPECT_EQ(read.pets.at(1).name, "\uFFFD") << "no UTF-8";
    read.pets[1].name = owner.pets[1].name;
    EXPECT_EQ(engine::toJson(read), engine::toJson(owner));
    EXPECT_EQ(read.byPlace.at("{").age, 0u);
    EXPECT_EQ(read.id, owner.id);
}

TEST(Json, StructsMayGrowShrinkAndChange) {
    struct {
        std::uint8_t level = 5;
        std::string title = "new";
        std::vector<int> list{1};
        std::uint32_t gold = 9;
    } now;
    // An unknown field is skipped, and a missing one keeps its value. 300 doesn't fit into eight
    // bits, so level stays 5, while text in place of a list empties it.
    ASSERT_TRUE(engine::fromJson(R"({"gone":[{}],"level":300,"list":"text","gold":12})", now));
    EXPECT_EQ(engine::toJson(now), R"({"level":5,"title":"new","list":[],"gold":12})");
    // The closing brace is missing.
    EXPECT_FALSE(engine::fromJson(R"({"gold":1)", now));
    EXPECT_EQ(now.gold, 12u);
}
