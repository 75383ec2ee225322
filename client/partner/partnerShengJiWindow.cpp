/*
 * Raises the level of one partner, either by consuming other partners or by spending souls.
 * pushWindow keeps his id and ties the buttons to their actions; showData looks him up again and
 * redraws his values, the chosen ones with a forecast, and the price in souls. The chosen ones are
 * shared with partnerSelectWindowNew through partnerInfoData and are forgotten on closing. Each
 * action checks the partner and the purse before it sends a request, and the answer leads to
 * celebrate, which compares his level with the one before.
 */
#include "client/partner/partnerShengJiWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/alert.h"
#include "client/common/money.h"
#include "client/common/rewardSlot.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/menu/wayIn.h"
#include "client/partner/leaving.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerSelectWindowNew.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/progressTimer.h"
#include "model/altarRules.h"
#include "model/growthRules.h"

PartnerShengJiWindow partnerShengJiWindow;

namespace {

// What completes his level.
std::uint32_t missingExp(const Partner& partner) {
    // The minimum keeps the unsigned subtraction from wrapping: 30 of 100 leaves 70, and 120 of
    // 100 leaves 0.
    return partner.upgradeNeedExp - std::min(partner.currExp, partner.upgradeNeedExp);
}

// Of five levels at once he rises as many as the player's own allows and his purse can pay.
std::string fiveLevels(const Partner& partner) {
    // A partner at 10 under a player at 13 can reach 13 here, not 15.
    const int highest = std::min(partner.level + 5, playerInfo.getPlayerLv());
    if (partner.level >= highest || missingExp(partner) == 0) return "";
    // Every point of exp costs one soul and one coin alike, so the smaller of the two stocks is
    // the limit.
    const std::uint32_t purse = std::min(playerInfo.getDaoHun(), playerInfo.getGold());
    std::uint32_t price = missingExp(partner);
    int reached = partner.level + 1;
    // The first level costs what is still missing, each further one its whole row of the table.
    // From level 10 with 70 missing, and 120 and 150 for the next two, a purse of 200 pays 70 +
    // 120 = 190 and stops at 12: two levels.
    for (; reached < highest; ++reached) {
        const auto next = partnerInfoData.getUpGradNeedExpBy(reached, partner.partnerItemInfo->quality).value_or(0);
        if (price + next > purse) break;
        price += next;
    }
    return fmt::format("升{}级，道魂铜钱各 {}", reached - partner.level, price);
}

// How full the bar of his level is with so much exp. One that takes nothing is full.
float percentage(const Partner& partner, std::uint32_t exp) {
    // With 45 of 60 this gives 75. The test of the divisor also avoids a division by zero.
    return partner.upgradeNeedExp ? 100.f * static_cast<float>(exp) / static_cast<float>(partner.upgradeNeedExp) : 100;
}

// Nobody outgrows the player.
bool isAtTop(const Partner& partner) { return playerInfo.getPlayerLv() <= partner.level || missingExp(partner) == 0; }

// What growthBy foretells: the level reached and what is left over there. A negative surplus is
// the exp still missing for the next level.
struct Growth {
    int level;
    std::int64_t surplus;  // from 0 on he is full: the player's level holds him back, and the rest is lost
};

// What so much exp makes of him.
Growth growthBy(const Partner& partner, std::uint32_t exp) {
    // The sum is made in 64 signed bits, since the surplus goes below zero whenever the level
    // isn't completed.
    Growth growth{partner.level, std::int64_t{partner.currExp} + exp - partner.upgradeNeedExp};
    // Each round enters a level and takes off what that one needs in turn. At level 10 with 30 of
    // 100, 200 exp leave 130; level 11 needs 120, so 10 remain. If the player is at 11, it ends
    // there with 10 lost. If he is at 12 and that level needs 150, it ends at 12 with -140, so
    // nothing is lost.
    while (growth.surplus >= 0 && growth.level < playerInfo.getPlayerLv()) {
        const auto next = partnerInfoData.getUpGradNeedExpBy(static_cast<std::uint16_t>(++growth.level),
                                                             partner.partnerItemInfo->quality);
        growth.surplus -= next.value_or(0);
        // A level without a price is the end of the table; going on would raise him for nothing.
        if (next.value_or(0) == 0) break;
    }
    return growth;
}

// Whether there is exp and the player can pay it; says what is wrong.
bool mayPay(std::uint32_t exp) {
    // The comma shows the alert first and then makes the whole expression false.
    if (exp == 0) return alert.show(GameString::partner_Select), false;
    return playerInfo.isPointEnough(PlayerPoint::PT_GameToken, exp, true);
}

// Whoever has been trained is worth more at the altar. Empty if none of the chosen ones is.
std::string whatTheAltarGives() {
    // One figure serves both as the exp gained and as its price in coins, so it can be set
    // directly against the souls.
    const std::uint32_t exp = partnerInfoData.getConsumePartnerExpAndNeedTongQian();
    std::uint32_t souls = 0;
    for (const auto& partner : partnerInfoData.getSelectedConsumePartnerSet())
        souls += offeredWorth(*partner->partnerItemInfo, partner->level, partner->totalExp);
    // The warning needs a real loss: 500 souls against 500 exp gives no text.
    if (souls <= exp) return "";
    const std::string later = openingLevel(SysytemID::XianJi);
    // If openingLevel has no text to give, "上" takes its place, so that the sentence still reads
    // well.
    return fmt::format("这样只得{}点经验，{}祭坛能换{}点道魂。确定升级？", exp, later.empty() ? "上" : later, souls);
}

}  // namespace

