#pragma once
#include <optional>
#include <set>

#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/packets/openSystems.h"
#include "model/tables/systemTables.h"

// Which systems of the game the player can use. Keys are SysytemID.
struct MenuDataModule {
    void receiveHadOpenedSystem(const packet::OpenSystems& packet);

    bool systemOpened(int id) const;
    // Shown with a lock: not open yet, or newly open and still waiting for the animation that takes the lock away.
    // A system without a row in the table is never locked.
    bool locked(int id) const;
    // Nothing for a system that is open from the start.
    const OpenSystemInfo* getOpenSystemInfo(int id) const;

    // What the server said last; nothing before it spoke.
    const std::optional<std::set<int>>& hadOpenSystems() const { return player_->hadOpenSystems; }
    // What has opened since a screen last showed it. Whoever has shown it empties the set.
    std::set<int>& newOpenSystems() const { return player_->newOpenSystems; }

    const GameTable<&OpenSystemInfo::id> openSystemInfoAry{"xml/opensystem.xml"};

private:
    struct OfPlayer {
        std::optional<std::set<int>> hadOpenSystems;
        std::set<int> newOpenSystems;
    };
    PerLogin<OfPlayer> player_;
};
extern MenuDataModule menuData;
