#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/packets/altar.h"

// What the altar could turn a partner into. No table has any yet.
struct AltarAdvance {
    std::uint16_t id = 0;
    std::uint16_t partnerID = 0;  // the template he would have
    std::uint32_t zhi = 0;        // soul points
};

// Requests to the altar, and its answers. Who asks checks first.
struct XianJiDataModule {
    // `answered` hears how many soul points there were.
    void sendImmolatePartner(const std::vector<std::uint32_t>& partnerIDs,
                             std::function<void(std::uint32_t daoHun)> answered);
    void sendChuanCheng(std::uint32_t donorID, std::uint32_t heirID, bool paid, std::function<void()> answered);

    void receiveImmolatePartner(const packet::PartnerImmolated& answer);
    void receiveChuanCheng(const packet::ChuanCheng& answer);

    std::map<std::uint16_t, AltarAdvance> advanceInfoAry;  // by the template that he has

private:
    struct OfPlayer {
        OnAnswer<std::uint32_t> immolated;
        OnAnswer<> inherited;
    };
    PerLogin<OfPlayer> player_;
};
extern XianJiDataModule xianJiData;
