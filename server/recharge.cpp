// Nobody can pay. Scripts do as if, and players have a gift code.
#include "server/recharge.h"

#include <stdexcept>

#include "engine/gameTable.h"
#include "engine/script.h"
#include "model/enumerations.h"
#include "model/tables/shopTables.h"
#include "server/gameServer.h"
#include "server/player.h"

static const engine::GameList<ChongZhiRow> offers{"xml/chongzhi.xml"};

std::vector<packet::Reward> rechargeGains(std::uint32_t yuan) {
    const ChongZhiRow* const offer = engine::lookUp(*offers, yuan, &ChongZhiRow::cz_rmb);
    if (!offer) return {};
    return {{GetGameItemType::Point, PlayerPoint::PT_YuanBao, offer->cz_yb + offer->lz_yb},
            {GetGameItemType::Point, PlayerPoint::PT_VipExp, offer->cz_yb}};
}

// `server recharge 648`: whoever plays has paid that many yuan.
static const engine::ServerWord rechargeWord("recharge", [](const std::vector<std::string>& words) {
    const auto gains = rechargeGains(static_cast<std::uint32_t>(std::stoul(words.at(0))));
    if (gains.empty()) throw std::runtime_error("no such offer");
    for (Account& account : GameServer::running().accounts())
        if (account.session) give(account, gains);
});
