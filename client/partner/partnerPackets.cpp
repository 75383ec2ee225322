/*
 * Sends the player's requests about partners and writes the server's answers into playerInfo and
 * into the per-login state player_. A request leaves a callback there and starts the loading
 * screen; its receiver stores the new data first, then ends the loading and runs the callback.
 * Requests that make a partner grow share the callback grown, those about generals share
 * generalAnswered. A draw instead sets awaitsGuests, so that a full list can make up for a lost
 * answer. The last part keeps the choice of partners to be consumed, which an answered
 * strengthening clears.
 */
#include <algorithm>

#include "client/common/getItemNotice.h"
#include "client/common/refreshWindowProtocol.h"
#include "client/common/smallLoading.h"
#include "client/inn/getPartnerNotice.h"
#include "client/inn/getTenPartnersNotice.h"
#include "client/lineup/formationData.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "engine/clientNet.h"
#include "engine/lookUp.h"
#include "model/growthRules.h"

namespace {

// Answers by how much it changed. The screens don't tell of ratings: for these it is 0.
int store(Partner& partner, int property, std::uint32_t value) {
    // Puts the value in and answers new minus old: 120 that becomes 150 gives 30, and back again
    // gives -30. The value is cast to the member's own type first, so the change is that of what
    // was really stored.
    const auto set = [&](auto& member) {
        const auto before = std::exchange(member, static_cast<std::remove_reference_t<decltype(member)>>(value));
        return static_cast<int>(member - before);
    };
    switch (property) {
        case PlayerProperty::Attack:
            return set(partner.Attack);
        case PlayerProperty::Defence:
            return set(partner.Defense);
        case PlayerProperty::HP:
            return set(partner.HP);
        case PlayerProperty::Power:
            return set(partner.Pow);
        case PlayerProperty::Hit:
            return set(partner.Hit), 0;
        case PlayerProperty::Dodge:
            return set(partner.Dodge), 0;
        case PlayerProperty::Critical:
            return set(partner.Critical), 0;
        case PlayerProperty::Block:
            return set(partner.Block), 0;
        default:
            // A property not listed here is stored nowhere, and 0 keeps the caller from announcing
            // a change.
            return 0;
    }
}

void wear(const std::shared_ptr<Partner>& partner, const packet::PartnerList::Equipment& row) {
    auto item = std::make_shared<PlayerItem>(row.itemID, row.templateID, row.pos, 1, row.strengthenLv,
                                             row.strengthenExp, partner);
    item->BaoShiTemplateIDAry = row.gems;
    partner->EquipmentBar.addItem(item);
}

}  // namespace

// ---- Requests

void PartnerInfoDataModule::sendGetPartner(std::uint8_t kind, std::uint8_t count, bool limited, bool free) {
    // While an answer is awaited the request is dropped whole, before any state is touched.
    if (smallLoading.isLoading()) return;
    clientNet.send(packet::GetPartner{kind, count, limited, free});
    // Stays set until guestsHaveCome. If a full list arrives in the meantime, receivePartnerList
    // takes the unknown partners in it for the guests of this draw.
    player_->awaitsGuests = true;
    smallLoading.startLoading();
    // The count goes up with the request, not with the answer: at 8, a draw of 10 makes it 18 at
    // once.
    if (kind == XianGuanHuoBanType::YuanBao288) playerInfo.setTianMuXiang(playerInfo.getTianMuXiang() + count);
    // A free or limited draw is marked Free whatever its kind. The mark holds for the notices of
    // this draw, and guestsHaveCome puts it back.
    getPartnerNotice.setSourceType(free || limited ? XianGuanHuoBanType::Free : static_cast<int>(kind));
}

void PartnerInfoDataModule::sendQingXian() { clientNet.send(packet::QingXian{}); }

// One slot serves strengthening by partners, by souls, advancing and ShengXing, and grown()
// empties the wait for each of them. A caller should therefore have one such request under way at
// a time.
void PartnerInfoDataModule::waitForGrowth(std::function<void()> answered) {
    player_->grown = std::move(answered);
    smallLoading.startLoading();
}

