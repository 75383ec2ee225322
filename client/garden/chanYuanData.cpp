/*
 * Keeps the player's own meditation and a table of who sits in the halls, and exchanges both with
 * the server. Requests store a callback where the caller needs one; the matching receive method
 * updates the state first and runs the callback last, so the callback sees the new state. A timer
 * asks for the end of a meditation when its time is up. Hall 0 stands for meditating alone and has
 * no entry in the table.
 */
#include "client/garden/chanYuanData.h"

#include <utility>

#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/smallLoading.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"

ChanYuanDataModule chanYuanData;

bool ChanYuanDataModule::isMeditating() const {
    // Both tests are needed. Just after a stop EndTime equals the present second and would still
    // pass, but the timer is off. When the time has run out and the answer is pending, EndTime
    // decides.
    return player_->stop.running() && playerInfo.getNowForServerTime() <= player_->self.EndTime;
}

bool ChanYuanDataModule::meditates(std::int64_t partnerID) const {
    // An empty seat holds 0, so without the first test the id 0 would match it.
    return partnerID && (partnerID == player_->self.partnerID1 || partnerID == player_->self.partnerID2);
}

// Turns numbers counted from 1 into indexes: hall 2, place 3 is halls[1][2]. Anything out of
// range, including hall 0, gives null, so ids from packets can be passed in as they come.
ChanYuanPlace* ChanYuanDataModule::find(int hall, int place) const {
    if (hall < 1 || hall > gardenHalls || place < 1 || place > gardenPlaces) return nullptr;
    return &player_->halls[static_cast<std::size_t>(hall - 1)][static_cast<std::size_t>(place - 1)];
}

// The numbers must be in range, as the result of find is dereferenced unchecked.
const ChanYuanPlace& ChanYuanDataModule::getPlace(int hall, int place) const { return *find(hall, place); }

const ChanYuanPlace* ChanYuanDataModule::getDaXiongBaoDianPlaceForMyself() const {
    for (const Hall& hall : player_->halls)
        for (const ChanYuanPlace& place : hall)
            if (place.PlayerID && place.PlayerID == playerInfo.getPlayerID()) return &place;
    return nullptr;
}

void ChanYuanDataModule::sendQueryChanYuanInfo() { clientNet.send(packet::QueryChanYuan{}); }

const Receives<&ChanYuanDataModule::receiveQueryChanYuanInfo> receivesPlaces{chanYuanData};
void ChanYuanDataModule::receiveQueryChanYuanInfo(const packet::ChanYuanPlaces& places) {
    // The table is emptied first, so a place that the answer doesn't list becomes free.
    player_->halls = {};
    for (const ChanYuanPlace& taken : places.places)
        if (ChanYuanPlace* const place = find(taken.RoomID, taken.PlaceID)) *place = taken;
}

// The client itself ends a meditation that has run to its end.
const Receives<&ChanYuanDataModule::receiveSelfChanYuanInfo> receivesSelf{chanYuanData};
void ChanYuanDataModule::receiveSelfChanYuanInfo(const packet::SelfChanYuan& self) {
    player_->self = self;
    const std::int64_t left = secondsLeft(self.EndTime);
    // The old timer goes in any case, or it would end a meditation whose time has changed. With 90
    // seconds left the new one asks for the end after 90; with none left there is no timer.
    player_->stop.stop();
    if (left > 0) player_->stop = scheduler.every(static_cast<float>(left), [this] { sendStopZuoChan(); });
}

void ChanYuanDataModule::sendSetZuoChanPartner(int slot, std::int64_t partnerID, std::function<void()> answered) {
    player_->partnerSet = std::move(answered);
    clientNet.send(packet::SetZuoChanPartner{static_cast<std::uint8_t>(slot), static_cast<std::uint32_t>(partnerID)});
}

const Receives<&ChanYuanDataModule::receiveSetZuoChanPartner> receivesPartner{chanYuanData};
void ChanYuanDataModule::receiveSetZuoChanPartner(const packet::SetZuoChanPartner& set) {
    (set.slot == 1 ? player_->self.partnerID1 : player_->self.partnerID2) = set.partnerID;
    player_->partnerSet();
}