void PartnerShengJiWindow::pushWindow(std::int64_t partnerID) {
    // The partner is looked up first, so that an unknown id doesn't open a window with nobody in
    // it.
    if (!playerInfo.getPartner(partnerID) || !open("partnerShengJiwin")) return;
    now_->partnerID = partnerID;
    // Without anybody to consume, only souls can raise him.
    showTabs({{"tabBtnShengJi", "node_KaPai"}, {"tabBtnSoulShengJi", "node_Hun"}},
             playerInfo.getConsumePartnerAry(partnerID).empty(), [this](std::size_t tab) { now_->bySoul = tab == 1; });
    onTap("btn_AtuoAdd", [this] { addAutomatically(); });
    onTap("btn_ShengJi", [this] { consume(); });
    onTap("btn_SoulShengJi", [this] { raiseBySoul(1); });
    onTap("btn_SoulShengJi5", [this] { raiseBySoul(5); });
}

// Who was chosen is chosen for this partner only.
void PartnerShengJiWindow::closed() { partnerInfoData.clearSelectedConsumePartnerSet(); }

// Redraws everything from the partner as he is now. He is looked up by id each time, because he
// may be gone since the window opened; then the old picture stays.
void PartnerShengJiWindow::showData() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner) return;
    showHim(*partner);
    showChosen(*partner);
    showSoul(*partner);
    // While he is the one in feedingPartner, all four actions are locked.
    for (const char* const button : {"btn_AtuoAdd", "btn_ShengJi", "btn_SoulShengJi", "btn_SoulShengJi5"})
        get<MenuItem>(button)->setEnabled(partner->MobileItemID != feedingPartner);
    // The automatic choice isn't among these, since addAutomatically checks isAtTop itself. The
    // handler holds the shared pointer by value, so the partner outlives this call.
    for (const char* const button : {"btn_ShengJi", "btn_SoulShengJi", "btn_SoulShengJi5"})
        refuseWhile(button, [partner] { return isAtTop(*partner) ? GameString::partner_LevelMax : ""; });
}

