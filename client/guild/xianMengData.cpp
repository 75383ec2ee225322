/*
 * Keeps what the player knows of guilds in step with the server. The send methods put out a packet
 * and, where a window waits, keep its callback in player_; the receive methods write the answer
 * into player_ and run that callback. Some senders change the local state at once instead of
 * waiting, so windows may show a change before the server has confirmed it. There is one slot for
 * each kind of callback, so a later request of that kind replaces the one before. Leaving the
 * guild, by whatever way, ends in leaveGuild.
 */
#include "client/guild/xianMengData.h"

#include <algorithm>

#include "client/common/alert.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/guild/guildDungeonData.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/clientNet.h"
#include "engine/log.h"
#include "engine/lookUp.h"
#include "engine/scheduler.h"

XianMengDataModule xianMengData;

const GuildMember* MyGuildInfo::mySelfInfo() const {
    // The result points into memberInfoAry, which grows and shrinks as members come and go, so
    // don't keep it across answers from the server.
    return lookUp(memberInfoAry, playerInfo.getPlayerID(), &GuildMember::playerID);
}

// ---- The tables

const GuildLevelRow* XianMengDataModule::getGuildLvInfo(int level) const {
    return lookUp(*guildeLvAry_, level, &GuildLevelRow::lv);
}

int XianMengDataModule::expGetGuildLv(std::uint32_t exp) const {
    // Level 0 stands for having reached no row of the table.
    const GuildLevelRow* const reached = guildLevelOf(*guildeLvAry_, exp);
    return reached ? reached->lv : 0;
}

int XianMengDataModule::capacityOf(const packet::GuildInfo& guild) const {
    const GuildLevelRow* const level = getGuildLvInfo(guild.lv);
    // A guild whose level isn't in the table counts as having no places.
    return level ? level->mem : 0;
}

const GuildLevelRow* XianMengDataModule::expGetGuildlevelInfo(std::uint32_t exp) const {
    const auto& levels = *guildeLvAry_;
    // Takes the first row above the given exp, so the table must rise in exp. With rows at 0, 100
    // and 300, an exp of 100 gives the row of 300, because the comparison is strict; from 300 on
    // no row is higher and the last one is returned.
    const auto next = std::ranges::find_if(levels, [=](const GuildLevelRow& row) { return row.exp > exp; });
    if (next != levels.end()) return &*next;
    return levels.empty() ? nullptr : &levels.back();
}

const BuildLevelRow* XianMengDataModule::getBuildSHengJiData(int building, int level) const {
    // Neither column is enough alone: a building has a row for each level, and a level one for
    // each building.
    const auto row = std::ranges::find_if(
        *buildLevelAry_, [=](const BuildLevelRow& each) { return each.buildtype == building && each.level == level; });
    return row == buildLevelAry_->end() ? nullptr : &*row;
}

// ---- The player's guild

std::uint32_t XianMengDataModule::nextNeed(int building) const {
    const MyGuildInfo* const guild = getMyGuildInfo();
    // The price of the next level stands in the row of the present one: going from 3 to 4 reads
    // the row of level 3.
    const BuildLevelRow* const row = guild ? getBuildSHengJiData(building, buildingLevel(*guild, building)) : nullptr;
    return row ? row->jianshe : 0;
}

const GuildMember* XianMengDataModule::self() const {
    const MyGuildInfo* const guild = getMyGuildInfo();
    return guild ? guild->mySelfInfo() : nullptr;
}

ShengJi XianMengDataModule::getBuilIsCanShengJiByType(int building) const {
    const MyGuildInfo* const guild = getMyGuildInfo();
    const GuildMember* const self = this->self();
    // A member record implies a guild, so guild needs no null check of its own below.
    if (!self) return ShengJi::refused;
    return mayRaise(self->guildPost, getBuildSHengJiData(building, buildingLevel(*guild, building)), guild->daTingLv,
                    guild->exp);
}

bool XianMengDataModule::applicantsWait() const {
    const GuildMember* const self = this->self();
    // The list is tested for being there before empty() is called, as it has no value until it has
    // been fetched and again after leaving a guild. Only the MengZhu gets true.
    return self && self->guildPost == GuildPost::GP_MengZhu && player_->applications && !player_->applications->empty();
}

// ---- Looking for a guild

