/*
 * Draws the scrolling campaign map and leads from it into the chapters. build keeps the map and
 * sky nodes in now_, which must be there before placeMarker scrolls them. A tap plays the land's
 * timeline, whose end calls enterChapter and, for an open land, openChapter, which hides the map
 * while the chapter window is open. chapterClosed then shows and refreshes the map, and may walk
 * the marker to a new land, whose chapter opens by itself. gotoMap and gotoStage lead here from
 * elsewhere without a tap.
 */
#include "client/campaign/instanceScene.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleScene.h"
#include "client/battle/levelUpWindow.h"
#include "client/campaign/instanceData.h"
#include "client/campaign/jingYinFuBenWindow.h"
#include "client/campaign/subInstanceInfoWindow.h"
#include "client/campaign/subInstanceWindow.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/home/playerPanel.h"
#include "client/lib/commonLib.h"
#include "client/lib/fadeIn.h"
#include "client/lib/sidewaysDrag.h"
#include "client/menu/menuWindow.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/social/chatWindow.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/sprite.h"

InstanceScene instanceScene;

namespace {

constexpr int firstChapter = 3, lastChapter = 25;
constexpr float glideSeconds = 0.5f, walkSeconds = 1.5f;
constexpr float skySpeed = 0.5f;  // it is further away

// Each button stands with the id that mayOpen and opensLater are asked about. The layout needs a
// button of that name with a Sprite as its normal image, or the cast in showData throws.
struct {
    const char* button;
    int system;
} constexpr stagesElsewhere[] = {{"btnJingYinFuBen", SysytemID::JingYinFuBen},
                                 {"btnHuoDongFuBen", SysytemID::ActivityInstance}};

std::string land(int chapterID) { return fmt::format("instance_sceneID_{}", chapterID); }

// A land can be entered once the stage before its first one is won.
bool isClosed(int chapterID) {
    // The highest of the three numbers is the last open land. With the last win in 5 and the next
    // stage in 6, land 6 is open and 7 is closed. Before the first win the other two terms are 0,
    // which leaves 3.
    const Stage* const last = instanceData.lastCompleted();
    const Stage* const next = instanceData.next();
    return chapterID > std::max({firstChapter, last ? int{last->sceneID} : 0, last && next ? int{next->sceneID} : 0});
}

}  // namespace

std::vector<std::string> InstanceScene::getPreLoadImages() {
    return {"instance/instanceMap.png",    "instance/instanceLand_0.png",
            "instance/instanceLand_1.png", "instance/instanceLand_2.png",
            "instance/instanceLand_3.png", "instance/instanceSky_0.png",
            "instance/instanceSky_1.png",  "home/home.png"};
}

void InstanceScene::build() {
    readLayout("instanceScene", *layer(1));
    now_->map = get("InstanceMap");
    now_->sky = get("InstanceBg");
    offsetNodeByDirection(*get("leftMenu"), 1);
    offsetNodeByDirection(*get("rightMenu"), 2);
    layout().setTouchHandler(sidewaysDrag({.dragged = [this](float step) { dragMap(step); },
                                           .released = [this](float way) { glideOn(way); },
                                           .tapped = [this](Point point) { tap(point); }}));
    for (int chapter = firstChapter; chapter <= lastChapter; ++chapter)
        get<Layout>(land(chapter))->onTimelineEnd([this, chapter](const std::string&) {
            // Of two quick taps the last one counts.
            if (now_->tapped == chapter) enterChapter(chapter);
        });

    connectPlayerPanel(layout(), [this](const WayIn::Told& wayIn) { visit(wayIn); });
    onTap("btnTianShangRenJian", [this] { goHome(); });
    onTap("btnMenu", [this] { visit({.door = opens(menuWindow)}); });
    for (const auto& [button, system] : stagesElsewhere)
        onTap(button, [this, system] {
            if (mayOpen(system)) visit(WayIn::to(system));
        });
    placeMarker();
    chatWindow.showOver(layer(1));
}

void InstanceScene::showData() {
    showPlayerPanel(layout());
    get("imgTiShi")->setVisible(menuWindow.anythingWaits());
    for (const auto& [button, system] : stagesElsewhere)
        dynamic_cast<Sprite&>(*get<MenuItem>(button)->normalImage()).setGrey(opensLater(system));
    if (const auto* const hero = partnerInfoData.getPartnerItemInfo(playerInfo.getPlayerHeadImg()))
        get<Sprite>("imgPlayer")->setFrame(actionManage.createAvatarFrame(hero->image));
    showLands();
    if (isUncovered()) tellLevelUp();
}

