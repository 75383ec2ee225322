/*
 * Declares the messages of several separate games and offers, one section for each. The sections
 * share no types, and a request usually has an answer with the same packetID, told apart by
 * direction. Some answers carry a result, others a bit mask of what has been taken so far, and one
 * is empty because its arrival says enough. Masks count from bit 0 while the numbers in requests
 * count from 1.
 */
#pragma once
#include <string>

#include "engine/packet.h"
#include "model/netPacketID.h"
#include "model/packets/reward.h"

// Games of chance, offers and festivals. How often each can be played, the times records tell.
namespace packet {

// --- the god of wealth
struct MoneyFeedback {
    static constexpr auto packetID = netPacketID::MoneyFeedbackPacketID;
    std::uint8_t bet = 0;  // its number of the day
};
struct MoneyFedBack {
    static constexpr auto packetID = netPacketID::MoneyFeedbackPacketID;
    std::uint32_t yuanBao = 0;
};

// --- the prize wheel
struct SpinWheel {
    static constexpr auto packetID = netPacketID::ZhuangPanBeginPacketID;
    // A code and not a count: 2 stands for ten spins. ExchangeLanterns differs, since its sets is
    // the count itself.
    std::uint8_t kind = 0;  // 1 once, 2 ten times
};
struct WheelSpun {
    static constexpr auto packetID = netPacketID::ZhuangPanBeginPacketID;
    // A refusal has no code of its own, so the receiver must check for an empty list before it
    // reads the first slot.
    engine::List<std::uint8_t, std::uint8_t> slots;  // none: refused
};
struct QueryWheelWinners {
    static constexpr auto packetID = netPacketID::ZhuangPanAwardPacketID;
    std::uint8_t unused = 0;
};
struct WheelWinners {
    static constexpr auto packetID = netPacketID::ZhuangPanAwardPacketID;
    struct Row {
        std::string playerName;
        std::uint8_t slot = 0;
    };
    engine::List<std::uint8_t, Row> winners;
};

// --- the quiz
struct AnswerQuestion {
    static constexpr auto packetID = netPacketID::AnswerVelMorTestPacketID;
    std::uint16_t questionID = 0;
    std::uint8_t answer = 0;  // 1 to 4
};
struct QuestionAnswered {
    static constexpr auto packetID = netPacketID::AnswerVelMorTestPacketID;
    std::uint8_t right = 0;
};

// --- the wishing pool
struct WishingPool {
    static constexpr auto packetID = netPacketID::XuYuanChiInfoPacketID;
    struct Row {
        std::uint8_t day = 0;  // 1 to 7
        std::uint32_t yuanBao = 0;
    };
    engine::List<std::uint8_t, Row> days;
};
// Names no day, although WishingPool lists the amounts day by day; one claim is for whatever the
// server finds due.
struct ClaimWishes {
    static constexpr auto packetID = netPacketID::ReceiveXuYuanAwardPacketID;
    std::uint8_t unused = 0;
};

// --- the featured partner
struct FeaturedStages {
    static constexpr auto packetID = netPacketID::XianShiInfoPacketID;
    struct Row {
        std::uint8_t id = 0;        // 1 to 4
        // To be held against draws in FeaturedDraws: with a cishu of 10 and 7 draws made, three
        // are still to go.
        std::uint16_t cishu = 0;    // after so many draws
        std::uint16_t partner = 0;  // template; the first one is featured
    };
    engine::List<std::uint8_t, Row> stages;
};
struct FeaturedDraws {
    static constexpr auto packetID = netPacketID::XianShiTimePacketID;
    std::uint16_t draws = 0;
};

// --- gift bags for VIP levels. Bag i is bit i - 1.
struct BuyVipGift {
    static constexpr auto packetID = netPacketID::VipGiftBagPacketID;
    std::uint8_t bagID = 0;
};
// Brings the bag just bought along with the whole mask, so the receiver can replace its mask and
// needn't set the bit itself. VipGiftsBought brings the mask alone, under another ID.
struct VipGiftBought {
    static constexpr auto packetID = netPacketID::VipGiftBagPacketID;
    std::uint8_t bagID = 0;
    // Bags 1 and 3 give bits 0 and 2, which is 5. With 32 bits, bag 32 is the last that fits.
    std::uint32_t bought = 0;
};
struct VipGiftsBought {
    static constexpr auto packetID = netPacketID::VipGiftInfoPacketID;
    std::uint32_t bought = 0;
};

// --- discounts
struct BuyDiscount {
    static constexpr auto packetID = netPacketID::LimitDiscountsPacketID;
    std::uint8_t slot = 0;  // 1 to 4
};
struct DiscountBought {
    static constexpr auto packetID = netPacketID::LimitDiscountsPacketID;
    std::uint8_t slot = 0;
};

// --- meals
struct QueryMeal {
    static constexpr auto packetID = netPacketID::ZhaiFanInfoPacketID;
    std::uint8_t unused = 0;
};
struct Meal {
    static constexpr auto packetID = netPacketID::ZhaiFanInfoPacketID;
    // Two moments and not a number of meals.
    std::uint32_t served = 0, eaten = 0;  // in server time
};
struct EatMeal {
    static constexpr auto packetID = netPacketID::ChiZhaiPacketID;
    std::uint8_t unused = 0;
};

// --- the Mid-Autumn festival
struct QueryMoonGift {
    static constexpr auto packetID = netPacketID::ZhongqiuSongLiPacketID;
    std::uint8_t unused = 0;
};
struct MoonGift {
    static constexpr auto packetID = netPacketID::ZhongqiuSongLiPacketID;
    std::uint8_t type = 0;  // GetGameItemType
    std::uint16_t itemID = 0;
};
// Doesn't say which gift is meant, so the server has to know by itself what MoonGift has told the
// player.
struct ClaimMoonGift {
    static constexpr auto packetID = netPacketID::LingQuZhongqiuSLPacketID;
    std::uint8_t unused = 0;
};
struct QueryMoonBowl {
    static constexpr auto packetID = netPacketID::ZhongqiuJuBbaoPengPacketID;
    std::uint8_t unused = 0;
};
struct MoonBowl {
    static constexpr auto packetID = netPacketID::ZhongqiuJuBbaoPengPacketID;
    struct Row {
        std::uint32_t id = 0, tier = 0, yuan = 0, type = 0, itemID = 0, number = 0;
    };
    engine::List<std::uint8_t, Row> rewards;
};
// Answered under the same ID by MoonBowlRecord, which holds the state of all tiers and not just of
// the one claimed.
struct ClaimMoonBowl {
    static constexpr auto packetID = netPacketID::LingQuZhongqiuJBPPacketID;
    std::uint8_t tier = 0;  // 1 to 4
};
// Also sent unasked. Tier i is bit i - 1.
struct MoonBowlRecord {
    static constexpr auto packetID = netPacketID::LingQuZhongqiuJBPPacketID;
    // Only claimed is a mask; yuan is an amount. Once tiers 1 and 2 are taken, claimed is 3, and
    // tier 4 adds 8 to make 11.
    std::uint16_t yuan = 0, claimed = 0;
};
struct ExchangeLanterns {
    static constexpr auto packetID = netPacketID::ZhongqiuDuiHuanPacketID;
    std::uint8_t sets = 0;  // 1 or 10
};
// Has no fields at all, not even an unused byte; the packet itself is the answer.
struct LanternsExchanged {
    static constexpr auto packetID = netPacketID::ZhongqiuDuiHuanPacketID;
};
struct QueryExchanges {
    static constexpr auto packetID = netPacketID::ZhongqiuDuiHuanJiLuPacketID;
    std::uint8_t unused = 0;
};
struct Exchanges {
    static constexpr auto packetID = netPacketID::ZhongqiuDuiHuanJiLuPacketID;
    // The numbers have 32 bits here, while MoonGift has 8 for its type and 16 for its itemID, so
    // the two can't be read alike.
    struct Row {
        std::string playerName;
        std::uint32_t type = 0, itemID = 0, number = 0;
    };
    engine::List<std::uint8_t, Row> exchanges;
};

}  // namespace packet
