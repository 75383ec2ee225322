/*
 * Runs the furnace: the player fills its slots by hand or by a drawn batch, and what lies there is
 * smelted or, on the other tab, reborn. Whatever changes the slots writes to now_->choice, and
 * showData() draws from it through chosen(), which first drops what the player no longer has. A
 * tap on the fire goes through burn(), which checks and asks, then partWith(), then send(). The
 * server's answer moves the materials from the choice to now_->burning, and showGains() plays the
 * fire before it opens the window with the gains.
 */
#include "client/smelting/lianHuaLuWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "client/bag/itemTemplateData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/gainsWindow.h"
#include "client/common/getItemNotice.h"
#include "client/common/money.h"
#include "client/common/needs.h"
#include "client/forge/partWith.h"
#include "client/garden/chanYuanData.h"
#include "client/lib/commonLib.h"
#include "client/lineup/formationData.h"
#include "client/menu/wayIn.h"
#include "client/partner/leaving.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/smelting/lianHuaLuSelectWindow.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/format.h"
#include "engine/random.h"
#include "model/growthRules.h"
#include "model/itemRules.h"
#include "model/smeltingRules.h"

LianHuaLuWindow lianHuaLuWindow;
LianHuaLuShuoMingWindow lianHuaLuShuoMingWindow;

namespace {

// Slots 1 to 5 show what is to be smelted by position; slot 6 stands alone for rebirth and shows
// the first thing chosen.
constexpr int slots = 6, rebirthSlot = 6;
constexpr LianHuaKind::Value kinds[] = {LianHuaKind::huoBan, LianHuaKind::zhuangBei, LianHuaKind::baoWu};

// Whether another of his kind, trained no less, stays when he goes with those.
bool isSpare(const Partner& partner, const std::vector<std::uint32_t>& going) {
    // Whoever is in the batch already doesn't count as staying, so of two equal partners one can
    // go and the other can't. The pairs compare the step first and the level only on a tie: a twin
    // at step 3, level 1 covers a partner at step 2, level 50.
    return std::ranges::any_of(playerInfo.getSortPartnerAry(), [&](const auto& other) {
        return other->partnerID != partner.partnerID && std::ranges::count(going, other->partnerID) == 0 &&
               other->partnerItemInfo->fuid == partner.partnerItemInfo->fuid &&
               std::pair(other->getJinJie(), other->level) >= std::pair(partner.getJinJie(), partner.level);
    });
}

// What the player has to choose himself. Treasures that can be smelted are purple or better, all of them.
bool isDear(const LianHuaMaterial& one) {
    // fill() keeps these out of a batch, and burn() asks the same of equipment and treasures to
    // decide how strongly to warn.
    return one.quality() >= PartnerQuality::gold ||
           (one.partner && (isTwinOfFighter(*one.partner) || formationData.fightsInTrial(one.partner->partnerID))) ||
           (one.item && isStillWanted(*one.item));
}

// Reads the item of what it is given, so partners must not be passed in. Both callers branch on
// that first.
std::string warnOfFedTreasures(const std::vector<LianHuaMaterial>& materials) {
    const bool any = std::ranges::any_of(materials, [](const LianHuaMaterial& one) {
        return isTreasure(one.item->ItemTemplateInfo) && (one.item->StrengthenLv || one.item->StrengthenExp);
    });
    return any ? "宝物强化花掉的铜钱不会还，直接喂给别的宝物更省。\n" : "";
}

// What comes back, and what doesn't.
std::string beforeRebirth(const LianHuaMaterial& one) {
    // A piece is either a treasure, which may get the warning about coins that are lost, or
    // equipment, which gets the sum that is paid back. The two lines exclude each other.
    if (one.item)
        return warnOfFedTreasures({one}) +
               (isTreasure(one.item->ItemTemplateInfo)
                    ? ""
                    : fmt::format("强化花掉的{}铜钱会还给你。\n",
                                  strengthenCostAll(one.item->ItemTemplateInfo, one.item->StrengthenLv))) +
               GameString::lianHuaLuWindow_ZiSeZhuangBei;
    std::string lost = nameTrials({one.partner->partnerID});
    // Step 0 adds no line. For higher steps, what advanceCoins() gives for step 0 is taken off, as
    // the partner has that step without advancing.
    if (const int step = one.partner->getJinJie())
        lost += fmt::format("进阶花掉的{}铜钱不会还。\n", advanceCoins(step) - advanceCoins(0));
    // No line appears if the experience comes to zero points.
    if (const auto exp = savedExp(one.partner->totalExp))
        lost += fmt::format("经验化作{}点道魂，再用来修炼要花同样多的铜钱。\n", exp);
    return lost + GameString::lianHuaLuWindow_ZiSeHuoBan;
}

// Nothing, if nothing is lost that the player would miss.
std::string beforeSmelting(const LianHuaChoice& choice, const std::vector<LianHuaMaterial>& materials, bool precious) {
    const bool partners = choice.kind == LianHuaKind::huoBan;
    // Partners are judged by their ids, the rest by what was spent on strengthening them.
    const std::string lost =
        partners ? nameLosses({choice.ids.begin(), choice.ids.end()}) : warnOfFedTreasures(materials);
    // Precious partners get their losses and the special text together. Precious items get the
    // special text only when there is no warning about fed treasures; otherwise that warning goes
    // before the plain question below. With nothing precious and nothing lost, the result is
    // empty.
    if (precious && (partners || lost.empty()))
        return lost + (partners ? GameString::lianHuaLuWindow_LianHuaZiSeHuoBan
                                : GameString::lianHuaLuWindow_LianHuaZiSeZhuangBei);
    return lost.empty() ? "" : lost + "确定炼化？";
}

}  // namespace

