#include "server/battle.h"

#include "engine/random.h"
#include "engine/script.h"
#include "model/battle/fighters.h"
#include "model/packets/battle.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/lineup.h"
#include "server/partnerStrength.h"
#include "server/player.h"

std::vector<Fight::Fighter> fightersOf(Account& account) {
    std::vector<Fight::Fighter> fighters;
    std::uint8_t place = 0;
    for (const std::uint32_t partnerID : fighterIDs(account)) {
        ++place;
        const OwnedPartner* const partner = partnerID ? findPartner(account, partnerID) : nullptr;
        if (!partner) continue;
        constexpr std::uint16_t speed = 255;  // the same for all who can be owned
        BattlePartner fighter{
            *findPartnerTemplate(partner->templateID), strengthOf(account, *partner), speed, partner->stars, {}};
        for (const auto& worn : partner->equipment)
            if (const ItemTemplateRow* const item = findItemTemplate(worn.templateID)) fighter.items.push_back(item);
        fighters.push_back(partnerFighter(fighter, place));
    }
    return fighters;
}

BattleResult::Value fightMonsters(Account& account, std::string_view wave, const packet::Reward& drop) {
    std::vector<Fight::Fighter> fighters = fightersOf(account);
    for (const auto& monster : monsterFighters(wave)) fighters.push_back(monster);
    Fight fight(fighters, engine::chance);
    BattleData record = fight.toEnd();
    record.leftBattlePower = powerOf(account);
    record.rightBattlePower = record.leftBattlePower * 9 / 10;
    account.send(packet::battleInfoOf(record));
    if (drop.number) {
        give(account, drop, false);
        account.send(packet::PVPDropInfo{{drop.type, drop.itemID, static_cast<std::uint16_t>(drop.number)}, {}});
    }
    return BattleResult::Value{record.battleResult};
}

// `server battle <1,311>` fights a wave with everybody who plays.
static const engine::ServerWord battleWord("battle", [](const std::vector<std::string>& words) {
    for (Account& account : GameServer::running().accounts())
        if (account.session) fightMonsters(account, words.at(0), {GetGameItemType::Item, 126, 2});
});
