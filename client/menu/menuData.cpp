#include "client/menu/menuData.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "client/guide/guideWindow.h"
#include "client/net/netEventListeners.h"

MenuDataModule menuData;

namespace {
const Receives<&MenuDataModule::receiveHadOpenedSystem> receivesOpenSystems{menuData};
}

void MenuDataModule::receiveHadOpenedSystem(const packet::OpenSystems& packet) {
    std::set<int> open(packet.systems.begin(), packet.systems.end());
    const auto before = std::exchange(player_->hadOpenSystems, open);
    // What was open when the player came is nothing new.
    if (before)
        std::ranges::set_difference(open, *before,
                                    std::inserter(player_->newOpenSystems, player_->newOpenSystems.end()));
    // The fight that has brought a level may still be shown for minutes, and the game be closed in it.
    guideWindow.keepLesson();
}

bool MenuDataModule::systemOpened(int id) const {
    return player_->hadOpenSystems && player_->hadOpenSystems->contains(id);
}

bool MenuDataModule::locked(int id) const {
    return getOpenSystemInfo(id) && (!systemOpened(id) || player_->newOpenSystems.contains(id));
}

const OpenSystemInfo* MenuDataModule::getOpenSystemInfo(int id) const {
    return openSystemInfoAry.find(static_cast<std::uint32_t>(id));
}
