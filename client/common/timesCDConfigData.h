#pragma once
#include <functional>
#include <map>
#include <string_view>
#include <vector>

#include "client/lib/perLogin.h"
#include "model/packets/timesPackets.h"
#include "model/tables/timesTables.h"

// What the server said last about a counter.
struct TimesRecord : packet::PlayerTimesCollection::Record {
    std::uint32_t overTime = 0;  // when it said so, in server time
};

// The daily counters: how often something may still be done, and what it costs. Until the server sends a counter's
// first record, its rule answers. Keys are TimesCDType.
struct TimesCDConfigDataModule {
    void receiveTimesCollection(const packet::PlayerTimesCollection& collection);

    // Shows the busy indicator until the server tells of that counter.
    void waitFor(int key);

    const TimesRule* getTimeCDTemplateInfo(int key) const;
    const TimesRecord* getPlayerCDTimesInfo(int key) const;

    int getRemainTimes(int key) const;
    int getUseTimes(int key) const;
    std::uint32_t getCDTime(int key) const;  // until when to wait, in server time
    bool coolDownIsOver(int key) const;
    bool canUse(int key) const;  // a use is left, and nothing to wait for
    int getVipExtraTimes(int key, int vipLevel) const;

    int getUseCostType(int key) const;  // PlayerPoint
    std::uint32_t getUseCost(int key) const;
    std::uint32_t getUseCostByCount(int key, int count) const;  // of the next uses together

    // Buys one more use of something: `key` counts the purchases. Says so when none is left, asks if it costs ingots
    // (`text` is a format for the price), then tells the server, or does what is given as `buy`.
    void BuyTimes(std::string_view text, int key, std::function<void()> buy = nullptr) const;

private:
    struct OfPlayer {
        std::map<int, TimesRecord> records;
        int waitedFor = 0;
    };
    PerLogin<OfPlayer> player_;
};
extern TimesCDConfigDataModule timesCDConfigData;
