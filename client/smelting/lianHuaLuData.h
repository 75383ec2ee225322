#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/common/rewardSlot.h"
#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/packets/smelting.h"

struct Partner;
struct PlayerItem;

namespace LianHuaKind {
enum Value : std::uint8_t { huoBan = 1, zhuangBei = 2, baoWu = 3 };  // partners, equipment, treasures and scriptures
}

// What may go into the smelting furnace: a partner, or a piece that lies in the bag.
struct LianHuaMaterial {
    std::shared_ptr<Partner> partner;
    std::shared_ptr<PlayerItem> item;

    std::uint32_t id() const;
    int quality() const;
    std::uint32_t rebirthPrice() const;  // in ingots
    Reward smelted() const;              // what it becomes in the fire
    Reward reward() const;               // for slots
};

// What the player has chosen: all of one kind, by partner ids or item ids.
struct LianHuaChoice {
    LianHuaKind::Value kind = LianHuaKind::huoBan;
    std::vector<std::uint32_t> ids;
};

// Smelting gives something for what is spare; rebirth makes new what has grown, and gives back what was spent on it.
struct LianHuaLuDataModule {
    using Materials = std::vector<LianHuaMaterial>;
    using Gains = std::vector<Reward>;

    // What may be smelted, and what may be reborn: the best first.
    Materials getLianHuaCostData(LianHuaKind::Value kind) const;
    Materials getChongShengCostData(LianHuaKind::Value kind) const;

    // `answered` hears what the player has got.
    void sendLianHua(const LianHuaChoice& choice, std::function<void(Gains)> answered);
    void sendChongSheng(const LianHuaChoice& choice, std::function<void(Gains)> answered);  // the first one

    void receiveLianHua(const packet::LianHuaDone& answer);
    void receiveChongSheng(const packet::ChongShengDone& answer);

private:
    struct OfPlayer {
        LianHuaChoice smelted, reborn;  // asked for last
        OnAnswer<Gains> answered;
    };
    PerLogin<OfPlayer> player_;
};
extern LianHuaLuDataModule lianHuaLuData;
