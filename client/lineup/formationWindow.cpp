/*
 * Draws the places of a line-up and turns touches on them into changes of it. showData fills the
 * places from formationData and notes in now_->held who stands where. A touch runs through
 * touchBegan, touchMoved and touchEnded, which share that note, the place where the finger came
 * down and the picture it carries. On release a drag becomes a move between two places, while a
 * tap opens a list from which somebody comes in. Trial mode, as formationData reports it, decides
 * which line-up is shown, which list opens and whether the level matters.
 */
#include "client/lineup/formationWindow.h"

#include <fmt/format.h>

#include <cmath>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/propChange.h"
#include "client/lineup/formationData.h"
#include "client/lineup/partnerSelectWindow.h"
#include "client/lineup/selectItemWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "model/formationRules.h"

FormationWindow formationWindow;

void FormationWindow::pushWindow() {
    if (!open("buzhenwin")) return;
    listen(RWPType::PropInfo, [this](const RefreshEvent& event) { onRefreshPropInfo(event); });
    // One handler serves the whole layout, so that a drag can cross from one place to another;
    // placeAt finds the place from the point. A cancelled touch goes straight to drop and sends
    // nothing.
    layout().setTouchHandler({.began = [this](Point point) { return touchBegan(point); },
                              .moved = [this](Point point) { touchMoved(point); },
                              .ended = [this](Point point) { touchEnded(point); },
                              .cancelled = whileOpen([this](Point) { drop(); }),
                              .priority = -129});
}

// The mode has to be on before the window opens, because showData asks formationData which line-up
// to draw. The end function sets it back to 0, so that later questions are about the main line-up
// again.
void FormationWindow::openForTrial(Node* over, int race) {
    formationData.setCurrShiLianType(race);
    setEndFun([] { formationData.setCurrShiLianType(0); });
    openOver(over, *this);
}

static std::string layerOf(int place) { return fmt::format("layerPos{}", place); }

void FormationWindow::showData() {
    const auto places = formationData.getShownFormation();
    const bool trial = formationData.getCurrShiLianType() != 0;
    for (int place = 1; place <= FormationSlotCount; ++place) {
        Node& spot = *get(layerOf(place));
        const auto held = places.find(place);
        // A place that is missing from the map, or whose id yields no partner, is drawn as empty.
        const auto partner = held == places.end() ? nullptr : playerInfo.getPartner(held->second);
        // In a trial each place is open, whatever the player's level. Elsewhere, with 4 open
        // places, 5 and 6 show the lock unless somebody stands there.
        const bool open = trial || place <= formationData.getOpenFormationNum();
        // The touch methods go by this note, so a 0 here also means that nothing can be dragged
        // from the place.
        now_->held[place] = partner ? partner->partnerID : 0;
        // A refresh in the middle of a drag would otherwise bring back the figure that touchMoved
        // has hidden, and he would be seen twice.
        spot.get("taken")->setVisible(partner != nullptr && !(now_->carried && now_->from == place));
        spot.get("free")->setVisible(!partner && open);
        spot.get("lock")->setVisible(!partner && !open);
        spot.get<Layout>("lock")->setText("openLv", fmt::format("{}级", formationLevels[place - 1]));
        if (!partner) continue;
        spot.get<Sprite>("playerPos")->setFrame(actionManage.createAvatarFrame(partner->partnerItemInfo->image));
        actionManage.setPartnerZhiYeIcon(spot.get<Sprite>("zhiYeIcon"), partner->MobileItemID);
        spot.get<Layout>("taken")->setText("labLv", fmt::format("Lv.{}", partner->level));
    }
}

// What a partner gains by his new place floats up there.
void FormationWindow::onRefreshPropInfo(const RefreshEvent& event) const {
    // A partner without a place has -1 and is passed over: there is no spot for his gain to float
    // over.
    if (const int place = formationData.getPartnerPos(event.partnerID); place > 0)
        propChange.addNotice(event.propType, event.propValue, get(layerOf(place)));
}

// ---- Dragging

int FormationWindow::placeAt(Point point) const {
    // The places are tried in ascending order, so where two of them cover the point the lower
    // number wins.
    for (int place = 1; place <= FormationSlotCount; ++place)
        if (get(layerOf(place))->covers(point)) return place;
    return 0;
}

