/*
 * Keeps who fights where: the main line-up, the bench, the assistant and a line-up for each trial.
 * A Formation maps place numbers from 1 to partner IDs, with 0 for nobody. Changes to the main
 * line-up, bench and assistant go to the server, whose answers are written back by the receive
 * methods; some show at once and are checked by placed() when the answer comes. While trialMode is
 * set, line-up changes stay on the client, and trial line-ups are kept in storage as text.
 */
#include "client/lineup/formationData.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <tuple>

#include "client/bonds/juXianTaiData.h"
#include "client/common/smallLoading.h"
#include "client/config/config.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/clientNet.h"
#include "engine/storage.h"
#include "model/formationRules.h"

// Has to stand above the receivers further down: objects of one file are initialised in order, and
// those are built with this one.
FormationDataModule formationData;

namespace {

using Formation = FormationDataModule::Formation;

// Gives -1 if he has no place or the player no longer has him, so callers test for more than 0.
int placeOf(const Formation& places, std::int64_t partnerID) {
    for (const auto& [place, held] : places)
        if (held == partnerID && playerInfo.getPartner(partnerID)) return place;
    return -1;
}

// A slot outside the range, such as 0, is passed over. An ID of 0 is stored and empties the place.
void put(Formation& places, const packet::FormationSlot& slot) {
    if (slot.slot >= 1 && slot.slot <= FormationSlotCount) places[slot.slot] = slot.partnerID;
}

template <class Slots>
Formation read(const Slots& slots) {
    Formation places;
    for (const packet::FormationSlot& slot : slots) put(places, slot);
    return places;
}

// The key becomes part of a storage key, so changing it would lose the line-ups already kept.
// Partners of the excluded type are left out of the trial.
struct Trial {
    int race;
    const char* key;
    PartnerType::Value excluded;
};
constexpr std::array trials{Trial{ShiLianType::Yao, "Yao", PartnerType::Gui},
                            Trial{ShiLianType::Xian, "Xian", PartnerType::Ren},
                            Trial{ShiLianType::Fo, "Fo", PartnerType::Fo}};

// Name and server keep characters on one device apart: Hero on server 3 gets
// "Hero_serverAreaID3_ShiLian_Yao".
std::string keyOf(const Trial& trial) {
    return fmt::format("{}_serverAreaID{}_ShiLian_{}", playerInfo.getPlayerName(), Config.ServerID, trial.key);
}

// Six ids, joined by commas.
Formation readTrial(const std::string& text) {
    Formation places;
    const char* from = text.data();
    const char* const end = from + text.size();
    for (int place = 1; place <= FormationSlotCount; ++place) {
        // What is no number leaves the 0 that places[place] has just created, so an empty or short
        // text still yields an entry for each place.
        from = std::from_chars(from, end, places[place]).ptr;
        // Goes on behind the next comma. Without one, find() gives end, and min() takes back the
        // step beyond it.
        from = std::min(std::find(from, end, ',') + 1, end);
    }
    return places;
}

// Places without an entry are written as 0, because readTrial() knows a place by its position in
// the text: 12 in place 1 and 7 in place 3 give "12,0,7,0,0,0".
void keepTrial(const Trial& trial, const Formation& places) {
    std::string text;
    for (int place = 1; place <= FormationSlotCount; ++place) {
        const auto held = places.find(place);
        text += (place > 1 ? "," : "") + std::to_string(held == places.end() ? 0 : held->second);
    }
    storage.setString(keyOf(trial), text);
}

// Two different partners are of one kind if their fuid is the same. False if the player lacks
// either of them.
bool areOfOneKind(std::int64_t first, std::int64_t second) {
    const auto one = playerInfo.getPartner(first), other = playerInfo.getPartner(second);
    return one && other && one->partnerItemInfo->fuid == other->partnerItemInfo->fuid;
}

// A `from` of 0 brings somebody in, a `to` of 0 sends him away, and with both set two places are
// swapped. With 10 in place 1 and 20 in place 2, moving 10 from 1 to 2 first writes 20 into place
// 1, then 10 into place 2.
void move(Formation& places, int from, int to, std::int64_t partnerID) {
    // Nobody fights twice, and who comes in sends another of his kind away.
    for (auto& [place, held] : places)
        if (held == partnerID || (!from && areOfOneKind(held, partnerID))) held = from && to ? places[to] : 0;
    // Comes after the loop, which still needs the old holder of `to` for a swap.
    if (to) places[to] = partnerID;
}

void exchangeEquipment(std::int64_t first, std::int64_t second) {
    const auto one = playerInfo.getPartner(first), other = playerInfo.getPartner(second);
    if (!one || !other || one == other) return;
    std::swap(one->EquipmentBar, other->EquipmentBar);
    // The swap moved the tables alone; each item still points to its former wearer.
    for (const auto& partner : {one, other})
        for (const auto& [slot, item] : partner->EquipmentBar.PlayerItemTable) item->Partner = partner;
}

}  // namespace