void PartnerInfoDataModule::sendStrengthenPartner(std::uint32_t partnerID,
                                                  const std::vector<std::uint32_t>& consumedIDs,
                                                  std::function<void()> answered) {
    clientNet.send(packet::StrengthenPartner{partnerID, {consumedIDs.begin(), consumedIDs.end()}});
    waitForGrowth(std::move(answered));
}

void PartnerInfoDataModule::sendStrengthenPartnerSoul(std::uint32_t partnerID, std::uint16_t count,
                                                      std::function<void()> answered) {
    clientNet.send(packet::StrengthenPartnerBySoul{partnerID, count});
    waitForGrowth(std::move(answered));
}

void PartnerInfoDataModule::sendImmolateAdvance(std::uint32_t partnerID, std::function<void()> answered) {
    // Only the id goes out. Which template he becomes is told by the answer, not reckoned here.
    clientNet.send(packet::AdvancePartner{partnerID});
    waitForGrowth(std::move(answered));
}

void PartnerInfoDataModule::sendShengXingPartner(std::uint32_t partnerID, std::uint32_t itemID) {
    clientNet.send(packet::ShengXingPartner{partnerID, itemID});
    // Nobody is to be told, and nullptr also replaces a callback left from an earlier request,
    // which would otherwise be run by this answer.
    waitForGrowth(nullptr);
}

void PartnerInfoDataModule::sendAddPartnerHaoGan(std::uint32_t fuid, std::uint32_t itemID, bool all,
                                                 std::function<void()> answered) {
    if (smallLoading.isLoading()) return;
    // Set only after the loading check: a request that is dropped must not take the place of the
    // callback that still waits for its answer.
    player_->generalAnswered = std::move(answered);
    clientNet.send(packet::AddPartnerHaoGan{fuid, itemID, all});
    smallLoading.startLoading();
}

void PartnerInfoDataModule::sendHaoGanHuHuan(std::uint32_t first, std::uint32_t second,
                                             std::function<void()> answered) {
    if (smallLoading.isLoading()) return;
    // The same slot as for gifts. The loading check keeps the two apart, as each of them starts
    // the loading and refuses while it lasts.
    player_->generalAnswered = std::move(answered);
    clientNet.send(packet::HaoGanHuHuan{first, second});
    smallLoading.startLoading();
}

void PartnerInfoDataModule::sendCompositePartner(std::uint16_t templateID) {
    clientNet.send(packet::CompositePartner{templateID});
    // The wait ends with the new count of this template's shreds, so receiveUpdatePartnerShred has
    // to know which template to look for. 0 stands for no composing under way.
    player_->composed = templateID;
    smallLoading.startLoading();
}

// ---- The list

