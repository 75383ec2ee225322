// Fights for scripts, with a line-up and waves of their own: `open battle`.
#include "client/battle/battleScene.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/partner/partnerInfoData.h"
#include "engine/random.h"
#include "engine/script.h"

namespace {

// Six heroes at this level, of whom some may be missing.
std::map<int, std::int64_t> heroesAt(std::uint16_t level, std::initializer_list<std::uint16_t> templates,
                                     std::uint16_t treasure = 0) {
    packet::PartnerList list;
    std::map<int, std::int64_t> lineUp;
    int place = 0;
    for (const std::uint16_t templateID : templates) {
        // Counted before the check, so an unknown template leaves its slot empty instead of moving
        // the later heroes up: if the second of six is missing, slots 1 and 3 to 6 are filled.
        ++place;
        const PartnerItemInfo* const info = partnerInfoData.getPartnerItemInfo(templateID);
        if (!info) continue;
        constexpr std::uint32_t firstID = 9000;
        // The id follows from the slot, 9001 for the first and 9006 for the sixth, so each call
        // hands out the same ids again.
        const std::uint32_t partnerID = firstID + static_cast<std::uint32_t>(place);
        // Growth counts from level 1: at level 12 a hero has HP + 11 * GrowHP, at level 1 just the
        // base value. The four values below are the same for everybody.
        list.partners.push_back({.partnerID = partnerID,
                                 .templateID = templateID,
                                 .level = level,
                                 .HP = info->HP + info->GrowHP * (level - 1u),
                                 .Attack = info->Attack + info->GrowAttack * (level - 1u),
                                 .Defense = info->Defense + info->GrowDefense * (level - 1u),
                                 .Hit = 9600,
                                 .Dodge = 500,
                                 .Critical = 1500,
                                 .Block = 800});
        // Each hero wears at most this one item, so his own id also serves to tell the items
        // apart.
        if (treasure)
            list.partners.back().equipment.push_back(
                {.itemID = partnerID, .templateID = treasure, .pos = EquipmentType::FaBao});
        lineUp[place] = partnerID;
    }
    // The line-up holds nothing but ids, so the partners themselves have to be handed over before
    // a plan that names them is used.
    partnerInfoData.receivePartnerList(list);
    return lineUp;
}
std::map<int, std::int64_t> strongHeroes() { return heroesAt(12, {1, 9, 17, 25, 33, 41}); }

void ended(BattleResult::Value result, bool) {
    alert.show(result == BattleResult::Win ? "这一仗打赢了" : "这一仗没有打赢");
}

void fight(BattleSource::Value source, BattlePlan plan) {
    // What the server would answer to a stage of the campaign.
    if (source == BattleSource::Instance)
        plan.report = [](BattleResult::Value result, std::uint64_t) {
            // A defeat gets no answer here; only a win goes on to the settlement.
            if (result != BattleResult::Win) return;
            battleScene.endInstance(
                {.exp = 120, .copper = 800, .daohun = 6, .possibleStars = 3, .stars = 2, .rewards = [] {
                     return std::vector<Reward>{{GetGameItemType::Item, 12, 1}, {GetGameItemType::Item, 126, 3}};
                 }});
        };
    // The plan is moved away here, so its report has to be set above.
    battleScene.setBattleSource(source, ended, "云中仙子", std::move(plan));
    sceneManage.gotoScene(SceneID::BattleSceneID);
}

// The fight is put together inside the function, so the partner list isn't replaced before the
// sample is opened.
const SampleWindow waves("battle", [] {
    fight(BattleSource::Instance,
          {.waves = {{"<0,311><1,312>", {{"此山是我开，此树是我栽！", 1, 91}, {"妖怪，看打！", 0, 1}}},
                     {"<0,311><1,312><4,314>"},
                     {"<1,313><3,311><5,312>"}},
           .lineUp = strongHeroes(),
           .map = 3});
});
const SampleWindow lost("battleLost", [] {
    // A single hero at level 1 meets three monsters, and the plan carries a stage for the account
    // of the defeat.
    fight(BattleSource::Instance, {.waves = {{"<0,911><1,913><2,912>"}},
                                   .lineUp = heroesAt(1, {217}),
                                   .map = 9,
                                   .stage = Defeat::Stage{"昆仑山", 2}});
});
const SampleWindow trial("battleTrial", [] {
    fight(BattleSource::ShiLian, {.waves = {{"<0,411><2,412>"}, {"<1,413>"}}, .lineUp = strongHeroes(), .map = 12});
});
const SampleWindow treasure("battleTreasure", [] {
    constexpr std::uint16_t fan = 37;
    // Seeded on each opening and before the fight is set up, so that the rolls start from the same
    // point every time.
    chance.seed(3);  // it fires soon
    fight(BattleSource::Instance,
          {.waves = {{"<0,911><1,913><2,912>"}}, .lineUp = heroesAt(9, {1, 9, 17, 33, 41, 49}, fan), .map = 9});
});
const SampleWindow boss("battleBoss", [] {
    fight(BattleSource::Instance, {.waves = {{"<0,311><1,316>"}}, .lineUp = strongHeroes(), .map = 9});
});
// The small server's `battle` then sends the fight.
const SampleWindow rival("battleRival", [] { battleScene.setBattleSource(BattleSource::Area, ended, "黑山老妖"); });
// This wave is given by a name instead of a list in angle brackets.
const SampleWindow story("battleStory", [] {
    fight(BattleSource::Instance, {.waves = {{"battleData1"}}, .lineUp = heroesAt(1, {217}), .map = 3});
});

}  // namespace