// Works on a copy and keeps the places themselves, with 0 where the player no longer has the
// partner.
Formation FormationDataModule::present(const Formation& places) {
    Formation found = places;
    for (auto& [place, held] : found)
        if (!playerInfo.getPartner(held)) held = 0;
    return found;
}

// ---- Questions

bool FormationDataModule::partnerIsYuanZhu(std::int64_t partnerID) const {
    return partnerID != 0 && partnerID == playerInfo.getXianYuanPartnerID();
}

int FormationDataModule::getPartnerPos(std::int64_t partnerID) const { return placeOf(active(), partnerID); }

int FormationDataModule::getSmallPartnerPos(std::int64_t partnerID) const { return placeOf(player_->bench, partnerID); }

bool FormationDataModule::isDeployed(std::int64_t partnerID) const {
    return partnerIsFormation(partnerID) || partnerIsYuanZhu(partnerID) || getSmallPartnerPos(partnerID) > 0;
}

// The search does not leave out the partner himself, so one who is deployed already is refused
// like another of his kind.
bool FormationDataModule::checkCanFormation(const Partner& partner) const {
    return std::ranges::none_of(playerInfo.getSortPartnerAry(), [&](const auto& other) {
        return other->partnerItemInfo->fuid == partner.partnerItemInfo->fuid && isDeployed(other->partnerID);
    });
}

int FormationDataModule::getUpFormationNum() const { return static_cast<int>(getFormationPartnerTemplate().size()); }

int FormationDataModule::getOpenFormationNum() const { return openSlots(formationLevels, playerInfo.getPlayerLv()); }

std::vector<std::uint16_t> FormationDataModule::getFormationPartnerTemplate() const {
    std::vector<std::uint16_t> templates;
    for (const auto& [place, held] : active())
        if (const auto partner = playerInfo.getPartner(held)) templates.push_back(partner->MobileItemID);
    return templates;
}

// ---- Line-up, bench and assistant

// Who takes a place shows there at once, with what his predecessor wore.
void FormationDataModule::sendChangeFormation(int from, int to, std::uint32_t partnerID) {
    // Nothing is sent for a trial; setCurrShiLianType() or keepTrials() stores the result.
    if (player_->trialMode) return move(player_->trials[player_->trialMode], from, to, partnerID);
    if (!from && player_->lineUp.contains(to)) {
        // If 30 replaces 20 in place 2, exchange() writes 30 there and hands on 20, so that the
        // two can swap equipment. Moves within the line-up and removals wait for the answer
        // instead.
        exchangeEquipment(std::exchange(player_->lineUp[to], partnerID), partnerID);
        player_->placed = {to, partnerID};
    }
    smallLoading.startLoading();
    clientNet.send(packet::ChangeFormation{static_cast<std::uint8_t>(from), static_cast<std::uint8_t>(to), partnerID});
}

void FormationDataModule::sendChageSmallPartner(int from, int to, std::uint32_t partnerID) {
    smallLoading.startLoading();
    clientNet.send(
        packet::ChangeSmallPartner{static_cast<std::uint8_t>(from), static_cast<std::uint8_t>(to), partnerID});
}

// Trials are fought without one.
void FormationDataModule::sendSetXianYuan(std::uint16_t bondID, std::uint32_t partnerID) {
    if (player_->trialMode) return;
    // Must precede setXianYuanPartnerID(), which overwrites the ID of the predecessor.
    exchangeEquipment(playerInfo.getXianYuanPartnerID(), partnerID);
    playerInfo.setXianYuanPartnerID(partnerID);
    // Place 0 stands for the assistant here, since places in the line-up start at 1.
    player_->placed = {0, partnerID};
    clientNet.send(packet::SetXianYuan{bondID, partnerID});
}

// The server had reasons of its own: it tells how things stand.
void FormationDataModule::placed(int place, std::int64_t heldThere) {
    // A copy, so that partnerID outlives the reset below. An ID of 0 means that nothing is
    // awaited. If 30 was expected in place 2 and the server names 20, the whole player is asked
    // for again, because equipment has already been swapped here.
    const auto [wanted, partnerID] = player_->placed;
    if (!partnerID || wanted != place) return;
    player_->placed = {};
    if (heldThere != partnerID) playerInfoData.sendQueryPlayerInfo();
}

const Receives<&FormationDataModule::receiveFormationList> receivesFormation{formationData};
void FormationDataModule::receiveFormationList(const packet::FormationList& list) {
    player_->lineUp = read(list.slots);
    playerInfo.refreshSortPartnerAry();
    // The trial line-up being edited is not stored until the trial is left; reading storage now
    // would undo the changes.
    if (player_->trialMode) return;
    for (const Trial& trial : trials) {
        Formation& places = player_->trials[trial.race];
        // A stored text wins over what is in memory. Without one, line-ups in memory stay, and an
        // empty one gets a 0 in each place.
        if (const std::string text = storage.getString(keyOf(trial)); !text.empty() || places.empty())
            places = readTrial(text);
    }
}

