/*
 * Keeps for each account who holds the fighting places, the bench and the assistant's place, and
 * answers the client's requests to change them. Both kinds of place request run through move,
 * which checks the request, changes the array and builds the answer; afterwards the partners are
 * refreshed. The functions after the anonymous namespace let other code ask who is deployed, take
 * a partner out or tell the player's power. They reach the state through lineUpOf, so that the
 * first use, whichever it is, can put the hero in.
 */
#include "server/lineup.h"

#include <algorithm>
#include <array>

#include "model/formationRules.h"
#include "model/packets/formation.h"
#include "server/bonds.h"
#include "server/gameServer.h"
#include "server/partner.h"
#include "server/player.h"

using namespace packet;

namespace {

// Places count from 1, as in the packets, so he lies at index 1 of fighters.
constexpr int heroPlace = 2;

struct LineUp {
    using Places = std::array<std::uint32_t, FormationSlotCount>;  // partner ids, 0 for nobody
    Places fighters{}, bench{};
    SetXianYuan assistant;
    int told = 0;  // how many places the client knows as open
    bool begun = false;
};

// The story's hero stands there from the start.
LineUp& lineUpOf(Account& account) {
    LineUp& lineUp = account.of<LineUp>();
    // He is looked for on the first call only: begun stays true from then on, so a hero who has
    // left his place isn't put back.
    if (!lineUp.begun)
        if (const OwnedPartner* const hero = findPartnerByTemplate(account, storyHero))
            lineUp.fighters[heroPlace - 1] = hero->partnerID;
    lineUp.begun = true;
    return lineUp;
}

int levelOf(Account& account) { return account.of<Player>().info.playerLv; }

void sendLineUp(Account& account) {
    LineUp& lineUp = lineUpOf(account);
    // Closed places are left out of the list. told remembers how many went, so that a level-up
    // sends it again only if that number has changed.
    lineUp.told = openSlots(formationLevels, levelOf(account));
    FormationList list;
    for (int place = 1; place <= lineUp.told; ++place)
        list.slots.push_back({static_cast<std::uint8_t>(place), lineUp.fighters[static_cast<std::size_t>(place - 1)]});
    account.send(list);
}

void sendBench(Account& account) {
    SmallPartnerList list;
    // The bench goes out whole, closed places included, so a level-up needn't send it again;
    // changeBench checks which places are open.
    for (std::uint8_t place = 1; const std::uint32_t partnerID : lineUpOf(account).bench)
        list.slots.push_back({place++, partnerID});
    account.send(list);
}

void sendAssistant(Account& account) { account.send(lineUpOf(account).assistant); }

const AtLogin sendsAll{[](Account& account) {
    sendLineUp(account);
    sendBench(account);
    sendAssistant(account);
}};
const AtLevelUp sendsNewPlace{[](Account& account) {
    if (lineUpOf(account).told != openSlots(formationLevels, levelOf(account))) sendLineUp(account);
}};

// Templates that share a fuid are one kind. The partner's template must exist, as the pointer
// isn't checked.
std::uint16_t kindOf(const OwnedPartner& partner) { return findPartnerTemplate(partner.templateID)->fuid; }

// Nobody stands on two places, nor beside another of his kind.
bool mayComeIn(Account& account, std::uint32_t partnerID) {
    const OwnedPartner* const comer = findPartner(account, partnerID);
    // The comer is himself among partnersOf, so one who is already deployed is refused as well.
    // The present holder still has his place when this is asked, so nobody can replace one of his
    // own kind.
    return comer && std::ranges::none_of(partnersOf(account), [&](const OwnedPartner& partner) {
               return kindOf(partner) == kindOf(*comer) && isDeployed(account, partner.partnerID);
           });
}

// Somebody has to fight.
bool isLastFighter(Account& account, std::uint32_t partnerID) {
    const LineUp::Places& fighters = lineUpOf(account).fighters;
    return std::ranges::all_of(fighters, [=](std::uint32_t held) { return held == 0 || held == partnerID; });
}

// Answers what the places hold then, whether or not he may go there. For 0 it names who came or left.
template <class Answer, class Request>
Answer move(Account& account, LineUp::Places& places, int open, const Request& request) {
    const auto& [from, to, partnerID] = request;
    const auto isOpen = [=](int place) { return place >= 1 && place <= open; };
    const auto held = [&](int place) -> std::uint32_t& { return places[static_cast<std::size_t>(place - 1)]; };
    const auto now = [&](std::uint8_t place) {
        // isOpen has to come first: for place 0, held would reach outside the array.
        return isOpen(place) ? FormationSlot{place, held(place)} : FormationSlot{};
    };

    // A partner is moved only if he really stands on from. With 7 on place 2 and 9 on place 3, {2,
    // 3, 7} swaps them and answers {2, 9}, {3, 7}. {2, 0, 7} empties place 2 and answers {2, 0},
    // {0, 7}. {0, 3, 8} puts 8 in for 9 and answers {0, 9}, {3, 8}, provided that 8 may come in.
    const bool stands = isOpen(from) && partnerID && held(from) == partnerID;
    if (stands && isOpen(to)) {
        std::swap(held(from), held(to));
    } else if (stands && to == 0 && !isLastFighter(account, partnerID)) {
        held(from) = 0;
        return {now(from), {0, partnerID}};
    } else if (from == 0 && isOpen(to) && mayComeIn(account, partnerID)) {
        const std::uint32_t replaced = std::exchange(held(to), partnerID);
        return {{0, replaced}, now(to)};
    }
    return {now(from), now(to)};
}

// Who replaces somebody wears his things then; the client knows.
void exchangeEquipment(Account& account, std::uint32_t replacedID, std::uint32_t newcomerID) {
    OwnedPartner* const replaced = findPartner(account, replacedID);
    OwnedPartner* const newcomer = findPartner(account, newcomerID);
    if (replaced && newcomer && replaced != newcomer) std::swap(replaced->equipment, newcomer->equipment);
}

void changeLineUp(Account& account, const ChangeFormation& request) {
    const int open = openSlots(formationLevels, levelOf(account));
    const auto answer = move<FormationChanged>(account, lineUpOf(account).fighters, open, request);
    account.send(answer);
    // Only a newcomer from outside takes equipment over; partners who swap places keep their own.
    // The answer's second slot shows whether he got the place.
    if (request.from == 0 && answer.second.partnerID == request.partnerID)
        exchangeEquipment(account, answer.first.partnerID, request.partnerID);
    refreshPartners(account);  // the bench helps those who fight
}
const Serves<changeLineUp> servesLineUp;

void changeBench(Account& account, const ChangeSmallPartner& request) {
    const int open = openSlots(benchLevels, levelOf(account));
    account.send(move<SmallPartnerChanged>(account, lineUpOf(account).bench, open, request));
    refreshPartners(account);
}
const Serves<changeBench> servesBench;

void chooseAssistant(Account& account, const SetXianYuan& request) {
    // With bond 0 no loan is needed; otherwise the bond must lend this very partner.
    const bool lent = request.xianYuanID == 0 || lends(account, request.xianYuanID, request.partnerID);
    // Read before the assignment below, which overwrites it.
    const std::uint32_t before = lineUpOf(account).assistant.partnerID;
    const bool accepted = levelOf(account) >= assistantLevel && lent && mayComeIn(account, request.partnerID);
    if (accepted) lineUpOf(account).assistant = request;
    // Sent after a refusal too, so that the client learns who is still the assistant.
    sendAssistant(account);
    if (!accepted) return;
    exchangeEquipment(account, before, request.partnerID);
    refreshPartners(account);
}
const Serves<chooseAssistant> servesAssistant;

}  // namespace