void InstanceScene::showLands() {
    const int done = playerInfo.getCompleteInstanceID();
    for (const auto& [chapterID, chapter] : campaign->chapters) {
        if (chapterID < firstChapter || chapterID > lastChapter) continue;
        const bool closed = isClosed(chapterID);
        get<Sprite>(land(chapterID) + "_1")->setGrey(closed);
        get(fmt::format("lock{}", chapterID))->setVisible(closed);
        // True once the chapter's first stage is the next to win or already won: if that stage is
        // 21, done must be at least 20. A gap in the ids before it would hold the stars back until
        // a later win.
        const bool begun = done + 1 >= chapter.parts.front().first().instanceID;
        get(fmt::format("stars{}", chapterID))->setVisible(begun && !closed);
        int stars = 0;
        for (const SubChapter& part : chapter.parts) stars += instanceData.getStars(part);
        setText(fmt::format("star{}", chapterID), fmt::format("{}/{}", stars, chapter.maxStarCount));
    }
}

void InstanceScene::visit(const WayIn::Told& wayIn) { go(wayIn.door, {.parent = layer(1)}); }

void InstanceScene::goHome() {
    // The map is popped before home comes, just as gotoMap pops home before it opens the map, so
    // that one hub replaces the other.
    if (!getScene()) return;
    popScene();
    sceneManage.gotoScene(SceneID::HomeSceneID, true);
}

// ---- Scrolling and tapping. The map lies at a place of the window, not of the layout in its middle.

float InstanceScene::mapX() const { return setSceneX(now_->map->position().x); }

// x is the map's left edge in the window. With a window 1000 wide and a map of 3000, it must lie
// between -2000 and 0, ends excluded; further out, a strip beside the map would be bare.
bool InstanceScene::mapMayLieAt(float x) const { return x < 0 && x > getSceneSize().width - now_->map->size().width; }

// Takes x in window coordinates, as mapX gives it, and subtracts the layout's offset before
// placing a node. Old actions stop first, or a running glide would pull the node away again. With
// the map at -800 the sky lies at -400.
void InstanceScene::moveMap(float x, float seconds) {
    const auto place = [seconds](Node& node, float at) {
        node.stopAllActions();
        const Point to{at - getSceneDisPos().x, node.position().y};
        if (seconds > 0)
            node.runAction(easeSineOut(moveTo(seconds, to)));
        else
            node.setPosition(to);
    };
    place(*now_->map, x);
    place(*now_->sky, x * skySpeed);
}

void InstanceScene::dragMap(float step) {
    // A step too far is dropped whole, not shortened: at -3, a step of 5 leaves the map at -3.
    const float x = mapX();
    moveMap(mapMayLieAt(x + step) ? x + step : x);  // a finger stops the glide in any case
}

// What was dragged goes on by the same way.
void InstanceScene::glideOn(float way) {
    const float x = mapX() + way;
    if (mapMayLieAt(x)) moveMap(x, glideSeconds);
}

void InstanceScene::tap(Point point) {
    // Goes from the last land down, so where two pictures overlap the higher chapter gets the tap.
    for (int chapter = lastChapter; chapter >= firstChapter; --chapter) {
        if (!get(land(chapter) + "_1")->covers(point)) continue;
        now_->tapped = chapter;
        return get<Layout>(land(chapter))->run(land(chapter) + "_tl");
    }
}

void InstanceScene::enterChapter(int chapterID) {
    sceneManage.playMenuOpen();
    // The lock is checked here and not in openChapter, which gotoStage calls directly.
    if (isClosed(chapterID)) return alert.show(GameString::subInstanceWindow_instanceLock);
    openChapter(chapterID);
}

void InstanceScene::openChapter(int chapterID) {
    // Read before the window opens, because fights in the chapter can raise it; chapterClosed
    // compares it with the number at closing.
    const int completed = playerInfo.getCompleteInstanceID();
    subInstanceWindow.setEndFun([this, completed] { chapterClosed(completed); });
    openOver(getScene(), subInstanceWindow, chapterID);
    // If the window did not open, the map must stay visible, since it is the closing of the window
    // that shows it again.
    layer(1)->setVisible(!subInstanceWindow.isOpen());
}

