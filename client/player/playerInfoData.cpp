/*
 * Sends the player's requests to the server and applies what comes back. Each receive method is
 * bound to its packet by the Receives constant above it; it writes into playerInfo and, where
 * screens must redraw, then dispatches a refresh. The order matters, since listeners may read
 * playerInfo during the dispatch. Changing the name spans two calls: the wanted name and the
 * callback wait in player_ until the answer arrives.
 */
#include "client/player/playerInfoData.h"

#include <algorithm>

#include "client/bonds/juXianTaiData.h"
#include "client/common/getItemNotice.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/lineup/formationData.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/social/chatData.h"
#include "engine/clientNet.h"

PlayerInfoDataModule playerInfoData;

namespace {
// Gains of these are told; levels and totals show where they belong.
bool isCurrency(int kind) {
    using namespace PlayerPoint;
    // Kinds missing here, such as PT_Exp and PT_VipExp, are still updated and refreshed; they just
    // give no gain notice.
    constexpr int kinds[] = {PT_GameToken, PT_YuanBao, PT_YuPai,  PT_TiLi,      PT_LingQi, PT_DaoHun,
                             PT_NaiLi,     PT_XianDan, PT_RongYu, PT_XiLianShi, PT_LingHun};
    return std::find(std::begin(kinds), std::end(kinds), kind) != std::end(kinds);
}

// Whatever screen shows the name, hub or campaign map, hears of it.
void rename(const std::string& name) {
    // The new name is stored first and the refresh comes last, so a screen that redraws on it
    // already reads the new name.
    playerInfo.setPlayerName(name);
    chatData.rename(playerInfo.getPlayerID(), name);
    formationData.keepTrials();
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerPoint});
}
}  // namespace

void PlayerInfoDataModule::sendBuyTimes(std::uint16_t timesType) {
    clientNet.send(packet::BuyTimes{timesType});
    timesCDConfigData.waitFor(timesType);
}
void PlayerInfoDataModule::sendBuyTiLi() {
    clientNet.send(packet::BuyTiLi{packet::BuyTiLi::tiLi});
    timesCDConfigData.waitFor(TimesCDType::TCDT_BuyTiLi);  // the next one has another price
}
void PlayerInfoDataModule::sendBuyNaiLi() {
    // The same packet as for tiLi; the selector inside tells them apart, and each waits for its
    // own times type.
    clientNet.send(packet::BuyTiLi{packet::BuyTiLi::naiLi});
    timesCDConfigData.waitFor(TimesCDType::TCDT_BuyNaiLi);
}
void PlayerInfoDataModule::sendYaoQianShu() {
    clientNet.send(packet::ShakeMoneyTree{});
    timesCDConfigData.waitFor(TimesCDType::TCDT_YaoQianShu);
}
void PlayerInfoDataModule::sendPlayerZhuXianAward() { clientNet.send(packet::ClaimZhuXianAward{}); }
void PlayerInfoDataModule::sendPlayerHeadID(std::uint16_t headID) { clientNet.send(packet::PlayerHeadImage{headID}); }
void PlayerInfoDataModule::sendReceiveAward(std::uint32_t awardID) { clientNet.send(packet::ReceiveAward{awardID}); }
void PlayerInfoDataModule::sendQueryPlayerInfo() { clientNet.send(packet::QueryPlayerInfo{}); }
void PlayerInfoDataModule::sendGMCommand(const std::string& text) { clientNet.send(packet::GMCommand{text}); }

void PlayerInfoDataModule::sendUpdateNickName(const std::string& name) { clientNet.send(packet::UpdateNickName{name}); }
void PlayerInfoDataModule::sendChangePlayerName(const std::string& name, std::function<void(bool)> answered) {
    // Callback and name are stored before sending, because the answer's handler uses both. The
    // callback must be callable: it is invoked without a check.
    player_->renamed = std::move(answered);
    player_->wantedName = name;
    smallLoading.startLoading();  // a second tap would pay again
    clientNet.send(packet::ChangePlayerName{name});
}

