/*
 * Shows one partner at a time, chosen from a row of heads: those who fight, the assistant and the
 * bench. now_->head holds the chosen number, and headAt turns a number into lock, level and
 * partner for the other methods. select changes the head and asks for a redraw. showData then puts
 * the fighters in order, draws heads and pages, and fills in either the bench or the chosen
 * partner. A tap on the figure leads through visit or choosePartner to placeInHead, which sends
 * the change to formationData and follows the newcomer to his head.
 */
#include "client/lineup/juXianTaiWindow.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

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
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/dataList.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "model/formationRules.h"
#include "model/tables/itemTables.h"

JuXianTaiWindow juXianTaiWindow;

namespace {

// The heads before these, 1 to 6, belong to the fighters. The same numbers name the imgBg nodes
// and the pages of scrollPartnerImage, except that the bench has no page.
constexpr int assistantHead = 7, benchHead = 8;
constexpr int highestLevel = 100;

// A bond, or a piece that was made for him. One without a name leaves its place free.
struct Tag {
    std::string name;
    const char* picture = "lineup_tag.png";
    bool lit = false;
};
// Three rows of three. showTags walks through all nine and expects a node for each, xianYuan1 to
// xianYuan9.
constexpr std::size_t tagPlaces = 9, tagsInRow = 3;

// The pieces begin a row of their own.
std::vector<Tag> tagsOf(const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    std::vector<Tag> tags;
    for (const auto& [bondID, name] : *info.XiaYuanTable)
        tags.push_back(juXianTaiData.isActive(bondID) ? Tag{name, "lineup_tagLit.png", true} : Tag{name});
    const auto& pieces = info.SpecialEqupmentAdditions;
    // Nameless tags fill up the row before the pieces: 2 bonds become 3 tags and 4 become 6, and
    // without a bond the whole first row stays free. From 7 bonds on nothing is filled up and the
    // pieces follow directly.
    if (!pieces.empty()) tags.resize(tags.size() <= tagsInRow ? tagsInRow : std::max(tags.size(), 2 * tagsInRow));
    for (const SpecialEquipmentAddition* const piece : pieces)
        tags.push_back(partner.EquipmentBar.getPlayerItemByTemplateID(piece->itemID)
                           ? Tag{piece->name, "lineup_tagWorn.png", true}
                           : Tag{piece->name});
    // 4 bonds and 4 pieces make 6 + 4 = 10 tags: the ninth gets the dots, and the tenth falls away
    // with the resize. Shorter lists are filled up there with nameless tags, so the caller gets
    // nine in each case.
    if (tags.size() > tagPlaces) tags[tagPlaces - 1].name += "…";
    tags.resize(tagPlaces);
    return tags;
}

}  // namespace

void JuXianTaiWindow::pushWindow() {
    if (!open("beibao")) return;
    showTabs({{"btnShuXing", "properties"}, {"btnChengZhang", "growth"}}, 0);
    onTap("btnYiJianZhuangBei", [this] { equipBest(); });
    onTap("btnFormation", [this] { openOver(getWindow(), formationWindow); });
    onTap("btnJinJie", [this] {
        if (const auto partner = getSelectedPartner()) openOver(getWindow(), partnerJinJieWindow, partner->partnerID);
    });
    // Turning a page chooses the head of the same number. While the bench is chosen the pages are
    // out of sight, and an event from them must not take the player away from it.
    get<KXDataList>("scrollPartnerImage")->addEventPageLoad([this](std::size_t page) {
        if (now_->head != benchHead) select(static_cast<int>(page));
    });
    // A finger that moves on turns the pages instead.
    Node* const avatar = get("nodePlayerAvatar");
    // The touch counts only if it begins on the avatar. On release, less than 20 on both axes is a
    // tap, so 19 still opens him and 20 does not.
    avatar->setTouchHandler({.began =
                                 [=, this](Point point) {
                                     now_->touchStart = point;
                                     return avatar->covers(point);
                                 },
                             .ended =
                                 [this](Point point) {
                                     constexpr float reach = 20;
                                     const Point way = point - now_->touchStart;
                                     if (std::max(std::abs(way.x), std::abs(way.y)) < reach) tapAvatar();
                                 },
                             .priority = KXMenu::defaultPriority});
    listen(RWPType::PropInfo, [this](const RefreshEvent& event) {
        const auto partner = getSelectedPartner();
        // Gains are only summed here and float up in showData. An exchange that reports -50 and
        // then +80 leaves 30. News about other partners is dropped.
        if (partner && partner->partnerID == event.partnerID) now_->gains[event.propType] += event.propValue;
    });
    if (!guideWindow.isAt(MainStepType::HuoBanShengJi)) return;
    // Has to come before select: it fills now_->fighters and the pages that select turns to. The
    // fighters stand without gaps, so with three of them the last is head 3.
    showData();
    select(formationData.getUpFormationNum());  // who has just joined them
}

