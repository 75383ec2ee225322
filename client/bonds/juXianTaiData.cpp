#include "client/bonds/juXianTaiData.h"

#include "engine/lookUp.h"

const XianYuanRow* JuXianTaiDataModule::getXianYuanItem(std::uint16_t bondID) const {
    return xianYuanInfoAry.find(bondID);
}

const ShengXingRow* JuXianTaiDataModule::getShengXingInfo(std::uint8_t stars) const {
    return shengXingInfoAry.find(stars);
}

std::uint16_t JuXianTaiDataModule::getXianYuanStatus(std::uint16_t bondID) const {
    const auto* status = lookUp(player_->status, bondID);
    return status ? *status : std::uint16_t{XianYuanStatus::UnActived};
}
