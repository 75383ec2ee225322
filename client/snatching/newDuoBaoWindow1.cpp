/*
 * Lists up to three holders of one shard and lets the player fight one of them for it, or try ten
 * times in one go. Opening asks for the list if there is none, and showData draws the purse and
 * whatever list duobaoData has by then. A single try goes from btnPKhandler through snatch and
 * awaitDuel to fought, which may start the round again. Both ways finish in leaveWithShard once a
 * shard is won. The shard in question stays in now_, and callbacks that may come late are wrapped
 * in whileOpen.
 */
#include "client/snatching/newDuoBaoWindow1.h"

#include <fmt/format.h>

#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/battle/duel.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/guide/guideWindow.h"
#include "client/ladder/looks.h"
#include "client/lib/askFor.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/snatching/duobaoData.h"
#include "client/snatching/duobaoTenWindow.h"
#include "client/snatching/duobaoWindow.h"
#include "client/text/gameString.h"
#include "engine/lookUp.h"
#include "engine/scheduler.h"
#include "engine/sprite.h"
#include "model/duelRules.h"
#include "model/shopRules.h"
#include "model/snatchingRules.h"

NewDuoBaoWindow1 newDuoBaoWindow1;

namespace {

constexpr int cards = 3;
constexpr int guardian = 110;  // the picture of those who hold shards for the game

// Both bounds are inclusive and tested from the top: 75 gives duobao7, 74 and 50 give duobao5, 49
// gives duobao8.
const char* chancePicture(int percent) {
    return percent >= 75 ? "duobao7.png" : percent >= 50 ? "duobao5.png" : "duobao8.png";
}

}  // namespace

void NewDuoBaoWindow1::pushWindow(std::uint16_t shardID) {
    if (!open("newDuoBaoWin1")) return;
    now_->shardID = shardID;
    // Read once here, so it tells where the guide stood at the opening even if the guide moves on
    // later.
    now_->guided = guideWindow.isAt(MainStepType::DuoBao, 4);
    const Reward shard{GetGameItemType::Item, shardID, 1};
    showReward(get("shard"), shard, nullptr);
    setText("shardName", rewardName(shard));
    get("shardName")->setColor(getColorByQuality(rewardQuality(shard)));
    onTap("btnRefresh", [shardID] { duobaoData.sendTreasureHeroList(shardID, false); });
    addMaskLayer(*get("energyDialog"), false)->setDepth(-1);
    onTap("btnBuyEnergy", [this] {
        timesCDConfigData.BuyTimes(GameString::player_BuyNaiLi, TimesCDType::TCDT_BuyNaiLi, whileOpen([this] {
                                       playerInfoData.sendBuyNaiLi();
                                       closeEnergyDialog();
                                   }));
    });
    onTap("btnUsePotion", [this] { drinkPotion(); });
    onTap("btnCloseEnergy", [this] { closeEnergyDialog(); });
    // A list kept from an earlier opening is shown again without a request, and an empty one
    // counts as a list too. Only btnRefresh asks regardless.
    askFor(layout(), [shardID, guided = now_->guided] {
        if (!duobaoData.getHolders(shardID)) duobaoData.sendTreasureHeroList(shardID, true, guided);
    });
}

void NewDuoBaoWindow1::showData() {
    setText("tiLi", fmt::to_string(playerInfo.getTiLi()));
    setText("yuanbao", fmt::to_string(playerInfo.getYuanBao()));
    setText("yuPai", fmt::to_string(playerInfo.getYuPai()));
    setText("naiLi", fmt::to_string(playerInfo.getNaiLi()));
    // One at a time each victory pays thousands of coins.
    if (playerInfo.getPlayerLv() >= snatchTenLevel) setText("cost", "每次2点耐力；抢十次到手即停，不给铜钱和经验");
    const std::uint32_t price = timesCDConfigData.getUseCost(TimesCDType::TCDT_BuyNaiLi);
    setText("energyPrice", fmt::to_string(price));
    get("energyPrice")->setColor(priceInk(PlayerPoint::PT_YuanBao, price));
    setText("boughtEnergy", fmt::format("购买{}点耐力", boughtEnergy));
    setText("potionCount",
            fmt::format("当前拥有:{}", playerInfo.getBag().getPlayerItemNumByItemTemplateID(energyPotion)));
    const std::vector<TreasureHolder>* const holders = duobaoData.getHolders(now_->shardID);
    // Runs over the cards and not over the list: without a list all three are hidden, with two
    // holders the third is, and a fourth holder gets no card.
    for (int place = 0; place < cards; ++place) {
        auto* const card = get<Layout>(fmt::format("row{}", place + 1));
        card->setVisible(holders && place < std::ssize(*holders));
        // A card is visible only if the list exists and reaches this place, so this test also
        // guards the access to holders.
        if (card->visible()) showHolder(*card, (*holders)[static_cast<std::size_t>(place)]);
    }
}

