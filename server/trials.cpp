// The trials. Clients fight them, and tell how it ended.
#include "model/packets/trials.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/campaign.h"
#include "model/enumerations.h"
#include "model/packets/battle.h"
#include "model/packets/campaign.h"
#include "model/tables/trialTables.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/player.h"
#include "server/quests.h"
#include "server/times.h"

using namespace packet;

namespace {

const engine::GameList<ShiLianRow> trials{"xml/shilian.xml"};

// The days that the gates' messages name; all are open on Sunday.
int openRaces(std::int64_t time = engine::clock::now()) {
    // One bit for each race, so that several open races fit into one number.
    constexpr int yao = 1 << ShiLianType::Yao, xian = 1 << ShiLianType::Xian, fo = 1 << ShiLianType::Fo;
    constexpr int races[] = {0, yao | xian | fo, yao, xian, fo, yao, xian, fo};  // by weekday, Sunday is 1
    return races[engine::clock::localDate(time).weekday];
}

// Who began before midnight fights on.
bool isOpen(int race) {
    constexpr std::int64_t longestFight = 900;
    // Joins the races of now with those of 15 minutes ago. On Monday at 00:10 that moment was
    // still Sunday, so all are open; from 00:15 on just Monday's yao is. The shift then brings the
    // bit of the race asked for to the lowest place.
    return (openRaces() | openRaces(engine::clock::now() - longestFight)) >> race & 1;
}

void tellOpen(Account& account, const RequestShiLianOpen& = {}) {
    // Tells today's races alone, without the 15 minutes that isOpen allows.
    account.send(ShiLianOpen{static_cast<std::uint8_t>(openRaces())});
}
const Serves<tellOpen> servesOpening;
const AtNewDay opensOthers{[](Account& account) { tellOpen(account); }};

// Each report uses a try, won or lost.
void end(Account& account, const ShiLianChallenge& report) {
    const ShiLianRow* found = nullptr;
    for (const ShiLianRow& trial : *trials)
        if (trial.shiliantype == report.shiliantype && trial.shiliannum == report.shiliannum) found = &trial;
    // useTimes has to stay last: it uses up the try, and a report refused for another reason must
    // not cost one.
    if (!found || !isOpen(found->shiliantype) || account.of<Player>().info.playerLv < found->lv_conditions ||
        !useTimes(account, TimesCDType::TCDT_ShiLianChallengerTimes))
        return;
    // Who has less stamina than a trial costs gives what he has, and the fight still counts.
    take(account, PlayerPoint::PT_TiLi, std::min(trialStamina, pointOf(account, PlayerPoint::PT_TiLi)));
    // Stands before the check for a victory, so lost fights go through payFight too.
    const std::uint16_t lotID = payFight(account, report.won == 1);
    if (!report.won) return;
    std::vector<Reward> drops;
    for (const auto& [id, drop] : campaign->drops)
        if (drop.instanceType == trialDrops && drop.instanceID == found->id) drops.push_back(drop.reward());
    const Reward& drop = engine::chance.pick(drops);
    grant(account, {drop}, found->name, false);
    account.send(PVPDropInfo{{drop.type, drop.itemID, static_cast<std::uint16_t>(drop.number)}, {}});
    // Names the lot that payFight returned, so that the card belongs to this fight.
    account.send(TurnOverCard{0, lotID});
    count(account, Deed::wonRaceTrial);
}
const Serves<end> servesTrials;

}  // namespace
