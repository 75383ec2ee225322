/*
 * Runs the places of one garden hall: shows who holds each, for how long and with what gain, and
 * lets the player sit down, seize a place, leave his own or protect it. All drawing goes through
 * placeAt, which makes hall 0 look like a hall with one holder, so the rest needs few special
 * cases. showData redraws everything when data changes, while a timer refreshes only the exp. The
 * actions first check what can be refused, then ask about the price, and send their request only
 * once the player has agreed.
 */
#include "client/garden/zuoChanWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/bag/whereFrom.h"
#include "client/battle/battleScene.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/countDown.h"
#include "client/common/rewardSlot.h"
#include "client/common/timesCDConfigData.h"
#include "client/ladder/looks.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/textLabel.h"
#include "model/lineUpText.h"

using namespace TimesCDType;

ZuoChanWindow zuoChanWindow;

// Signed and 64 bits wide, so that an unsigned end time minus this drops below zero instead of
// wrapping round.
static std::int64_t serverNow() { return std::int64_t(playerInfo.getNowForServerTime()); }
static std::string named(const char* name, int place) { return fmt::format("{}{}", name, place); }

void ZuoChanWindow::pushWindow(int hall) {
    if (!open("chanyuanwin2")) return;
    now_->hall = hall;
    // Places count from 1, as do the nodes: named("place", 2) gives "place2".
    for (int place = 1; place <= gardenPlaces; ++place) {
        Layout& row = *get<Layout>(named("place", place));
        onTap(row.get<MenuItem>("btnSit"), [this, place] { sit(place); });
        onTap(row.get<MenuItem>("btnSeize"), [this, place] { seize(place); });
        onTap(row.get<MenuItem>("btnStop"), [this, place] { standUp(place); });
        onTap(row.get<MenuItem>("btnProtect"), [this] { showProtections(true); });
        onTap(row.get<MenuItem>("btnPartner"), [this, place] { showLineUp(place); });
        // In hall 0 the other rows are wired and drawn too, but stay hidden.
        row.setVisible(hall || place == 1);
    }
    if (!hall) get<Layout>("places")->run("alone");
    setText("labRate", format(GameString::ChanYuan_zuoChanWindow_labExp, gardenExp(hall)));
    get("seizing")->setVisible(hall > 0);
    onTap("btnBuy", [] { timesCDConfigData.BuyTimes(GameString::ChanYuan_BuyTimes, TCDT_BuyQiangWeiZhi); });
    addMaskLayer(*get("protectionDialog"), false);
    onTap("btnCloseDialog", [this] { showProtections(false); });
    onTap("btnQueDing", [this] { protect(); });
    // The exp grows with the server's time and not with new data, so showData alone would leave it
    // standing still.
    now_->minutes = scheduler.every(1, [this] { showGained(); });
}

// Alone the player has the place that his own record tells of.
ChanYuanPlace ZuoChanWindow::placeAt(int place) const {
    if (now_->hall) return chanYuanData.getPlace(now_->hall, place);
    const packet::SelfChanYuan& self = chanYuanData.getSelfChanYuanInfo();
    // Whoever sits in a hall isn't alone, and neither is he whose time has run out: hall 0 then
    // shows an empty place.
    if (chanYuanData.getDaXiongBaoDianPlaceForMyself() || self.EndTime <= serverNow()) return {};
    // If the partner can't be found, the template is 0 and the place still counts as held.
    const auto partner = playerInfo.getPartner(self.partnerID1);
    return {.PlayerID = playerInfo.getPlayerID(),
            .PlayerName = playerInfo.getPlayerName(),
            .PartnerTemplate = partner ? partner->partnerItemInfo->itemID : std::uint16_t{0},
            .StartTime = self.StartTime,
            .EndTime = self.EndTime};
}

// Checks and tells in one: the alert is raised here, so a caller just stops on false. The first of
// the two partners is enough.
static bool hasPartner() {
    if (playerInfo.getPartner(chanYuanData.getSelfChanYuanInfo().partnerID1)) return true;
    alert.show(GameString::ChanYuan_SetPartner);
    return false;
}