// It stays in the server's order until the line-up, which follows, sorts it.
const Receives<&PartnerInfoDataModule::receivePartnerList> receivesPartnerList{partnerInfoData};
void PartnerInfoDataModule::receivePartnerList(const packet::PartnerList& list) {
    // A draw's answer may have got lost with the link. Then whoever is new has come by it.
    std::vector<std::uint16_t> guests;
    // Without an open draw, guests stays empty and no notice comes up, as after an ordinary login
    // where every partner is new to playerInfo.
    if (player_->awaitsGuests)
        for (const auto& row : list.partners)
            if (!playerInfo.getPartner(row.partnerID)) guests.push_back(row.templateID);
    // The guests had to be gathered before this: against an emptied list every row would look new.
    playerInfo.cleanPartner();
    for (const auto& row : list.partners) {
        const auto partner = std::make_shared<Partner>();
        partner->partnerID = row.partnerID;
        // A row whose template isn't accepted is left out with its equipment; the rest of the list
        // goes on.
        if (!partner->setPartnerItemID(row.templateID)) continue;
        partner->setLevel(row.level);
        partner->currExp = row.currExp;
        partner->totalExp = row.totalExp;
        // The server's values are written after the template and the level are set, so they stand
        // last whatever those two calls put in.
        partner->HP = row.HP, partner->Attack = row.Attack, partner->Defense = row.Defense;
        partner->Hit = row.Hit, partner->Dodge = row.Dodge, partner->Critical = row.Critical;
        partner->Block = row.Block, partner->Cure = row.Cure, partner->BeCure = row.BeCure;
        partner->AtkSpeed = 100;
        partner->Pow = row.power;
        partner->strengthenLevel = row.strengthenLevel, partner->strengthenExp = row.strengthenExp;
        partner->xingJi = row.stars, partner->xingJiExp = row.starExp;
        for (const auto& equipment : row.equipment) wear(partner, equipment);
        playerInfo.addPartner(partner, true);
    }
    constexpr std::size_t cards = 10;  // a stage's gift comes beside them
    // Of 12 guests the last two go to the item notice and ten are left for the cards.
    for (; guests.size() > cards; guests.pop_back())
        getItemNotice.addNotice({GetGameItemType::Partner, guests.back(), 1});
    // One guest gets the notice for a single partner, two to ten share the other, and with none
    // neither is shown.
    if (guests.size() == 1) getPartnerNotice.showGetParnter(guests.front());
    if (guests.size() > 1) getTenPartnersNotice.showTenPartnerResult(guests);
    // Comes after the notices, so that one which is on show by now keeps the source type of its
    // draw. It also runs when no draw was open.
    guestsHaveCome();
}

// The common way in for a partner who comes singly. It doesn't look whether the id exists already,
// and answers nullptr, with nothing added, if the template isn't accepted.
std::shared_ptr<Partner> PartnerInfoDataModule::add(std::uint32_t partnerID, std::uint16_t templateID,
                                                    std::uint16_t level) {
    const auto partner = std::make_shared<Partner>();
    partner->partnerID = partnerID;
    if (!partner->setPartnerItemID(templateID)) return nullptr;
    partner->setLevel(level);
    partner->totalExp = firstExp;
    playerInfo.addPartner(partner);
    const std::uint32_t fuid = partner->partnerItemInfo->fuid;
    // try_emplace leaves a general who is there as he is: affinity level 3 stays 3 when a second
    // partner of the kind comes. A new one begins at level 0.
    if (isMingJiang(fuid)) player_->generals.try_emplace(fuid, MingJiang{fuid});
    return partner;
}

const Receives<&PartnerInfoDataModule::receiveNewPartner> receivesNewPartner{partnerInfoData};
void PartnerInfoDataModule::receiveNewPartner(const packet::NewPartner& row) {
    // Stands before the test of the id, so a packet with id 0 can show a partner without adding
    // one.
    if (row.show == 1) getPartnerNotice.showGetParnter(row.templateID);
    if (row.partnerID == 0) return;
    // The rating is set last, once add has built the partner at level 1, so the server's number is
    // the one that stays.
    if (const auto partner = add(row.partnerID, row.templateID, 1)) partner->Pow = row.power;
}

void PartnerInfoDataModule::addWonPartner(std::uint32_t partnerID, std::uint16_t templateID, std::uint16_t level) {
    // The test stands here because add would make a second record for the same id.
    if (!playerInfo.getPartner(partnerID)) add(partnerID, templateID, level);
}

const Receives<&PartnerInfoDataModule::receiveRemovePartner> receivesRemovePartner{partnerInfoData};
void PartnerInfoDataModule::receiveRemovePartner(const packet::RemovePartner& partner) {
    playerInfo.removePartner(partner.partnerID);
}

// ---- One partner

