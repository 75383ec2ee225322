#pragma once
#include <array>
#include <cstdint>
#include <string>

// moneyfeedback.xml: the bets of a day with the god of wealth.
struct MoneyFeedbackRow {
    std::uint8_t id = 0;  // its number of the day, from 1
    std::uint32_t betMoney = 0, winMinMoney = 0, winMaxMoney = 0;
};

// zhuanpan.xml: the places of the prize wheel.
struct WheelSlot {
    std::uint8_t id = 0;    // 1 to 16
    std::uint8_t type = 0;  // GetGameItemType
    std::uint16_t itemId = 0;
    std::uint32_t number = 0;
    std::uint16_t weights = 0;  // how often it comes, against the others
    bool isBroadcast = false;
};

// velmortest.xml. Which answer is right, only the server knows.
struct Question {
    std::uint16_t id = 0;  // from 1, without gaps
    std::string content;
    std::string answer1, answer2, answer3, answer4;
};
// velmortestaward.xml
struct QuestionAward {
    std::uint8_t correctCount = 0;  // right answers of the day
    std::uint32_t tongbi = 0, yuanbao = 0, tili = 0;
};

// vipgiftbag.xml
struct VipGiftBag {
    std::uint8_t id = 0;  // 1 to 32
    std::uint16_t itemId = 0;
    std::uint32_t sourcePrice = 0, price = 0;
    std::uint8_t vipLevel = 0;
};

// limitdiscounts.xml
struct LimitDiscount {
    std::uint8_t id = 0;  // 1 to 4
    std::uint16_t itemID = 0;
    std::uint32_t yuanBao = 0;
    std::uint16_t timesID = 0;  // TimesCDType: how many are left
};