// An empty text means that nothing speaks against it.
static std::string whyNotSeize() {
    return timesCDConfigData.getRemainTimes(TCDT_QiangWeiZhi) > 0 ? "" : GameString::ChanYuan_QiangWeiZhi1;
}

void ZuoChanWindow::showData() {
    for (int place = 1; place <= gardenPlaces; ++place) showPlace(*get<Layout>(named("place", place)), place);
    // Whoever has lost his place, or sat there to the end, has nothing to protect.
    if (!chanYuanData.getDaXiongBaoDianPlaceForMyself()) get("protectionDialog")->setVisible(false);
    setText("labSeize", fmt::to_string(timesCDConfigData.getRemainTimes(TCDT_QiangWeiZhi)));
    // showPlace only decides whether labExp is seen; its text is written here.
    showGained();
}

// Each place is drawn from its empty look, and anew when one of its countdowns ends.
void ZuoChanWindow::showPlace(Layout& row, int number) {
    const ChanYuanPlace place = placeAt(number);
    // A holder whose end has passed counts as gone, even while the data still names him. own
    // compares nothing but the ID, so it is used only together with held.
    const bool held = place.PlayerID && place.EndTime > serverNow(), own = place.PlayerID == playerInfo.getPlayerID(),
               protects = held && place.ProtectTime > serverNow();
    row.setText("labName", held ? place.PlayerName : "虚位以待");
    const PartnerItemInfo* const partner = held ? partnerInfoData.getPartnerItemInfo(place.PartnerTemplate) : nullptr;
    row.get<MenuItem>("btnPartner")
        ->setNormalImage(partner ? ButtonImage(actionManage.createAvatarFrame(partner->image)) : nullptr);
    row.get("labExp")->setVisible(held);
    row.get("imgSelf")->setVisible(held && own);
    row.get("btnSit")->setVisible(!held);
    // Under protection a place offers none of these: the owner can't leave or protect it again,
    // and others can't seize it. Hall 0 has no protection at all.
    row.get("btnStop")->setVisible(held && own && !protects);
    row.get("btnProtect")->setVisible(held && own && !protects && now_->hall);
    row.get("btnSeize")->setVisible(held && !own && !protects);
    refuseWhile(row.get<MenuItem>("btnSeize"), whyNotSeize, hasPartner);
    row.get("protection")->setVisible(protects);
    // Whose time is over makes room for somebody else.
    const auto look = [] { chanYuanData.sendQueryChanYuanInfo(); };
    // A hidden label has its countdown stopped as well, since one left over from an earlier holder
    // would still run out and query the server.
    const auto count = [&](const char* name, bool shown, std::uint32_t end, const char* text) {
        auto* const label = row.get<TextLabel>(name);
        label->setVisible(shown);
        if (shown)
            countDown(label, end - serverNow(), look, text);
        else
            stopCountDown(label);
    };
    count("labTime", held, place.EndTime, "还剩 %s");
    count("labProtect", protects, place.ProtectTime, GameString::ChanYuan_ProtectTime);
}

// How much exp a partner may still get: whoever has the player's level and all of its exp learns nothing until the
// player rises.
static std::int64_t mostToLearn() {
    // The partner with the most left to learn decides, not the sum of both. As most begins at 0,
    // the result is never negative, not even for a partner above the player's level.
    const packet::SelfChanYuan& self = chanYuanData.getSelfChanYuanInfo();
    std::int64_t most = 0;
    for (const std::uint32_t partnerID : {self.partnerID1, self.partnerID2}) {
        const auto partner = playerInfo.getPartner(partnerID);
        if (!partner) continue;
        // Begins below zero by the exp already gathered, then adds the need of each level up to
        // and including the player's. A partner at level 10 with 30 exp, a player at level 11 and
        // needs of 100 and 150 give -30 + 100 + 150 = 220.
        std::int64_t missing = -std::int64_t{partner->currExp};
        for (std::uint16_t level = partner->level; level <= playerInfo.getPlayerLv(); ++level)
            missing += partnerInfoData.getUpGradNeedExpBy(level, partner->partnerItemInfo->quality).value_or(0);
        most = std::max(most, missing);
    }
    return most;
}

