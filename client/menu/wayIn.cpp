/*
 * Collects what features tell about themselves and finds it again by system, ring entry or button.
 * Each WayIn links itself into one list as it is constructed, so a lookup is complete only once
 * the program has started. The rest turns level limits into answers and texts, and goes through
 * doors.
 */
#include "client/menu/wayIn.h"

#include <fmt/format.h>

#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"

// Features enter themselves while the program starts, in no particular order.
static constinit const WayIn* first = nullptr;

// The newest becomes the head and points to the one before. The list holds the objects themselves,
// so each must live as long as lookups are made.
WayIn::WayIn(Told told) : told_(std::move(told)), next_(std::exchange(first, this)) {}

template <class Place>
const WayIn::Told& WayIn::find(Place Told::*place, Place wanted) {
    // One shared empty answer, so callers can read door and waits without first asking whether
    // anything was found.
    static const Told nothing;
    for (const WayIn* each = first; each; each = each->next_)
        if (each->told_.*place == wanted) return each->told_;
    return nothing;
}
const WayIn::Told& WayIn::to(int system) { return find(&Told::system, system); }
const WayIn::Told& WayIn::to(std::string_view button) { return find(&Told::button, button); }
const WayIn::Told& WayIn::toRingEntry(int system) {
    const Told& own = find(&Told::ringEntry, system);
    // The empty answer has ringEntry 0, which sends the search on to the entry for the system.
    return own.ringEntry ? own : to(system);
}

Door enters(SceneID::Value scene) {
    return [scene](const Visit& visit) {
        SceneModule* const module = SceneModule::find(scene);
        if (!module) return go(nullptr, visit);
        // Set before the scene is entered, so the callback is already in place then.
        module->setEndFun(visit.closed);
        sceneManage.gotoScene(scene);
        return module->getScene() != nullptr;
    };
}

bool opensLater(int system) {
    const OpenSystemInfo* const opening = menuData.getOpenSystemInfo(system);
    // With openValue 27 this is true at level 26 and false at 27. Systems without a row, or with
    // another condition, never count as opening later.
    return opening && opening->openCondition == 1 && playerInfo.getPlayerLv() < opening->openValue;
}

std::string openingLevel(int system) {
    return opensLater(system) ? fmt::format("{}级开启的", menuData.getOpenSystemInfo(system)->openValue) : "";
}

bool mayOpen(int system) {
    if (!opensLater(system)) return true;
    const OpenSystemInfo* const opening = menuData.getOpenSystemInfo(system);
    alert.show(fmt::format("{}级开启{}", opening->openValue, opening->des));
    return false;
}

bool go(const Door& door, const Visit& visit) {
    if (door) return door(visit);
    alert.show("此处还在修建，敬请期待");
    return false;
}
