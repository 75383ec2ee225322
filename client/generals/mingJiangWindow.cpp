/*
 * Shows one general with his affinity, the bonus of each level and the gifts that raise it.
 * now_->fuid says who is shown: shown looks him up anew on each call, and after the opening turnTo
 * changes him for swipes, arrows and the catalogue. Giving sends a request along with a copy of
 * the general as he was, and answered compares that copy with the new record to tell what was
 * gained. The helpers at the top work out totals, bonuses and order from the tables.
 */
#include "client/generals/mingJiangWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <map>
#include <tuple>

#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/propChange.h"
#include "client/common/rewardSlot.h"
#include "client/generals/generalsList.h"
#include "client/generals/mingJiangHaoGanHuHWindow.h"
#include "client/generals/mingJiangLuWindow.h"
#include "client/guide/guideWindow.h"
#include "client/lib/colorLib.h"
#include "client/lineup/formationData.h"
#include "client/menu/wayIn.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "engine/lookUp.h"
#include "engine/progressTimer.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

MingJiangWindow mingJiangWindow;

namespace {

constexpr Color reachedLevel{127, 224, 168}, reachedName{255, 170, 86}, notReached{109, 114, 120};

// What a level adds: the first column that isn't empty.
std::pair<int, std::uint32_t> bonusOf(const FairyMagicRow& row) {
    // The order decides: a row with add_def 12 and add_life 300 gives Defence and 12, and the 300
    // isn't seen.
    const std::pair<int, std::uint32_t> columns[] = {
        {PlayerProperty::Attack, row.add_attack}, {PlayerProperty::Defence, row.add_def},
        {PlayerProperty::HP, row.add_life},       {PlayerProperty::Hit, row.add_mingzhong},
        {PlayerProperty::Dodge, row.add_shanbi},  {PlayerProperty::Block, row.add_gedang},
        {PlayerProperty::Critical, row.add_baoji}};
    const auto found = std::ranges::find_if(columns, [](const auto& column) { return column.second > 0; });
    return found == std::end(columns) ? std::pair{0, 0u} : *found;
}

// For somebody who has risen to another quality since he came, a level adds what it adds to that one.
std::pair<int, std::uint32_t> bonusFor(std::uint32_t fuid, const FairyMagicRow& row) {
    const auto partner = playerInfo.getPartnerByFuID(fuid);
    const PartnerItemInfo* const info = partner ? partner->partnerItemInfo : nullptr;
    // Takes the row of the same level from the table for the partner's present zhiYe and quality.
    // If there is no partner or no such row, the given one stands.
    const FairyMagicRow* const now =
        info ? partnerInfoData.getFairyMagicInfo(info->zhiYe, info->quality, row.level) : nullptr;
    return bonusOf(now ? *now : row);
}

// Affinity strengthens only partners whom the player has. Who has left stays among the generals.
bool isAway(std::uint32_t fuid) { return !playerInfo.getPartnerByFuID(fuid); }

// Affinity gathered since the start.
std::int64_t totalExp(const MingJiang& general) {
    // haoGanExp counts within the level only. With 600 as the total of level 3 and 50 gathered
    // since, this gives 650, which can be compared across levels.
    const FairyMagicRow* const row = partnerInfoData.getInfoByPartnerFidAndLv(general.fuid, general.haoGanLevel);
    return std::int64_t{row ? row->totalexp : 0} + general.haoGanExp;
}

// Of the way to the next level; all of it for somebody who has the last one.
float percentOf(const MingJiang& general) {
    const FairyMagicRow* const next = partnerInfoData.getInfoByPartnerFidAndLv(general.fuid, general.haoGanLevel + 1);
    // 30 gathered of the 120 that the next level needs give 25. A need of 0 counts as full and is
    // never divided by.
    return next && next->exp ? 100 * static_cast<float>(general.haoGanExp) / static_cast<float>(next->exp) : 100;
}

// Somebody who has left can't be in the line-up, so he lands behind those who fight.
bool inLineUp(const MingJiang& general) {
    const auto partner = playerInfo.getPartnerByFuID(general.fuid);
    return partner && formationData.partnerIsFormation(partner->partnerID);
}

// Most gifts are for those who fight.
std::vector<MingJiang> fightersFirst() {
    std::vector<MingJiang> generals = generalsInOrder();
    // Stable, so that both groups keep the order of generalsInOrder within themselves.
    std::ranges::stable_partition(generals, inLineUp);
    return generals;
}

bool isFull(const MingJiang& general) { return partnerInfoData.isMingJiangFullLv(general.fuid, general.haoGanLevel); }

// What pleases most comes first.
std::vector<GameContainer::Item> gifts() {
    std::vector<GameContainer::Item> found;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable)
        if (item->ItemTemplateInfo.type == ItemType::ConsumableItem &&
            item->ItemTemplateInfo.subType == ConsumableItemType::Gifts)
            found.push_back(item);
    // Points decide first, then quality, then itemID, all falling; stacks alike in all three stay
    // in the bag's order.
    std::ranges::stable_sort(found, std::greater{}, [](const GameContainer::Item& item) {
        const ItemTemplate& info = item->ItemTemplateInfo;
        return std::tuple(info.getPointCount, info.quality, info.itemID);
    });
    return found;
}

}  // namespace