const Receives<&PlayerInfoDataModule::receivePlayerPointValue> receivesPoint{playerInfoData};
void PlayerInfoDataModule::receivePlayerPointValue(const packet::PlayerPointValue& point) {
    // Read before the setter overwrites it, or the gain would always be 0.
    const std::uint32_t before = playerInfo.getPlayerPointByPointType(point.type);
    playerInfo.setPlayerPoint(point.type, point.value);
    // From 120 to 150 the notice says 30. A drop gives no notice, and the comparison also keeps
    // the unsigned subtraction from wrapping.
    if (point.show == 1 && point.value > before && isCurrency(point.type))
        getItemNotice.addNotice({GetGameItemType::Point, point.type, point.value - before});
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerPoint, .type = point.type});
}

const Receives<&PlayerInfoDataModule::receivePlayerUpgrade> receivesUpgrade{playerInfoData};
void PlayerInfoDataModule::receivePlayerUpgrade(const packet::PlayerUpgradeNotice& notice) {
    // The old level is saved before setPlayerLv replaces it, and only while no level-up is
    // pending. When a second one follows, 10 to 11 to 12, the saved level stays 10.
    if (!isLevelUp()) levelBefore() = playerInfo.getPlayerLv();
    playerInfo.setPlayerLv(notice.playerLv);
}

const Receives<&PlayerInfoDataModule::receivePlayerXianYuanList> receivesXianYuanList{playerInfoData};
void PlayerInfoDataModule::receivePlayerXianYuanList(const packet::PlayerXianYuanList& list) {
    for (const auto& [bondID, status] : list.bonds) {
        const XianYuanRow* const bond = juXianTaiData.getXianYuanItem(bondID);
        // A bond without a row in the client's table is skipped, and the rest of the list still
        // applies.
        if (!bond) continue;
        juXianTaiData.setXianYuanStatus(bondID, status);
        // A bond that the server names again lends nobody until the player chooses anew.
        if (playerInfo.getXianYuanItem() == bond) {
            // The bond and its partner are cleared together. Setting the ID to 0 also sorts the
            // partners again, so the former assistant loses his place behind the line-up.
            playerInfo.setXianYuanItem(nullptr);
            playerInfo.setXianYuanPartnerID(0);
        }
        // The map holds only bonds with another status. Erasing an absent ID does nothing, and
        // naming a bond twice overwrites its entry.
        if (status == XianYuanStatus::UnActived)
            playerInfo.getActivedXianYuanAry().erase(bondID);
        else
            playerInfo.getActivedXianYuanAry()[bondID] = bond;
    }
}

const Receives<&PlayerInfoDataModule::receivePlayerPower> receivesPower{playerInfoData};
void PlayerInfoDataModule::receivePlayerPower(const packet::UpdatePlayerPower& update) {
    playerInfo.setPower(update.power);
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PowerInfo});
}

const Receives<&PlayerInfoDataModule::receivePlayerZhuXian> receivesZhuXian{playerInfoData};
void PlayerInfoDataModule::receivePlayerZhuXian(const packet::PlayerZhuXian& quest) {
    // Unlike the power and head handlers, this one dispatches no refresh.
    playerInfo.setCurTask(quest.taskID, quest.progress);
}

const Receives<&PlayerInfoDataModule::receivePlayerHeadID> receivesHeadID{playerInfoData};
void PlayerInfoDataModule::receivePlayerHeadID(const packet::PlayerHeadImage& head) {
    // An ID of 0 makes getPlayerHeadImg fall back to template 1.
    playerInfo.setHeadImageID(head.headImageID);
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerPoint});
}

const Receives<&PlayerInfoDataModule::receiveUpdateNickName> receivesNickName{playerInfoData};
void PlayerInfoDataModule::receiveUpdateNickName(const packet::NickNameUpdated& answer) {
    // Here 0 means success and the new name comes with the answer; any other result leaves the
    // name alone.
    if (answer.result == 0) rename(answer.playerName);
}

const Receives<&PlayerInfoDataModule::receiveChangePlayerName> receivesChangedName{playerInfoData};
void PlayerInfoDataModule::receiveChangePlayerName(const packet::PlayerNameChanged& answer) {
    smallLoading.endLoading();
    // The opposite of receiveUpdateNickName: nonzero means success, and the name is the one
    // remembered when the request was sent.
    if (answer.result != 0) rename(player_->wantedName);
    // Called last and on failure too, so on success the callback already finds the new name in
    // playerInfo.
    player_->renamed(answer.result != 0);
}
