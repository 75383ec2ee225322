#pragma once
#include <map>

#include "client/lib/perLogin.h"
#include "model/enumerations.h"
#include "model/tables/partnerTables.h"

// Bonds between partners, and star-up.
inline struct JuXianTaiDataModule {
    void parseXianYuanXML();  // the first table of all: the partner kinds name their bonds
    void parseShengXingXML();

    // Nothing for an id without a row.
    const XianYuanRow* getXianYuanItem(std::uint16_t bondID) const;
    const ShengXingRow* getShengXingInfo(std::uint8_t stars) const;

    // How far the logged-in player has come with a bond: XianYuanStatus.
    std::uint16_t getXianYuanStatus(std::uint16_t bondID) const;
    void setXianYuanStatus(std::uint16_t bondID, std::uint16_t status) { player_->status[bondID] = status; }

    std::map<std::uint16_t, XianYuanRow> xianYuanInfoAry;   // by bond id
    std::map<std::uint8_t, ShengXingRow> shengXingInfoAry;  // by star count

private:
    struct OfPlayer {
        std::map<std::uint16_t, std::uint16_t> status;
    };
    PerLogin<OfPlayer> player_;
} juXianTaiData;
