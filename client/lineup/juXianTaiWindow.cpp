#include "client/lineup/juXianTaiWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "client/bag/itemTemplateData.h"
#include "client/bonds/juXianTaiData.h"
#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/propChange.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/lib/colorLib.h"
#include "client/lib/hyperLabel.h"
#include "client/lineup/formationData.h"
#include "client/lineup/formationWindow.h"
#include "client/lineup/selectItemWindow.h"
#include "client/menu/wayIn.h"
#include "client/partner/lookAfter.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/partnerJinJieWindow.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/digital.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "model/formationRules.h"
#include "model/growthRules.h"

void JuXianTaiWindow::pushWindow() {
    if (!open("beibao")) return;
    listen(RWPType::PropInfo, [this](const RefreshEvent& event) {
        propChange.addNotice(event.propType, event.propValue, get("nodePlayerAvatar"));
    });
    onTap("btnFormation", [this] { openOver(getWindow(), formationWindow); });
    onTap("btnYiJianZhuangBei", [this] { equipAll(); });
    onTap("btnJinJie", [this] {
        if (const auto partner = getSelectedPartner()) openOver(getWindow(), partnerJinJieWindow, partner->partnerID);
    });
    showTabs({{"btnShuXing", "properties"}, {"btnChengZhang", "growth"}}, 0);
    get<KXDataList>("scrollPartnerImage")->addEventPageLoad([this](std::size_t page) {
        if (now_->head != benchHead) select(static_cast<int>(page));
        dataChanged();
    });
    constexpr float reach = 20;
    const auto from = std::make_shared<Point>();
    get("nodePlayerAvatar")
        ->setTouchHandler({.began =
                               [from](Point point) {
                                   *from = point;
                                   return true;
                               },
                           .ended =
                               [this, from](Point point) {
                                   const Point way = point - *from;
                                   if (std::max(std::abs(way.x), std::abs(way.y)) < reach) tapAvatar();
                               }});
}

// ---- Heads: those who fight stand packed at the front, then the open places, then the locked ones

std::array<JuXianTaiWindow::Head, JuXianTaiWindow::assistantHead> JuXianTaiWindow::heads() const {
    std::array<Head, assistantHead> heads{};
    std::size_t next = 0;
    for (const auto& [place, partnerID] : formationData.getFormationInfoAry())
        if (partnerID && next < FormationSlotCount) heads[next++].partnerID = partnerID;
    for (std::size_t i = 0; i < FormationSlotCount; ++i) {
        heads[i].level = formationLevels[i];
        heads[i].open = heads[i].partnerID || static_cast<int>(i) < formationData.getOpenFormationNum();
    }
    Head& assistant = heads.back();
    assistant.level = assistantLevel;
    assistant.open = playerInfo.getPlayerLv() >= assistantLevel;
    if (assistant.open && playerInfo.getPartner(playerInfo.getXianYuanPartnerID()))
        assistant.partnerID = playerInfo.getXianYuanPartnerID();
    return heads;
}

std::shared_ptr<Partner> JuXianTaiWindow::getSelectedPartner() const {
    if (!isOpen() || now_->head == benchHead) return nullptr;
    return playerInfo.getPartner(heads()[static_cast<std::size_t>(now_->head) - 1].partnerID);
}

void JuXianTaiWindow::showData() {
    showHeads();
    const bool bench = now_->head == benchHead;
    get("nodeMid")->setVisible(!bench);
    if (now_->bench) now_->bench->setVisible(bench);
    if (bench) return showBench();
    const auto partner = getSelectedPartner();
    showPartner(partner.get());
    showEquipment(partner.get());
}

