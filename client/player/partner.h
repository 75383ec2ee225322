#pragma once
#include <memory>

#include "client/bag/gameContainer.h"
#include "model/battle/mobile.h"

struct PartnerItemInfo;

inline constexpr std::int64_t PreviewPartnerID = -1;  // a partner made only to show a template

// A partner that the player owns. His values are the server's; the template gives those of a preview.
struct Partner : Mobile {
    // Makes him that template. A fresh partner gets its base values and level 1; an advanced one keeps his own.
    // An unknown id changes nothing and answers false.
    bool setPartnerItemID(std::uint16_t templateID, bool keepValues = false);
    void setLevel(std::uint16_t newLevel);

    std::uint8_t getJinJie() const;
    // What he gives when another partner consumes him.
    std::uint32_t getShengJiDevoteExp() const;

    std::int64_t partnerID = 0;
    const PartnerItemInfo* partnerItemInfo = nullptr;
    const PartnerItemInfo* partnerNextJinJieInfo = nullptr;  // none at the last step
    std::uint16_t Skill = 0;
    std::uint16_t level = 0;
    std::uint32_t currExp = 0;  // within the level
    std::uint32_t totalExp = 0;
    std::uint32_t upgradeNeedExp = 0;
    std::uint32_t Pow = 0;
    std::uint8_t strengthenLevel = 0;
    std::uint32_t strengthenExp = 0;
    std::uint32_t xingJiExp = 0;
    std::uint32_t Attack = 0, Defense = 0;
    std::uint16_t Hit = 0, Dodge = 0, Critical = 0, Block = 0, Cure = 0, BeCure = 0;
    GameContainer EquipmentBar;  // positions are EquipmentType
};