const Receives<&PartnerInfoDataModule::receiveUpdatePartnerExp> receivesPartnerExp{partnerInfoData};
void PartnerInfoDataModule::receiveUpdatePartnerExp(const packet::UpdatePartnerExp& update) {
    const auto partner = playerInfo.getPartner(update.partnerID);
    if (!partner) return;
    // The total moves by the difference, downward too, and must be reckoned before currExp is
    // overwritten. Say a level takes 100 and he gains 50 at currExp 80: receiveUpdatePartnerLv
    // adds 100, and the fall from 80 to 30 takes off 50, which leaves the 50 gained.
    partner->totalExp += update.currExp - partner->currExp;
    partner->currExp = update.currExp;
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PartnerInfo, .partnerID = update.partnerID});
}

const Receives<&PartnerInfoDataModule::receiveUpdatePartnerLv> receivesPartnerLv{partnerInfoData};
void PartnerInfoDataModule::receiveUpdatePartnerLv(const packet::UpdatePartnerLv& update) {
    const auto partner = playerInfo.getPartner(update.partnerID);
    if (!partner) return;
    // He climbs level by level so that the total takes in what each level costs: from 3 to 5 it
    // adds upgradeNeedExp as it stands at 3, then as it stands at 4.
    for (; partner->level < update.level; partner->setLevel(partner->level + 1))
        partner->totalExp += partner->upgradeNeedExp;
    // Matters when the loop didn't run: a level equal to or below the present one is taken over as
    // it is, and the total stays.
    partner->setLevel(update.level);
}

const Receives<&PartnerInfoDataModule::receiveUpdatePartnerProperty> receivesPartnerProperty{partnerInfoData};
void PartnerInfoDataModule::receiveUpdatePartnerProperty(const packet::UpdatePartnerProperty& update) {
    const auto partner = playerInfo.getPartner(update.partnerID);
    if (!partner) return;
    // The value is stored before either event goes out, so whoever redraws on them reads the new
    // one.
    const int change = store(*partner, update.property, update.value);
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PartnerInfo, .partnerID = update.partnerID});
    // Attack that goes from 120 to 150 is announced as 30. Ratings and unknown properties come
    // back as 0 and so end with the plain refresh above.
    if (change != 0 && update.show == 1)
        refreshWindowProtocol.dispatchEvent({.name = RWPType::PropInfo,
                                             .partnerID = update.partnerID,
                                             .propType = update.property,
                                             .propValue = change});
}

// He has changed already: what is new of him, and what it cost, comes before the answer.
void PartnerInfoDataModule::grown() {
    // The loading ends before the callback runs. The other way round, a callback that sends the
    // next request would have its own loading screen ended here.
    smallLoading.endLoading();
    player_->grown();
}

// The two answers are different packet types with the same three fields, so one template serves
// both.
template <class Answer>
void PartnerInfoDataModule::strengthened(const Answer& answer) {
    // If he has gone meanwhile, his values are skipped, but the choice is still cleared and the
    // wait still ends.
    if (const auto partner = playerInfo.getPartner(answer.partnerID)) {
        partner->strengthenLevel = answer.strengthenLevel;
        partner->strengthenExp = answer.strengthenExp;
    }
    // Cleared before grown(), so that a window which redraws in its callback finds no one chosen
    // any more.
    clearSelectedConsumePartnerSet();
    grown();
}

const Receives<&PartnerInfoDataModule::receiveStrengthenPartner> receivesStrengthen{partnerInfoData};
void PartnerInfoDataModule::receiveStrengthenPartner(const packet::PartnerStrengthened& answer) {
    strengthened(answer);
}

const Receives<&PartnerInfoDataModule::receiveStrengthenPartnerSoul> receivesStrengthenSoul{partnerInfoData};
void PartnerInfoDataModule::receiveStrengthenPartnerSoul(const packet::PartnerStrengthenedBySoul& answer) {
    strengthened(answer);
}

const Receives<&PartnerInfoDataModule::receiveImmolateAdvance> receivesAdvance{partnerInfoData};
void PartnerInfoDataModule::receiveImmolateAdvance(const packet::PartnerAdvanced& answer) {
    // The new template goes in before grown(), because the advance window's callback reads the
    // partner to show what he has become.
    if (const auto partner = playerInfo.getPartner(answer.partnerID))
        partner->setPartnerItemID(answer.templateID, true);
    grown();
}