std::vector<const GuildListItem*> XianMengDataModule::guildInfoAry() const {
    std::vector<const GuildListItem*> listed;
    // receiveQueryGuildList stores a guild's record before its id enters listed, so each lookup
    // here finds one. The pointers outlast further pages, since a std::map doesn't move its
    // elements.
    for (const std::uint32_t guildID : player_->listed) listed.push_back(getGuildeInfo(guildID));
    return listed;
}

// Before the first answer pages is 0 and totalPages 1, which gives page 1. With 2 of 3 pages here
// it gives 3, and with 3 of 3 it gives 0.
int XianMengDataModule::nextPage() const { return player_->pages < player_->totalPages ? player_->pages + 1 : 0; }

void XianMengDataModule::keep(const packet::GuildInfo& guild) {
    // Assigns only the part that the packet carries, so a des fetched earlier survives when the
    // guild comes again. isRequest belongs to that part and is overwritten. An unknown id gets a
    // new record through operator[].
    static_cast<packet::GuildInfo&>(player_->guilds[guild.guildID]) = guild;
}

void XianMengDataModule::sendQueryGuildList(int page) {
    // Only the order of the list starts afresh. The records in guilds stay, so a guild found by a
    // search can still be looked up.
    if (page == 1) {
        player_->listed.clear();
        player_->pages = 0;
    }
    // The answer is counted as the page noted here, so ask for one page at a time: with 2 and 3
    // both under way, the first answer would already count as page 3.
    player_->askedPage = page;
    clientNet.send(packet::QueryGuildList{static_cast<std::uint8_t>(page)});
    smallLoading.startLoading();
}

const Receives<&XianMengDataModule::receiveQueryGuildList> receivesGuilds{xianMengData};
void XianMengDataModule::receiveQueryGuildList(const packet::GuildList& list) {
    smallLoading.endLoading();
    player_->totalPages = list.totalPages;
    player_->pages = player_->askedPage;
    for (const packet::GuildInfo& guild : list.guilds) {
        keep(guild);
        // Ranks change between two pages: a guild may come with both.
        if (!std::ranges::count(player_->listed, guild.guildID)) player_->listed.push_back(guild.guildID);
    }
}

void XianMengDataModule::sendSearchGuild(const std::string& guildName, std::function<void(std::uint32_t)> found) {
    player_->searched = std::move(found);
    clientNet.send(packet::SearchGuild{guildName});
}

const Receives<&XianMengDataModule::receiveSearchGuild> receivesFound{xianMengData};
void XianMengDataModule::receiveSearchGuild(const packet::GuildFound& answer) {
    // Without a match the callback isn't run; the player only gets the message.
    if (answer.found != 1) return alert.show(GameString::XianMengListWindow_searchGuildNull);
    // The record has to be stored first, because the callback gets no more than the id and needs
    // getGuildeInfo for the rest.
    keep(answer.guild);
    player_->searched(answer.guild->guildID);
}

void XianMengDataModule::sendGuildDetailInfo(std::uint32_t guildID) {
    // receiveGuildDetailInfo writes the text to the guild noted here, so a second request before
    // the first answer changes where that answer goes.
    player_->detailsOf = guildID;
    clientNet.send(packet::RequestGuildDetail{guildID});
}

const Receives<&XianMengDataModule::receiveGuildDetailInfo> receivesDetail{xianMengData};
void XianMengDataModule::receiveGuildDetailInfo(const packet::GuildDetail& detail) {
    if (GuildListItem* const guild = lookUp(player_->guilds, player_->detailsOf)) guild->des = detail.des;
}

void XianMengDataModule::sendCreateGuild(const std::string& guildName, const std::string& des,
                                         std::function<void()> created) {
    player_->created = std::move(created);
    clientNet.send(packet::CreateGuild{guildName, des});
    smallLoading.startLoading();
}

const Receives<&XianMengDataModule::receiveCreateGuild> receivesCreated{xianMengData};
void XianMengDataModule::receiveCreateGuild(const packet::GuildCreated& answer) {
    smallLoading.endLoading();
    if (answer.result == packet::GuildCreated::nameTaken) alert.show(GameString::XianMengCreateWindow_txtNameSame);
    // A failure leaves the window's callback unrun. Results other than a taken name end here
    // without a message.
    if (answer.result != packet::GuildCreated::created) return;
    player_->created();
    // The answer doesn't fill player_->guild; getMyGuildInfo gives the new guild only after this
    // request has been answered.
    sendGuildInfoForMySelf();
    alert.show(GameString::XianMengCreateWindow_Success);
}

