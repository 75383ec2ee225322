#pragma once
#include <map>
#include <vector>

#include "client/bag/attributeRows.h"
#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "model/forgeRules.h"

struct PlayerItem;

// What the player's equipment has gained by reforging, and his treasures by refining. Rows that the tables lack are
// nullptr.
struct XiLianJingLianDataModule {
    const XiLianShangXian* getXiLianShangXInfoByLvAndType(const PlayerItem& item) const;
    const BaoWuJingLianInfo* getBaoWuJingLian(const PlayerItem& item, int refinement) const;

    packet::Reforged recordOf(const PlayerItem& item) const;
    bool hasGained(const PlayerItem& item) const { return ::hasGained(recordOf(item)); }
    // The attributes of a piece with all that it has gained. What waits for the player's word doesn't count.
    std::vector<AttributeRow> getItemAllAtt(const PlayerItem& item) const;
    // How many pieces of a template the bag can spare to refine this treasure: nothing was spent on them.
    std::uint32_t spareItems(std::uint16_t templateID, const PlayerItem& treasure) const;

    // `answered` runs with the id of the item, once its record has changed.
    using Answered = std::function<void(std::uint32_t itemID)>;
    void sendXiLian(const PlayerItem& item, int kind, int times, Answered answered);
    void sendXiLianQuXiaoTiHuan(const PlayerItem& item, bool replace);
    void sendJingLian(const PlayerItem& item, Answered answered);

    void receiveXiLianJingLian(const packet::XiLianJingLian& list);
    void receiveXiLian(const packet::XiLianDone& answer);
    void receiveXiLianQuXiaoTiHuan(const packet::XiLianQuXiaoTiHuanDone& answer);
    void receiveJingLian(const packet::JingLianDone& answer);

private:
    packet::Reforged& record(std::uint32_t itemID);

    struct OfPlayer {
        std::map<std::uint32_t, packet::Reforged> pieces;  // by item; without those that never gained anything
        OnAnswer<std::uint32_t> answered;
    };
    PerLogin<OfPlayer> player_;
};
extern XiLianJingLianDataModule xiLianJingLianData;