// Null while the window is closed, and also for the bench or a head without a partner, so each
// caller has to test the result.
std::shared_ptr<Partner> JuXianTaiWindow::getSelectedPartner() const {
    return isOpen() ? playerInfo.getPartner(headAt(now_->head).partnerID) : nullptr;
}

void JuXianTaiWindow::showData() {
    // Comes first, because it may change now_->head, on which everything below depends.
    arrangeFighters();
    showHeads();
    showPages();
    const bool bench = now_->head == benchHead;
    get("nodeMid")->setVisible(!bench);
    // The bench layout exists only once showBench has run in this opening, so until then there is
    // nothing to hide.
    if (now_->bench) now_->bench->setVisible(bench);
    if (bench) return showBench();

    const auto partner = getSelectedPartner();
    // now_->partnerID still names whoever was drawn last. If it is somebody else now, the notices
    // and gains that wait belong to the former one and must not float over this one.
    if (now_->partnerID != (partner ? partner->partnerID : 0)) {
        propChange.forget(get("nodePlayerAvatar"));
        now_->gains.clear();
    }
    for (const char* const node : {"nodePartner", "namePlate", "imgQuality"}) get(node)->setVisible(partner != nullptr);
    get("nodeInvite")->setVisible(!partner);
    setText("labInvite", now_->head == assistantHead ? "谁先倒下，助战就顶上" : "请一位伙伴上阵");
    get<MenuItem>("btnYiJianZhuangBei")->setEnabled(partner != nullptr);
    showEquipment(partner.get());
    if (partner) showPartner(*partner);
    // Set only after showPartner, which compares it with the partner to tell real growth from a
    // mere change of head.
    now_->partnerID = partner ? partner->partnerID : 0;
    // A piece that takes another one's place has told of both: only the difference floats up.
    for (const auto& [property, gain] : std::exchange(now_->gains, {}))
        if (gain) propChange.addNotice(property, gain, get("nodePlayerAvatar"));
}

// ---- Heads

JuXianTaiWindow::Head JuXianTaiWindow::headAt(int head) const {
    const int level = playerInfo.getPlayerLv();
    // The bench is open at each level and has no partner of its own, so getSelectedPartner finds
    // nobody there.
    if (head == benchHead) return {true, 0};
    if (head == assistantHead) return {level >= assistantLevel, assistantLevel, playerInfo.getXianYuanPartnerID()};
    const auto place = static_cast<std::size_t>(head - 1);
    // A head is not a place: with places 1 and 4 taken, head 2 shows the partner of place 4. Heads
    // beyond the last fighter are empty.
    const std::int64_t fighter = place < now_->fighters.size() ? now_->fighters[place] : 0;
    return {head <= formationData.getOpenFormationNum(), formationLevels[place], fighter};
}

// They stand side by side from the first head on, in the order of their places. Whoever is shown stays so, also where
// his head moves.
void JuXianTaiWindow::arrangeFighters() {
    // Read before the list is cleared, since headAt looks into it. If A, B and C fight, C is shown
    // on head 3 and A leaves, then C moves to head 2 and the choice goes with him.
    const std::int64_t shown = headAt(now_->head).partnerID;
    now_->fighters.clear();
    for (const auto& [place, partnerID] : formationData.getFormationInfoAry())
        if (partnerID) now_->fighters.push_back(partnerID);
    const int head = headOf(shown);
    // A 0 means that whoever was shown is not among the fighters, or that nobody was. The chosen
    // number then stays as it was.
    if (head == 0 || head == now_->head) return;
    now_->head = head;
    // now_->head is already changed here, so if the turned page reports itself, select finds the
    // same number and returns.
    get<KXDataList>("scrollPartnerImage")->turnToPage(static_cast<std::size_t>(head), 0);
}

int JuXianTaiWindow::headOf(std::int64_t fighter) const {
    const auto his = std::ranges::find(now_->fighters, fighter);
    // Positions count from 0 and heads from 1. As empty places never enter the list, a search for
    // the id 0 also gives 0.
    return his == now_->fighters.end() ? 0 : static_cast<int>(his - now_->fighters.begin()) + 1;
}