void MingJiangWindow::pushWindow() {
    if (!open("mingjiang")) return;
    const auto generals = fightersFirst();
    // Prefers the first whom a gift would help: not yet full, and still with the player. If there
    // is none, the first of the list is shown, and without any generals showData shows labNone.
    const auto pleased = std::ranges::find_if(
        generals, [](const MingJiang& general) { return !isFull(general) && !isAway(general.fuid); });
    if (!generals.empty()) now_->fuid = (pleased == generals.end() ? generals.begin() : pleased)->fuid;
    // The start of the touch is kept in now_, because swiped can judge only from both ends.
    layout().setTouchHandler({.began =
                                  [this](Point point) {
                                      now_->touchStart = point;
                                      return true;
                                  },
                              .ended = [this](Point point) { swiped(now_->touchStart, point); },
                              .priority = -129});
    // Exactly one of the panel and the button that opens it is visible. Both taps keep a copy of
    // this local function, which holds nothing but the window's pointer.
    const auto showPanel = [this](bool visible) {
        get("nodeShuXing")->setVisible(visible);
        get("btnShuXing")->setVisible(!visible);
        showNextBonus();
    };
    onTap("btnShuXing", [showPanel] { showPanel(true); });
    onTap("btnShouQi", [showPanel] { showPanel(false); });
    onTap("btnPre", [this] { turn(-1); });
    onTap("btnNext", [this] { turn(1); });
    onTap("btnYiJianZengSong", [this] { giveAll(); });
    onTap("btnMingJiangLu", [this] {
        // Set before the catalogue opens, so the choice has somewhere to go. No value means that
        // nobody was chosen, and this window may itself have been closed by then.
        mingJiangLuWindow.setEndFun([this](std::optional<std::uint32_t> fuid) {
            if (fuid && isOpen()) turnTo(*fuid);
        });
        openOver(getWindow(), mingJiangLuWindow);
    });
    onTap("btnHaoGanHuHuan", [this] {
        if (now_->fuid) openOver(getWindow(), mingJiangHaoGanHuHWindow, now_->fuid);
    });
}

// Null if nobody is chosen or he isn't in the list. The pointer leads into that list, so whoever
// needs the values as they were before a request has to copy them.
const MingJiang* MingJiangWindow::shown() const { return lookUp(partnerInfoData.getMingJiangListAry(), now_->fuid); }

void MingJiangWindow::showData() {
    const MingJiang* const general = shown();
    get("nodeGeneral")->setVisible(general);
    get("labNone")->setVisible(!general);
    // Everything below reads the general, so with nobody to show only the two nodes above are
    // switched.
    if (!general) return;
    get<Sprite>("imgAvatar2")->setFrame(paintingOf(partnerInfoData.getPartnerImageByFuID(general->fuid)));
    auto* const name = get<TextLabel>("labelPartnerName");
    name->setText(partnerInfoData.getPartnerNameByFuID(general->fuid));
    name->setColor(getInkByQuality(partnerInfoData.getPartnerQualityByID(general->fuid)));
    get("labelNote")->setVisible(!isAway(general->fuid));
    get("labelAway")->setVisible(isAway(general->fuid));
    showAffinity(*general);
    showBonuses(*general);
    showGifts();
}

void MingJiangWindow::showAffinity(const MingJiang& general) {
    // No row for the next level means that he has the last one; the full label then takes the
    // place of the numbers.
    const FairyMagicRow* const next = partnerInfoData.getInfoByPartnerFidAndLv(general.fuid, general.haoGanLevel + 1);
    const FairyMagicRow* const row = partnerInfoData.getInfoByPartnerFidAndLv(general.fuid, general.haoGanLevel);
    get("nodeExp")->setVisible(next);
    get("labelFullLv")->setVisible(!next);
    // The row of the present level may be missing, in which case the chance shown is 0%.
    setText("labelJiLv", fmt::format("{}%", row ? row->baoji : 0));
    setText("exp_digital1", std::to_string(general.haoGanExp));
    setText("exp_digital2", std::to_string(next ? next->exp : 0));
    setText("digital_haoGanValue", std::to_string(general.haoGanLevel));
    now_->affinity.show(*get<ProgressTimer>("progress_expBar"), percentOf(general));
}

