/*
 * Answers how often something may still be done, when, and at what price. The server's records
 * come in through receiveTimesCollection and are kept per login; the rules from the tables answer
 * as long as a counter has no record. The getters build on each other, down to canUse and
 * BuyTimes, and waitFor ties the busy indicator to the arrival of one counter.
 */
#include "client/common/timesCDConfigData.h"

#include "client/client.h"
#include "client/common/alert.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/gameTable.h"
#include "engine/log.h"
#include "engine/lookUp.h"

TimesCDConfigDataModule timesCDConfigData;

namespace {

const GameList<VipExtraTimes> vipExtra{"xml/vipextratimes.xml"};
// Later rows with the same key replace earlier ones. Then each extra row with VIP level 0
// overwrites the times of its rule: 3 in the rule and 5 in the row make 5, not 8. The plus turns
// the lambda into a function pointer.
const FromTables<std::map<int, TimesRule>> rules{+[] {
    std::map<int, TimesRule> found;
    for (auto& rule : readTable<TimesRule>("xml/timescdconfig.xml")) found[rule.timesCDkey] = std::move(rule);
    // A row for everyone replaces the rule.
    for (const auto& row : *vipExtra)
        if (TimesRule* const rule = row.vipLevel ? nullptr : lookUp(found, row.timesCDkey)) rule->times = row.times;
    return found;
}};

const Receives<&TimesCDConfigDataModule::receiveTimesCollection> receivesTimesCollection{timesCDConfigData};

}  // namespace

void TimesCDConfigDataModule::receiveTimesCollection(const packet::PlayerTimesCollection& collection) {
    for (const auto& record : collection.records) {
        const std::uint32_t now = playerInfo.getNowForServerTime();
        engine::debugLog("type %d,endTime:%d,overTime:%d,refreshNum:%d,hadUsedNum:%d", record.type, record.endTime, now,
                         record.refreshNum, record.hadUsedNum);
        // Stored before the event goes out, so that windows which refresh on it read the new
        // numbers.
        player_->records[record.type] = {record, now};
        // Records of other counters leave the indicator alone.
        if (record.type == player_->waitedFor) {
            player_->waitedFor = 0;
            smallLoading.endLoading();
        }
        refreshWindowProtocol.dispatchEvent({.name = RWPType::TimesInfo, .timesType = record.type});
    }
}

// Only one counter is waited for at a time: a second call replaces the key of the first.
void TimesCDConfigDataModule::waitFor(int key) {
    player_->waitedFor = key;
    smallLoading.startLoading();
}

const TimesRule* TimesCDConfigDataModule::getTimeCDTemplateInfo(int key) const { return lookUp(*rules, key); }
const TimesRecord* TimesCDConfigDataModule::getPlayerCDTimesInfo(int key) const {
    return lookUp(player_->records, key);
}

// A record's number is taken as it is, without VIP extras on top. Without a record, a rule of 3
// and 2 extra times give 5; with no rule either, only the extras count.
int TimesCDConfigDataModule::getRemainTimes(int key) const {
    if (const auto* const record = getPlayerCDTimesInfo(key)) return record->refreshNum;
    const auto* const rule = getTimeCDTemplateInfo(key);
    return (rule ? rule->times : 0) + getVipExtraTimes(key, playerInfo.getVipLevel());
}

int TimesCDConfigDataModule::getUseTimes(int key) const {
    const auto* const record = getPlayerCDTimesInfo(key);
    return record ? record->hadUsedNum : 0;
}

std::uint32_t TimesCDConfigDataModule::getCDTime(int key) const {
    const auto* const record = getPlayerCDTimesInfo(key);
    return record ? record->endTime : 0;
}

// Without a record the end time is 0, so there is nothing to wait for. The second in which the
// wait ends already counts as over.
bool TimesCDConfigDataModule::coolDownIsOver(int key) const {
    return getCDTime(key) <= playerInfo.getNowForServerTime();
}

bool TimesCDConfigDataModule::canUse(int key) const { return getRemainTimes(key) > 0 && coolDownIsOver(key); }

int TimesCDConfigDataModule::getVipExtraTimes(int key, int vipLevel) const {
    return extraTimes(*vipExtra, key, vipLevel);
}

int TimesCDConfigDataModule::getUseCostType(int key) const {
    const auto* const rule = getTimeCDTemplateInfo(key);
    return rule ? rule->pointType : 0;
}

std::uint32_t TimesCDConfigDataModule::getUseCost(int key) const { return getUseCostByCount(key, 1); }

// Each use is priced by how many came before it: with 2 used and a count of 3, it adds the costs
// after 2, 3 and 4 uses. A count of 0 or less costs nothing, as does a key without a rule.
std::uint32_t TimesCDConfigDataModule::getUseCostByCount(int key, int count) const {
    const auto* const rule = getTimeCDTemplateInfo(key);
    if (!rule) return 0;
    std::uint32_t sum = 0;
    for (int used = getUseTimes(key); count > 0; ++used, --count) sum += rule->costAfter(used);
    return sum;
}

// Nothing left ends it before any price is asked. The prompt gets the price of the next purchase
// alone, and the number left as its last argument.
void TimesCDConfigDataModule::BuyTimes(std::string_view text, int key, std::function<void()> buy) const {
    const int left = getRemainTimes(key);
    if (left <= 0) return alert.show(GameString::errorTip_noTimes);
    if (!buy) buy = [key] { playerInfoData.sendBuyTimes(static_cast<std::uint16_t>(key)); };
    alert.ConsumePrompt(getUseCost(key), PlayerPoint::PT_YuanBao, text, std::move(buy), left);
}