void LianHuaLuWindow::pushWindow() {
    if (!open("lianhualu")) return;
    onTap("btnLianHuaLuClose", [this] { close(); });
    // The two tabs draw on different lists of materials, so a choice made on one can't be carried
    // over to the other. Batch 0 stands for no kind, which brings back the first button of each
    // pair.
    showTabs({{"btnTabType1", "nodeLianHua"}, {"btnTabType2", "nodeChongSheng"}}, 0, [this](std::size_t tab) {
        now_->rebirth = tab == 1;
        now_->choice.ids.clear();
        now_->batch = 0;
    });
    // These buttons show on empty slots and so name no id. A filled slot gets its own tap in
    // showData(), with the id of what lies there.
    for (int slot = 1; slot <= slots; ++slot) onTap(fmt::format("btnAddRuKou{}", slot), [this] { choose(); });
    // Both buttons of a kind do the same; showData() shows one of the two, depending on whether
    // the last batch was of that kind.
    for (const auto kind : kinds)
        for (const char* const button : {"btnAddItem", "btnHuanYiPi"})
            onTap(fmt::format("{}{}", button, int{kind}), [=, this] { fill(kind); });
    onTap("btnLianHua", [this] { burn(); });
    onTap("btnChongSheng", [this] { burn(); });
    onTap("btnShuoMing", [this] { openOver(getWindow(), lianHuaLuShuoMingWindow, now_->rebirth); });
    onTap("btnShangDian", [this] {
        if (go(WayIn::to(SysytemID::RefreshShop).door, {.parent = getRunningParent()})) popWindow();
    });
}

// What the player has no more is chosen no more.
LianHuaLuDataModule::Materials LianHuaLuWindow::chosen() {
    const auto materials = now_->rebirth ? lianHuaLuData.getChongShengCostData(now_->choice.kind)
                                         : lianHuaLuData.getLianHuaCostData(now_->choice.kind);
    LianHuaLuDataModule::Materials chosen;
    // The predicate also collects what it finds, so the result has the same length and order as
    // the ids that remain. showData() relies on this when it looks up the id for a slot by its
    // index.
    std::erase_if(now_->choice.ids, [&](std::uint32_t id) {
        const auto found = std::ranges::find(materials, id, &LianHuaMaterial::id);
        if (found != materials.end()) chosen.push_back(*found);
        return found == materials.end();
    });
    return chosen;
}