const Receives<&PartnerInfoDataModule::receiveShengXingPartner> receivesShengXing{partnerInfoData};
void PartnerInfoDataModule::receiveShengXingPartner(const packet::PartnerShengXing& answer) {
    if (const auto partner = playerInfo.getPartner(answer.partnerID)) {
        partner->xingJi = answer.stars;
        partner->xingJiExp = answer.starExp;
    }
    // Runs even if the partner is gone, as the loading screen would otherwise stay.
    grown();
}

// ---- Recruits

// Whoever comes later didn't come by this draw.
void PartnerInfoDataModule::guestsHaveCome() {
    player_->awaitsGuests = false;
    // A notice still on show goes on using the source type of its draw, so the type is put back
    // only when none is open.
    if (!getPartnerNotice.isShow()) getPartnerNotice.setSourceType(XianGuanHuoBanType::Free);
}

const Receives<&PartnerInfoDataModule::receiveGetPartner> receivesGetPartner{partnerInfoData};
void PartnerInfoDataModule::receiveGetPartner(const packet::PartnerGot&) {
    // Nothing in the packet is read; its coming closes the draw. From here on a full list no
    // longer takes unknown partners for guests, and the points are drawn anew.
    smallLoading.endLoading();
    guestsHaveCome();
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerPoint});
}

const Receives<&PartnerInfoDataModule::receiveTenPartner> receivesTenPartner{partnerInfoData};
void PartnerInfoDataModule::receiveTenPartner(const packet::TenPartner& guests) {
    // Shows the guests but adds nobody to playerInfo.
    getTenPartnersNotice.showTenPartnerResult(guests.templates);
}

const Receives<&PartnerInfoDataModule::receiveQingXianResult> receivesQingXian{partnerInfoData};
void PartnerInfoDataModule::receiveQingXianResult(const packet::QingXianResult&) {
    refreshWindowProtocol.dispatchEvent({.name = RWPType::PlayerPoint});
}

// ---- Generals

const Receives<&PartnerInfoDataModule::receiveMingJiangList> receivesMingJiangList{partnerInfoData};
void PartnerInfoDataModule::receiveMingJiangList(const packet::MingJiangList& list) {
    // The list replaces what was known, so a general who is in neither part of it is gone
    // afterwards.
    player_->generals.clear();
    for (const auto& [fuid, level, exp] : list.generals) player_->generals[fuid] = {fuid, level, exp};
    // Only the kind is given here; level and exp keep their defaults of 0.
    for (const std::uint32_t fuid : list.withoutAffinity) player_->generals[fuid] = {fuid};
}

const Receives<&PartnerInfoDataModule::receiveAddPartnerHaoGan> receivesAddPartnerHaoGan{partnerInfoData};
void PartnerInfoDataModule::receiveAddPartnerHaoGan(const packet::PartnerHaoGanAdded& answer) {
    const auto& [fuid, level, exp] = answer.general;
    // Has to come before the callback: sendAddPartnerHaoGan and sendHaoGanHuHuan return at once
    // while the loading lasts, so a callback that gives the next gift would do nothing.
    smallLoading.endLoading();
    setMingJiangList({fuid, level, exp});
    player_->generalAnswered();
}

const Receives<&PartnerInfoDataModule::receiveHaoGanHuHuan> receivesHaoGanHuHuan{partnerInfoData};
void PartnerInfoDataModule::receiveHaoGanHuHuan(const packet::HaoGanHuHuan& answer) {
    smallLoading.endLoading();
    // These point into the map itself, so the swap below changes the stored generals.
    MingJiang* const first = lookUp(player_->generals, answer.first);
    MingJiang* const second = lookUp(player_->generals, answer.second);
    if (!first || !second) return;
    // Swaps the whole records and then the kinds back, so that each fuid still equals its key.
    // Kind 7 with level 3 and exp 40, and kind 9 with level 1 and exp 5, become 7 with 1 and 5,
    // and 9 with 3 and 40.
    std::swap(*first, *second);
    std::swap(first->fuid, second->fuid);
    player_->generalAnswered();
}