std::int64_t ZuoChanWindow::gainedAt(int place) const {
    const ChanYuanPlace held = placeAt(place);
    // For an empty place this number has no meaning; showPlace hides the label that would show it.
    const std::int64_t exp = gardenExp(now_->hall, held.StartTime, serverNow());
    // Only the player's own gain is capped, because mostToLearn knows nothing of other people's
    // partners.
    return held.PlayerID == playerInfo.getPlayerID() ? std::min(exp, mostToLearn()) : exp;
}

void ZuoChanWindow::showGained() {
    for (int place = 1; place <= gardenPlaces; ++place) {
        const std::int64_t exp = gainedAt(place);
        // gainedAt has already cut the exp down to mostToLearn, so being equal means that the cap
        // is reached: with 220 left to learn, 300 earned shows as 220 and full.
        const bool isFull = placeAt(place).PlayerID == playerInfo.getPlayerID() && exp == mostToLearn();
        get<Layout>(named("place", place))->setText("labExp", fmt::format("+{} {}", exp, isFull ? "已学满" : "经验"));
    }
}

// ---- Taking a place

// What speaks against it and the price are one question.
void ZuoChanWindow::askAndPay(const char* question, std::string warning, std::function<void()> paid) const {
    // Nobody sits there for hours to learn for a few minutes.
    const std::int64_t most = mostToLearn();
    // Compares with the exp of a full sitting: if that is 1000, somebody who can learn 499 is
    // warned and somebody who can learn 500 isn't. This text takes the place of the caller's
    // warning, so at most one is shown.
    if (2 * most < gardenExp(now_->hall, 0, meditationLasts)) warning = format(GameString::ChanYuan_ExpIsFull, most);
    const std::uint32_t price = timesCDConfigData.getUseCost(TCDT_ChanYuanZuoChan);
    // Without a price there is only the warning to agree to, so a plain alert does. With neither
    // warning nor price the question still goes to ConsumePrompt.
    if (!warning.empty() && !price) return alert.show(warning, Alert::OK_And_CANCEL, std::move(paid));
    // The added line carries its own %d for the price, because the warning replaces the whole
    // question.
    alert.ConsumePrompt(price, PlayerPoint::PT_GameToken, warning.empty() ? question : warning + "\n需要%d铜钱",
                        std::move(paid));
}

void ZuoChanWindow::sit(int place) {
    if (!hasPartner()) return;
    if (!chanYuanData.getNewChanZuo()) return alert.show(GameString::ChanYuan_SetPartner2);
    // There are two waits, one for the player's consent and one for the server's answer, and the
    // window may be closed during either, hence a whileOpen around each callback. The partner is
    // seen to arrive only after the answer.
    askAndPay(GameString::ChanYuan_SitDown, "", whileOpen([this, place] {
                  chanYuanData.sendZuoChan(now_->hall, place, whileOpen([this, place] {
                                               auto* const added =
                                                   get<Layout>(named("place", place))->get<Layout>("added");
                                               added->setVisible(true);
                                               added->run("tl_addPartner");
                                           }));
              }));
}

// Whoever gives up a seat has to pay for the next one.
void ZuoChanWindow::standUp(int place) {
    const auto leave = whileOpen([this, place] { leaveSeat(place); });
    // Getting up costs nothing here. The price is named only as a warning about sitting down
    // again, so when it is 0 nothing is asked.
    const std::uint32_t price = timesCDConfigData.getUseCost(TCDT_ChanYuanZuoChan);
    if (!price) return leave();
    alert.show(format("时辰还没坐满，起身后再入座\n需要%d铜钱，确定起身？", price), Alert::OK_And_CANCEL, leave);
}

// The exp that stood at his place is the partners' now.
void ZuoChanWindow::leaveSeat(int place) {
    if (placeAt(place).PlayerID != playerInfo.getPlayerID()) return;  // lost, or over, while he thought about it
    // Read before the request goes out: once the seat is given up, gainedAt no longer finds the
    // player there.
    const std::int64_t exp = gainedAt(place);
    // The callback holds the number and not the window, so it can tell the gain even after the
    // window is closed.
    chanYuanData.sendStopZuoChan([exp] {
        if (exp) alert.show(fmt::format("坐禅的伙伴得到{}经验", exp));
    });
}