void JuXianTaiWindow::showHeads() {
    for (int number = 1; number <= benchHead; ++number) {
        const Head head = headAt(number);
        const auto partner = playerInfo.getPartner(head.partnerID);
        Node* const slot = get(fmt::format("imgBg{}", number));
        const Reward shown = partner ? Reward{GetGameItemType::Partner, partner->MobileItemID, 1} : Reward{};
        // Locked heads get an empty function and cannot be chosen.
        showReward(slot, shown, head.isOpen ? [=, this] { select(number); } : std::function<void()>());
        get(fmt::format("imgFree{}", number))->setVisible(head.isOpen && !partner && number != benchHead);
        get(fmt::format("imgSuo{}", number))->setVisible(!head.isOpen);
        setText(fmt::format("openLv{}", number), fmt::format("{}级", head.level));
        get(fmt::format("imgSelected{}", number))->setVisible(number == now_->head);
    }
    get("labAssistant")->setVisible(headAt(assistantHead).isOpen);  // its lock tells the level there
    get("imgBg8")->get<MenuItem>("frame")->setNormalImage("common_frame_partnerQuality_2_s.png");
    // The bench has no partner whose picture could be shown, so its head gets a fixed one. That
    // follows the loop, where showReward has been given an empty Reward for this slot.
    auto* const helpers = get("imgBg8")->get<Sprite>("icon");
    helpers->setPicture("lineup_helpers.png");
    helpers->setVisible(true);
}

// One for each head but the bench, as far as they are open.
void JuXianTaiWindow::showPages() {
    std::vector<std::shared_ptr<Partner>> pages;
    // Ends at the first locked head, so that page and head numbers go on matching. An open head
    // without a partner still gets its page, with the figure hidden.
    for (int head = 1; head < benchHead && headAt(head).isOpen; ++head)
        pages.push_back(playerInfo.getPartner(headAt(head).partnerID));
    auto* const list = get<KXDataList>("scrollPartnerImage");
    list->showRows(pages, [](Layout& page, const std::shared_ptr<Partner>& partner) {
        page.get("hero")->setVisible(partner != nullptr);
        if (partner) page.get<Figure>("hero")->setFigure(fmt::to_string(partner->partnerItemInfo->image));
    });
    list->setTouchEnabled(guideWindow.screen() != "beibao");  // the tutorial talks about the one that shows
}

void JuXianTaiWindow::select(int head) {
    // Also stops the circle between the two: turning to a page may report that page, which leads
    // back here with the head already chosen.
    if (head < 1 || head == now_->head) return;  // 0 is nobody's head
    now_->head = head;
    // The pause between two requests of equipBest belongs to the partner who was shown, so the
    // next one can be equipped at once.
    equippedBest_.reset();
    if (head != benchHead) get<KXDataList>("scrollPartnerImage")->turnToPage(static_cast<std::size_t>(head));
    dataChanged();
}

// ---- Who comes in

void JuXianTaiWindow::tapAvatar() {
    dataChanged();
    sceneManage.playBtnClick();
    // The head is copied at the tap, because by the time a partner is chosen now_->head may be
    // another.
    const auto place = [this, head = now_->head](std::uint32_t partnerID) { placeInHead(head, partnerID); };
    if (const auto partner = getSelectedPartner()) return visit(partner, place);
    choosePartner(place);
}

// Once he has grown, the tutorial may go on outside.
void JuXianTaiWindow::visit(const std::shared_ptr<Partner>& partner, const Place& place) {
    // Passes two callbacks on: one lets the player choose somebody else for the same place, the
    // other closes this window if the tutorial waits on the home scene.
    lookAfter(
        getWindow(), partner, [=, this] { choosePartner(place); }, whileOpen([this] {
            if (guideWindow.screen() == "homeScene") popWindow();
        }));
}

// Place decides where the chosen partner goes, so the heads and the bench seats share this method.
// It is called only for a partner who exists and whose kind is not deployed yet, so it need not
// check that again.
void JuXianTaiWindow::choosePartner(const Place& place) {
    selectItemWindow.setEndFun(whileOpen([=](std::optional<std::uint32_t> partnerID) {
        const auto partner = partnerID ? playerInfo.getPartner(*partnerID) : nullptr;
        if (!partner) return;
        if (!formationData.checkCanFormation(*partner))
            return alert.show(GameString::formationWindow_isSameFormationPartner);
        place(*partnerID);
    }));
    openOver(getWindow(), selectItemWindow, SelectItemWindow::Partner);
}