// ---- Shreds

const Receives<&PartnerInfoDataModule::receivePartnerShred> receivesPartnerShred{partnerInfoData};
void PartnerInfoDataModule::receivePartnerShred(const packet::PartnerShreds& list) {
    // Emptied first, so that a template missing from the list doesn't keep its old count.
    playerInfo.getPartnerShred().clear();
    for (const auto& [templateID, count] : list.shreds) playerInfo.getPartnerShred()[templateID] = count;
}

const Receives<&PartnerInfoDataModule::receiveUpdatePartnerShred> receivesUpdatePartnerShred{partnerInfoData};
void PartnerInfoDataModule::receiveUpdatePartnerShred(const packet::UpdatePartnerShred& update) {
    // Shreds of another template may change in the meantime; they leave the wait for the composed
    // one alone.
    if (update.templateID == player_->composed) {
        player_->composed = 0;
        smallLoading.endLoading();
    }
    // Must be reckoned before the map changes, or it would be 0. From 12 to 15 it gives 3, which
    // may be announced; shreds that were used up give a negative number and no notice.
    const int more = update.count - playerInfo.getPartnerShredCountById(update.templateID);
    // A count of 0 removes the entry instead of storing the 0.
    if (update.count)
        playerInfo.getPartnerShred()[update.templateID] = update.count;
    else
        playerInfo.getPartnerShred().erase(update.templateID);
    if (update.notify == 1 && more > 0)
        getItemNotice.addNotice({GetGameItemType::PartnerShred, update.templateID, static_cast<std::uint32_t>(more)});
}

// ---- Who may be consumed, and who is chosen

bool PartnerInfoDataModule::partnerCanDelete(std::int64_t partnerID) const {
    return !formationData.isDeployed(partnerID);
}

bool PartnerInfoDataModule::getPartnerIsHave(std::int64_t partnerID) const {
    return std::ranges::count(player_->selected, partnerID) > 0;
}

void PartnerInfoDataModule::setSelectedConsumePartnerSet(std::int64_t partnerID) {
    // The limit counts those who still exist, not the stored ids. If one of five chosen has gone,
    // another can be added, though selected then holds six ids.
    if (getSelectedConsumePartnerSet().size() < mostConsumed && !getPartnerIsHave(partnerID))
        player_->selected.push_back(partnerID);
}

PartnerInfoDataModule::PartnerAry PartnerInfoDataModule::getSelectedConsumePartnerSet() const {
    PartnerAry partners;
    // Only ids are stored, and each call looks them up afresh. Whoever has gone is passed over,
    // but his id stays in selected; the order is that of choosing.
    for (const std::int64_t partnerID : player_->selected)
        if (const auto partner = playerInfo.getPartner(partnerID)) partners.push_back(partner);
    return partners;
}

std::vector<std::uint32_t> PartnerInfoDataModule::getSelectedConsumePartnerIdSet() const {
    std::vector<std::uint32_t> ids;
    // Built from the partners found, not from the raw ids, so nobody who has gone is offered to
    // sendStrengthenPartner, which takes ids of 32 bits.
    for (const auto& partner : getSelectedConsumePartnerSet())
        ids.push_back(static_cast<std::uint32_t>(partner->partnerID));
    return ids;
}

std::uint32_t PartnerInfoDataModule::getConsumePartnerExpAndNeedTongQian() const {
    std::uint32_t exp = 0;
    // One sum serves as exp and as price: partners worth 300 and 450 give 750 exp for 750 coins.
    // With nobody chosen it is 0.
    for (const auto& partner : getSelectedConsumePartnerSet()) exp += partner->getShengJiDevoteExp();
    return exp;
}