void ChanYuanDataModule::sendZuoChan(int hall, int place, std::function<void()> answered) {
    player_->sat = std::move(answered);
    // The place is copied before asking, so that receiveZuoChan can tell what changed meanwhile.
    // Hall 0 finds no place and leaves nothing to compare.
    if (const ChanYuanPlace* const wanted = find(hall, place)) player_->wanted = *wanted;
    clientNet.send(packet::ZuoChan{hall ? packet::ZuoChan::inHall : packet::ZuoChan::alone,
                                   static_cast<std::uint8_t>(hall), static_cast<std::uint8_t>(place)});
    smallLoading.startLoading();
}

const Receives<&ChanYuanDataModule::receiveZuoChan> receivesSeat{chanYuanData};
void ChanYuanDataModule::receiveZuoChan(const packet::ZuoChanSat& sat) {
    smallLoading.endLoading();
    // Who sits down somewhere has left his other place.
    for (Hall& hall : player_->halls)
        for (ChanYuanPlace& place : hall)
            if (sat.PlayerID && place.PlayerID == sat.PlayerID &&
                (place.RoomID != sat.RoomID || place.PlaceID != sat.PlaceID))
                place = {};
    ChanYuanPlace* const place = find(sat.RoomID, sat.PlaceID);
    if (place) {
        // A new holder must not inherit the protection of the one before, which this packet
        // doesn't overwrite. For the same holder ProtectTime is kept, and the check further down
        // relies on it.
        if (place->PlayerID != sat.PlayerID) *place = {};
        place->RoomID = sat.RoomID;
        place->PlaceID = sat.PlaceID;
        place->PlayerID = sat.PlayerID;
        place->PlayerName = sat.PlayerName;
        place->PartnerTemplate = sat.PartnerTemplate;
        place->StartTime = sat.StartTime;
        place->EndTime = sat.EndTime;
    }
    // Taken out at once, so that a later packet about somebody else raises no second message.
    const auto wanted = std::exchange(player_->wanted, std::nullopt);
    if (sat.PlayerID == playerInfo.getPlayerID()) return player_->sat();
    if (!wanted || !place) return;
    // Reached when the seat went to someone other than the player. Protection explains it first;
    // otherwise a changed holder means that another was quicker, or, with id 0, that the former
    // one left.
    if (place->ProtectTime > playerInfo.getNowForServerTime())
        alert.show(GameString::ChanYuan_QiangWeiZhi2);
    else if (sat.PlayerID != wanted->PlayerID)
        alert.show(sat.PlayerID ? sat.PlayerName + "抢先一步坐在了这里" : wanted->PlayerName + "已经起身离开了");
}

void ChanYuanDataModule::sendProtectZuoChan(std::uint16_t itemID) {
    clientNet.send(packet::ProtectZuoChan{itemID});
    smallLoading.startLoading();
}

const Receives<&ChanYuanDataModule::receiveProtectZuoChan> receivesProtection{chanYuanData};
void ChanYuanDataModule::receiveProtectZuoChan(const packet::ZuoChanProtected& answer) {
    smallLoading.endLoading();
    if (ChanYuanPlace* const place = find(answer.RoomID, answer.PlaceID)) place->ProtectTime = answer.ProtectTime;
}

void ChanYuanDataModule::sendStopZuoChan(std::function<void()> answered) {
    player_->stopped = std::move(answered);
    clientNet.send(packet::StopZuoChan{});
}

const Receives<&ChanYuanDataModule::receiveStopZuoChan> receivesEnd{chanYuanData};
void ChanYuanDataModule::receiveStopZuoChan(const packet::ZuoChanStopped& stopped) {
    if (ChanYuanPlace* const place = find(stopped.RoomID, stopped.PlaceID)) *place = {};
    // The partners stay in their seats for the next time; only the end is moved to now.
    player_->self.EndTime = static_cast<std::uint32_t>(playerInfo.getNowForServerTime());
    player_->stop.stop();
    // The timer's own request comes with no callback, so this must also work with an empty one.
    player_->stopped();
}