void NewDuoBaoWindow1::showHolder(Layout& card, const TreasureHolder& holder) {
    const bool fromGame = isSystemHolder(holder.playerID);
    // Zero means that no partner lends his picture. The test for an empty team must come before
    // front(), which needs at least one element.
    const std::uint16_t head = fromGame || holder.headListArr.empty() ? std::uint16_t{0} : holder.headListArr.front();
    const auto* const partner = partnerInfoData.getPartnerItemInfo(head);
    card.get<Sprite>("imgPlayer")->setFrame(actionManage.createAvatarFrame(partner ? partner->image : guardian));
    // The chance depends on the shard's quality and on the kind of holder alone, so two cards of
    // the same kind show the same picture.
    const int quality = rewardQuality({GetGameItemType::Item, now_->shardID, 1});
    card.get<Sprite>("chance")->setPicture(chancePicture(snatchChance(quality, fromGame)));
    card.setText("labName", holder.playerName);
    card.setText("level", fmt::format("lv.{}", holder.playerLvl));
    showTeam(card.get("team"), holder.headListArr, head);
    // Takes the ID by value, since the holder belongs to a list that may be replaced before the
    // tap.
    onTap(card.get<MenuItem>("btnSnatch"), [this, id = holder.playerID] { btnPKhandler(id); });
    onTap(card.get<MenuItem>("btnTen"), [this] { snatchTen(); });
    card.run(fromGame && playerInfo.getPlayerLv() >= snatchTenLevel ? "ten" : "one");
}

// ---- One snatch

void NewDuoBaoWindow1::btnPKhandler(std::uint64_t playerID) {
    // Each repeat after a duel comes through here as well, so energy, room in the bag and the
    // truce are checked before every single fight.
    if (!hasEnergy()) return;
    if (playerInfo.getBag().IsFull()) return alert.show(GameString::errorTip_bagIsFull);
    // A truce stands in the way only of fights with other players. Against a holder from the game
    // the fight starts at once and the truce is left alone.
    if (isSystemHolder(playerID) || !duobaoData.getIsProtect()) return snatch(playerID, now_->guided);
    alert.show("你处于免战状态下，\n若进行抢夺则取消免战状态，\n是否继续？", Alert::OK_And_CANCEL,
               whileOpen([this, playerID] {
                   // Runs only after the player agreed. The truce is ended before the request for
                   // the battle goes out.
                   duobaoData.endProtect();
                   snatch(playerID, false);
               }));
}

void NewDuoBaoWindow1::snatch(std::uint64_t playerID, bool guided) {
    // Searches the present list by ID, because time may have passed between the tap and the answer
    // about the truce.
    const auto* const holders = duobaoData.getHolders(now_->shardID);
    const TreasureHolder* const holder = holders ? lookUp(*holders, playerID, &TreasureHolder::playerID) : nullptr;
    if (!holder) return;  // another list has come meanwhile
    const Reward shard{GetGameItemType::Item, now_->shardID, 1};
    // The wait is set up before the request is sent, so the callbacks are in place when the battle
    // comes. The second one reads getRobResult when it is called, not now, when the outcome is
    // still unknown.
    awaitDuel(BattleSource::Duobao, holder->playerName,
              whileOpen([this, playerID](BattleResult::Value, bool again) { fought(playerID, again); }), [shard] {
                  return LotDraw::Raid{duobaoData.getRobResult() == SnatchResult::got, rewardName(shard)};
              });
    duobaoData.sendStartBattle(now_->shardID, playerID, guided);
}

void NewDuoBaoWindow1::fought(std::uint64_t playerID, bool again) {
    // The repeat goes to btnPKhandler and not straight to snatch, as the last duel may have used
    // up the energy or filled the bag.
    if (again)
        scheduler.after(0.5f, whileOpen([this, playerID] { btnPKhandler(playerID); }));
    else if (duobaoData.getRobResult() == SnatchResult::got)
        leaveWithShard();
    // A new level closes this window and the one of the treasures, whether the duel was won or
    // lost.
    if (!playerInfoData.isLevelUp()) return;
    popWindow();
    duobaoWindow.popWindow();
}

void NewDuoBaoWindow1::leaveWithShard() {
    // Makes the next opening for this shard ask for a new list. It comes before popWindow because
    // the ID is read from now_, which belongs to this opening.
    duobaoData.forgetHolders(now_->shardID);
    popWindow();
}

// ---- Ten at once

void NewDuoBaoWindow1::snatchTen() {
    if (!hasEnergy()) return;
    if (!hasRoomForItem()) return;
    duobaoData.sendSnatchTen(now_->shardID);
    duobaoTenWindow.setEndFun(whileOpen([this] {
        // A shardID of zero means that the tries brought no shard; the window then stays open with
        // its list.
        const auto& ten = duobaoData.getSnatchedTen();
        if (ten && ten->shardID) leaveWithShard();
    }));
    openOver(getWindow(), duobaoTenWindow);
}

// ---- Energy

bool NewDuoBaoWindow1::hasEnergy() {
    // Both ways of snatching ask for the energy of one duel. If it is short, the dialog for
    // refilling opens here, so callers have nothing to do but return.
    if (playerInfo.isPointEnough(PlayerPoint::PT_NaiLi, energyOfDuel)) return true;
    openEnergyDialog();
    return false;
}

void NewDuoBaoWindow1::openEnergyDialog() { get("energyDialog")->setVisible(true); }

void NewDuoBaoWindow1::closeEnergyDialog() { get("energyDialog")->setVisible(false); }

void NewDuoBaoWindow1::drinkPotion() {
    // Without a potion the energy dialog stays open under the alert, so buying is still at hand.
    // The request names the potion by its place in the bag, not by its template.
    const auto potion = playerInfo.getBag().getPlayerItemByTemplateID(energyPotion);
    if (!potion) return alert.show("背包中缺少活力药水");
    itemData.sendUseItem(static_cast<std::uint8_t>(potion->Pos));
    closeEnergyDialog();
}