const Receives<&FormationDataModule::receiveChangeFormation> receivesChange{formationData};
void FormationDataModule::receiveChangeFormation(const packet::FormationChanged& answer) {
    smallLoading.endLoading();
    put(player_->lineUp, answer.first);
    put(player_->lineUp, answer.second);
    playerInfo.refreshSortPartnerAry();
    const int place = player_->placed.first;
    // The line-up alone proves nothing, as sendChangeFormation() has already written the newcomer
    // there. If the answer names neither slot, placed() gets 0 and asks the server.
    const bool told = answer.first.slot == place || answer.second.slot == place;
    if (place) placed(place, told ? player_->lineUp[place] : 0);
}

const Receives<&FormationDataModule::receiveSmallPartnerInfo> receivesBench{formationData};
void FormationDataModule::receiveSmallPartnerInfo(const packet::SmallPartnerList& list) {
    player_->bench = read(list.slots);
}

const Receives<&FormationDataModule::receiveChageSmallPartner> receivesBenchChange{formationData};
void FormationDataModule::receiveChageSmallPartner(const packet::SmallPartnerChanged& answer) {
    smallLoading.endLoading();
    put(player_->bench, answer.first);
    put(player_->bench, answer.second);
}

const Receives<&FormationDataModule::receiveSetXianYuan> receivesAssistant{formationData};
void FormationDataModule::receiveSetXianYuan(const packet::SetXianYuan& answer) {
    // An ID without a row gives null: no status changes then, and null is handed on as the
    // player's bond.
    const XianYuanRow* const bond = juXianTaiData.getXianYuanItem(answer.xianYuanID);
    if (bond) juXianTaiData.setXianYuanStatus(answer.xianYuanID, XianYuanStatus::CanUseAssist);
    playerInfo.setXianYuanItem(bond);
    playerInfo.setXianYuanPartnerID(answer.partnerID);
    placed(0, answer.partnerID);
}

// ---- Trials

void FormationDataModule::setCurrShiLianType(int race) {
    if (const Trial* const left = lookUp(trials, player_->trialMode, &Trial::race)) {
        Formation& places = player_->trials[left->race];
        // Whoever has only looked still fights with those of the main line-up, also when it changes.
        if (present(places) == mainFor(left->race)) places.clear();
        keepTrial(*left, present(places));
    }
    if (race) player_->trials[race] = lineUpFor(race);
    player_->trialMode = race;
    if (race) player_->trialRace = race;
    playerInfo.refreshSortPartnerAry();
}

FormationDataModule::Formation FormationDataModule::mainFor(int race) const {
    const Trial* const trial = lookUp(trials, race, &Trial::race);
    Formation places;
    // Gives each place an entry, since setCurrShiLianType() compares whole maps: a missing place
    // would differ from one that holds 0.
    for (int place = 1; place <= FormationSlotCount; ++place) places[place] = 0;
    for (const auto& [place, partnerID] : player_->lineUp)
        if (const auto partner = playerInfo.getPartner(partnerID); partner && trial)
            if (partner->partnerItemInfo->type != trial->excluded) places[place] = partnerID;
    return places;
}

// The trial's own line-up counts as long as one of its partners is still there; otherwise the main
// one steps in, without the excluded type.
FormationDataModule::Formation FormationDataModule::lineUpFor(int race) const {
    const Formation own = present(player_->trials[race]);
    const bool anybody = std::ranges::any_of(own, [](const auto& place) { return place.second != 0; });
    return anybody ? own : mainFor(race);
}

// Looks through the line-ups of all trials, not just the current one.
bool FormationDataModule::fightsInTrial(std::int64_t partnerID) const {
    return std::ranges::any_of(player_->trials,
                               [=](const auto& trial) { return placeOf(trial.second, partnerID) > 0; });
}

void FormationDataModule::keepTrials() const {
    for (const Trial& trial : trials) keepTrial(trial, present(player_->trials[trial.race]));
}

// Goes by the trial entered last, so it still answers after that has been left; 0 before the
// first.
int FormationDataModule::getExcludedRace() const {
    const Trial* const trial = lookUp(trials, player_->trialRace, &Trial::race);
    return trial ? trial->excluded : 0;
}

std::vector<std::shared_ptr<Partner>> FormationDataModule::getCurrShiLianPartnerAry() const {
    std::vector<std::shared_ptr<Partner>> candidates;
    for (const auto& partner : playerInfo.getSortPartnerAry())
        if (player_->trialRace && partner->partnerItemInfo->type != getExcludedRace()) candidates.push_back(partner);
    const Formation places = getCurrShiLianPartnerFormationAry();
    // Descending, compared from left to right: a placed partner of quality 2 comes before an
    // unplaced one of quality 5. Equal ones keep the order of getSortPartnerAry().
    std::ranges::stable_sort(candidates, std::greater{}, [&](const auto& partner) {
        return std::tuple(placeOf(places, partner->partnerID) > 0, partner->partnerItemInfo->quality, partner->level,
                          partner->currExp);
    });
    return candidates;
}
