#include <fmt/format.h>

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

    constexpr int fights = 2000;
    engine::Random random(1);
    std::size_t rounds = 0, actions = 0;
    const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    for (int i = 0; i < fights; ++i) {
        std::vector<Fight::Fighter> fighters;
        for (const auto& fighter : lineUp) fighters.push_back(std::make_shared<BattleMobilerData>(*fighter));
        Fight fight(fighters, random);
        rounds += fight.toEnd().battleRoundAry.size();
        for (const auto& round : fight.record().battleRoundAry) actions += round.size();
    }
    const double cost = (milliseconds(CLOCK_THREAD_CPUTIME_ID) - start) / fights;
    report("a fight of six against six", cost, 0.2, "ms",
           fmt::format("5000 a second; these have {} rounds and {} actions", rounds / fights, actions / fights));
}
