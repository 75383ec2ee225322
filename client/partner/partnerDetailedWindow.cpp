/*
 * Shows one partner in full, either one the player has or a preview made from a template. Both
 * ways of opening meet in the pushWindow that takes a partner; the one for templates first builds
 * a partner who belongs to nobody and afterwards adds the buy button. showData fills the layout
 * from the partner kept for this opening. A tap on one of the three buttons stores the choice in
 * result_ and closes the window, and the end function passes the choice on.
 */
#include "client/partner/partnerDetailedWindow.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleSceneData.h"
#include "client/common/actionManage.h"
#include "client/lib/colorLib.h"
#include "client/lib/hyperLabel.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/partner/portrait.h"
#include "client/partner/traits.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/sprite.h"
#include "model/growthRules.h"
#include "model/tables/itemTables.h"

PartnerDetailedWindow partnerDetailedWindow;

void PartnerDetailedWindow::pushWindow(std::uint16_t templateID, std::function<void()> buy) {
    // Without this, the isOpen test further down couldn't tell this opening from an earlier one,
    // and the buy button would be bound to a window that shows somebody else.
    if (isOpen()) return;
    const auto preview = std::make_shared<Partner>();
    // showData looks him up by this id; while playerInfo has nobody under it, the preview itself
    // stays on show.
    preview->partnerID = PreviewPartnerID;
    if (!preview->setPartnerItemID(templateID)) return;
    pushWindow(preview);
    // If the window didn't open, its buttons must not be touched.
    if (!isOpen()) return;
    get("btnBuyGood")->setVisible(buy != nullptr);
    onTap("btnBuyGood", std::move(buy));
}

void PartnerDetailedWindow::pushWindow(const std::shared_ptr<Partner>& partner, bool buttons) {
    if (!partner || !open("partnertipwin")) return;
    now_->partner = partner;
    // Cleared at each opening, so that closing without a button reports Nothing and not the choice
    // made last time.
    result_ = Nothing;
    get("nodeButtons")->setVisible(buttons);
    onTap("btnShenJi", [this] { leaveFor(ShengJi); });
    onTap("btnJinjie", [this] { leaveFor(JinJie); });
    onTap("btnChange", [this] { leaveFor(ChagePartner); });
}

void PartnerDetailedWindow::setEndFun(std::function<void(OperationType)> endFun) {
    // result_ is read when the window ends, not now, so the function may be set before the window
    // opens and before the player has chosen.
    Window::setEndFun([this, endFun = std::move(endFun)] {
        if (endFun) endFun(result_);
    });
}

// He gives way to the next window at once.
void PartnerDetailedWindow::leaveFor(OperationType operation) {
    // Stored before the window closes, because the end function reads it.
    result_ = operation;
    popWindow();
}

void PartnerDetailedWindow::showData() {
    // Another window may have changed him. If he has gone, he shows as he was.
    if (const auto owned = playerInfo.getPartner(now_->partner->partnerID)) now_->partner = owned;
    const Partner& partner = *now_->partner;
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    showPortrait(layout(), "imgItemQualityBg", "imgItemIcon", info);
    setText("labItemName", info.name);
    get("labItemName")->setColor(getColorByQuality(info.quality));
    // The second number is the player's own level: a partner at 12 shows lv:12/30 while the player
    // is at 30.
    setText("labLv", fmt::format("lv:{}/{}", partner.level, playerInfo.getPlayerLv()));
    setText("digitalZiZhi", std::to_string(info.zizhi));
    setText("labZhiYe", GameString::PartnerClass[info.zhiYe]);
    get<HyperLabel>("labRace")->setFontContent(GameString::PartnerType[info.type]);
    actionManage.setPartnerZhiYeIcon(get<Sprite>("imageZhiYe"), info.itemID);
    get("imgZhan")->setVisible(formationData.partnerIsFormation(partner.partnerID));
    showStars(layout(), partner.xingJi);
    showValues(partner);

    get<MenuItem>("btnShenJi")->setEnabled(info.itemID != feedingPartner);
    // The reason belongs to the template, not to the partner. An advance gives him another
    // template, so this is bound afresh each time the data is shown.
    refuseWhile("btnJinjie", [&info] { return whyNotAdvance(info); });

    auto* const traits = get<KXDataList>("partnertip_scrollview");
    // Where there are no buttons, they have more room.
    if (!get("nodeButtons")->visible() && !get("btnBuyGood")->visible()) traits->setSize(traits->size().width, 304);
    traits->showRows(traitsOf(partner), showTrait);
}

void PartnerDetailedWindow::showValues(const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    showStat(layout(), "labAttack", "labAttackGrow", partner.Attack, info.GrowAttack);
    showStat(layout(), "labDefense", "labDefenseGrow", partner.Defense, info.GrowDefense);
    showStat(layout(), "labHp", "labHpGrow", partner.HP, info.GrowHP);
    // If the skill has no row, both labels are emptied rather than left with what they showed
    // before.
    const SkillRow* const skill = battleSceneData.getSkillItemInfo(partner.Skill);
    setText("labSkillTitle", skill ? skill->name : "");
    setText("labSkillDes", skill ? skill->des : "");
}