void XianMengDataModule::setRequested(std::uint32_t guildID, bool requested) {
    if (GuildListItem* const guild = lookUp(player_->guilds, guildID)) guild->isRequest = requested;
}
void XianMengDataModule::sendApplyJoin(std::uint32_t guildID) {
    // The mark is set without waiting for the server. receiveRefusal takes it away again if the
    // guild says no.
    setRequested(guildID, true);
    clientNet.send(packet::ApplyJoin{guildID});
}
void XianMengDataModule::sendCancelJoinRequest(std::uint32_t guildID) {
    setRequested(guildID, false);
    clientNet.send(packet::CancelJoinRequest{guildID});
}

// He wasn't let in.
const Receives<&XianMengDataModule::receiveRefusal> receivesRefusal{xianMengData};
void XianMengDataModule::receiveRefusal(const packet::CancelJoinRequest& refused) {
    setRequested(refused.guildID, false);
}

// ---- The player's guild

void XianMengDataModule::sendGuildInfoForMySelf() { clientNet.send(packet::RequestMyGuild{}); }

const Receives<&XianMengDataModule::receiveGuildInfoForMySelf> receivesMyGuild{xianMengData};
void XianMengDataModule::receiveGuildInfoForMySelf(const packet::MyGuild& guild) {
    playerInfo.setGuildID(guild.guildID);
    // Replaces the whole record, so checkinTimes is back at 0 until receiveGuildCheckin sets it.
    player_->guild = {guild};
}

const Receives<&XianMengDataModule::receiveUpdateGuildExp> receivesUpdate{xianMengData};
void XianMengDataModule::receiveUpdateGuildExp(const packet::UpdateGuildExp& update) {
    MyGuildInfo* const guild = getMyGuildInfo();
    // An update may come when the player has no guild, or carry the id of another one; neither may
    // touch the record. The fields are copied one by one so that the member list and checkinTimes
    // stay as they are.
    if (!guild || guild->guildID != update.guildID) return;
    guild->guildName = update.guildName;
    guild->exp = update.exp;
    guild->rank = update.rank;
    guild->announcement = update.announcement;
    guild->des = update.des;
    guild->daTingLv = update.daTingLv;
    guild->shangDianLv = update.shangDianLv;
    guild->nvWaDianLv = update.nvWaDianLv;
    guild->fuBenLv = update.fuBenLv;
}

const Receives<&XianMengDataModule::receiveAddGuildMember> receivesMember{xianMengData};
void XianMengDataModule::receiveAddGuildMember(const packet::AddGuildMember& added) {
    MyGuildInfo* const guild = getMyGuildInfo();
    if (!guild) return;
    // A member who is already listed is overwritten in place. Appending him again would show him
    // twice, and lookups by playerID would go on finding one record only.
    if (GuildMember* const known = lookUp(guild->memberInfoAry, added.member.playerID, &GuildMember::playerID))
        *known = added.member;
    else
        guild->memberInfoAry.push_back(added.member);
}

const Receives<&XianMengDataModule::receivePostInfoChange> receivesPost{xianMengData};
void XianMengDataModule::receivePostInfoChange(const packet::PostInfoChange& change) {
    MyGuildInfo* const guild = getMyGuildInfo();
    GuildMember* const member = guild ? lookUp(guild->memberInfoAry, change.playerID, &GuildMember::playerID) : nullptr;
    // A change for somebody who isn't in the list is dropped.
    if (member) member->guildPost = change.guildPost;
}

const Receives<&XianMengDataModule::receiveRemoveGuildMember> receivesRemoval{xianMengData};
void XianMengDataModule::receiveRemoveGuildMember(const packet::RemoveGuildMember& removed) {
    MyGuildInfo* const guild = getMyGuildInfo();
    if (!guild) return;
    if (removed.playerID == playerInfo.getPlayerID()) {
        // Without having wished it: the guild's screens close under his fingers, and would take a toast along.
        player_->putOut = scheduler.after(0.3, [] { alert.show("您已不在仙盟中，详情见邮件"); });
        // leaveGuild destroys the record that guild points to, so nothing may use the pointer
        // after it. The member list goes with the record and needs no erasing.
        return leaveGuild();
    }
    std::erase_if(guild->memberInfoAry, [&](const GuildMember& member) { return member.playerID == removed.playerID; });
}