// Draws what depends on the partner alone: picture, name, level, the three values with their
// growth, and the bar of the exp he already has.
void PartnerShengJiWindow::showHim(const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    showPortrait(layout(), "imgQuality", "imgPicture", info);
    showRank(layout(), info, partner.level);
    showStat(layout(), "label_Attck", "label_Attck_Add", partner.Attack, info.GrowAttack);
    showStat(layout(), "label_Def", "label_Def_Add", partner.Defense, info.GrowDefense);
    showStat(layout(), "label_Life", "label_Life_Add", partner.HP, info.GrowHP);
    get<ProgressTimer>("progressNoeExp")->setPercentage(percentage(partner, partner.currExp));
    showPurse(get("purse"), PlayerPoint::PT_GameToken);
}

// Draws the forecast for the chosen ones and the slots that hold them. It reads the selection
// afresh, so it has to run again after every change of it.
void PartnerShengJiWindow::showChosen(const Partner& partner) {
    const std::uint32_t exp = partnerInfoData.getConsumePartnerExpAndNeedTongQian();
    setText("Digital_GetExp", std::to_string(exp));
    showPrice(get("cost"), PlayerPoint::PT_GameToken, exp);
    const Growth growth = growthBy(partner, isAtTop(partner) ? 0 : exp);
    // A surplus of exactly 0 fills his bar to the brim and wastes nothing; with 10 left over, the
    // text names 10 lost points.
    const bool wastes = exp > 0 && growth.surplus > 0;
    setText("labGrowth", wastes ? fmt::format("升到{}级，浪费{}经验", growth.level, growth.surplus)
                         : growth.level > partner.level ? fmt::format("可以升到{}级", growth.level)
                         : exp > 0                      ? "橙色是这一次将得的经验"
                                                        : "");
    get("labGrowth")->setColor(wastes ? colorLib::BadInk : getInkByQuality(1));
    // Who is chosen brings nothing while souls are spent.
    get<ProgressTimer>("progressNextExp")
        ->setPercentage(percentage(partner, partner.currExp + (now_->bySoul ? 0 : exp)));

    // Makes the handler of a slot. It copies the ids, because the handler runs long after the
    // reference to the partner has ended. A tapped id of 0 opens the list without going to anyone.
    const auto choose = [this, id = partner.partnerID](std::int64_t tapped) {
        return [=, this] { openOver(getWindow(), partnerSelectWindowNew, id, tapped); };
    };
    const auto chosen = partnerInfoData.getSelectedConsumePartnerSet();
    // The slots count from 0, the names of their nodes from 1. With two chosen, slots 0 and 1 show
    // heads and the others their add button.
    for (std::size_t slot = 0; slot < mostConsumed; ++slot) {
        const std::string number = std::to_string(slot + 1);
        Node* const head = get("btn_Award_" + number);
        auto* const add = get<MenuItem>("btn_Add_" + number);
        const bool taken = slot < chosen.size();
        head->setVisible(taken);
        add->setVisible(!taken);
        add->setEnabled(partner.MobileItemID != feedingPartner);
        // The handler is set on hidden buttons as well, so a slot that becomes free needs no
        // further care.
        onTap(add, choose(0));
        if (taken)
            showReward(head, {GetGameItemType::Partner, chosen[slot]->MobileItemID, 1},
                       choose(chosen[slot]->partnerID));
    }
}

// Draws the price of his next level in souls. Since a point of exp costs one soul and one coin,
// the same number stands in all three places: at 30 of 100 each shows 70.
void PartnerShengJiWindow::showSoul(const Partner& partner) {
    const std::uint32_t missing = missingExp(partner);
    get("nodeNextLevel")->setVisible(partner.upgradeNeedExp > 0);
    get("labHighest")->setVisible(partner.upgradeNeedExp == 0);
    showReward(get("soul"), {GetGameItemType::Point, PlayerPoint::PT_DaoHun, 1});
    get("soul")->get("count")->setVisible(false);
    setText("Digital_SoulGetExp", std::to_string(missing));
    setText("Digital_NeedSoul", std::to_string(missing));
    setText("Digital_HaveSoul", std::to_string(playerInfo.getDaoHun()));
    get("Digital_HaveSoul")->setColor(playerInfo.getDaoHun() < missing ? colorLib::BadInk : getInkByQuality(1));
    showPrice(get("soulCost"), PlayerPoint::PT_GameToken, missing);
    setText("labFiveLevels", fiveLevels(partner));
}

