/*
 * Runs the guild's terrace, with its buildings, officers and leader's controls. build wires the
 * buttons, keeps asking for the guild's record and, for a player without a guild, opens the list
 * of guilds on top. showData then follows him through three states: no guild, a guild whose record
 * hasn't come yet, and a member with the record, for whom the three show methods fill the page.
 * Those methods rely on that record, so they must run only after its test. now_ remembers what was
 * seen at earlier drawings.
 */
#include "client/guild/xianMengScene.h"

#include <fmt/format.h>

#include <array>

#include "client/common/actionManage.h"
#include "client/common/alert.h"
#include "client/common/sceneManage.h"
#include "client/guild/guildDungeonData.h"
#include "client/guild/xianMengDaTingWindow.h"
#include "client/guild/xianMengData.h"
#include "client/guild/xianMengFuBenInviteWin.h"
#include "client/guild/xianMengFuBenMainWin.h"
#include "client/guild/xianMengListWindow.h"
#include "client/guild/xianMengMemberListWindow.h"
#include "client/guild/xianMengNvWaDianWindow.h"
#include "client/guild/xianMengRequestWindow.h"
#include "client/guild/xianMengSetWindow.h"
#include "client/lib/askFor.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/shops/xianMengShopWindow.h"
#include "client/text/gameString.h"
#include "engine/digital.h"
#include "engine/format.h"
#include "engine/sprite.h"

XianMengScene xianMengScene;

namespace {

constexpr std::array buildings{XianMengBuildType::DaTing, XianMengBuildType::ShangDian, XianMengBuildType::NvWaDian,
                               XianMengBuildType::FuBen};
// Indexed by building type. The empty entry stands for 0, so a building must be from 1 to 4.
const char* nameOf(int building) {
    constexpr const char* names[] = {"", "仙盟大厅", "仙盟商店", "女娲店", "仙盟副本"};
    return names[building];
}

// The leader may have handed the guild to him while he was asked.
void quit() {
    const GuildMember* const self = xianMengData.self();
    if (self && self->guildPost == GuildPost::GP_MengZhu) return alert.show(GameString::XianMengScene_leaderStays);
    xianMengData.sendQuitGuild();
}

std::string raiseButton(int building) { return fmt::format("btnShengJi_{}", building); }

}  // namespace

void XianMengScene::build() {
    // Must come first, since the lines below look up nodes of this layout.
    readLayout("xianMeng", *layer(1));
    offsetNodeByDirection(*get("leftTop"), 1);
    offsetNodeByDirection(*get("rightTop"), 2);
    offsetNodeByDirection(*get("rightBottom"), 2);
    for (const int building : buildings) {
        onTap(fmt::format("btnFunction_{}", building), [this, building] { enter(building); });
        onTap(raiseButton(building), [this, building] { askToRaise(building); });
    }
    onTap("btnMember", [this] { openOver(layer(4), xianMengMemberListWindow); });
    onTap("btnRequest", [this] { openOver(layer(4), xianMengRequestWindow); });
    onTap("btnSet", [this] { openOver(layer(4), xianMengSetWindow); });
    onTap("btnQuit", [this] { leaveGuild(GameString::XianMengScene_btnQuitGuild, quit); });
    onTap("btnJieSan",
          [this] { leaveGuild(GameString::XianMengScene_btnDisbandGuild, [] { xianMengData.sendDisbandGuild(); }); });
    onTap("btnYaoQing", [this] { openOver(layer(4), xianMengFuBenInviteWin, InvitePage::invitations); });
    onTap("btnBack", [this] { popScene(); });

    // The guild is tested at every round and not once, so a player who joins while he stands here
    // begins to receive the record.
    keepAsking(layout(), [] {
        if (playerInfo.getGuildID()) xianMengData.sendGuildInfoForMySelf();
    });
    // The rest is for those without a guild.
    if (playerInfo.getGuildID()) return;
    openOver(layer(4), xianMengListWindow);
    // Who has looked enough leaves the terrace too.
    xianMengListWindow.setEndFun(whileOpen([this] {
        // The list also closes when showData finds that the player has joined. He has a guild by
        // then and stays; only who is still without one leaves.
        if (!playerInfo.getGuildID()) popScene();
    }));
}