// What else it tells of the player stands in his guild's record.
const Receives<&XianMengDataModule::receivePersonalGuildInfo> receivesPersonal{xianMengData};
// The arrival alone clears the claimed chests; the packet's content isn't read.
// receiveGuildCheckinAward fills the record again.
void XianMengDataModule::receivePersonalGuildInfo(const packet::PersonalGuildInfo&) { player_->checkinRecord = 0; }

// ---- Its members

void XianMengDataModule::sendApplicationList() { clientNet.send(packet::RequestApplications{}); }

const Receives<&XianMengDataModule::receiveApplicationList> receivesApplications{xianMengData};
void XianMengDataModule::receiveApplicationList(const packet::Applications& list) {
    // An empty list that has come differs from no list at all: the optional then has a value.
    player_->applications = list.applicants;
}

void XianMengDataModule::sendCheckPass(std::uint64_t playerID) {
    clientNet.send(packet::CheckPass{playerID});
    // The applicant goes from the list at once, whatever the server will say. receiveCheckPass
    // only tells why he didn't get in and doesn't put him back.
    forgetApplicant(playerID);
}

const Receives<&XianMengDataModule::receiveCheckPass> receivesCheck{xianMengData};
void XianMengDataModule::receiveCheckPass(const packet::PassChecked& answer) {
    if (answer.result == packet::PassChecked::inAnotherGuild)
        alert.show(GameString::XianMengListWindow_JiaRuQiTaXianMeng, Alert::OK);
    if (answer.result == packet::PassChecked::refused) alert.show("对方已撤回申请，或者仙盟满员了");
}

void XianMengDataModule::sendRefuseApplication(std::uint64_t playerID) {
    clientNet.send(packet::RefuseApplication{playerID});
    forgetApplicant(playerID);
}

void XianMengDataModule::sendRefuseAllApp() {
    clientNet.send(packet::RefuseAllApplications{});
    // Leaves an empty list rather than none, so that it still counts as fetched.
    player_->applications.emplace();
}

void XianMengDataModule::forgetApplicant(std::uint64_t playerID) {
    // A list that hasn't been fetched stays that way.
    if (player_->applications)
        std::erase_if(*player_->applications, [=](const auto& applicant) { return applicant.playerID == playerID; });
}

// This request and the two after it leave the local posts alone; they change when
// receivePostInfoChange comes.
void XianMengDataModule::sendPromotion(std::uint64_t playerID) { clientNet.send(packet::Promotion{playerID}); }
void XianMengDataModule::sendDemotion(std::uint64_t playerID) { clientNet.send(packet::Demotion{playerID}); }
void XianMengDataModule::sendChangeGuildOwner(std::uint64_t playerID) {
    clientNet.send(packet::ChangeGuildOwner{playerID});
}

const Receives<&XianMengDataModule::receiveFireMember> receivesFired{xianMengData};
void XianMengDataModule::sendFireMember(std::uint64_t playerID) { clientNet.send(packet::FireMember{playerID}); }

void XianMengDataModule::sendQuitGuild() {
    clientNet.send(packet::QuitGuild{});
    // The guild is dropped here without waiting for an answer; sendDisbandGuild does the same.
    leaveGuild();
}
void XianMengDataModule::sendDisbandGuild() {
    clientNet.send(packet::DisbandGuild{});
    leaveGuild();
}

// Runs when the player quits, disbands the guild or is removed from it, so new state that belongs
// to the guild must be reset here too. The guilds to look through stay, as a player without a
// guild needs them. putOut stays as well: receiveRemoveGuildMember has just set it, and its toast
// is still to come.
void XianMengDataModule::leaveGuild() {
    playerInfo.setGuildID(0);
    player_->guild.reset();
    player_->today = {};
    player_->applications.reset();
    player_->checkinRecord = 0;
    guildDungeonData.leaveGuild();
}

void XianMengDataModule::sendUpdateGuildInfo(const std::string& des, const std::string& announcement) {
    clientNet.send(packet::UpdateGuildInfo{des, announcement});
    // The comma puts both assignments under the if. The new texts show at once, without an answer.
    if (MyGuildInfo* const guild = getMyGuildInfo()) guild->des = des, guild->announcement = announcement;
}

// ---- Its buildings

void XianMengDataModule::sendBuildShengJiInfo(int building, std::function<void()> raised) {
    const MyGuildInfo* const guild = getMyGuildInfo();
    // Without a guild nothing is sent, the callback is dropped and no loading sign appears that an
    // answer would have to end.
    if (!guild) return;
    // Noted before sending, because the answer is judged against this level and not against the
    // record.
    player_->levelBefore = buildingLevel(*guild, building);
    player_->raised = std::move(raised);
    clientNet.send(packet::RaiseBuilding{static_cast<std::uint8_t>(building)});
    smallLoading.startLoading();
}

