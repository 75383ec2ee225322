#pragma once
#include <map>
#include <optional>
#include <vector>

#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/enumerations.h"
#include "model/packets/partner.h"
#include "model/tables/partnerTables.h"

struct Partner;

// Bonds between partners, and star-up.
struct JuXianTaiDataModule {
    // Nothing for an id without a row.
    const XianYuanRow* getXianYuanItem(std::uint16_t bondID) const;
    const ShengXingRow* getShengXingInfo(std::uint8_t stars) const;

    // How far the logged-in player has come with a bond: XianYuanStatus.
    std::uint16_t getXianYuanStatus(std::uint16_t bondID) const;
    void setXianYuanStatus(std::uint16_t bondID, std::uint16_t status) { player_->status[bondID] = status; }
    // Whether it makes its members stronger: two of them are enough.
    bool isActive(std::uint16_t bondID) const { return getXianYuanStatus(bondID) != XianYuanStatus::UnActived; }
    int percentOf(std::uint16_t bondID) const;  // by which it does; 0 while it sleeps
    // Active bonds that lose somebody with these partners: nobody of his kind stays.
    std::vector<const XianYuanRow*> bondsLost(const std::vector<std::int64_t>& partnerIDs) const;
    // How many of a bond's members the player has once those partners have left.
    static int membersWithout(const XianYuanRow& bond, const std::vector<std::int64_t>& leaving);
    // All his bonds still owe their reward. Wooden ones are found anywhere.
    bool mayStillBond(const Partner& partner) const;

    // Each bond pays once, as soon as it is active.
    void sendReceiveXianYuanAward(std::uint8_t bondID);
    void receiveXianYuanRecord(const packet::XianYuanRecord& record);
    bool getLingQuStatusByID(std::uint16_t bondID) const;  // whether it has
    bool rewardWaits(std::uint16_t bondID) const;
    bool getXianYuanTiShi() const;  // whether any reward waits

    const GameTable<&XianYuanRow::xianyuanID> xianYuanInfoAry{"xml/xianyuan.xml"};
    const GameTable<&ShengXingRow::xingji> shengXingInfoAry{"xml/shengxing.xml"};  // by star count

private:
    struct OfPlayer {
        std::map<std::uint16_t, std::uint16_t> status;
        std::optional<std::uint32_t> claimed;  // bond i is bit i - 1; nothing is known until the server tells
        bool claims = false;
    };
    PerLogin<OfPlayer> player_;
};
extern JuXianTaiDataModule juXianTaiData;
