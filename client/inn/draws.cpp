#include "client/inn/draws.h"

#include "client/activities/activityData.h"
#include "client/common/alert.h"
#include "client/common/timesCDConfigData.h"
#include "client/festival/xianShiShenJiangWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "model/recruitRules.h"

using namespace XianGuanHuoBanType;

int recruitTokens() { return playerInfo.getBag().getPlayerItemNumByItemTemplateID(recruitToken); }

// While the featured partner shows, the dearest draws are for him. None of those is free.
static bool isFeatured(int kind) { return kind == YuanBao288 && xianShiShenJiangWindow.isOpen(); }

bool drawIsFree(int kind) {
    if (kind == YuanBao88) return timesCDConfigData.coolDownIsOver(TimesCDType::TCDT_SuHeXiang);
    return kind == YuanBao288 && !isFeatured(kind) && timesCDConfigData.coolDownIsOver(TimesCDType::TCDT_TianMuXiang);
}

std::uint32_t drawPrice(int kind, int count) {
    if (count == 10) return tenDrawsPrice;
    if (drawIsFree(kind)) return 0;
    if (kind == YuanBao88) return betterDrawPrice;
    return kind == YuanBao288 ? bestDrawPrice : 0;
}

bool canDraw(int kind, int count) {
    if (kind == ZhaoMuLing && recruitTokens() == 0) {
        alert.show(GameString::errorTip_noToken);
        return false;
    }
    // Ten more may be asked for below the ten that came before midnight.
    if (isFeatured(kind) && !activityData.checkActivityOpening(ActivityID::AID_XianShiShenJiang)) {
        alert.show(GameString::Activity_isOver);
        return false;
    }
    return playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, drawPrice(kind, count), true) &&
           playerInfo.checkPartnerCount(1);
}

void draw(int kind, int count) {
    partnerInfoData.sendGetPartner(static_cast<std::uint8_t>(kind), static_cast<std::uint8_t>(count), isFeatured(kind),
                                   count == 1 && drawIsFree(kind));
}

// The 6th draw, the 16th and so on.
int drawsToRare() { return 10 - (playerInfo.getTianMuXiang() + 4) % 10; }