// Fills the selection from sparePartners until he can take no more. The checks come in the order
// of their reasons: he is at the top, the slots are full, or the exp suffices already. If nobody
// could be added, the last alert tells why.
void PartnerShengJiWindow::addAutomatically() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner) return;
    if (isAtTop(*partner)) return alert.show(GameString::partner_LevelMax);
    const std::size_t before = partnerInfoData.getSelectedConsumePartnerSet().size();
    if (before == mostConsumed) return alert.show(GameString::partner_SelectMax);
    // Asked again before each addition, as each one changes the exp of the selection. Reaching the
    // player's level isn't enough: the bar of that level has to be full too.
    const auto isFull = [&] {
        return growthBy(*partner, partnerInfoData.getConsumePartnerExpAndNeedTongQian()).surplus >= 0;
    };
    if (isFull()) return alert.show("经验已经够了，再多就浪费了");
    const auto spare = sparePartners(now_->partnerID);
    for (const std::int64_t partnerID : spare)
        if (!isFull()) partnerInfoData.setSelectedConsumePartnerSet(partnerID);
    // At least one of them was added then, as he wasn't full when the loop began.
    if (!spare.empty()) return;
    // If as many are chosen as there are candidates, nobody is left at all; otherwise there are
    // some whom sparePartners holds back.
    const bool nobodyLeft = playerInfo.getConsumePartnerAry(now_->partnerID).size() == before;
    alert.show(nobodyLeft ? GameString::partner_NoSelectCount : GameString::partner_StillWanted);
}

// Sends the chosen ones to be consumed, after a question if that would cost the player something
// worth knowing. Nothing is taken from the selection here.
void PartnerShengJiWindow::consume() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner || !mayPay(partnerInfoData.getConsumePartnerExpAndNeedTongQian())) return;
    // Prepared before the question, since it runs either at once or as the answer to the alert.
    // The level is noted now, so that celebrate can tell later whether it rose.
    const auto send = whileOpen([this, level = partner->level] {
        partnerInfoData.sendStrengthenPartner(static_cast<std::uint32_t>(now_->partnerID),
                                              partnerInfoData.getSelectedConsumePartnerIdSet(),
                                              whileOpen([this, level] { celebrate(level); }));
    });
    // Kept in a variable so that both iterators belong to the same set.
    const auto ids = partnerInfoData.getSelectedConsumePartnerIdSet();
    const std::string lost = nameLosses({ids.begin(), ids.end()});
    const std::string waste = whatTheAltarGives();
    if (lost.empty() && waste.empty()) return send();
    // The text about the altar ends with its own question, so the short one is added only without
    // it.
    alert.show(lost + (waste.empty() ? "确定升级？" : waste), Alert::OK_And_CANCEL, send);
}

// For several levels he needs what one takes; the server gives as many as the player can pay.
void PartnerShengJiWindow::raiseBySoul(std::uint16_t levels) {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner || !mayPay(missingExp(*partner))) return;
    // Exactly enough will do: 70 souls pay for 70 missing points.
    if (missingExp(*partner) > playerInfo.getDaoHun()) return alert.show(GameString::errorTip_noDaoHun);
    partnerInfoData.sendStrengthenPartnerSoul(static_cast<std::uint32_t>(partner->partnerID), levels,
                                              whileOpen([this, level = partner->level] { celebrate(level); }));
}

// Exp alone fills his bar; only a new level has its fanfare.
void PartnerShengJiWindow::celebrate(int levelBefore) {
    // Looked up again, because this runs after the answer: from 12 to 13 he is celebrated, from 12
    // to 12 he isn't.
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner || partner->level <= levelBefore) return;
    get("animation_ShengJi")->setVisible(true);
    get<Layout>("animation_ShengJi")->run("tl_ShengJi");
}