const std::array<std::uint32_t, FormationSlotCount>& fighterIDs(Account& account) { return lineUpOf(account).fighters; }

const std::array<std::uint32_t, FormationSlotCount>& benchIDs(Account& account) { return lineUpOf(account).bench; }

std::uint32_t assistantID(Account& account) { return lineUpOf(account).assistant.partnerID; }

bool fights(Account& account, std::uint32_t partnerID) {
    const LineUp& lineUp = lineUpOf(account);
    // 0 marks an empty place and would be found there, so it is ruled out first.
    return partnerID && (std::ranges::count(lineUp.fighters, partnerID) || lineUp.assistant.partnerID == partnerID);
}

bool isDeployed(Account& account, std::uint32_t partnerID) {
    return fights(account, partnerID) || (partnerID && std::ranges::count(lineUpOf(account).bench, partnerID));
}

// Unlike move, this asks neither whether he is the last fighter nor whether the successor may come
// in; the caller has to know.
void leavePlace(Account& account, std::uint32_t partnerID, std::uint32_t successorID) {
    // This also stops an id of 0, for which replace would put the successor on every empty place.
    if (!isDeployed(account, partnerID)) return;
    LineUp& lineUp = lineUpOf(account);
    const auto leaves = [&](LineUp::Places& places) {
        const bool stands = std::ranges::count(places, partnerID);
        std::ranges::replace(places, partnerID, successorID);
        return stands;
    };
    if (leaves(lineUp.fighters)) sendLineUp(account);
    if (leaves(lineUp.bench)) sendBench(account);
    if (lineUp.assistant.partnerID != partnerID) return;
    // A successor takes over the bond as well; without one, both ids are cleared together.
    lineUp.assistant = successorID ? SetXianYuan{lineUp.assistant.xianYuanID, successorID} : SetXianYuan{};
    sendAssistant(account);
}

void endLoan(Account& account, std::uint16_t bondID) {
    SetXianYuan& assistant = lineUpOf(account).assistant;
    // bondID must name a real bond, since 0 would match an assistant who came without one.
    if (assistant.xianYuanID != bondID) return;
    assistant = {};
    sendAssistant(account);
}

std::uint32_t powerOf(Account& account) {
    std::uint32_t power = 0;
    for (const std::uint32_t partnerID : lineUpOf(account).fighters)
        if (const OwnedPartner* const partner = findPartner(account, partnerID)) power += partner->power;
    return power;
}

void tellPower(Account& account) {
    // The player's info doubles as the memory of the last value: exchange stores the new power and
    // returns the old one for the comparison.
    std::uint32_t& told = account.of<Player>().info.power;
    const std::uint32_t power = powerOf(account);
    if (std::exchange(told, power) != power) account.send(UpdatePlayerPower{power});
}