void LianHuaLuWindow::showData() {
    // This has to come before now_->choice.ids is read below, since it shortens that list.
    const auto materials = chosen();
    // While the fire burns, the ids have been cleared by send(), so what is drawn then comes from
    // now_->burning.
    std::vector<Reward> inside = now_->burning;
    for (const LianHuaMaterial& material : materials) inside.push_back(material.reward());
    for (int slot = 1; slot <= slots; ++slot) {
        // Slot 3 shows index 2; slot 6 shows index 0, the same thing as slot 1.
        const std::size_t index = slot == rebirthSlot ? 0 : static_cast<std::size_t>(slot - 1);
        const bool taken = index < inside.size();
        Node* const place = get(fmt::format("puTongAward{}", slot));
        place->setVisible(taken);
        get(fmt::format("btnAddRuKou{}", slot))->setVisible(!taken);
        // Things in the fire have no id any more and get 0, which choose() takes as nothing
        // tapped.
        const std::uint32_t id = index < now_->choice.ids.size() ? now_->choice.ids[index] : 0;
        if (taken) showReward(place, inside[index], [=, this] { choose(id); });
    }
    for (const auto kind : kinds) {
        get(fmt::format("btnAddItem{}", int{kind}))->setVisible(now_->batch != kind);
        get(fmt::format("btnHuanYiPi{}", int{kind}))->setVisible(now_->batch == kind);
    }
    // All are of one kind, which becomes one thing; treasures and scriptures two.
    std::vector<Reward> smelted;
    for (const LianHuaMaterial& material : materials) addTo(smelted, material.smelted());
    std::string gains;
    for (const Reward& gain : smelted) gains += fmt::format("\n{}×{}", rewardName(gain), gain.number);
    setText("labSmelted", gains.empty() ? "" : "可炼成" + gains);
    // Rebirth takes one thing, so the first one's price is the whole price; an empty furnace shows
    // 0.
    showPrice(get("digital_CostYuanBao"), PlayerPoint::PT_YuanBao,
              materials.empty() ? 0 : materials.front().rebirthPrice());
}

void LianHuaLuWindow::choose(std::uint32_t tapped) {
    // What comes back replaces the whole choice, its kind included, so things unticked in that
    // window leave the furnace too.
    lianHuaLuSelectWindow.setEndFun(whileOpen([this](const LianHuaChoice& choice) { now_->choice = choice; }));
    openOver(getWindow(), lianHuaLuSelectWindow, now_->choice, now_->rebirth, tapped);
}

void LianHuaLuWindow::fill(LianHuaKind::Value kind) {
    auto materials = lianHuaLuData.getLianHuaCostData(kind);
    // Whoever meditates goes only if the player chooses him.
    std::erase_if(materials, [](const LianHuaMaterial& material) {
        return material.partner && chanYuanData.meditates(material.partner->partnerID);
    });
    // Asked before the dear ones are taken out, to tell two cases apart: here there is nothing of
    // this kind to smelt, while at the end there is something, but nothing that may go without the
    // player's own choice.
    if (materials.empty()) {
        constexpr const char* none[] = {GameString::lianHuaLuSelectWindow_SelectError1,
                                        GameString::lianHuaLuSelectWindow_SelectError2,
                                        GameString::lianHuaLuSelectWindow_SelectError3};
        // The messages stand in the order of the kinds, whose values must run from 1 to 3 for this
        // index.
        return alert.show(none[kind - 1]);
    }
    std::erase_if(materials, isDear);
    // Chance draws, but the plainest go first.
    LianHuaLuDataModule::Materials drawn;
    // Moves the materials over one by one from random places, which leaves them shuffled.
    while (!materials.empty()) {
        const auto one = materials.begin() + chance.between(0, std::ssize(materials) - 1);
        drawn.push_back(*one);
        materials.erase(one);
    }
    // The sort must be stable, or the shuffled order among equals would be lost and with it the
    // different offer on the next tap. Drawn as a (quality 2), b (1), c (2), d (1), they end up as
    // b, d, a, c.
    std::ranges::stable_sort(drawn, {}, &LianHuaMaterial::quality);
    LianHuaChoice batch{kind, {}};
    for (const LianHuaMaterial& one : drawn) {
        if (batch.ids.size() == mostSmelted) break;
        // The batch so far is passed along, so each partner taken makes it harder for his twins.
        // Of three equal ones with no better twin, the first two go and the third stays. Equipment
        // and treasures need no spare.
        if (!one.partner || isSpare(*one.partner, batch.ids)) batch.ids.push_back(one.id());
    }
    // The former choice stays as it was when nothing could be taken.
    if (batch.ids.empty()) return alert.show(GameString::lianHuaLuWindow_stillWanted);
    now_->choice = batch;
    now_->batch = kind;
}