void JuXianTaiWindow::showHeads() {
    const auto all = heads();
    std::vector<std::uint16_t> figures;
    for (int n = 1; n <= benchHead; ++n) {
        const auto name = [n](const char* node) { return fmt::format("{}{}", node, n); };
        get(name("imgSelected"))->setVisible(n == now_->head);
        Node* const slot = get(name("imgBg"));
        if (n == benchHead) {
            showReward(slot, {}, [this] { select(benchHead); });
            slot->get("icon")->setVisible(true);
            slot->get<Sprite>("icon")->setPicture("lineup_helpers.png");
            continue;
        }
        const Head& head = all[static_cast<std::size_t>(n) - 1];
        const auto partner = playerInfo.getPartner(head.partnerID);
        if (head.open) figures.push_back(partner ? partner->partnerItemInfo->image : std::uint16_t{0});
        showReward(slot, partner ? Reward{GetGameItemType::Partner, partner->MobileItemID, 1} : Reward{},
                   [this, n, open = head.open] {
                       if (open) select(n);
                   });
        get(name("imgFree"))->setVisible(head.open && !partner);
        get(name("imgSuo"))->setVisible(!head.open);
        setText(name("openLv"), fmt::format("{}级", head.level));
    }
    get<KXDataList>("scrollPartnerImage")->showRows(figures, [](Layout& row, std::uint16_t image) {
        row.get("hero")->setVisible(image != 0);
        if (image) row.get<Figure>("hero")->setFigure(fmt::to_string(image));
    });
    // Nobody swipes away from where the tutorial points.
    get<KXDataList>("scrollPartnerImage")->setTouchEnabled(!guideWindow.getWindow());
}

void JuXianTaiWindow::select(int head) {
    if (std::exchange(now_->head, head) == head || head == benchHead) return;
    get<KXDataList>("scrollPartnerImage")->turnToPage(static_cast<std::size_t>(head));
}

// ---- The chosen partner

void JuXianTaiWindow::showPartner(const Partner* partner) {
    for (const char* const group : {"nodePartner", "namePlate", "imgQuality"}) get(group)->setVisible(partner);
    get("nodeInvite")->setVisible(!partner);
    get<MenuItem>("btnYiJianZhuangBei")->setEnabled(partner);
    if (!partner) return;
    const PartnerItemInfo& info = *partner->partnerItemInfo;
    get<Sprite>("imgQuality")->setPicture(fmt::format("lineup_light{}.png", info.quality));
    get<Digital>("digitalZhanLi")->SetNumber(partner->Pow);
    setText("digitalLv", fmt::format("等级 {}", partner->level));
    setText("digitalZiZhi", fmt::format("资质 {}", info.zizhi));
    actionManage.setPartnerZhiYeIcon(get<Sprite>("imageZhiYe"), info.itemID);
    get<HyperLabel>("htmlLabelName")
        ->setFontContent(fmt::format("<font color='#{}'>{}</font>", getColorStrByQuality(info.quality), info.name));
    setText("labRace", GameString::PartnerType[info.type]);
    setText("labAttack", fmt::to_string(partner->Attack));
    setText("labDefense", fmt::to_string(partner->Defense));
    setText("labHp", fmt::to_string(partner->HP));
    setText("labAddAttack", fmt::format("+{}", info.GrowAttack));
    setText("labAddDefense", fmt::format("+{}", info.GrowDefense));
    setText("labAddHp", fmt::format("+{}", info.GrowHP));
    for (int star = 1; star <= 5; ++star)
        for (const char* const node : {"imgStar", "imgStarBg"})
            get(fmt::format("{}{}", node, star))->setVisible(star <= partner->xingJi);
    constexpr int lastLevel = 100;
    get<MenuItem>("btnJinJie")
        ->setEnabled(info.quality >= PartnerQuality::copper && partner->level < lastLevel &&
                     info.itemID != feedingPartner);
    showTraits(*partner);
}

