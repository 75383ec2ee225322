// Nobody can pay. Scripts do as if, and players have a gift code.
#include "server/recharge.h"

#include <stdexcept>

#include "engine/gameTable.h"
#include "model/enumerations.h"
#include "model/tables/shopTables.h"
#include "server/activities.h"
#include "server/player.h"
#include "server/playerWord.h"
#include "server/rechargeAwards.h"

static const engine::GameList<ChongZhiRow> offers{"xml/chongzhi.xml"};

bool recharge(Account& account, std::uint32_t yuan, bool isGift) {
    const ChongZhiRow* const offer = engine::lookUp(*offers, yuan, &ChongZhiRow::cz_rmb);
    if (!offer) return false;
    const std::uint32_t onTop = offer->onTop(isGift || activityRuns(ActivityID::AID_ShuangBeiFanhuan));
    givePoint(account, PlayerPoint::PT_YuanBao, offer->cz_yb + onTop);
    givePoint(account, PlayerPoint::PT_VipExp, offer->cz_yb);
    awardRecharge(account, yuan, offer->cz_yb);
    return true;
}

// `server recharge 648`: whoever plays has paid that many yuan.
static const PlayerWord rechargeWord("recharge", [](Account& account, const auto& words) {
    const auto yuan = static_cast<std::uint32_t>(std::stoul(words.at(0)));
    if (!recharge(account, yuan)) throw std::runtime_error("no such offer");
});
