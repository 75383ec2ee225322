/*
 * Shows a chapter either as a list of its parts or as the way through one of them, with that
 * part's star chests. now_->part decides which: showData reads it, choose sets it, and leave or a
 * full refresh puts it back to 0. showPart builds the StageItems that showWay displays, and a tap
 * on an open stage leads to its own window. After a victory refreshWindow updates the view and may
 * scroll on to the next stage. selected_ is set from outside, possibly before opening, and is used
 * once.
 */
#include "client/campaign/subInstanceWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/campaign/instanceData.h"
#include "client/campaign/stageItem.h"
#include "client/campaign/subInstanceBagWindow.h"
#include "client/campaign/subInstanceInfoWindow.h"
#include "client/common/alert.h"
#include "client/lib/centreItems.h"
#include "client/lib/commonLib.h"
#include "client/lib/hyperLabel.h"
#include "client/lineup/formationWindow.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/progressTimer.h"
#include "engine/sprite.h"

SubInstanceWindow subInstanceWindow;

// Parts are called after their land: "紫竹林·竹海".
static std::string landOf(const std::string& part) { return part.substr(0, part.find("·")); }

void SubInstanceWindow::pushWindow(int chapterID) {
    const Chapter* const chapter = instanceData.getInstanceItemInfo(chapterID);
    if (!chapter || !open("fubenwin")) return;
    now_->chapter = chapter;
    // selected_ may name a stage that the player is led to without a tap here, so what tapped
    // would note is noted now. If no such stage is found, leadsOn keeps its default, true.
    if (const Stage* const led = instanceData.getInstanceSubItemInfo(selected_))
        now_->leadsOn = instanceData.getStars(*led) <= 0;
    get<Sprite>("land")->setPicture(fmt::format("battle/battleMap/battleMap_{}.png", chapter->warScene));
    onTap("btnClose2", [this] { leave(); });
    onTap("btnFormation", [this] { openOver(getWindow(), formationWindow); });
    for (int part = 1; part <= 3; ++part) onTap(fmt::format("btnInstance{}", part), [this, part] { choose(part); });
    for (int chest = 1; chest <= 3; ++chest)
        onTap(fmt::format("btnBag{}", chest), [this, chest] {
            // The part is read at the tap, not now: no part may have been chosen yet when the
            // handler is set.
            openOver(getWindow(), subInstanceBagWindow, now_->chapter->sceneID, now_->part, chest);
        });
    // With a single part there is nothing to choose, so its way shows at once.
    if (chapter->parts.size() == 1) choose(1);
}

// A selection that was not used must not mark a stage at a later opening.
void SubInstanceWindow::closed() { selected_ = 0; }

void SubInstanceWindow::showData() {
    get<Digital>("playerTiLi")->SetNumber(playerInfo.getTiLi());
    get("subChapterList")->setVisible(now_->part == 0);
    get("chainGroup")->setVisible(now_->part != 0);
    if (now_->part)
        showPart(static_cast<std::size_t>(now_->part), false);
    else
        showParts();
}

// ---- The parts

void SubInstanceWindow::showParts() {
    get<HyperLabel>("btnTapInstanceItemName")->setFontContent(landOf(now_->chapter->sceneName));
    const int done = playerInfo.getCompleteInstanceID();
    const auto& parts = now_->chapter->parts;
    showFirst(*get("parts"), parts.size());
    for (std::size_t i = 1; i <= parts.size(); ++i) {
        const SubChapter& part = parts[i - 1];
        const auto name = [i](const char* node) { return fmt::format("{}{}", node, i); };
        // IDs run on from part to part: with 1005 completed, a part that begins at 1006 is open
        // and one that begins at 1007 is locked. With nothing completed the test is off and no
        // part is locked.
        const bool locked = done && part.first().instanceID > done + 1;
        setText(name("labInstanceName"), part.name());
        auto* const picture = get<Sprite>(name("imgInstance"));
        picture->setPicture(fmt::format("instance_sceneID_{}.png", now_->chapter->sceneID));
        picture->setGrey(locked);
        get(name("imgLock"))->setVisible(locked);
        get(name("imgYiTongGuan"))->setVisible(part.last().instanceID <= done);
        get(name("starGroup"))->setVisible(!locked);
        setText(name("labInstanceItemStarNum"), fmt::to_string(instanceData.getStars(part)));
        // The total is what the last chest asks for, not a count of the stages' stars.
        setText(name("labInstanceItemStarNumTotal"),
                fmt::format("/{}", part.chests.empty() ? 0 : part.chests.back().starNum));
        const Stage* const next = locked ? instanceData.next() : nullptr;
        setText(name("labInstanceCondition"),
                next ? fillIn(GameString::subInstanceWindow_conditionCommonInstance1, {next->sceneName}) : "");
        get<MenuItem>(name("btnInstance"))->setEnabled(!locked);
    }
}

void SubInstanceWindow::choose(std::size_t part) {
    now_->part = static_cast<int>(part);
    get<HyperLabel>("btnTapInstanceItemName")->setFontContent(now_->chapter->parts[part - 1].name());
    // The rows of the part shown before go first, because showWay names buttons by place and a row
    // that stayed would keep its old scroll position and content until refilled.
    get<KXDataList>("chainList")->removeAll();
    showPart(part, true);
}