// The guild's record may tell the new level before the answer does.
const Receives<&XianMengDataModule::receiveBuildShengJiInfo> receivesRaise{xianMengData};
void XianMengDataModule::receiveBuildShengJiInfo(const packet::BuildingRaised& raised) {
    smallLoading.endLoading();
    // The kind chooses which level buildingLevel hands out for writing, so one outside the range
    // must not get that far. The loading sign has to end before this return.
    if (raised.kind < XianMengBuildType::DaTing || raised.kind > XianMengBuildType::FuBen) return;
    if (MyGuildInfo* const guild = getMyGuildInfo()) buildingLevel(*guild, raised.kind) = raised.level;
    // With a building at 3, an answer of 4 runs the callback, while 3 means that nothing was
    // raised and is only logged. Comparing with the guild's record would fail, as the line above
    // has just written the new level there.
    if (raised.level > player_->levelBefore)
        player_->raised();
    else
        engine::debugLog("升级失败！");
}

void XianMengDataModule::sendXianMengJianShe(int kind) {
    clientNet.send(packet::JianShe{static_cast<std::uint8_t>(kind)});
}

const Receives<&XianMengDataModule::receiveXianMengJianShe> receivesJianShe{xianMengData};
void XianMengDataModule::receiveXianMengJianShe(const packet::JianSheDone& done) {
    MyGuildInfo* const guild = getMyGuildInfo();
    // Looked up here and not through mySelfInfo, which gives a const member that couldn't be
    // changed.
    GuildMember* const self =
        guild ? lookUp(guild->memberInfoAry, playerInfo.getPlayerID(), &GuildMember::playerID) : nullptr;
    // A non-zero jianSheType is what keeps the hall's build buttons disabled, so it must be
    // written into the member list and not kept elsewhere.
    if (self) self->jianSheType = done.jianSheType, self->noJianSheDays = done.noJianSheDays;
}

const Receives<&XianMengDataModule::receiveDaTingJianShe> receivesBuilders{xianMengData};
void XianMengDataModule::sendDaTingJianShe() { clientNet.send(packet::RequestDaTingJianShe{}); }

void XianMengDataModule::sendNvWaDianInfo(packet::RequestNvWaDian::Action action,
                                          std::function<void(const packet::NvWaDian&)> answered) {
    player_->nvWaDianTold = std::move(answered);
    clientNet.send(packet::RequestNvWaDian{action});
    // Only worship shows the loading sign. The answer ends it for the other actions too.
    if (action == packet::RequestNvWaDian::worship) smallLoading.startLoading();
}

const Receives<&XianMengDataModule::receiveNvWaDianInfo> receivesNvWaDian{xianMengData};
void XianMengDataModule::receiveNvWaDianInfo(const packet::NvWaDian& state) {
    smallLoading.endLoading();
    player_->nvWaDianTold(state);
}

// ---- Banner and check-in

void XianMengDataModule::sendKangDaQi(int kind) { clientNet.send(packet::KangDaQi{static_cast<std::uint8_t>(kind)}); }

void XianMengDataModule::sendGuildCheckin() {
    clientNet.send(packet::GuildCheckin{});
    timesCDConfigData.waitFor(TimesCDType::TCDT_XianMengCheckin);
}

const Receives<&XianMengDataModule::receiveGuildCheckin> receivesCheckins{xianMengData};
void XianMengDataModule::receiveGuildCheckin(const packet::GuildCheckins& checkins) {
    if (MyGuildInfo* const guild = getMyGuildInfo()) guild->checkinTimes = checkins.checkinTimes;
}

void XianMengDataModule::sendReceiveGuildCheckinAward(int chest) {
    // The chest doesn't count as claimed yet; that waits for the record in
    // receiveGuildCheckinAward.
    clientNet.send(packet::ClaimGuildCheckinAward{static_cast<std::uint8_t>(chest)});
}

const Receives<&XianMengDataModule::receiveGuildCheckinAward> receivesAwards{xianMengData};
void XianMengDataModule::receiveGuildCheckinAward(const packet::GuildCheckinAwards& awards) {
    // The record is replaced, not merged, so the answer must carry the bits of the chests claimed
    // earlier as well as the new one.
    player_->checkinRecord = awards.checkinRecord;
}