void XianMengScene::showData() {
    const bool hasGuild = playerInfo.getGuildID() > 0;
    // Only the change from member to guildless leaves the scene. Who came without a guild has
    // isMember false and may stay to choose one.
    if (now_->isMember && !hasGuild) return popScene();
    now_->isMember = hasGuild;
    get("guildless")->setVisible(!hasGuild);
    // The guild's id can be known before its record. In between, neither part of the page is
    // visible.
    const bool isTold = xianMengData.getMyGuildInfo();
    get("member")->setVisible(isTold);
    if (!isTold) return;
    // The list served its purpose once the player belongs to a guild, so it goes before the page
    // is filled.
    xianMengListWindow.popWindow();
    showTopInfo();
    showOfficers();
    showControls();
}

void XianMengScene::showTopInfo() {
    const MyGuildInfo& guild = *xianMengData.getMyGuildInfo();
    setText("labGuildName", guild.guildName);
    setText("labGuildLv", fmt::to_string(guild.daTingLv));
    setText("labGuildRank", fmt::to_string(guild.rank));
    setText("labGuildGongxianZhi", fmt::to_string(playerInfo.getGongXian()));
    const int grade = xianMengData.expGetGuildLv(guild.exp);
    // May be null if the table has no row for this grade; the room for members then reads 0. The
    // same holds for the exp of the next level below.
    const GuildLevelRow* const level = xianMengData.getGuildLvInfo(grade);
    setText("labGuildGrade", fmt::format("Lv.{}", grade));
    setText("labGuildNum", fmt::format("{}/{}", guild.memberInfoAry.size(), level ? level->mem : 0));
    const GuildLevelRow* const next = xianMengData.expGetGuildlevelInfo(guild.exp);
    setText("labGuildExp", fmt::format("{}/{}", guild.exp, next ? next->exp : 0));
    setText("labGuildGongGao", guild.announcement.empty() ? "盟主还没有留话" : guild.announcement);
    get<Digital>("playerTongQian")->SetNumber(playerInfo.getGold());
    get<Digital>("playerYuBao")->SetNumber(playerInfo.getYuanBao());
    // Indexed by building type like the names above, with 0 unused.
    constexpr const char* levels[] = {"", "digitalDaTingLv", "digitalShangChengLv", "digitalNvWaDianLv",
                                      "digitalFuBenLv"};
    for (const int building : buildings) {
        get<Digital>(levels[building])->SetNumber(buildingLevel(guild, building));
        get(raiseButton(building))->setVisible(xianMengData.getBuilIsCanShengJiByType(building) == ShengJi::allowed);
    }
}

// The leader's place is the first; two of each other post follow.
void XianMengScene::showOfficers() {
    std::array<const GuildMember*, 8> officers{};  // by place, from 1
    for (const GuildMember& member : xianMengData.getMyGuildInfo()->memberInfoAry) {
        // Ordinary members have no place here, and a post outside the known range would lead to an
        // index outside the array.
        if (member.guildPost <= GuildPost::GP_HuiYuan || member.guildPost > GuildPost::GP_MengZhu) continue;
        // GP_FuMengZhu begins at place 2, the post below it at 4 and the next at 6, whose second
        // place 7 is the last of the array.
        const std::size_t first = member.guildPost == GuildPost::GP_MengZhu
                                      ? 1
                                      : 2 + 2 * static_cast<std::size_t>(GuildPost::GP_FuMengZhu - member.guildPost);
        // The first holder of a post takes first, a later one first + 1. The leader has a single
        // place, hence first > 1.
        officers[officers[first] && first > 1 ? first + 1 : first] = &member;
    }
    // Also visits the places that nobody holds, so that an officer who has lost his post
    // disappears at the next drawing.
    for (std::size_t place = 1; place < officers.size(); ++place) {
        const GuildMember* const officer = officers[place];
        get(fmt::format("officer{}", place))->setVisible(officer);
        if (!officer) continue;
        setText(fmt::format("labPlayerName{}", place), officer->playerName);
        const PartnerItemInfo* const head = partnerInfoData.getPartnerItemInfo(officer->playerHead);
        get<Sprite>(fmt::format("imgPlayer{}", place))
            ->setFrame(head ? actionManage.createAvatarFrame(head->image) : nullptr);
    }
}

