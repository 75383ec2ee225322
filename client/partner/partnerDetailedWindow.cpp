#include "client/partner/partnerDetailedWindow.h"

#include <algorithm>

#include "client/battle/battleSceneData.h"
#include "client/bonds/juXianTaiData.h"
#include "client/common/actionManage.h"
#include "client/lib/colorLib.h"
#include "client/lib/hyperLabel.h"
#include "client/lineup/formationData.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/partner/partnerShengJiWindow.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/format.h"
#include "engine/sprite.h"
#include "model/growthRules.h"
#include "model/tables/itemTables.h"

namespace {

// A bond, a piece of equipment that was made for him, or a talent.
struct Trait {
    const char* picture;
    std::string name, des;
    bool works;
};

// Those of his last step, in which all are open.
void addTalents(std::vector<Trait>& traits, const PartnerItemInfo& info) {
    int step = std::max<int>(info.jinjie, 1);
    for (const std::uint16_t talentID : partnerInfoData.getPartnerTemplateByTypeID(info.fuid).back()->tianfu) {
        const TianFuRow* const talent = partnerInfoData.getTianFuInfo(talentID);
        if (!talent) continue;
        const bool open = std::ranges::count(info.tianfu, talentID) > 0;
        traits.push_back({"sign_talent.png", talent->name,
                          open ? talent->des : format("(进阶%d可解锁)%s", ++step, talent->des), open});
    }
}

std::vector<Trait> traitsOf(const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    std::vector<Trait> traits;
    for (const auto& [bondID, name] : *info.XiaYuanTable) {
        const int status = juXianTaiData.getXianYuanStatus(bondID);
        traits.push_back({"sign_bond.png", name, juXianTaiData.getXianYuanItem(bondID)->des,
                          status == XianYuanStatus::Actived || status == XianYuanStatus::CanSetAssist});
    }
    for (const SpecialEquipmentAddition* const piece : info.SpecialEqupmentAdditions)
        traits.push_back({"sign_weapon.png", piece->name, piece->des,
                          partner.EquipmentBar.getPlayerItemByTemplateID(piece->itemID) != nullptr});
    addTalents(traits, info);
    return traits;
}

}  // namespace

void PartnerDetailedWindow::pushWindow(std::uint16_t templateID) {
    const auto preview = std::make_shared<Partner>();
    preview->partnerID = PreviewPartnerID;
    if (preview->setPartnerItemID(templateID)) pushWindow(preview);
}

void PartnerDetailedWindow::pushWindow(const std::shared_ptr<Partner>& partner, bool buttons) {
    if (!partner || !open("partnertipwin")) return;
    now_->partner = partner;
    result_ = Nothing;
    get("nodeButtons")->setVisible(buttons);
    const std::int64_t partnerID = partner->partnerID;
    onTap("btnShenJi", [=, this] { openOver(getWindow(), partnerShengJiWindow, partnerID); });
    onTap("btnJinjie", [=, this] { openOver(getWindow(), partnerJinJieWindow, partnerID); });
    onTap("btnChange", [this] { change(); });
}

void PartnerDetailedWindow::setEndFun(std::function<void(OperationType)> endFun) {
    Window::setEndFun([this, endFun = std::move(endFun)] {
        if (endFun) endFun(result_);
    });
}

// He gives way to the next window at once.
void PartnerDetailedWindow::change() {
    result_ = ChagePartner;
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
    setText("labLv", format("lv:%d/%d", partner.level, playerInfo.getPlayerLv()));
    setText("digitalZiZhi", std::to_string(info.zizhi));
    setText("labZhiYe", GameString::PartnerClass[info.zhiYe]);
    get<HyperLabel>("labRace")->setFontContent(GameString::PartnerType[info.type]);
    actionManage.setPartnerZhiYeIcon(get<Sprite>("imageZhiYe"), info.itemID);
    get("imgZhan")->setVisible(formationData.partnerIsFormation(partner.partnerID));
    for (int star = 1; star <= 5; ++star) get("imgStar" + std::to_string(star))->setVisible(star <= partner.xingJi);
    showValues(partner);

    const bool grows = info.itemID != feedingPartner;
    get<MenuItem>("btnShenJi")->setEnabled(grows);
    get<MenuItem>("btnJinjie")->setEnabled(grows && info.quality >= PartnerQuality::copper);

    get<KXDataList>("partnertip_scrollview")->showRows(traitsOf(partner), [](Layout& row, const Trait& trait) {
        auto* const ground = row.get<Sprite>("bgXianYuan");
        ground->setPicture(trait.works ? "rowChosen.png" : "rowDim.png");
        ground->setSize(row.size());
        row.get<Sprite>("imgKind")->setPicture(trait.picture);
        row.setText("labXianYuanTitle", trait.name);
        row.setText("labXianYuanDes", trait.des);
    });
}

void PartnerDetailedWindow::showValues(const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    showStat(layout(), "labAttack", "labAttackGrow", partner.Attack, info.GrowAttack);
    showStat(layout(), "labDefense", "labDefenseGrow", partner.Defense, info.GrowDefense);
    showStat(layout(), "labHp", "labHpGrow", partner.HP, info.GrowHP);
    const SkillRow* const skill = battleSceneData.getSkillItemInfo(partner.Skill);
    setText("labSkillTitle", skill ? skill->name : "");
    setText("labSkillDes", skill ? skill->des : "");
}
