/*
 * Turns a player's line-up into fighters, lets them fight foes to the end, and pays and shows the
 * result. fightOf is the core that the duels and beats go through: it builds the left side anew
 * from the account, so a change of line-up or equipment counts from the next fight on. Payment
 * comes before showDuel, which sends the record last.
 */
#include "server/battle.h"

#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/battle/fighters.h"
#include "model/duelRules.h"
#include "model/packets/battle.h"
#include "model/packets/campaign.h"
#include "server/bag.h"
#include "server/giftBox.h"
#include "server/lineup.h"
#include "server/partnerStrength.h"
#include "server/player.h"
#include "server/playerWord.h"

namespace {

const engine::GameTable<&FanPaiInfo::id> prizes{"xml/fanpai.xml"};

// Null for partnerID 0 and for an ID that the account doesn't own; callers have to expect that.
Fight::Fighter fighterOf(Account& account, std::uint32_t partnerID, std::uint8_t place) {
    const OwnedPartner* const partner = partnerID ? findPartner(account, partnerID) : nullptr;
    if (!partner) return nullptr;
    BattlePartner fighter{
        *findPartnerTemplate(partner->templateID), strengthOf(account, *partner), partnerSpeed, partner->stars, {}};
    // Slots whose templateID finds no item are skipped, so an empty one adds nothing to the
    // fighter.
    for (const auto& worn : partner->equipment)
        if (const ItemTemplateRow* const item = findItemTemplate(worn.templateID)) fighter.items.push_back(item);
    return partnerFighter(fighter, place);
}

}  // namespace

std::vector<Fight::Fighter> fightersOf(Account& account) {
    std::vector<Fight::Fighter> fighters;
    std::uint8_t place = 0;
    // The place moves on for a gap too, so everybody keeps his own: IDs 7, 0, 9 give fighters at
    // places 1 and 3.
    for (const std::uint32_t partnerID : fighterIDs(account))
        if (const auto fighter = fighterOf(account, partnerID, ++place)) fighters.push_back(fighter);
    return fighters;
}

BattleData fightOf(Account& account, const std::vector<Fight::Fighter>& foes) {
    std::vector<Fight::Fighter> fighters = fightersOf(account);
    fighters.insert(fighters.end(), foes.begin(), foes.end());
    // The assistant is handed over apart from the line-up, with place 0, and is null if there is
    // none.
    Fight fight(fighters, engine::chance, BattleRoundLimit, fighterOf(account, assistantID(account), 0));
    BattleData record = fight.toEnd();
    record.leftBattlePower = powerOf(account);
    return record;
}

BattleResult::Value fightMonsters(Account& account, std::string_view wave, const packet::Reward& drop) {
    const Duel duel = fightMonsters(account, wave);
    // Giving goes by the number, while showDuel goes by the type. The lotID stays 0 here, so no
    // card is shown.
    if (drop.number) give(account, drop, false);
    showDuel(account, duel, drop);
    return BattleResult::Value{duel.record.battleResult};
}

Duel fightMonsters(Account& account, std::string_view wave) { return {fightOf(account, monsterFighters(wave))}; }

std::uint16_t drawLot(Account& account) {
    // Each row is equally likely: with 10 rows the step is 0 to 9. The table needs at least one
    // row.
    const FanPaiInfo& prize =
        std::next(prizes.rows().begin(), engine::chance.between(0, std::ssize(prizes.rows()) - 1))->second;
    grant(account, {{prize.itemType, prize.itemID, prize.number}}, "抽签奖励", false);
    return prize.id;
}

std::uint16_t payFight(Account& account, bool won, Lots lots) {
    // Worked out before anything is paid, so that exp gained below can't change the amounts.
    const DuelGains gains = duelGains(account.of<Player>().info.playerLv, won);
    const std::uint16_t lotID = won && lots == Lots::drawn ? drawLot(account) : std::uint16_t{0};
    if (gains.energy) givePoint(account, PlayerPoint::PT_NaiLi, gains.energy, false);
    givePoint(account, PlayerPoint::PT_GameToken, gains.coins, false);
    givePoint(account, PlayerPoint::PT_Exp, gains.exp, false);
    return lotID;
}

Duel fightAgainst(Account& account, const std::vector<Fight::Fighter>& foes, std::uint32_t power, Lots lots) {
    Duel duel{fightOf(account, foes)};
    // fightOf fills in only the player's own power; that of the foes has to come from the caller.
    duel.record.rightBattlePower = power;
    duel.lotID = payFight(account, duel.won(), lots);
    return duel;
}

Duel fightAgainst(Account& account, const Other& other, Lots lots) {
    return fightAgainst(account, fightersOf(other), other.power, lots);
}

// The fight is rolled with engine::chance, so asking twice may give two answers.
bool beats(Account& account, const Other& other) {
    return fightOf(account, fightersOf(other)).battleResult == BattleResult::Win;
}

void showDuel(Account& account, const Duel& duel, const packet::Reward& drop, const packet::Reward& second) {
    const auto told = [](const packet::Reward& reward) {
        return packet::PVPDropInfo::Drop{reward.type, reward.itemID, static_cast<std::uint16_t>(reward.number)};
    };
    // A second drop is told only along with a first one.
    if (drop.type) account.send(packet::PVPDropInfo{told(drop), told(second)});
    if (duel.lotID) account.send(packet::TurnOverCard{0, duel.lotID});
    account.send(packet::battleInfoOf(duel.record));
}

// `server battle <1,311>` fights a wave with everybody who plays.
static const PlayerWord battleWord("battle", [](Account& account, const auto& words) {
    fightMonsters(account, words.at(0), {GetGameItemType::Item, 126, 2});
});
