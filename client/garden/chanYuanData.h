#pragma once
#include <array>
#include <functional>
#include <optional>

#include "client/lib/onAnswer.h"
#include "client/lib/ownTimer.h"
#include "client/lib/perLogin.h"
#include "model/gardenRules.h"
#include "model/packets/garden.h"

using ChanYuanPlace = packet::ChanYuanPlaces::Place;

// The garden where partners meditate: the player's own, and who sits in the halls.
struct ChanYuanDataModule {
    const packet::SelfChanYuan& getSelfChanYuanInfo() const { return player_->self; }
    bool isMeditating() const;
    bool getNewChanZuo() const { return !isMeditating(); }  // whether he may begin
    bool meditates(std::int64_t partnerID) const;           // whether he has one of the two seats
    // Places count from 1; a free one has no holder.
    const ChanYuanPlace& getPlace(int hall, int place) const;
    const ChanYuanPlace* getDaXiongBaoDianPlaceForMyself() const;  // nothing while he sits alone, or not at all

    void sendQueryChanYuanInfo();
    void sendSetZuoChanPartner(int slot, std::int64_t partnerID, std::function<void()> answered);
    void sendZuoChan(int hall, int place, std::function<void()> answered);
    void sendProtectZuoChan(std::uint16_t itemID);
    void sendStopZuoChan(std::function<void()> answered = nullptr);

    void receiveQueryChanYuanInfo(const packet::ChanYuanPlaces& places);
    void receiveSelfChanYuanInfo(const packet::SelfChanYuan& self);
    void receiveSetZuoChanPartner(const packet::SetZuoChanPartner& set);
    void receiveZuoChan(const packet::ZuoChanSat& sat);
    void receiveProtectZuoChan(const packet::ZuoChanProtected& answer);
    void receiveStopZuoChan(const packet::ZuoChanStopped& stopped);

private:
    using Hall = std::array<ChanYuanPlace, gardenPlaces>;
    struct OfPlayer {
        packet::SelfChanYuan self;
        std::array<Hall, gardenHalls> halls;
        OwnTimer stop;
        std::optional<ChanYuanPlace> wanted;  // as it stood when he asked for it
        OnAnswer<> partnerSet, sat, stopped;
    };
    ChanYuanPlace* find(int hall, int place) const;
    PerLogin<OfPlayer> player_;
};
extern ChanYuanDataModule chanYuanData;
