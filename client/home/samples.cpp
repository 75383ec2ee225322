// What scripted runs open of the hub.
#include "client/common/sceneManage.h"
#include "client/home/homeScene.h"
#include "client/ladder/fengshenbangData.h"
#include "client/menu/menuData.h"
#include "client/player/playerInfo.h"
#include "engine/script.h"

namespace {
// Hands over the player, the open systems and the champion as packets, before the hub is entered,
// because its build() and showData() read them.
void showHome(int level) {
    packet::UserInfo info;
    info.playerID = 1;
    info.playerName = "青山散人";
    info.playerLv = static_cast<std::uint16_t>(level);
    info.exp = 6180;
    info.maxExp = 9400;
    info.gold = 326000;
    info.yuanBao = 2880;
    info.tiLi = 86;
    info.naiLi = 17;
    info.power = 186420;
    info.vipLevel = 3;
    playerInfo.receivePlayerInfo(info);
    playerInfo.setHeadImageID(41);
    packet::OpenSystems open;
    // Opens just what the level allows: at 33 each system with an openValue up to 33, at 1 only
    // those that need no more than 1.
    for (const auto& [id, system] : *menuData.openSystemInfoAry)
        if (system.openValue <= level) open.systems.push_back(static_cast<std::uint8_t>(id));
    menuData.receiveHadOpenedSystem(open);
    fengshenbangData.receiveFSBChampionInfo({1, "凌霄客"});
    sceneManage.gotoScene(SceneID::HomeSceneID);
}
const SampleWindow home("home", [] { showHome(33); });
const SampleWindow newcomer("homeNew", [] { showHome(1); });
// The player has just reached a level that opens another building.
const SampleWindow opening("homeUnlock", [] {
    // Opens the whole table whatever the level, though enterBuilding() still compares the level on
    // a tap. The hub must already be built, or refreshGuide() does nothing.
    packet::OpenSystems more;
    for (const auto& [id, system] : *menuData.openSystemInfoAry) more.systems.push_back(static_cast<std::uint8_t>(id));
    menuData.receiveHadOpenedSystem(more);
    homeScene.refreshGuide();
});
}  // namespace