void ZuoChanWindow::seize(int place) {
    const ChanYuanPlace held = placeAt(place);
    // Asked again on the tap, since protection may have begun after the row was drawn.
    if (held.ProtectTime > serverNow()) return alert.show(GameString::ChanYuan_QiangWeiZhi2);
    const ChanYuanPlace* const own = chanYuanData.getDaXiongBaoDianPlaceForMyself();
    // Concerns the seat that the player would leave behind, not the one he wants.
    const bool leavesCharm = own && own->ProtectTime > serverNow();
    // Whoever sits without protection reads in the question itself that he will leave his seat. If
    // he would leave a protected one, askAndPay gets a warning instead, and somebody who isn't
    // sitting gets the plain question.
    const char* const question = chanYuanData.isMeditating() && !leavesCharm
                                     ? "抢夺位置需要花费%d铜钱，\n抢到后会离开现在的座位，确定抢夺？"
                                     : GameString::ChanYuan_QiangWeiZhi;
    askAndPay(question, leavesCharm ? GameString::ChanYuan_LeavesProtected : "",
              whileOpen([this, place, name = held.PlayerName] {
                  // Set before the request, so that the source is known by the time its answer can
                  // arrive.
                  battleScene.setBattleSource(
                      BattleSource::ChanYuan, [](BattleResult::Value, bool) {}, name);
                  // The same request as for sitting down, but without a callback, so no arriving
                  // partner is played.
                  chanYuanData.sendZuoChan(now_->hall, place, nullptr);
              }));
}

// Those who fight for somebody else, as far as the server has told.
void ZuoChanWindow::showLineUp(int place) {
    const ChanYuanPlace held = placeAt(place);
    if (!now_->hall || held.headList.empty() || held.PlayerID == playerInfo.getPlayerID()) return;
    showTeamBeside(*get(named("place", place)), held.PlayerName, *getWindow(), lineUpOf(held.headList));
}

// ---- Keeping it

void ZuoChanWindow::showProtections(bool shown) {
    get("protectionDialog")->setVisible(shown);
    // Also serves as the redraw after a choice: a tap on an item stores its index and comes back
    // here to move the mark. The choice outlasts the closing of the dialog, so reopening it shows
    // the same item marked.
    for (std::size_t i = 0; i < std::size(protections); ++i) {
        const std::uint16_t itemID = protections[i].itemID;
        const int held = playerInfo.getBag().getPlayerItemNumByItemTemplateID(itemID);
        Node* const slot = get(fmt::format("item{}", i + 1));
        showNeed(slot, {GetGameItemType::Item, itemID, 1}, static_cast<std::uint32_t>(held), [this, i] {
            now_->protection = i;
            showProtections(true);
        });
        // Near the end the dearer one does no more than the other.
        const bool lastsLonger = protections[i].hours * 3600 >= secondsLeft(chanYuanData.getSelfChanYuanInfo().EndTime);
        // Two hours are 7200 seconds; with 5400 left to sit, that item is said to last until the
        // end instead of naming its hours.
        setText(fmt::format("labHours{}", i + 1),
                lastsLonger ? "保护到坐满" : fmt::format("保护{}小时", protections[i].hours));
        // Only x follows the chosen slot; the mark keeps its own height.
        if (i == now_->protection) get("chosen")->setPosition(slot->position().x, get("chosen")->position().y);
    }
}

void ZuoChanWindow::protect() {
    const std::uint16_t itemID = protections[now_->protection].itemID;
    // Items can be chosen without being held, so their number is checked only now. The dialog
    // stays open then, and the alert tells where to get one.
    if (playerInfo.getBag().getPlayerItemNumByItemTemplateID(itemID) <= 0)
        return alert.show(tellWhere(GameString::ChanYuan_onQueDing, {GetGameItemType::Item, itemID}));
    chanYuanData.sendProtectZuoChan(itemID);
    // Closes at once, without waiting for the server's answer.
    showProtections(false);
}
