/*
 * Keeps the books of an automatic player: note() compares the client's points with those it saw
 * last and enters the difference as gained or spent, and printDay() prints the day and starts the
 * next. It sees only the balance between two calls, so a gain and an equal expense in between
 * cancel out; it has to be called often. The player's deeds are running totals, and a day's share
 * is the difference from the copy kept in before_.
 */
#include "tests/playersLedger.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <vector>

#include "client/bag/itemTemplateData.h"
#include "client/campaign/instanceData.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "engine/lookUp.h"

namespace {

constexpr std::pair<int, const char*> currencies[] = {
    {PlayerPoint::PT_GameToken, "coins"},    {PlayerPoint::PT_YuanBao, "ingots"},   {PlayerPoint::PT_DaoHun, "soul"},
    {PlayerPoint::PT_LingHun, "shop souls"}, {PlayerPoint::PT_YuPai, "jade"},       {PlayerPoint::PT_RongYu, "honour"},
    {PlayerPoint::PT_GongXian, "guild"},     {PlayerPoint::PT_XiLianShi, "stones"}, {PlayerPoint::PT_LingQi, "lingQi"},
    {PlayerPoint::PT_TiLi, "stamina"},       {PlayerPoint::PT_NaiLi, "energy"},
};

// What fills the bag, the most of it first.
std::string heaps() {
    // An item may lie in several positions, so its stacks are added up by template first.
    std::map<std::uint16_t, int> counts;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) counts[item->ItemTemplateID] += item->Count;
    // The count stands first in the pair, so the sort goes by amount, and equal amounts by the
    // higher template number.
    std::vector<std::pair<int, std::uint16_t>> heaps;
    for (const auto& [id, count] : counts) heaps.emplace_back(count, id);
    std::ranges::sort(heaps, std::greater{});
    constexpr std::size_t told = 12;
    std::string text;
    for (std::size_t i = 0; i < std::min(told, heaps.size()); ++i)
        text += fmt::format(" {}*{}", itemTemplateData.getItemTemplate(heaps[i].second)->itemName, heaps[i].first);
    return text;
}

}  // namespace

void PlayersLedger::note() {
    for (const auto& [kind, name] : currencies) {
        Account& account = points_[kind];
        const std::uint32_t now = playerInfo.getPlayerPointByPointType(kind);
        // With 100 left before, 130 now enters 30 as gained and 90 enters 10 as spent. The smaller
        // is subtracted from the larger, so an unsigned difference can't wrap around.
        if (now > account.left)
            account.gained += now - account.left;
        else
            account.spent += account.left - now;
        account.left = now;
    }
}

void PlayersLedger::printDay(const OrdinaryPlayer& player) {
    // Null until a first stage has been completed; the report then shows chapter 0 and stage 0.
    const Stage* const last = instanceData.lastCompleted();
    fmt::print("day {}: level {}, chapter {}, stage {}, {} partners from level {}, power {}\n", ++day_,
               playerInfo.getPlayerLv(), last ? last->sceneID : 0, last ? last->instanceID : 0,
               player.fighters().size(), player.lowestFighter()->level, playerInfo.getPower());
    // exchange() stores today's totals for tomorrow and hands back yesterday's. deeds is a copy
    // and comes first, as the second declaration reads it.
    const OrdinaryPlayer::Deeds deeds = player.deeds, before = std::exchange(before_, deeds);
    constexpr double hour = 3600;
    fmt::print("  {} won, {} lost, {:.1f} hours without anything to do\n", deeds.wins - before.wins,
               deeds.losses - before.losses, (deeds.rested - before.rested) / hour);
    // Only stages that weren't in yesterday's copy are printed, so a boss is reported once, on the
    // day he first appears.
    for (const auto& [stageID, victories] : deeds.bosses)
        if (!before.bosses.contains(stageID))
            fmt::print("  stage {}: wins {} % of first tries at its boss\n", stageID, victories);
    for (const auto& [kind, name] : currencies) {
        Account& account = points_[kind];
        if (account.gained || account.left)
            fmt::print("  {:10} +{:<9} -{:<9} {:>9} left\n", name, account.gained, account.spent, account.left);
        // left is kept, as the next note() measures from it. Clearing it would book the whole
        // balance as a gain.
        account.gained = account.spent = 0;
    }
    const auto usesOf = [](const OrdinaryPlayer::Deeds& of, int system) {
        // A system that was never used has no entry and counts as 0.
        const int* const uses = engine::lookUp(of.uses, system);
        return uses ? *uses : 0;
    };
    fmt::print("  used:");
    // Opened systems are listed even with 0 uses, which shows what the player leaves alone.
    for (const auto& [system, info] : menuData.openSystemInfoAry.rows())
        if (menuData.systemOpened(info.id))
            fmt::print(" {} {}", info.des, usesOf(deeds, info.id) - usesOf(before, info.id));
    fmt::print("\n  bag {}:{}\n", playerInfo.getBag().Count(), heaps());
}
