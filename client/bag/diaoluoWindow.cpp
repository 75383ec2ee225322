/*
 * Shows what a shred belongs to and up to three places in which it drops, with a button to those
 * the player has cleared. pushWindow() keeps the shred in now_, from which showData() fills the
 * head of the window and showPlaces() the cards. A tap on a card's button ends in
 * onGoToInstance(), which opens the chapter and the stage or leaves the way there to gotoStage().
 */
#include "client/bag/diaoluoWindow.h"

#include <fmt/format.h>

#include "client/bag/itemRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/whereFrom.h"
#include "client/battle/battleScene.h"
#include "client/campaign/instanceData.h"
#include "client/campaign/instanceScene.h"
#include "client/campaign/subInstanceInfoWindow.h"
#include "client/campaign/subInstanceWindow.h"
#include "client/common/sceneManage.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "model/growthRules.h"

DiaoluoWindow diaoluoWindow;

constexpr std::size_t mostPlaces = 3;

void DiaoluoWindow::pushWindow(const Reward& shred) {
    if (open("chaKanDiaoLuo")) now_->shred = shred;
}

void DiaoluoWindow::showData() {
    const Reward& shred = now_->shred;
    showReward(get("imgHead"), shred, nullptr);
    setText("labName", rewardName(shred));
    get("labName")->setColor(getColorByQuality(rewardQuality(shred)));
    // The ID of a partner shred is looked up among the partners, any other among the item
    // templates, and the result is used at once, so the ID must be known there. Both branches fill
    // the same four widgets; what one sets the other must set too, or the text would not fit the
    // shred.
    if (shred.type == GetGameItemType::PartnerShred) {
        const PartnerItemInfo& partner = *partnerInfoData.getPartnerItemInfo(shred.itemID);
        setText("labKind", GameString::PartnerType[partner.type]);
        setText("img", "资质");
        setText("digitalPinJi", std::to_string(partner.zizhi));
        setText("labDes", format(GameString::itemEasyDesTip_shred, shredsNeeded(partner), partner.name));
    } else {
        const ItemTemplate& item = *itemTemplateData.getItemTemplate(shred.itemID);
        setText("labKind", kindOfShred(item));
        setText("img", "品级");
        setText("digitalPinJi", std::to_string(item.pinji));
        setText("labDes", describeShred(item));
    }
    showPlaces();
}

// Only common stages show; the others keep their place. A line tells what else brings the shred.
void DiaoluoWindow::showPlaces() {
    const auto places = instanceData.getDropInstances(now_->shred);
    get("nowhere")->setVisible(places.empty());
    // With no stage to name, the text of "nowhere" is replaced only if whereFrom() has something
    // to tell; otherwise it stays as it is.
    if (!places.empty())
        setText("labSource", tellSource(now_->shred));
    else if (const std::string elsewhere = whereFrom(now_->shred); !elsewhere.empty())
        setText("nowhere", elsewhere);
    for (std::size_t index = 0; index < mostPlaces; ++index) {
        const std::size_t number = index + 1;
        Node* const card = get(fmt::format("imgInstance{}", number));
        // If the first and third places are common and the second is not, cards 1 and 3 show and
        // card 2 is hidden. The size is tested first, which keeps the index in range when there
        // are fewer than three places.
        card->setVisible(index < places.size() && places[index]->instanceType == InstanceType::common);
        if (!card->visible()) continue;
        const Stage& stage = *places[index];
        // Stages count as cleared up to the last completed ID: with 12 completed, stage 12 can be
        // visited and 13 shows as closed.
        const bool cleared = stage.instanceID <= playerInfo.getCompleteInstanceID();
        get<Sprite>(fmt::format("imgLand{}", number))
            ->setPicture(fmt::format("instance_sceneID_{}.png", stage.sceneID));
        setText(fmt::format("labInstance{}", number), stage.instanceName);
        get(fmt::format("labClose{}", number))->setVisible(!cleared);
        const std::string go = fmt::format("btnQianWang{}", number);
        get(go)->setVisible(cleared);
        onTap(go, [this, id = stage.instanceID] { onGoToInstance(id); });
    }
}

// The chapter opens over the map, if that shows, and the stage over it.
void DiaoluoWindow::onGoToInstance(std::uint16_t stageID) {
    // The stage is looked up first, so an unknown ID returns before a battle is left or a window
    // closed.
    const Stage* const stage = instanceData.getInstanceSubItemInfo(stageID);
    if (!stage) return;
    battleScene.leave();  // a defeat may have led here
    // With the instance scene present, gotoStage() does the rest and no window is opened from
    // here.
    if (instanceScene.getScene()) return gotoStage(*stage);
    subInstanceWindow.popWindow();
    // The selection is set before the window opens, so that it is in place by then.
    subInstanceWindow.setSelectedInstanceID(stageID);
    // Not over the bag that led here: who visits that after a defeat would lose the chapter with it.
    openOver(sceneManage.getCurrScene(), subInstanceWindow, int{stage->sceneID});
    // The chapter must be open by now, as the stage window is laid over it. A stage that is not
    // open yet leaves the player at the chapter.
    if (instanceData.instanceIsOpen(stageID)) openOver(subInstanceWindow.getWindow(), subInstanceInfoWindow, *stage);
}
