#pragma once
#include <optional>
#include <vector>

#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/enumerations.h"
#include "model/packets/reward.h"
#include "model/packets/trials.h"
#include "model/tables/trialTables.h"

// The trials of three races, in which the player fights with line-ups of their own.
struct ShiLianDataModule {
    const ShiLianRow* getShiLian(int race, int number) const;  // nullptr if there is none
    std::vector<packet::Reward> dropsOf(const ShiLianRow& trial) const;
    // Today; for some moments at first nobody knows.
    bool isOpen(int race) const { return player_->open.value_or(0) >> race & 1; }
    bool isClosed(int race) const { return player_->open && !isOpen(race); }

    void sendShiLianOpen();
    // With the line-up that has fought there.
    void sendShiLianChallenge(const ShiLianRow& trial, bool won);
    void receiveShiLianOpen(const packet::ShiLianOpen& answer) { player_->open = answer.open; }

private:
    const GameList<ShiLianRow> shiLianItemInfoAry_{"xml/shilian.xml"};
    struct OfPlayer {
        std::optional<int> open;
    };
    PerLogin<OfPlayer> player_;
};
extern ShiLianDataModule shiLianData;