// His bonds, and from the next line on what was made for him. What doesn't fit ends in "…".
void JuXianTaiWindow::showTraits(const Partner& partner) {
    constexpr std::size_t places = 9, inLine = 3;
    struct Tag {
        std::string name;
        const char* picture;
    };
    std::vector<Tag> traits;
    for (const auto& [bondID, name] : *partner.partnerItemInfo->XiaYuanTable)
        traits.push_back({name, juXianTaiData.isActive(bondID) ? "lineup_tagLit.png" : "lineup_tag.png"});
    const auto& pieces = partner.partnerItemInfo->SpecialEqupmentAdditions;
    while (!pieces.empty() && (traits.empty() || traits.size() % inLine)) traits.push_back({"", ""});
    for (const SpecialEquipmentAddition* const piece : pieces) {
        const bool worn = partner.EquipmentBar.getPlayerItemByTemplateID(piece->itemID) != nullptr;
        traits.push_back({piece->name, worn ? "lineup_tagWorn.png" : "lineup_tag.png"});
    }
    if (traits.size() > places) traits[places - 1].name = "…";

    std::set<std::string> lit;
    for (std::size_t i = 0; i < places; ++i) {
        const bool shown = i < traits.size() && !traits[i].name.empty();
        get(fmt::format("xianYuan{}", i + 1))->setVisible(shown);
        if (!shown) continue;
        auto* const tag = get<Sprite>(fmt::format("imgXianYuan{}", i + 1));
        const Size size = tag->size();
        tag->setPicture(traits[i].picture);
        tag->setSize(size);
        setText(fmt::format("labXianYuanTitle{}", i + 1), traits[i].name);
        if (traits[i].picture != std::string_view("lineup_tag.png")) lit.insert(fmt::format("xianYuan{}", i + 1));
    }
    celebrate(partner, std::move(lit));
}

void JuXianTaiWindow::celebrate(const Partner& partner, std::set<std::string> lit) {
    if (now_->partnerID == partner.partnerID) {
        if (partner.Pow > now_->power) get<Layout>("power")->run("grow");
        for (const std::string& tag : lit)
            if (!now_->lit.contains(tag)) get<Layout>(tag)->run("light");
    }
    now_->partnerID = partner.partnerID;
    now_->power = partner.Pow;
    now_->lit = std::move(lit);
}

void JuXianTaiWindow::tapAvatar() {
    if (now_->head == benchHead) return;
    sceneManage.playBtnClick();
    const auto choose = [this] { choosePartner([this](const auto& newcomer) { place(newcomer); }); };
    const auto partner = getSelectedPartner();
    if (!partner) return choose();
    lookAfter(getWindow(), partner, choose, [this] { followTutorial(); });
}

// From a partner's growth the tutorial may lead out of the hub.
void JuXianTaiWindow::followTutorial() {
    if (isOpen() && guideWindow.screen() == "homeScene") popWindow();
}

// ---- Who takes a place

static bool isFree(std::uint32_t kind) {
    const auto places = {formationData.getFormationInfoAry(), formationData.getSmallPartnerAry(),
                         FormationDataModule::Formation{{1, playerInfo.getXianYuanPartnerID()}}};
    for (const auto& held : places)
        for (const auto& [place, partnerID] : held)
            if (const auto partner = playerInfo.getPartner(partnerID);
                partner && partner->partnerItemInfo->fuid == kind)
                return false;
    return true;
}

// One of his kind is enough, also in the place of another one.
void JuXianTaiWindow::choosePartner(std::function<void(const std::shared_ptr<Partner>&)> chosen) {
    selectItemWindow.setEndFun([chosen = std::move(chosen)](std::optional<std::uint32_t> partnerID) {
        const auto newcomer = partnerID ? playerInfo.getPartner(*partnerID) : nullptr;
        if (!newcomer) return;
        if (!isFree(newcomer->partnerItemInfo->fuid))
            return alert.show(GameString::formationWindow_isSameFormationPartner);
        chosen(newcomer);
        dataChanged();
    });
    openOver(getWindow(), selectItemWindow, SelectItemWindow::Partner);
}

void JuXianTaiWindow::place(const std::shared_ptr<Partner>& newcomer) {
    const auto newcomerID = static_cast<std::uint32_t>(newcomer->partnerID);
    if (now_->head == assistantHead) return formationData.sendSetXianYuan(0, newcomerID);
    int place = 0;
    if (const auto replaced = getSelectedPartner())
        place = formationData.getPartnerPos(replaced->partnerID);
    else
        for (const auto& [free, held] : formationData.getFormationInfoAry())
            if (!held) place = free;
    if (place <= 0) return;
    formationData.sendChangeFormation(0, place, newcomerID);
    // He has the head of his place now.
    const auto all = heads();
    const auto head = std::ranges::find(all, newcomer->partnerID, &Head::partnerID);
    if (head != all.end()) select(static_cast<int>(head - all.begin()) + 1);
}

static const WayIn wayIn({.system = SysytemID::BuZhen, .door = opens(juXianTaiWindow), .waits = [] {
                              return formationData.getNewUpFormation();
                          }});