void LianHuaLuWindow::burn() {
    // Pruned again here, as things may have left the player's hands since the last redraw.
    const auto materials = chosen();
    if (materials.empty())
        return alert.show(now_->rebirth ? GameString::lianHuaLuWindow_NoItem2 : GameString::lianHuaLuWindow_NoItem1);
    if (now_->rebirth && !playerInfo.isPointEnough(PlayerPoint::PT_YuanBao, materials.front().rebirthPrice(), true))
        return;
    // Partners of silver or better count as precious, and so does whatever of that quality is to
    // be reborn. Equipment and treasures to be smelted must be dear as well.
    const bool precious = std::ranges::any_of(materials, [this](const LianHuaMaterial& one) {
        return one.quality() >= PartnerQuality::silver && (now_->rebirth || one.partner || isDear(one));
    });
    if (now_->rebirth && precious && !hasRoomForItem()) return;
    const std::string question =
        now_->rebirth ? beforeRebirth(materials.front()) : beforeSmelting(now_->choice, materials, precious);
    std::vector<std::shared_ptr<PlayerItem>> pieces;  // reborn ones keep what they have gained
    for (const LianHuaMaterial& one : materials)
        if (one.item && !now_->rebirth) pieces.push_back(one.item);
    partWith(pieces, whileOpen([this] { send(); }), question);
}

void LianHuaLuWindow::send() {
    // Read anew, because time has passed while the question was open.
    const auto materials = chosen();
    // Kept aside before the request goes out: once the answer is there, the player no longer owns
    // what was smelted and chosen() wouldn't find it.
    std::vector<Reward> burning;
    for (const LianHuaMaterial& material : materials) burning.push_back(material.reward());
    // The tab is remembered as it was at the time of sending; materials and burning are copied
    // into the function for the same reason.
    const auto answered = whileOpen([=, this, rebirth = now_->rebirth](std::vector<Reward> gains) {
        if (rebirth) gains.insert(gains.begin(), materials.front().reward());  // as he comes out of the gourd again
        now_->choice.ids.clear();
        now_->burning = burning;
        now_->batch = 0;
        showGains(gains);
    });
    if (now_->rebirth)
        lianHuaLuData.sendChongSheng(now_->choice, answered);
    else
        lianHuaLuData.sendLianHua(now_->choice, answered);
}

// They lie in the ashes. Until then nothing can be tapped.
void LianHuaLuWindow::showGains(const std::vector<Reward>& gains) {
    // The layer covers the window from here until the animation has ended.
    auto* const shield = root_->add(make<Layer>());
    addMaskLayer(*shield, false);
    constexpr float flash = 0.45f;
    // The materials vanish during the fire, 0.45 seconds in, and not at its end: clearing the list
    // and redrawing empties the slots behind the flames.
    shield->runAction(sequence(delay(flash), call([this] {
                                   now_->burning.clear();
                                   dataChanged();
                               })));
    // The shield goes first, then the gains open on top. Without gains the furnace is simply free
    // again.
    actionManage.createCCBAction("smeltingFire", get("nodeRongLianAnim"), {}, [=, this] {
        shield->removeFromParent();
        if (!gains.empty()) openOver(getWindow(), huoDeJiangLiWindow, gains);
    });
}

void LianHuaLuShuoMingWindow::pushWindow(bool rebirth) {
    if (!open("lianhualushuoming")) return;
    get("nodeLianHua")->setVisible(!rebirth);
    get("nodeChongSheng")->setVisible(rebirth);
}

static const TellsGains tellsGains{lianHuaLuWindow};

static const WayIn wayIn({.system = SysytemID::BaGuaLu, .door = opens(lianHuaLuWindow)});
