/*
 * Reads the bond and star tables into maps and looks rows up in them. Each parse clears its map
 * first, so it replaces the old rows and pointers to them become invalid; of two rows with the
 * same key the later one stays.
 */
#include "client/juXianTai/juXianTaiData.h"

#include "engine/lookUp.h"
#include "engine/table.h"

void JuXianTaiDataModule::parseXianYuanXML() {
    xianYuanInfoAry.clear();
    for (const XianYuanRow& row : readTable<XianYuanRow>("xml/xianyuan.xml")) xianYuanInfoAry[row.xianyuanID] = row;
}

void JuXianTaiDataModule::parseShengXingXML() {
    shengXingInfoAry.clear();
    for (const ShengXingRow& row : readTable<ShengXingRow>("xml/shengxing.xml")) shengXingInfoAry[row.xingji] = row;
}

const XianYuanRow* JuXianTaiDataModule::getXianYuanItem(std::uint16_t bondID) const {
    return lookUp(xianYuanInfoAry, bondID);
}

const ShengXingRow* JuXianTaiDataModule::getShengXingInfo(std::uint8_t stars) const {
    return lookUp(shengXingInfoAry, stars);
}

// A bond without an entry for this player counts as UnActived.
std::uint16_t JuXianTaiDataModule::getXianYuanStatus(std::uint16_t bondID) const {
    const auto* status = lookUp(player_->status, bondID);
    return status ? *status : std::uint16_t{XianYuanStatus::UnActived};
}
