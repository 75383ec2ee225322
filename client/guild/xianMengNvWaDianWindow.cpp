/*
 * Shows the guild's temple and lets the player worship there. state_ is empty until the server has
 * answered; ask sends either action, and its answer replaces state_ whole. The guild's record, the
 * player's contribution and timesCDConfigData supply the rest of the page. The use cost decides
 * the way of paying: at 0 worship takes contribution and sends at once, above 0 it takes ingots
 * after a confirmation.
 */
#include "client/guild/xianMengNvWaDianWindow.h"

#include <fmt/format.h>

#include <map>
#include <string>
#include <utility>

#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/timesCDConfigData.h"
#include "client/guild/xianMengData.h"
#include "client/lib/askFor.h"
#include "client/player/playerInfo.h"
#include "client/ranking/awardPreviewWindow.h"
#include "client/shops/goodsRow.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/textLabel.h"

XianMengNvWaDianWindow xianMengNvWaDianWindow;

using packet::RequestNvWaDian;
using TimesCDType::TCDT_XianMengNvWaDian;

// Gathers the award rows into one tier per level. The map brings the levels into rising order
// whatever the order of the table: rows for 2, 1 and 2 give a tier for 1 with one item, then one
// for 2 with two.
static std::vector<AwardTier> awardsByLevel() {
    std::map<int, AwardTier> tiers;
    for (const NvWaDianRow& row : *xianMengData.nvWaDianAwards) {
        AwardTier& tier = tiers[row.buildlevel];
        tier.rankTitel = fmt::format("{}级奖励", row.buildlevel);
        tier.awardItemSet.push_back({row.itemtype, row.itemid, row.item_mum});
    }
    std::vector<AwardTier> list;
    for (auto& [level, tier] : tiers) list.push_back(std::move(tier));
    return list;
}

void XianMengNvWaDianWindow::pushWindow() {
    if (!open("xianmengnvwadian")) return;
    onTap("btnCanBai", [this] { worship(); });
    onTap("btnJiangLi", [this] {
        const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
        // The last argument is the guild's level as an index from 0: level 3 gives 2. Level 0 is
        // raised to 1 first, because the unsigned subtraction would wrap around.
        openOver(getWindow(), awardPreviewWindow, AwardPreview::nvWaDian, awardsByLevel(),
                 guild ? std::max<std::size_t>(guild->nvWaDianLv, 1) - 1 : 0);
    });
    askFor(layout(), [this] { ask(RequestNvWaDian::ask); });
}

void XianMengNvWaDianWindow::ask(RequestNvWaDian::Action action) {
    xianMengData.sendNvWaDianInfo(action, whileOpen([this](const packet::NvWaDian& state) { *state_ = state; }));
}

void XianMengNvWaDianWindow::showData() {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    if (!guild) return;
    get<Digital>("digitalLV")->SetNumber(guild->nvWaDianLv);
    get<Digital>("digitalJianShe")->SetNumber(guild->exp);
    const std::uint32_t need = xianMengData.nextNeed(XianMengBuildType::NvWaDian);
    get("nodeNextLevel")->setVisible(need > 0);
    get<Digital>("digitalShengJiSuoXu")->SetNumber(need);
    // Before the first answer this shows 0, which means not yet known.
    get<Digital>("digitalShengYuCiShu")->SetNumber(*state_ ? (*state_)->timesLeft : 0);
    const std::uint32_t cost = timesCDConfigData.getUseCost(TCDT_XianMengNvWaDian);
    // While the cost is 0 the next worship is the one for contribution, and it is taken off the
    // count: 5 remaining give 4 paid ones. Once there is a cost, 5 remain 5.
    const int paid = timesCDConfigData.getRemainTimes(TCDT_XianMengNvWaDian) - (cost == 0);
    get("costGongXian")->setVisible(cost == 0);
    get("costYuanBao")->setVisible(cost > 0);
    showInkPrice(get<TextLabel>("digitalGongXian"), PlayerPoint::PT_GongXian, worshipContribution);
    setText("labGongXian", std::to_string(playerInfo.getGongXian()));
    showPrice(get<Digital>("digitalYuanBao"), PlayerPoint::PT_YuanBao, cost);
    get<Digital>("digitalYuanBaoCiShu")->SetNumber(paid);
    get<MenuItem>("btnCanBai")->setEnabled(paid > 0);
    refuseWhile("btnCanBai", [this] {
        // Until the server has told the start time the hour can't be judged and the button doesn't
        // refuse; worship then asks for the state instead.
        const bool closed = *state_ && !isWorshipTime((*state_)->startTime, playerInfo.getNowForServerTime());
        return closed ? GameString::XianMengNvWaDian_errorTime : "";
    });
}

void XianMengNvWaDianWindow::worship() {
    if (!*state_) return ask(RequestNvWaDian::ask);  // the first answer may have got lost
    const std::uint32_t cost = timesCDConfigData.getUseCost(TCDT_XianMengNvWaDian);
    // This way is paid with contribution, and having exactly worshipContribution is enough. It
    // returns before the tests for ingots.
    if (!cost) {
        if (playerInfo.getGongXian() < worshipContribution)
            return alert.show(GameString::XianMengNvWaDian_noGongXianZhi);
        return ask(RequestNvWaDian::worship);
    }
    if (timesCDConfigData.getRemainTimes(TCDT_XianMengNvWaDian) <= 0)
        return alert.show(GameString::XianMengNvWaDian_noCiShu);
    if (!playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, cost, true)) return;
    // Attempts and ingots are tested before the question, so nobody confirms a price he can't pay.
    // The answer may come after the window has closed, hence whileOpen.
    alert.ConsumePrompt(cost, PlayerPoint::PT_YuanBao, GameString::XianMengNvWaDian_costYuanBao,
                        whileOpen([this] { ask(RequestNvWaDian::worship); }));
}
