/*
 * Runs a ladder of bosses numbered from 1, who have to be beaten in order, and the trade of war
 * souls for one of them as a partner. A tap chooses a boss; showData draws the hall from the
 * window's state and puts the two buttons under him. A challenge goes to the server, the fight
 * follows, and only a higher count of beaten bosses in the answer leads on to won. There the new
 * count and the souls are stored, and the next seal goes in an animation.
 */
#include "client/havoc/lingXiaoBaoDianWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/havoc/daNaoTianGongData.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/progressTimer.h"
#include "engine/sprite.h"

LingXiaoBaoDianWindow lingXiaoBaoDianWindow;

static std::string named(const char* name, int boss) { return fmt::format("{}{}", name, boss); }

// Nobody until the server has told who they are.
static const PartnerItemInfo* bossInfo(int boss) {
    // Bosses count from 1 and the list from 0, so boss 1 reads entry 0 and callers must pass at
    // least 1. A number beyond the list gives nullptr, which callers have to check.
    const auto& bosses = daNaoTianGongData.getLingXiaoBossData();
    return boss <= static_cast<int>(bosses.size())
               ? partnerInfoData.getPartnerItemInfo(bosses[static_cast<std::size_t>(boss - 1)])
               : nullptr;
}

void LingXiaoBaoDianWindow::pushWindow() {
    if (!openGame("daNaoLingXiaoBaoDian")) return;
    now_->beaten = daNaoTianGongData.getCurFinishTime(HavocGame::ThroneHall);
    onTap("btnTiaoZhan", [this] { challenge(now_->chosen); });
    onTap("btnDuiHuan", [this] { exchange(now_->chosen); });
}

void LingXiaoBaoDianWindow::showData() {
    for (int boss = 1; boss <= havocBosses; ++boss) {
        // With two beaten and the third opening, 1 and 2 get the beaten mark, 3 is grey but has no
        // seal, as the animation plays in its place, and those from 4 on are grey and sealed.
        const bool sealed = boss > now_->beaten + 1 || boss == now_->opening;
        auto* const avatar = get<Sprite>(named("avatar", boss));
        if (const PartnerItemInfo* const info = bossInfo(boss))
            avatar->setFrame(actionManage.createAvatarFrame(info->image));
        avatar->setGrey(sealed);
        get(named("beaten", boss))->setVisible(boss <= now_->beaten);
        get(named("seal", boss))->setVisible(sealed && boss != now_->opening);
    }
    const int souls = daNaoTianGongData.getLingXiaoZhanHun(), full = soulsFor(havocBosses);
    // The bar stops at 100 when there are more souls than the dearest boss costs, while the label
    // below still tells the real number.
    get<ProgressTimer>("progressZhanHun")->setPercentage(static_cast<float>(std::min(souls, full) * 100 / full));
    setText("labZhanHun", fmt::format("{}/{}", souls, full));
    get("choices")->setVisible(now_->chosen > 0);
    if (now_->chosen) standUnder(*get(named("avatar", now_->chosen)));
}

// The two buttons, at his feet but never beyond the hall.
void LingXiaoBaoDianWindow::standUnder(const Node& boss) {
    Node* const choices = get("choices");
    const Rect box = boss.screenBox();
    const Point feet = choices->parent()->toNodeSpace({box.x + box.width / 2, box.y});
    const float half = choices->size().width / 2;
    // The middle of the buttons stays half their width away from either side. The clamp needs a
    // hall that is at least as wide as they are.
    choices->setPosition(std::clamp(feet.x, half, choices->parent()->size().width - half), feet.y - 8);
}

void LingXiaoBaoDianWindow::tapped(Point point) {
    now_->chosen = tappedOf("avatar", havocBosses, point);
    if (now_->chosen) sceneManage.playBtnClick();
}

void LingXiaoBaoDianWindow::challenge(int boss) {
    if (boss > now_->beaten + 1) return alert.show(GameString::DNTG_LingXiaoNotOpen);
    if (boss <= now_->beaten) return alert.show(GameString::DNTG_LingXiaoAlreadyOpen);
    // Only boss beaten + 1 gets this far. A second tap before the answer finds the flag set and
    // sends nothing.
    if (std::exchange(now_->waits, true)) return;
    now_->chosen = 0;
    daNaoTianGongData.sendDNTG_LingXiaoBaoDian(whileOpen([this](int beaten, int zhanHun) {
        now_->waits = false;
        afterFight(true, [this, beaten, zhanHun] {
            // After a lost fight the server's count is no higher than ours, so nothing changes and
            // he can be challenged again.
            if (beaten > now_->beaten) won(zhanHun);
        });
    }));
}

// The next one's seal goes.
void LingXiaoBaoDianWindow::won(int zhanHun) {
    daNaoTianGongData.setCurFinishTime(++now_->beaten);
    daNaoTianGongData.setLingXiaoZhanHun(zhanHun);
    if (now_->beaten == havocBosses) return alert.show(GameString::DNTG_FinishAll, Alert::OK);
    // Opening keeps him grey until the animation's callback sets it back to 0 and has the window
    // drawn anew.
    const int next = now_->opening = now_->beaten + 1;
    const bool burns = next == 2 || next == 3 || next == 6;
    actionManage.createCCBAction(burns ? "menuAnimation2" : "menuAnimation3", getWindow(),
                                 middleOf(*get(named("seal", next)), *getWindow()), whileOpen([this] {
                                     now_->opening = 0;
                                     dataChanged();
                                     const Rect souls = get("labZhanHun")->screenBox();
                                     actionManage.createCCBAction(
                                         "taoziguangxiao", getWindow(),
                                         getWindow()->toNodeSpace({souls.x + souls.width, souls.y + souls.height}));
                                 }));
}

void LingXiaoBaoDianWindow::exchange(int boss) {
    const PartnerItemInfo* const info = bossInfo(boss);
    if (!info) return;
    const int need = soulsFor(boss);
    if (daNaoTianGongData.getLingXiaoZhanHun() < need)
        return alert.show(format(GameString::DNTG_LingXiaoNotEnoughZhanHun, need));
    now_->chosen = 0;
    // The handler keeps a copy of the partner's id and needs nothing else of this window's state.
    alert.show(format(GameString::WuHun_Change, need, info->name), Alert::OK_And_CANCEL,
               [partner = info->itemID] { daNaoTianGongData.sendDNTG_DuiHuan(partner); });
}
