// The six things that the chosen partner wears.
#include <fmt/format.h>

#include "client/bag/itemData.h"
#include "client/bag/itemDetailedWindow.h"
#include "client/bag/itemTemplateData.h"
#include "client/common/alert.h"
#include "client/common/rewardSlot.h"
#include "client/guide/guideWindow.h"
#include "client/lineup/juXianTaiWindow.h"
#include "client/lineup/outfit.h"
#include "client/lineup/selectItemWindow.h"
#include "client/lineup/wear.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clock.h"

void JuXianTaiWindow::showEquipment(const Partner* partner) {
    // Whoever wears the best already would only be told so.
    const bool wearsBest = partner && betterPieces(*partner).empty();
    // With nobody chosen wearsBest is false, so only a partner with nothing better to put on makes
    // the button refuse.
    get<MenuItem>("btnYiJianZhuangBei")->setRefusing(wearsBest);
    // The tutorial stands at the step for this button, which has nothing left to do, so the step
    // is passed here.
    if (wearsBest && guideWindow.isAt(MainStepType::ZhuangBeiQiangHua, 3)) guideWindow.goNextStep();
    // The kind is at once the position in the EquipmentBar and the number in the node names. The
    // loop therefore needs the EquipmentType values from Weapon to JingShu to follow each other
    // without gaps.
    for (int kind = EquipmentType::Weapon; kind <= EquipmentType::JingShu; ++kind) {
        const auto worn = partner ? partner->EquipmentBar.getPlayerItemByPos(kind) : nullptr;
        const Reward shown = worn ? Reward{GetGameItemType::Item, worn->ItemTemplateID, 1} : Reward{};
        showReward(get(fmt::format("imgGrid{}", kind)), shown,
                   partner ? [=, this] { tapEquipment(kind); } : std::function<void()>());
        get(fmt::format("imgKind{}", kind))->setVisible(!worn);
        get(fmt::format("imgEquip{}", kind))->setVisible(partner && !worn && bagHolds(kind));
        get(fmt::format("starBg{}", kind))->setVisible(worn && worn->StrengthenLv > 0);
        if (worn) setText(fmt::format("labLv{}", kind), fmt::format("+{}", worn->StrengthenLv));
    }
}

// A bare slot leads straight to the choice if the bag has something for it, and otherwise to a
// message. A worn piece is shown in detail first, and the choice follows only if the player asks
// for a change there.
void JuXianTaiWindow::tapEquipment(int kind) {
    const auto partner = getSelectedPartner();
    if (!partner) return;
    const auto worn = partner->EquipmentBar.getPlayerItemByPos(kind);
    if (!worn && bagHolds(kind)) return chooseEquipment(kind);
    // The tutorial has come for a treasure to put on, or for a weapon to strengthen, and there is none.
    if (guideWindow.isAt(MainStepType::DuoBao, 10) || (!worn && guideWindow.isAt(MainStepType::ZhuangBeiQiangHua, 5)))
        guideWindow.setIsGuide(false);
    if (!worn) return alert.show(fmt::format("背包里没有可用的{}", GameString::itemDetailedWindow_EquipType[kind]));
    itemDetailedWindow.setEndFun(whileOpen([=, this](bool change) {
        if (change) chooseEquipment(kind);
    }));
    openOver(getWindow(), itemDetailedWindow, worn, ItemDetailedWindow::Worn);
}

// Partner and item are looked up when the answer arrives and not when the window opens. If the
// player chose nothing, or one of the two has gone, nothing is put on.
void JuXianTaiWindow::chooseEquipment(int kind) {
    selectItemWindow.setEndFun(whileOpen([this](std::optional<std::uint32_t> itemID) {
        const auto partner = getSelectedPartner();
        const auto item = itemID ? playerInfo.getBag().getPlayerItemByID(*itemID) : nullptr;
        if (partner && item) wear(*partner, *item);
    }));
    openOver(getWindow(), selectItemWindow, SelectItemWindow::Equipment, kind);
}

void JuXianTaiWindow::equipBest() {
    const auto partner = getSelectedPartner();
    if (!partner) return;
    constexpr double secondsBetween = 3;  // one request and the next
    const double now = clock::seconds();
    // Empty until the first request, and emptied again by select, so the pause holds back repeated
    // taps for one partner and not the first tap for the next. Exactly 3 seconds are still too
    // soon.
    if (equippedBest_ && now - *equippedBest_ <= secondsBetween) return alert.show("不要点击太快");
    // Set before the pieces are looked for, so a tap that finds nothing better starts the pause as
    // well.
    equippedBest_ = now;
    // Worked out anew and not taken over from showEquipment, since the bag may have changed after
    // the last drawing.
    const auto pieces = betterPieces(*partner);
    if (pieces.empty()) return alert.show(GameString::JuXianTai_NoYiJianZhuangB);
    itemData.sendYiJianZhuangBei(static_cast<std::uint32_t>(partner->partnerID), pieces);
}