void MingJiangWindow::showBonuses(const MingJiang& general) {
    setText("labelShuXingTitle", partnerInfoData.getPartnerNameByFuID(general.fuid) + "属性加成");
    const auto& rows = partnerInfoData.getMingJiangShuXingByID(general.fuid);
    get<KXDataList>("shuXingList")->showRows(rows, [&](Layout& line, const FairyMagicRow& row) {
        // Both hearts and all three colours are set either way, so a row looks right whatever it
        // showed before.
        const bool reached = row.level <= general.haoGanLevel;
        const auto [property, value] = bonusFor(general.fuid, row);
        line.get("imgHeart")->setVisible(reached);
        line.get("imgHeartGrey")->setVisible(!reached);
        line.setText("labelIndex", std::to_string(row.level));
        line.setText("labelShuXingName", GameString::mingJiangWindow_ShuXing[property]);
        line.setText("labelShuXingValue", fmt::format("+{}", value));
        line.get("labelIndex")->setColor(reached ? reachedLevel : notReached);
        line.get("labelShuXingValue")->setColor(reached ? reachedLevel : notReached);
        line.get("labelShuXingName")->setColor(reached ? reachedName : notReached);
    });
}

// The last level that he has, and then the next one.
void MingJiangWindow::showNextBonus() {
    if (const MingJiang* const general = shown()) get<KXDataList>("shuXingList")->turnToPage(general->haoGanLevel, 0);
}

static std::string whyNotGive(const MingJiang* general) {
    // Having no gifts is named first, even if the general is full as well. With no general there
    // is no reason to give.
    if (gifts().empty()) return GameString::mingJiangWindow_NoItem;
    return general && isFull(*general) ? GameString::mingJiangWindow_ZengSongFull : "";
}

void MingJiangWindow::showGifts() {
    const auto held = gifts();
    if (held.empty()) guideWindow.endStep(MainStepType::XianMoBaoJian, 3);  // its lesson has nothing to point at
    refuseWhile("btnYiJianZengSong", [this] { return whyNotGive(shown()); });
    get<KXDataList>("giftList")->showRows(held, [this](Layout& row, const GameContainer::Item& gift) {
        // The picture goes by ItemTemplateID, the tap by ItemID. That number is copied, so the tap
        // doesn't depend on the gift's record.
        showReward(row.get("btnGift"),
                   {GetGameItemType::Item, gift->ItemTemplateID, static_cast<std::uint32_t>(gift->Count)},
                   [this, itemID = gift->ItemID] { giveOne(itemID); });
        row.setText("digital_haoGanValue", fmt::format("+{}", gift->ItemTemplateInfo.getPointCount));
    });
}

// ---- From one to the next

void MingJiangWindow::swiped(Point from, Point to) {
    const Point way = to - from;
    // Accepts mostly level movements that end on nodeSwipe. From (100, 200) to (160, 180) the way
    // is 60 and -20, so it goes to the one before.
    if (std::fabs(way.y) < 50 && std::fabs(way.x) > 20 && get("nodeSwipe")->covers(to)) turn(way.x > 0 ? -1 : 1);
}

void MingJiangWindow::turn(int way) {
    const auto generals = fightersFirst();
    const auto place = std::ranges::find(generals, now_->fuid, &MingJiang::fuid);
    // Stops at both ends instead of going round. The first test also covers an empty list, for
    // which std::prev would have nothing to step back to.
    if (place == generals.end() || place == (way < 0 ? generals.begin() : std::prev(generals.end()))) return;
    turnTo(std::next(place, way)->fuid, way);
}