bool FormationWindow::touchBegan(Point point) {
    now_->touchStart = point;
    now_->dragged = false;
    const int place = placeAt(point);
    // Beside all places this reads held[0], which the map creates with the id 0.
    const auto partner = playerInfo.getPartner(now_->held[place]);
    now_->from = partner ? place : 0;
    // The touch is accepted on an empty place too, since touchEnded has to see its end to treat it
    // as a tap.
    if (!partner) return true;
    const auto picture = make<Sprite>(actionManage.createAvatarFrame(partner->partnerItemInfo->image));
    picture->setScale(0.6f);
    // Hidden until touchMoved recognises a drag, so that a mere tap shows no second figure.
    picture->setVisible(false);
    root_->addChild(picture, 1);
    // Only a Weak pointer: the picture lives as a child of root_ until drop takes it out.
    now_->carried = picture;
    return true;
}

void FormationWindow::touchMoved(Point point) {
    constexpr float reach = 10;
    const Point way = point - now_->touchStart;
    // Measured from where the finger came down, on each axis by itself: 10 is still a tap, 11 is a
    // drag. Once set, the flag stays set even if the finger comes back.
    if (std::fabs(way.x) > reach || std::fabs(way.y) > reach) now_->dragged = true;
    // A drag that began on nobody carries no picture, but it has been marked as a drag above, so
    // its end will not count as a tap.
    if (!now_->dragged || !now_->carried) return;
    now_->carried->setVisible(true);
    now_->carried->setPosition(root_->toNodeSpace(point));
    get(layerOf(now_->from))->get("taken")->setVisible(false);
    // The place under the finger is marked, except the one he comes from, where letting go changes
    // nothing.
    const int target = placeAt(point);
    for (int place = 1; place <= FormationSlotCount; ++place)
        get(layerOf(place))->get("target")->setVisible(place == target && place != now_->from);
}

void FormationWindow::touchEnded(Point point) {
    const int from = now_->from, to = placeAt(point);
    // Read before drop, whose dataChanged may have the places filled anew.
    const std::int64_t partnerID = now_->held[from];
    drop();
    // Nothing follows when the finger lifts beside all places, or after a drag that began on
    // nobody or ended where it began. A tap passes, also on an empty place.
    if (!to || (now_->dragged && (!from || to == from))) return;
    // With 4 open places, letting go on place 5 only tells the level in formationLevels[4]. A
    // trial knows no such limit.
    if (!formationData.getCurrShiLianType() && to > formationData.getOpenFormationNum())
        return alert.show(format(GameString::homeScene_PlayerOpenLv, formationLevels[to - 1]));
    if (!now_->dragged) return choose(to);
    formationData.sendChangeFormation(from, to, static_cast<std::uint32_t>(partnerID));
}

void FormationWindow::drop() {
    if (now_->carried) now_->carried->removeFromParent();
    // Has to be cleared before dataChanged: showData keeps the figure at now_->from hidden as long
    // as something is carried.
    now_->carried = nullptr;
    for (int place = 1; place <= FormationSlotCount; ++place) get(layerOf(place))->get("target")->setVisible(false);
    dataChanged();
}

// Both ways end in sendChangeFormation from 0, which brings the partner in from outside the
// line-up. Place is copied into the callbacks, as they run after this method has returned.
void FormationWindow::choose(int place) {
    if (!formationData.getCurrShiLianType()) return fill(place);
    partnerSelectWindow.setEndFun([place](std::optional<std::int64_t> partnerID) {
        if (partnerID) formationData.sendChangeFormation(0, place, static_cast<std::uint32_t>(*partnerID));
        dataChanged();
    });
    openOver(getWindow(), partnerSelectWindow);
}

void FormationWindow::fill(int place) {
    selectItemWindow.setEndFun([place](std::optional<std::uint32_t> partnerID) {
        const auto partner = partnerID ? playerInfo.getPartner(*partnerID) : nullptr;
        // No choice, or an id that playerInfo does not know, leaves the line-up as it is.
        if (!partner) return;
        // Checked before sending, so a second partner of a kind that is already deployed is turned
        // down here with a message.
        if (!formationData.checkCanFormation(*partner))
            return alert.show(GameString::formationWindow_isSameFormationPartner);
        formationData.sendChangeFormation(0, place, *partnerID);
    });
    openOver(getWindow(), selectItemWindow, SelectItemWindow::Partner);
}