// ---- The way through one

void SubInstanceWindow::showPart(std::size_t number, bool firstTime) {
    const SubChapter& part = now_->chapter->parts[number - 1];
    // This starts at the first stage so that it is never null, and ends at the last open one in
    // the list. If none is open it remains the first, which is then closed.
    const Stage* newest = &part.first();
    std::vector<StageItem> stages;
    for (const Stage* const stage : part.stages) {
        const bool open = instanceData.instanceIsOpen(stage->instanceID);
        if (open) newest = stage;
        stages.push_back({stage, open, std::max(0, instanceData.getStars(*stage)), open ? "" : conditionOf(*stage),
                          open && instanceData.getRemainTimes(*stage) <= 0});
        if (firstTime && open && stage->instanceID == selected_) now_->marked = stage;
    }
    // The selection is used up here. now_->marked carries it through later calls, until
    // refreshWindow or leave clears it.
    if (firstTime) selected_ = 0;
    // Whoever waits for the first closed stage learns how to open it.
    for (StageItem& item : stages)
        if (item.stage == newest && !item.open) item.condition = conditionAfter(*newest);
    const bool isNew = instanceData.instanceIsOpen(newest->instanceID) && instanceData.getStars(*newest) <= 0;
    // A stage chosen from outside goes first, then the newest if it is open and has no star yet;
    // otherwise nothing is marked.
    const Stage* const marked = now_->marked ? now_->marked : isNew ? newest : nullptr;

    auto* const way = get<KXDataList>("chainList");
    showWay(*way, stages, marked, [this](const Stage& stage) { tapped(stage); });
    // Later calls leave the list where the player has scrolled it. Stage 4 is at index 3, as
    // numbers start at 1.
    if (firstTime) scrollTo(*way, (marked ? marked : newest)->instanceNum - 1u);
    showChests(part);
}

void SubInstanceWindow::showChests(const SubChapter& part) {
    const int stars = instanceData.getStars(part);
    get<Digital>("playerStar")->SetNumber(stars);
    for (std::size_t i = 1; i <= 3; ++i) {
        const auto name = [i](const char* node) { return fmt::format("{}{}", node, i); };
        const StarChest* const chest = i <= part.chests.size() ? &part.chests[i - 1] : nullptr;
        get(name("chest"))->setVisible(chest != nullptr);
        if (i > 1) get(fmt::format("progress_starLine{}", i - 1))->setVisible(chest != nullptr);
        if (!chest) continue;
        const bool reached = stars >= chest->starNum;
        const bool claimed = instanceData.chestIsClaimed(now_->chapter->sceneID, now_->part, static_cast<int>(i));
        get<Digital>(name("bagStar"))->SetNumber(chest->starNum);
        get(name("imgBagStar"))->setVisible(reached);
        get(name("chestGlow"))->setVisible(reached && !claimed);
        get<MenuItem>(name("btnBag"))->setNormalImage(fmt::format("fuben_bag{}_{}.png", i, claimed ? "open" : "close"));
        if (i == 1) continue;
        // The first line fills from no star on, the second one from the chest before it.
        const int before = i == 2 ? 0 : part.chests[i - 2].starNum, way = std::max(1, chest->starNum - before);
        get<ProgressTimer>(fmt::format("progress_starLine{}", i - 1))
            ->setPercentage(
                std::clamp(100.f * static_cast<float>(stars - before) / static_cast<float>(way), 0.f, 100.f));
    }
}

void SubInstanceWindow::tapped(const Stage& stage) {
    if (!instanceData.instanceIsOpen(stage.instanceID)) return alert.show(GameString::subInstanceWindow_instanceLock);
    // This has to be noted before the fight: after a victory the stage has stars, and
    // refreshWindow could not tell a first one.
    now_->leadsOn = instanceData.getStars(stage) <= 0;
    openOver(getWindow(), subInstanceInfoWindow, stage);
}

void SubInstanceWindow::refreshWindow(bool full) {
    if (!isOpen()) return;
    // Who was led straight to a stage comes back to its way.
    const Stage* const led = instanceData.getInstanceSubItemInfo(selected_);
    // The childId of a stage serves as the number of its part, counted from 1. choose uses
    // selected_, so this comes before it is cleared.
    if (led && !full && now_->part == 0) choose(led->childId);
    selected_ = 0;
    // After a fight the mark goes back to the newest stage, even if choose has just set another.
    now_->marked = nullptr;
    if (full && now_->chapter->parts.size() > 1) now_->part = 0;
    dataChanged();
    if (now_->part == 0 || !now_->leadsOn) return;
    const SubChapter& part = now_->chapter->parts[static_cast<std::size_t>(now_->part) - 1];
    const Stage* const next = instanceData.next();
    // The next stage may belong to another part or chapter; then the list stays where it is.
    if (next && std::ranges::count(part.stages, next))
        scrollTo(*get<KXDataList>("chainList"), next->instanceNum - 1u, 0.5f);
}

// Back to the parts first, if there are several.
void SubInstanceWindow::leave() {
    // From the list of parts, or in a chapter with one part, there is no step back within the
    // window, so it closes.
    if (now_->part == 0 || now_->chapter->parts.size() == 1) return popWindow();
    now_->part = 0;
    now_->marked = nullptr;
}