void MingJiangWindow::turnTo(std::uint32_t fuid, int way) {
    // The new one is set first, because dataChanged and showNextBonus go by now_->fuid; the old
    // one is kept for the picture that leaves.
    const std::uint32_t before = std::exchange(now_->fuid, fuid);
    // The bar starts afresh, as its state belongs to the general before.
    now_->affinity = {};
    // Gains announced for the one before would otherwise appear over the new one.
    propChange.forget(get("nodeSwipe"));
    dataChanged();
    showNextBonus();
    if (!way) return;
    // The one who was there leaves to one side, the next one comes from the other.
    constexpr float seconds = 0.4f;
    const float width = get("nodeStage")->size().width / 2;
    auto* const leaving = get<Sprite>("imgAvatar1");
    auto* const coming = get<Sprite>("imgAvatar2");
    // An interrupted slide may have left the sprite at any x, so the middle comes from the stage.
    // Only y is taken from the sprite, since the slides never change it.
    const Point middle{width, coming->position().y};
    leaving->setFrame(paintingOf(partnerInfoData.getPartnerImageByFuID(before)));
    // On a stage 600 wide, going forward gives side = 300: the old picture moves from 300 to 0,
    // the new one from 600 to 300. Going back has the signs reversed.
    const auto side = static_cast<float>(way) * width;
    // After a quick second swipe the earlier moves would still pull at the same sprites.
    for (Sprite* const sprite : {leaving, coming}) sprite->stopAllActions();
    // The last slide left this sprite hidden, faded and off to the side, so all three are put back
    // before it moves again.
    leaving->setVisible(true);
    leaving->setOpacity(255);
    leaving->setPosition(middle);
    leaving->runAction(sequence(spawn(moveTo(seconds, middle - Point{side, 0}), fadeOut(seconds)),
                                callNode([](Node& node) { node.setVisible(false); })));
    coming->setOpacity(0);
    coming->setPosition(middle + Point{side, 0});
    coming->runAction(spawn(moveTo(seconds, middle), fadeIn(seconds)));
}

// ---- Gifts

void MingJiangWindow::giveOne(std::uint32_t itemID) {
    const MingJiang* const general = shown();
    if (!general) return;
    // Asked here too, because refuseWhile guards only the button that gives everything, not a tap
    // on a single gift.
    if (isFull(*general)) return alert.show(GameString::mingJiangWindow_ZengSongFull);
    // A copy of the record travels along: by the time of the answer the list holds the new values,
    // and the gain could no longer be worked out.
    partnerInfoData.sendAddPartnerHaoGan(general->fuid, itemID, false,
                                         whileOpen([this, before = *general] { answered(before); }));
}

void MingJiangWindow::giveAll() {
    const MingJiang* const general = shown();
    if (!general) return;
    const std::string name = partnerInfoData.getPartnerNameByFuID(general->fuid);
    const char* const question =
        isAway(general->fuid) ? GameString::mingJiangWindow_Away : GameString::mingJiangWindow_QueDing;
    alert.show(format(question, name), Alert::OK_And_CANCEL, whileOpen([this, before = *general] {
                   // Uses the fuid from the copy, so the gifts go to the general named in the
                   // question, whoever is shown by then. Item 0 goes with the flag for all gifts
                   // and names no single one.
                   partnerInfoData.sendAddPartnerHaoGan(before.fuid, 0, true,
                                                        whileOpen([this, before] { answered(before); }));
               }));
}

void MingJiangWindow::answered(const MingJiang& before) {
    const MingJiang* const general = lookUp(partnerInfoData.getMingJiangListAry(), before.fuid);
    // If the player has turned to somebody else meanwhile, the gain isn't announced over the wrong
    // picture.
    if (!general || general->fuid != now_->fuid) return;
    // Totals are needed because haoGanExp begins again at each level: from 300 + 50 to 600 + 20
    // the gain is 270, whereas the exp alone would give -30.
    const std::int64_t gained = totalExp(*general) - totalExp(before);
    const int levels = general->haoGanLevel - before.haoGanLevel;
    alert.show(levels > 0 ? fmt::format("好感度增加{},好感提升{}级", gained, levels)
                          : fmt::format("好感度增加{}", gained));
    std::map<int, int> gains;  // of all levels together: thirty would rise for half a minute
    for (const FairyMagicRow& row : partnerInfoData.getMingJiangShuXingByID(general->fuid))
        if (row.level > before.haoGanLevel && row.level <= general->haoGanLevel) {
            // Takes the levels above the old one up to and including the new one: rising from 2 to
            // 5 adds up rows 3, 4 and 5, separately for each property.
            const auto [property, value] = bonusFor(general->fuid, row);
            gains[property] += static_cast<int>(value);
        }
    // Tied to nodeSwipe, the same node that turnTo makes propChange forget.
    for (const auto& [property, gain] : gains) propChange.addNotice(property, gain, get("nodeSwipe"));
}

// Nothing here reads this object; constructing it is what links the system's ID to this window.
static const WayIn wayIn({.system = SysytemID::MingJiang, .door = opens(mingJiangWindow)});
