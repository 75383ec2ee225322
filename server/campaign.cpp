// The campaign: what a won stage brings, stars and their chests, mop-ups, the money tree. Clients fight the stages, and
// tell how it ended.
#include "model/campaign.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/battle/fighters.h"
#include "model/packets/battle.h"
#include "model/packets/campaign.h"
#include "model/packets/login.h"
#include "server/activities.h"
#include "server/bag.h"
#include "server/battle.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/player.h"
#include "server/playerWord.h"
#include "server/quests.h"
#include "server/snatching.h"
#include "server/times.h"

using namespace packet;

namespace {

struct Instances {
    struct Played {
        std::uint8_t starBits = 0;
        std::uint8_t used = 0, bought = 0;  // today
    };
    std::map<std::uint16_t, Played> stages;
    std::map<std::uint16_t, std::uint8_t> chests;  // claimed ones, by chapter and part
    int day = 0;
    // What was paid last, for a client that lost the answer with its link.
    PlayInstance lastWon;
    InstanceSettlement lastSettlement;
};

std::uint16_t partKey(int sceneID, int childId) { return static_cast<std::uint16_t>(sceneID * 10 + childId); }

Instances& instancesOf(Account& account) {
    Instances& instances = account.of<Instances>();
    if (std::exchange(instances.day, gameDay()) != gameDay())
        for (auto& [stageID, played] : instances.stages) played.used = played.bought = 0;
    return instances;
}

int starsOfPart(const Instances& instances, const SubChapter& part) {
    int stars = 0;
    for (const Stage* const stage : part.stages)
        if (const auto* const played = engine::lookUp(instances.stages, stage->instanceID))
            stars += starsOf(played->starBits);
    return stars;
}

// ---- What the client is told

void sendStages(Account& account) {
    InstanceStarList list;
    for (const auto& [stageID, played] : instancesOf(account).stages)
        list.stages.push_back({stageID, played.starBits, played.used, played.bought});
    account.send(list);
}

void sendParts(Account& account) {
    const Instances& instances = instancesOf(account);
    InstanceList list;
    for (const auto& [sceneID, chapter] : campaign->chapters)
        for (std::uint8_t childId = 1; const SubChapter& part : chapter.parts) {
            if (const int stars = starsOfPart(instances, part)) {
                const std::uint8_t* const claimed = engine::lookUp(instances.chests, partKey(sceneID, childId));
                list.scenes.push_back(
                    {sceneID, childId, 0, claimed ? *claimed : std::uint8_t{0}, static_cast<std::uint16_t>(stars)});
            }
            ++childId;
        }
    account.send(list);
}

void sendCampaign(Account& account) {
    sendStages(account);
    sendParts(account);
}
const AtLogin tellsAtLogin{sendCampaign};
const AtNewDay tellsNextDay{sendStages};

// ---- What a fight takes and brings

int timesLeft(Account& account, const Stage& stage) {
    return stage.times + extraTimesOf(account, TimesCDType::TCDT_Instance) -
           instancesOf(account).stages[stage.instanceID].used;
}

// Elite stages and those of activities have counters of their own.
int counterOf(const Stage& stage) {
    constexpr std::uint16_t ginseng = 2002;
    if (stage.instanceType == InstanceType::special) return TimesCDType::TCDT_EliteInstanceBattleTimes;
    return stage.instanceID == ginseng ? TimesCDType::TCDT_RenShenGuoBattleTimes
                                       : TimesCDType::TCDT_JingYanBaoWuBattleTimes;
}

// Who began in time fights on for nothing.
bool staminaIsFree() {
    constexpr std::int64_t longestFight = 300;
    const ActivityPeriod free = activityPeriod(ActivityID::AID_ActivityInstanceFree);
    return free.start < engine::clock::now() && engine::clock::now() < free.end + longestFight;
}

bool payFight(Account& account, const Stage& stage, std::uint32_t tiLi) {
    if (stage.instanceType != InstanceType::common) return useTimes(account, counterOf(stage));
    growTiLi(account);
    if (timesLeft(account, stage) <= 0 || !take(account, PlayerPoint::PT_TiLi, tiLi)) return false;
    ++instancesOf(account).stages[stage.instanceID].used;
    return true;
}

bool mayFight(Account& account, const Stage& stage, int difficulty) {
    const UserInfo& info = account.of<Player>().info;
    const int stars = starsOf(instancesOf(account).stages[stage.instanceID].starBits);
    return mayEnter({info.playerLv, info.completeInstanceID, info.completeEliteInstanceID}, stage.instanceID) &&
           stage.difficulty(difficulty) && difficulty <= stars + 1;
}

// What festivals add to every stage: rows of the drops' table that name their activity and no stage.
std::vector<const DropInfo*> festivalDrops() {
    std::vector<const DropInfo*> drops;
    for (const auto& [id, drop] : campaign->drops)
        if (!drop.instanceID && drop.instanceType && activityRuns(drop.instanceType)) drops.push_back(&drop);
    return drops;
}

using Run = InstanceMoppedUp::Run;

// Partners stand in the second list alone.
Run bring(Account& account, const Stage& stage, const Difficulty& difficulty, int level) {
    Run run;
    std::vector<Reward> gains;
    auto drops = festivalDrops();
    drops.insert(drops.end(), stage.dropTable.begin(), stage.dropTable.end());
    for (const DropInfo* const drop : drops) {
        if (engine::chance.between(1, 100) > drop->gailv) continue;
        if (drop->itemType == GetGameItemType::Item && isKeptForTutorial(account, drop->itemID)) continue;
        if (drop->itemType != GetGameItemType::Partner) {
            run.drops.push_back(drop->id);
            gains.push_back(drop->reward());
        } else if (const std::uint32_t partnerID = addPartnerUnseen(account, drop->itemID, stage.lv)) {
            run.partners.push_back({partnerID, drop->itemID});
        }
    }
    if (stage.instanceType != InstanceType::activity) {
        gains.push_back(points(PlayerPoint::PT_Exp, stageExp(level)));
        gains.push_back(points(PlayerPoint::PT_GameToken, difficulty.warMoney));
        gains.push_back(points(PlayerPoint::PT_DaoHun, difficulty.daohun));
    }
    giveWon(account, gains);
    return run;
}

void introduce(Account& account, const engine::List<std::uint8_t, DropPartner>& partners) {
    std::vector<std::uint32_t> partnerIDs;
    for (const DropPartner& partner : partners) partnerIDs.push_back(partner.partnerID);
    introducePartners(account, partnerIDs);
}

void complete(Account& account, const Stage& stage) {
    UserInfo& info = account.of<Player>().info;
    std::uint16_t& last =
        stage.instanceType == InstanceType::special ? info.completeEliteInstanceID : info.completeInstanceID;
    if (stage.instanceType == InstanceType::activity || stage.instanceID <= last) return;
    last = stage.instanceID;
    account.send(OpenInstance{last});
}

void play(Account& account, const PlayInstance& fight) {
    if (fight.result != BattleResult::Win) return;  // it costs nothing
    const Stage* const found = engine::lookUp(campaign->stages, fight.instanceID);
    if (!found) return;
    const Stage& stage = *found;
    const Instances& before = instancesOf(account);
    if (account.lastPacket == Reconnect::packetID && fight == before.lastWon)
        return account.send(InstanceSettlement(before.lastSettlement));
    if (!mayFight(account, stage, fight.difficulty) || !payFight(account, stage, staminaIsFree() ? 0u : stage.tiLi))
        return;

    Run run = bring(account, stage, *stage.difficulty(fight.difficulty), account.of<Player>().info.playerLv);
    Instances& instances = instancesOf(account);
    std::uint8_t& starBits = instances.stages[stage.instanceID].starBits;
    starBits = static_cast<std::uint8_t>(starBits | 1 << (fight.difficulty - 1));
    complete(account, stage);
    const bool elite = stage.instanceType == InstanceType::special,
               trial = stage.instanceType == InstanceType::activity;
    count(account, elite ? Deed::wonEliteStage : trial ? Deed::wonTrial : Deed::wonStage);
    sendCampaign(account);
    instances.lastWon = fight;
    instances.lastSettlement = {stage.instanceID, fight.difficulty, std::move(run.drops), std::move(run.partners)};
    account.send(instances.lastSettlement);
    introduce(account, instances.lastSettlement.partners);
}
const Serves<play> servesFights;

// Ends early with the run after which there is no room for another. Stamina is never free here: it takes seconds, and
// in an hour a player would rise from level 30 to 70.
void mopUp(Account& account, const MopUpInstance& request) {
    const Stage* const found = engine::lookUp(campaign->stages, request.instanceID);
    const int level = account.of<Player>().info.playerLv;  // one that the runs bring counts for the next ones
    if (!found || level < mopUpLevel) return;
    const Stage& stage = *found;
    const Difficulty* const difficulty = stage.difficulty(request.difficulty);
    const int stars = starsOf(instancesOf(account).stages[stage.instanceID].starBits);
    if (stage.instanceType != InstanceType::common || !difficulty || request.difficulty > stars) return;

    InstanceMoppedUp answer;
    const auto mayGoOn = [&] {
        return firstEmptyPos(account) && partnersHaveRoom(account, {{GetGameItemType::Partner}});
    };
    for (int run = 0;
         run < std::min<int>(request.runs, mostMopUps) && mayGoOn() && payFight(account, stage, stage.tiLi); ++run)
        answer.runs.push_back(bring(account, stage, *difficulty, level));
    if (!answer.runs.empty()) count(account, Deed::moppedUp, static_cast<int>(answer.runs.size()));
    sendStages(account);
    account.send(answer);
    for (const Run& run : answer.runs) introduce(account, run.partners);
}
const Serves<mopUp> servesMopUps;

// ---- Chests, resets, the money tree

void openChest(Account& account, const ReceiveStarAward& request) {
    const Chapter* const chapter = engine::lookUp(campaign->chapters, request.sceneID);
    const SubChapter* const part = chapter ? chapter->part(request.childId) : nullptr;
    if (!part || request.chest < 1 || request.chest > part->chests.size()) return;
    const StarChest& chest = part->chests[request.chest - 1u];
    Instances& instances = instancesOf(account);
    std::uint8_t& claimed = instances.chests[partKey(request.sceneID, request.childId)];
    const int bit = 1 << (request.chest - 1);
    if (claimed & bit || starsOfPart(instances, *part) < chest.starNum) return;
    if (!bagTakes(account, chest.prizes) || !give(account, chest.prizes)) return;
    claimed = static_cast<std::uint8_t>(claimed | bit);
    sendParts(account);
}
const Serves<openChest> servesChests;

void resetTimes(Account& account, const ResetBattleTimes& request) {
    const Stage* const stage = engine::lookUp(campaign->stages, request.instanceID);
    if (!stage || stage->instanceType != InstanceType::common || timesLeft(account, *stage) > 0) return;
    Instances::Played& played = instancesOf(account).stages[request.instanceID];
    if (!take(account, {GetGameItemType::Item, resetFlag, 1}) &&
        !take(account, PlayerPoint::PT_YuanBao, resetPrice(played.bought)))
        return;
    played.used = 0;
    ++played.bought;
    sendStages(account);
}
const Serves<resetTimes> servesResets;

const engine::GameList<YaoQianShuInfo> tiers{"xml/yaoqianshu.xml"};

// Five rounds against a tree that nobody fells: what counts is how much it was shaken.
void shakeTree(Account& account, const YaoQianShuBattle&) {
    constexpr int rounds = 5;
    if (!useTimes(account, TimesCDType::TCDT_YaoQianShuBattleTimes)) return;
    std::vector<Fight::Fighter> fighters = fightersOf(account);
    for (const auto& tree : monsterFighters("<1,7>")) fighters.push_back(tree);
    Fight fight(fighters, engine::chance, rounds);
    BattleData record = fight.toEnd();
    record.battleResult = BattleResult::Win;
    YaoQianShuFought answer{wholePoints(static_cast<std::int64_t>(record.totalHurtValueOfSelf))};
    for (const YaoQianShuInfo& tier : *tiers)
        if (answer.hurt >= tier.shanghai) answer.copper = tier.jiangli;
    givePoint(account, PlayerPoint::PT_GameToken, answer.copper, false);
    count(account, Deed::wonTrial);
    account.send(answer);
    account.send(battleInfoOf(record));
}
const Serves<shakeTree> servesTree;

// ---- For scripts

// `server stage 18`: he has won all common stages up to this one, with one star each, or with three by
// `server stage 18 3`.
const PlayerWord stageWord("stage", [](Account& account, const auto& words) {
    const auto last = static_cast<std::uint16_t>(std::stoi(words.at(0)));
    const auto starBits = static_cast<std::uint8_t>((1 << (words.size() > 1 ? std::stoi(words[1]) : 1)) - 1);
    for (std::uint16_t stageID = 1; stageID <= last; ++stageID)
        instancesOf(account).stages[stageID].starBits = starBits;
    account.of<Player>().info.completeInstanceID = last;
    account.send(OpenInstance{last});
    sendCampaign(account);
});
// `server stamina 4`
const PlayerWord staminaWord("stamina", [](Account& account, const auto& words) {
    take(account, PlayerPoint::PT_TiLi, pointOf(account, PlayerPoint::PT_TiLi));
    givePoint(account, PlayerPoint::PT_TiLi, static_cast<std::uint32_t>(std::stoul(words.at(0))), false);
});

}  // namespace
