/*
 * Fills the rows that show stages in a list and works out what each closed stage says. showWay
 * gets one row for each StageItem from the list and passes it to showItem, which sets its
 * pictures, texts and arrow; a tap hands the stage back to the caller. foeOf chooses the portrait
 * from the waves of a stage, while conditionOf and conditionAfter compare a stage's opening rule
 * with the player's level and progress. No state is kept here between calls.
 */
#include "client/campaign/stageItem.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/campaign/instanceData.h"
#include "client/common/actionManage.h"
#include "client/lib/commonLib.h"
#include "client/lib/screen.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/battle/fighters.h"

namespace {

// Places count from 0, so 0, 2 and 4 stand low and 1, 3 and 5 stand 70 higher.
constexpr float step = 70;  // every second place stands that much higher

void showItem(Layout& row, const StageItem& item, std::size_t place, bool last, bool marked) {
    const Stage& stage = *item.stage;
    const bool elite = stage.instanceType == InstanceType::special, high = place % 2 == 1;
    Node* const ground = row.get("stage");
    ground->setPosition(ground->position().x, ground->size().height / 2 + 2 + (high ? step : 0));
    // The path leads up from a low place and down from a high one; the last place has nowhere to
    // lead.
    row.get("up")->setVisible(!last && !high);
    row.get("down")->setVisible(!last && high);
    row.get("light")->setVisible(marked);
    row.get("fangs")->setVisible(stage.isBoss);
    // The first match wins: a closed boss stage gets chapter_closed.png, and an open elite stage
    // with a boss gets chapter_elite.png.
    row.get<Sprite>("dais")->setPicture(fmt::format("chapter_{}.png", !item.open     ? "closed"
                                                                      : elite        ? "elite"
                                                                      : stage.isBoss ? "boss"
                                                                                     : "open"));

    auto* const foe = row.get<Sprite>("imgFoe");
    foe->setFrame(actionManage.createAvatarFrame(foeOf(stage)));
    foe->setGrey(!item.open);
    foe->setScale(stage.isBoss ? 0.62f : 0.5f);
    row.get("lock")->setVisible(!item.open);
    row.get("stars")->setVisible(item.open && !elite);
    showFirst(*row.get("stars"), stage.difficulties.size());
    for (int star = 1; star <= 3; ++star) row.get(fmt::format("imgStar{}", star))->setVisible(star <= item.stars);

    row.setText("labName", elite ? stage.instanceName : fmt::format("{} {}", stage.instanceNum, stage.instanceName));
    row.setText("labCondition", item.open ? "" : item.condition);
    row.get("labNoTries")->setVisible(item.spent);

    Node* const arrow = row.get("arrow");
    arrow->setVisible(marked && item.open);
    // This needs the scale set above: a boss figure 200 high at 0.62 puts the arrow 124 + 12 = 136
    // over the foe's position.
    arrow->setPosition(arrow->position().x, foe->position().y + foe->size().height * foe->scaleY() + 12);
}

}  // namespace

void showWay(KXDataList& list, const std::vector<StageItem>& stages, const Stage* marked,
             const std::function<void(const Stage&)>& tapped) {
    // The row callback holds this counter by reference, so it may run only while showRows does. It
    // is raised between the two uses: showItem gets 0 for the first row, whose button is then
    // called "stage1".
    std::size_t place = 0;
    list.showRows(stages, [&](Layout& row, const StageItem& item) {
        showItem(row, item, place, place + 1 == stages.size(), item.stage == marked);
        ++place;
        const std::string name = fmt::format("stage{}", place);
        // A row that was shown before has lost the name "btnStage" already, so it must come back
        // at the same place for the lookup below to find its button.
        if (auto* const fresh = row.find<MenuItem>("btnStage")) fresh->setName(name);
        // The handler outlives this call, so it copies `tapped` and the pointer to the stage. The
        // StageItem may go, the Stage must stay.
        Screen::onTap(row.get<MenuItem>(name), [tapped, stage = item.stage] { tapped(*stage); });
    });
}

// A leader, or else one after the other.
int foeOf(const Stage& stage) {
    if (stage.difficulties.empty()) return 0;
    std::vector<int> images;
    for (const Wave& wave : stage.difficulties.back().waves())
        for (const auto& fighter : monsterFighters(wave.fighters)) {
            const MonsterRow* const monster = partnerInfoData.getMonsterItemInfo(fighter->MobileItemID);
            if (monster && monster->isBoss) return monster->image;
            if (monster && !std::ranges::count(images, monster->image)) images.push_back(monster->image);
        }
    // Neighbours are told apart where they can be.
    const Stage* const before =
        stage.instanceNum > 1 ? instanceData.getInstanceSubItemInfo(stage.instanceID - 1) : nullptr;
    // The pictures are distinct, so this removes at most one of them and at least one is left. The
    // call goes back from stage to stage until one is numbered 1, has a boss or has fewer than two
    // pictures.
    if (before && images.size() > 1) std::erase(images, foeOf(*before));
    // With three pictures left, stage 4 takes index 4 % 3 = 1, the second one.
    return images.empty() ? 0 : images[stage.instanceNum % images.size()];
}

std::string conditionOf(const Stage& stage) {
    if (stage.openCondition == OpenCondition::playerLevel && stage.openValue > playerInfo.getPlayerLv())
        return fillIn(GameString::subInstanceWindow_conditionLevel, {stage.openValue});
    const Stage* const before = stage.openCondition == OpenCondition::completedStage
                                    ? instanceData.getInstanceSubItemInfo(stage.openValue)
                                    : nullptr;
    // Progress is compared by ID: with 1005 completed, a stage that waits for 1003 has met its
    // condition. A null `before` also covers the other kinds of condition and a stage ID that is
    // not found.
    if (!before || playerInfo.getCompleteInstanceID() >= stage.openValue) return "";
    return fillIn(GameString::subInstanceWindow_conditionCommonInstance, {before->sceneName, before->instanceNum});
}

std::string conditionAfter(const Stage& stage) {
    if (const std::string own = conditionOf(stage); !own.empty()) return own;
    const Stage* const before = instanceData.getInstanceSubItemInfo(stage.instanceID - 1);
    if (!before) return GameString::subInstanceWindow_instanceLock;
    return fillIn(GameString::subInstanceWindow_conditionCommonInstance, {before->sceneName, before->instanceNum});
}