void XianMengScene::showControls() {
    const GuildMember* const self = xianMengData.getMyGuildInfo()->mySelfInfo();
    // If the player isn't found among the members he counts as post 0 and gets no leader's
    // controls.
    const int post = self ? self->guildPost : 0;
    const bool leads = post == GuildPost::GP_MengZhu;
    get("settings")->setVisible(leads);
    get("disband")->setVisible(leads);
    get("quit")->setVisible(!leads);
    get("invited")->setVisible(guildDungeonData.getIsBeiInvite());
    get("btnRequest")->parent()->setVisible(mayAcceptMembers(post));
    get("btnRequest_tishi")->setVisible(xianMengData.applicantsWait());
    // exchange stands last so that the flag is set only when the request really goes out. Without
    // the flag each redraw before the answer would send another.
    if (leads && !xianMengData.applicationAry() && !std::exchange(now_->askedForApplicants, true))
        xianMengData.sendApplicationList();
}

// What stands in them belongs to the guild's record.
void XianMengScene::enter(int building) {
    if (!xianMengData.getMyGuildInfo()) return;
    switch (building) {
        case XianMengBuildType::DaTing:
            return openOver(layer(4), xianMengDaTingWindow);
        case XianMengBuildType::ShangDian:
            return openOver(layer(1), xianMengShopWindow);
        case XianMengBuildType::NvWaDian:
            return openOver(layer(4), xianMengNvWaDianWindow);
        case XianMengBuildType::FuBen:
            return openOver(layer(4), xianMengFuBenMainWin);
    }
}

void XianMengScene::askToRaise(int building) {
    // The button shows only while raising is allowed, but that may have changed since it was
    // drawn, so the tap is judged again and told why it fails.
    switch (xianMengData.getBuilIsCanShengJiByType(building)) {
        case ShengJi::refused:
            return;
        case ShengJi::daTingTooLow:
            return alert.show(GameString::XianMengDaTingLevLoser);
        case ShengJi::tooFewPoints:
            return alert.show(GameString::XianMengJiansheDuLoser);
        case ShengJi::allowed:
            break;
    }
    alert.show(format(GameString::XianMengBulidShengJiTitel, xianMengData.nextNeed(building), nameOf(building)),
               Alert::OK_And_CANCEL, [this, building] {
                   // The animation waits for the server's answer and not for the player's consent.
                   // whileOpen is needed because it uses nodes of this scene.
                   xianMengData.sendBuildShengJiInfo(building, whileOpen([this, building] { playRaise(building); }));
               });
}

void XianMengScene::playRaise(int building) {
    auto* const animation = get<Layout>("animation_jianzhuShengJi");
    // The button and the animation may have different parents, so the centre is taken on the
    // screen and converted: a box at x 100 with width 60 gives 130, which toNodeSpace turns into
    // the parent's coordinates.
    const Rect box = get(fmt::format("btnFunction_{}", building))->screenBox();
    animation->setPosition(animation->parent()->toNodeSpace({box.x + box.width / 2, box.y + box.height / 2}));
    animation->setVisible(true);
    // Set before the run, so that the end isn't missed and the node doesn't stay visible over the
    // building.
    animation->onTimelineEnd([animation](const std::string&) { animation->setVisible(false); });
    animation->run("Default Timeline");
}

// send is a plain function pointer, so a lambda passed here can't catch anything. It runs only
// after consent, which is why quit looks at the player's post by itself.
void XianMengScene::leaveGuild(const char* question, void (*send)()) {
    alert.show(question, Alert::OK_And_CANCEL, whileOpen([send] { send(); }));
}