// Who has reached a new land goes there.
void InstanceScene::chapterClosed(int completedBefore) {
    if (!getScene()) return;
    layer(1)->setVisible(true);
    fadeIn(*layer(1));
    dataChanged();
    // Who goes through older lands, say for their stars, finds the map as he left it.
    if (playerInfo.getCompleteInstanceID() == completedBefore && !guideWindow.getIsGuide()) return;
    // With the last win in 5 and the next stage in 6 the marker walks. With both in 5 it is only
    // placed, and so it is on the way from 3 to 4.
    const Stage* const last = instanceData.lastCompleted();
    const Stage* const next = instanceData.next();
    constexpr int secondChapter = 4;  // the tutorial leads there
    const bool reached = last && next && next->sceneID != last->sceneID && next->sceneID > secondChapter;
    // This scrolls the map to the goal and sets the marker there. walkMarker then puts the marker
    // back on the old land and moves it alone, so the map already shows where it will arrive.
    placeMarker();
    if (reached && !guideWindow.getIsGuide())
        walkMarker(last->sceneID, next->sceneID, [this, chapter = next->sceneID] { enterChapter(chapter); });
}

// ---- The marker: the player's own hero

void InstanceScene::placeMarker() {
    // Once all is won, he stays where he won it.
    const Stage* const next = instanceData.next() ? instanceData.next() : instanceData.lastCompleted();
    const InstanceGuide* const place = next ? instanceData.instanceGuideAry.find(next->sceneID) : nullptr;
    if (!place) return;
    get("marker")->setPosition(place->x, place->y);
    const float half = getSceneSize().width / 2;
    // Centres the marker, but never pulls an edge of the map into the window. With a window of
    // 1000 and a map of 3000, a marker at 1400 gives -900; one at 300 gives 200, which becomes 0.
    // std::clamp needs a map at least as wide as the window.
    moveMap(std::clamp(half - place->x, getSceneSize().width - now_->map->size().width, 0.f));
}

void InstanceScene::walkMarker(int fromChapter, int toChapter, std::function<void()> arrived) {
    const InstanceGuide* const from = instanceData.instanceGuideAry.find(static_cast<std::uint32_t>(fromChapter));
    const InstanceGuide* const to = instanceData.instanceGuideAry.find(static_cast<std::uint32_t>(toChapter));
    // Without both rows arrived doesn't run, so no chapter opens; the marker stays where
    // placeMarker put it.
    if (!from || !to) return;
    auto* const marker = get<Layout>("marker");
    auto* const shield = getScene()->add(make<Layer>());
    addMaskLayer(*shield, false);
    marker->setPosition(from->x, from->y);
    get<Sprite>("imgPlayer")->setFlipped(from->x > to->x);
    marker->run("walk");
    marker->runAction(sequence(moveTo(walkSeconds, {to->x, to->y}), call([this, marker, shield, arrived] {
                                   shield->removeFromParent();
                                   get<Sprite>("imgPlayer")->setFlipped(false);
                                   marker->run("Default Timeline");
                                   arrived();
                               })));
}

// ---- From elsewhere

void gotoMap(const std::function<void()>& shown) {
    battleScene.leave();
    if (instanceScene.getScene()) {
        if (shown) shown();
        return;
    }
    if (SceneModule* const hub = SceneModule::find(SceneID::HomeSceneID)) hub->popScene();
    sceneManage.gotoScene(SceneID::InstanceSceneID, true, shown);
}

void gotoStage(const Stage& stage) {
    // The lambda holds the stage by reference and may run after gotoStage has returned, so the
    // stage must outlive the change of scene, as a row of the campaign's tables does.
    gotoMap([&stage] {
        if (stage.instanceType == InstanceType::special) return openOver(instanceScene.getScene(), jingYinFuBenWindow);
        if (stage.instanceType != InstanceType::common) return;
        // The stage is selected before its chapter opens. A stage that is still locked leaves the
        // player in the chapter, without the info window.
        subInstanceWindow.popWindow();
        subInstanceWindow.setSelectedInstanceID(stage.instanceID);
        instanceScene.openChapter(stage.sceneID);
        if (instanceData.instanceIsOpen(stage.instanceID))
            openOver(subInstanceWindow.getWindow(), subInstanceInfoWindow, stage);
    });
}
