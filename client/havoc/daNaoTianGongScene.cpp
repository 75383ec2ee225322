/*
 * Shows one floor with its guards and reward, and lets the player fight his way up. floor_ decides
 * what is drawn and whom he fights; it changes through updateFloor alone, which also has the scene
 * drawn again. That happens from outside, after a win, and on a refresh, which leads back to floor
 * 1. A floor exists if the table has a row for it, and the code asks for that row each time
 * instead of keeping it.
 */
#include "client/havoc/daNaoTianGongScene.h"

#include <fmt/format.h>

#include "client/battle/battleScene.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/lineup/formationWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/script.h"
#include "engine/sprite.h"

using namespace TimesCDType;

DaNaoTianGongScene daNaoTianGongScene;

// Takes any number: showGuards and fight deal with a floor that has no row.
void DaNaoTianGongScene::updateFloor(int floor) {
    floor_ = floor;
    dataChanged();
}

void DaNaoTianGongScene::build() {
    readLayout("daNaoFloor", *layer(1));
    offsetNodeByDirection(*get("nodeLeft"), 1);
    offsetNodeByDirection(*get("nodeRightTop"), 2);
    offsetNodeByDirection(*get("nodeRightBottom"), 2);
    onTap("btnBuyRefresh", [] { timesCDConfigData.BuyTimes(GameString::DNTG_BuyRefresh, TCDT_DNTG_BuyRefresh); });
    onTap("btnRefresh", [this] { refresh(); });
    onTap("btnZhanDou", [this] { fight(); });
    onTap("btnBuZhen", [this] { openOver(layer(1), formationWindow); });
    onTap("btnLiKai", [this] { popScene(); });
}

void DaNaoTianGongScene::showData() {
    const PartnerItemInfo* const head = partnerInfoData.getPartnerItemInfo(playerInfo.getPlayerHeadImg());
    get<Sprite>("imgPlayer")->setFrame(head ? actionManage.createAvatarFrame(head->image) : nullptr);
    get<Digital>("digital_tongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("digital_yuanBao")->SetNumber(playerInfo.getYuanBao());
    get<Digital>("digitalRefreshTimes")->SetNumber(timesCDConfigData.getRemainTimes(TCDT_DNTG_Refresh));
    get<Digital>("digitalCeng")->SetNumber(floor_);
    showGuards();
}

// The boss stands in the middle, wherever he is in the list.
void DaNaoTianGongScene::showGuards() {
    constexpr int places = 5;
    // Hides all places first, so that no guard of the floor before remains when this one has fewer
    // or has no row.
    for (int place = 1; place <= places; ++place) get(fmt::format("img{}", place))->setVisible(false);
    const SkywarRow* const floor = daNaoTianGongData.getSkywarInfo(floor_);
    if (!floor) return;
    int number = 0;
    for (const std::uint16_t monsterID : floor->war_info) {
        const MonsterRow* const monster = partnerInfoData.getMonsterItemInfo(monsterID);
        // Unknown monsters are counted too and leave their place empty. For a list of guard,
        // guard, boss, guard the places are 1, 2, 5 and 4, and 3 stays hidden.
        if (++number > places || !monster) continue;
        const int place = monster->isBoss ? places : number;
        auto* const picture = get<Sprite>(fmt::format("img{}", place));
        picture->setFrame(actionManage.createAvatarFrame(monster->image));
        // Place 5 can hold a boss on one floor and a common guard on the next, so its scale is set
        // each time.
        if (place == places) picture->setScale(monster->isBoss ? 0.9f : 0.6f);
        picture->setVisible(true);
    }
    showReward(get("item1"), Reward{floor->item_type, floor->item_id, floor->num});
    setText("labExp", fmt::to_string(floor->war_exp));
}

void DaNaoTianGongScene::fight() {
    const SkywarRow* const floor = daNaoTianGongData.getSkywarInfo(floor_);
    if (!floor) return alert.show(GameString::DNTG_Pass);
    if (!hasRoomForItem()) return;
    // A win on floor 11 leads to 12 if the table has it; on the last floor the scene stays where
    // it is, as it does after a defeat.
    const auto ended = whileOpen([this](BattleResult::Value result, bool) {
        if (result == BattleResult::Win && daNaoTianGongData.getSkywarInfo(floor_ + 1)) updateFloor(floor_ + 1);
    });
    // The battle's field, ending and settlement are set before the challenge goes out, so they are
    // ready when the fight comes.
    battleScene.setBattleSource(BattleSource::DNTG, ended, havocGuards,
                                {.map = floor->war_scene, .settlement = Settlement{.exp = floor->war_exp}});
    daNaoTianGongData.sendDNTG_Challenge(floor_);
}

void DaNaoTianGongScene::refresh() {
    if (!timesCDConfigData.canUse(TCDT_DNTG_Refresh)) return;
    alert.show(GameString::DNTG_Refresh, Alert::OK_And_CANCEL, [this] {
        // The scene goes to floor 1 at once, without waiting for an answer.
        daNaoTianGongData.sendDNTG_Refresh();
        updateFloor(1);
    });
}

static const SampleWindow sample("daNaoTianGongScene", [] {
    daNaoTianGongScene.updateFloor(11);
    sceneManage.gotoScene(SceneID::DaNaoTianGongSceneID);
});
