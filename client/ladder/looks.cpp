/*
 * Draws ranks, avatars and line-ups on nodes that the caller's layout provides under fixed names.
 * The functions look up tables by id and hide or leave out what these don't know, so old pictures
 * don't stay behind. showTeam serves both a row in a window and the panel that showTeamBeside lays
 * over it.
 */
#include "client/ladder/looks.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/common/actionManage.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/ladder/fengshenbangData.h"
#include "client/lib/colorLib.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/text/gameString.h"
#include "engine/layout.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

void showOfficial(const Node& in, const OfficialRank* rank, std::string_view number) {
    auto* const sign = in.get<Sprite>(fmt::format("imgPost{}", number));
    auto* const plate = in.get<Sprite>(fmt::format("imgPostBg{}", number));
    auto* const name = in.get<TextLabel>(fmt::format("labPostName{}", number));
    for (Node* const part : std::initializer_list<Node*>{sign, plate, name}) part->setVisible(rank != nullptr);
    if (!rank) return;
    sign->setPicture(fmt::format("guanZhi_{}.png", rank->id));
    plate->setPicture(fmt::format("common_item_pai{}.png", rank->image));
    name->setText(rank->name);
    // The plate has the same colour: on it the name needs more light.
    const auto lit = [](std::uint8_t part) { return static_cast<std::uint8_t>((part + 2 * 255) / 3); };
    const Color color = getFSBPostColor(rank->id);
    name->setColor({lit(color.red), lit(color.green), lit(color.blue)});
}

void showPost(const Node& row, int post) {
    const OfficialRank* const rank = fengshenbangData.getOfficialByID(post);
    showOfficial(row, rank);
    if (rank) return;
    auto* const name = row.get<TextLabel>("labPostName");
    // showOfficial has just hidden this label, so it must be shown again. White replaces the
    // colour that an earlier rank may have left.
    name->setVisible(true);
    name->setText(GameString::formationWindow_labXianYuan);
    name->setColor(colorLib::White);
}

void showAvatar(const Node& in, std::uint16_t templateID) {
    const auto* const partner = partnerInfoData.getPartnerItemInfo(templateID);
    auto* const avatar = in.get<Sprite>("imgPlayer");
    avatar->setVisible(partner != nullptr);
    if (partner) avatar->setFrame(actionManage.createAvatarFrame(partner->image));
}

void showTeam(Node* row, const std::vector<std::uint16_t>& partnerIDs, std::uint16_t leader) {
    // Those left out take no place: with three places, the leader 7 and the partners 7, 3, 9, 4,
    // 5, all known, the row shows 3, 9 and 4.
    std::vector<Reward> team;
    for (const std::uint16_t templateID : partnerIDs)
        if (templateID != leader && team.size() < row->children().size() &&
            partnerInfoData.getPartnerItemInfo(templateID))
            team.push_back({GetGameItemType::Partner, templateID, 1});
    showRewards(row, team);
}

void showTeamBeside(const Node& who, std::string_view name, Node& window,
                    const std::vector<std::uint16_t>& partnerIDs) {
    Node* const layer = window.add(make<Layer>());
    // The mask comes before the panel and so lies under it. A tap removes the layer, and mask and
    // panel go with it.
    addMaskLayer(*layer, false, [layer] { layer->removeFromParent(); });
    Layout* const panel = addLayout(*layer, "lineUpPanel");
    panel->setText("whose", name);
    showTeam(panel->get("heads"), partnerIDs);
    const Rect around = who.screenBox();
    const float widest = getSceneSize().width - panel->size().width;
    // The panel is centred on the node and then kept on the screen: at 960 wide, a panel of 400
    // over a node at 800 that is 80 wide would start at 640 and is put at 560. The inner max keeps
    // the upper bound from falling below 0, which std::clamp does not allow.
    const float x = std::clamp(around.x + (around.width - panel->size().width) / 2, 0.f, std::max(widest, 0.f));
    // The box is in screen coordinates, while a position counts within the parent.
    panel->setPosition(layer->toNodeSpace({x, around.y + 120}));
}
