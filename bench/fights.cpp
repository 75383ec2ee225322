#include <fmt/format.h>

#include <map>

#include "bench/measure.h"
#include "engine/table.h"
#include "model/battle/fighters.h"
#include "model/tables/itemTables.h"

// Long fights of six against six, with talents and treasures, from the line-up to the whole record.
void measureFights() {
    // The first heroes at their last step: the talents of eight steps, one row each.
    const auto templates = engine::readTable<PartnerTemplateRow>("xml/partnertemplate.xml");
    const ItemTemplateRow treasure{.itemID = 37, .subType = EquipmentType::FaBao, .skill = 401};
    std::vector<Fight::Fighter> lineUp;
    for (std::uint8_t pos = 1; pos <= 12; ++pos)
        lineUp.push_back(partnerFighter({templates.at(pos % 6 * 8 + 7), {7'000, 1000, 500}, 100, 5, {&treasure}}, pos));

    constexpr int turns = 100, inATurn = 20, fights = turns * inATurn;
    engine::Random random(1);
    std::size_t rounds = 0, actions = 0, numbers = 0;
    const auto fightSome = [&] {
        for (int i = 0; i < inATurn; ++i) {
            std::vector<Fight::Fighter> fighters;
            for (const auto& fighter : lineUp) fighters.push_back(std::make_shared<BattleMobilerData>(*fighter));
            Fight fight(fighters, random);
            rounds += fight.toEnd().battleRoundAry.size();
            for (const auto& round : fight.record().battleRoundAry) actions += round.size();
        }
    };
    // Like a fight this allocates, follows pointers and branches: a slow machine slows both alike.
    const auto fillMaps = [&] {
        for (int i = 0; i < inATurn; ++i) {
            std::map<std::uint32_t, std::uint32_t> map;
            for (std::uint32_t number = 0; number < 1000; ++number) ++map[number * 2654435761u];  // in no order
            numbers += map.size();
        }
    };
    const auto cost = compare(fightSome, fillMaps, turns);
    report("a fight of six against six", cost.ratio(), 6, "times",
           fmt::format("filling a map with {} numbers; {:.0f} fights a second, of {} rounds and {} actions",
                       numbers / fights, 1000 * inATurn / cost.first, rounds / fights, actions / fights));
}
