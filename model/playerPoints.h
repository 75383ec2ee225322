#pragma once
#include <cstdint>

#include "model/enumerations.h"
#include "model/packets/player.h"

// So much stamina grows back.
inline constexpr std::uint32_t fullStamina = 150;

// Calls `visit(kind, field)` for each point that the player's record carries; kinds are PlayerPoint.
template <class Info, class Visit>
void eachPoint(Info& info, Visit visit) {
    using namespace PlayerPoint;
    visit(PT_GameToken, info.gold);
    visit(PT_YuanBao, info.yuanBao);
    visit(PT_YuPai, info.yuPai);
    visit(PT_KongQueYuPai, info.kongQueYuPai);
    visit(PT_Exp, info.exp);
    visit(PT_TiLi, info.tiLi);
    visit(PT_LingQi, info.lingQi);
    visit(PT_VipExp, info.vipExp);
    visit(PT_RechargeAmount, info.rechargeAmount);
    visit(PT_DaoHun, info.daoHun);
    visit(PT_NaiLi, info.naiLi);
    visit(PT_LingHun, info.lingHun);
    visit(PT_ShengWang, info.shengWang);
    visit(PT_RongYu, info.rongYu);
    visit(PT_XianDan, info.xianDan);
    visit(PT_GongXian, info.gongXian);
    visit(PT_JiFen, info.jiFen);
    visit(PT_XiLianShi, info.xiLianShi);
}