void JuXianTaiWindow::placeInHead(int head, std::uint32_t partnerID) {
    // The assistant stands outside the line-up and has a request of his own.
    if (head == assistantHead) return formationData.sendSetXianYuan(0, partnerID);
    const std::int64_t replaced = headAt(head).partnerID;
    // A head's number says nothing about the place, so somebody who is replaced hands over the
    // place he holds. For an empty head the loop below looks for a free one and ends with the
    // last: if 2 and 5 are free, he goes to 5.
    int place = formationData.getPartnerPos(replaced);
    if (!replaced)
        for (const auto& [free, held] : formationData.getFormationInfoAry())
            if (!held) place = free;
    // Without a place there is nothing to send.
    if (place < 1) return;
    formationData.sendChangeFormation(0, place, partnerID);
    // The list has to be built anew before headOf can find the newcomer in it.
    arrangeFighters();
    // If he is not in the line-up yet, headOf gives 0 and select leaves the choice as it is.
    select(headOf(partnerID));  // whichever of the empty heads was tapped
}

// ---- The chosen one

void JuXianTaiWindow::showPartner(const Partner& partner) {
    const PartnerItemInfo& info = *partner.partnerItemInfo;
    get<Sprite>("imgQuality")->setPicture(fmt::format("lineup_light{}.png", info.quality));
    actionManage.setPartnerZhiYeIcon(get<Sprite>("imageZhiYe"), info.itemID);
    get<HyperLabel>("htmlLabelName")
        ->setFontContent(fmt::format("<font color='#{}'>{}</font>", getColorStrByQuality(info.quality), info.name));
    setText("labRace", GameString::PartnerType[info.type]);
    showStars(layout(), partner.xingJi);

    setText("digitalLv", fmt::format("等级 {}", partner.level));
    setText("digitalZiZhi", fmt::format("资质 {}", info.zizhi));
    setText("digitalZhanLi", std::to_string(partner.Pow));
    setText("labAttack", std::to_string(partner.Attack));
    setText("labDefense", std::to_string(partner.Defense));
    setText("labHp", std::to_string(partner.HP));
    setText("labAddAttack", fmt::format("+{}", info.GrowAttack));
    setText("labAddDefense", fmt::format("+{}", info.GrowDefense));
    setText("labAddHp", fmt::format("+{}", info.GrowHP));
    get<MenuItem>("btnJinJie")->setEnabled(partner.level < highestLevel);
    refuseWhile("btnJinJie", [&info] { return whyNotAdvance(info); });
    // The animation is for growth only. If the same partner goes from 1200 to 1300 it runs; a
    // change from one with 900 to another with 1300 is no growth.
    if (now_->partnerID == partner.partnerID && partner.Pow > now_->power) get<Layout>("power")->run("grow");
    now_->power = partner.Pow;
    showTags(partner);
}

void JuXianTaiWindow::showTags(const Partner& partner) {
    const std::vector<Tag> tags = tagsOf(partner);
    // tagsOf returns nine tags in each case, so it is the names that tell whether there is
    // something to show. Without one, labAlone takes the place of the list.
    const bool any = std::ranges::any_of(tags, [](const Tag& tag) { return !tag.name.empty(); });
    for (const char* const node : {"labXianYuan", "nodeXianYuan"}) get(node)->setVisible(any);
    get("labAlone")->setVisible(!any);
    std::vector<std::string> lit;
    for (std::size_t index = 0; index < tags.size(); ++index) {
        const Tag& tag = tags[index];
        auto* const place = get<Layout>(fmt::format("xianYuan{}", index + 1));
        place->setVisible(!tag.name.empty());
        place->get<NineSlice>(fmt::format("imgXianYuan{}", index + 1))->setPicture(tag.picture);
        setText(fmt::format("labXianYuanTitle{}", index + 1), tag.name);
        if (!tag.lit) continue;
        lit.push_back(tag.name);
        // Lights up only what was not lit when this partner was last drawn. When another partner
        // is chosen, his tags appear without the effect. Names are compared and not positions,
        // since a tag may move when the list before it grows.
        if (now_->partnerID == partner.partnerID && std::ranges::count(now_->lit, tag.name) == 0) place->run("light");
    }
    // Replaced only after the loop, which still compares with the names of the last drawing.
    now_->lit = std::move(lit);
}

// The entrance to this window waits for the player while fewer fight than his level allows, for
// example 3 with 4 places open.
static const WayIn wayIn({.system = SysytemID::BuZhen, .door = opens(juXianTaiWindow), .waits = [] {
                              return formationData.getNewUpFormation();
                          }});
