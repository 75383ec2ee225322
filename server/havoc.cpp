// Havoc in heaven. The road begins anew each day; war souls stay.
#include "model/packets/havoc.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/gameTable.h"
#include "engine/lookUp.h"
#include "engine/random.h"
#include "model/tables/havocTables.h"
#include "server/battle.h"
#include "server/drawByWeight.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/player.h"
#include "server/playerWord.h"
#include "server/times.h"

using namespace packet;

namespace {

// Leads a player through a chain of small games, from horses and gourds over peaches and the jade
// pool to the bosses of the throne hall, with separate floors to fight on. One Havoc for each
// account holds the present game and the turns done in it; advance moves it on. Handlers reach it
// through havocOf, which starts a new day when needed and pays a peach turn left open. Fights run
// through fightGuards, whose defeats impose a short rest before the next boss or floor. A handler
// with an answer of its own sends it before the fight is shown.
const engine::GameList<HavocAward> horseAwards{"xml/yumajian.xml"}, gourdAwards{"xml/doulvgong.xml"},
    peachAwards{"xml/pantiaoyuan.xml"}, bossAwards{"xml/lingxiaobaodian.xml"};
const engine::GameList<YaoChiRow> poolKinds{"xml/yaochi.xml"};
const engine::GameList<SkywarRow> floors{"xml/skywar.xml"};

// Kept for each account. With a new day all of it goes back to these defaults except day and
// zhanHun.
struct Havoc {
    int day = 0;
    std::uint8_t guanQia = 1, done = 0;
    bool picks = false;  // a peach turn runs, until then by the server's clock
    std::int64_t turnEnds = 0;
    std::uint8_t peaches = 0;
    bool fishes = false;
    std::uint8_t zhanHun = 0;
    std::uint32_t floorsPassed = 0;  // a bit for each
    std::int64_t lastDefeat = 0;
};

// Each row of the table is paid once per peach: a row with num 2 gives 14 for 7 peaches. Without
// peaches the list of gains stays empty.
void payPeaches(Account& account, std::uint32_t peaches) {
    std::vector<Reward> gains;
    for (const HavocAward& award : *peachAwards)
        if (peaches) gains.push_back({award.item_type, award.item_id, award.num * peaches});
    grant(account, gains, "大闹天宫", false);
}

// The day may end in a turn, or before the player comes back to it.
Havoc& havocOf(Account& account) {
    Havoc& havoc = account.of<Havoc>();
    if (havoc.day == gameDay()) return havoc;
    // The new value is built before the old one is overwritten, so zhanHun can be carried over
    // from it. The day is already set when the open turn is paid from the copy, so the next call
    // returns early and cannot pay it again.
    const Havoc last = std::exchange(havoc, {.day = gameDay(), .zhanHun = havoc.zhanHun});
    if (last.picks) payPeaches(account, last.peaches);
    return havoc;
}

// One more of the present game; the last one opens the next.
void advance(Havoc& havoc) {
    // done grows in any case; the throne hall is the last game, so there it goes on counting
    // beaten bosses and no further game opens.
    if (++havoc.done < wholeOf(havoc.guanQia) || havoc.guanQia == HavocGame::ThroneHall) return;
    ++havoc.guanQia;
    havoc.done = 0;
}

// Ends a turn among the peaches and pays for it.
void endTurn(Account& account) {
    // If the day has changed, havocOf has already paid the turn and cleared picks, and the next
    // line returns. The exchange likewise keeps a second call from paying twice.
    Havoc& havoc = havocOf(account);
    if (!std::exchange(havoc.picks, false)) return;
    advance(havoc);
    payPeaches(account, havoc.peaches);
}

// Whoever comes back to the road was cut off, if a turn still runs.
void tell(Account& account, const RequestHavoc&) {
    endTurn(account);
    const Havoc& havoc = havocOf(account);
    account.send(HavocState{havoc.guanQia, havoc.done});
}
const Serves<tell> servesState;

// The order of the rows matters: exchange takes a boss's place in this list for its number when it
// asks for the price.
std::vector<std::uint16_t> bosses() {
    std::vector<std::uint16_t> templates;
    for (const SkywarRow& floor : *floors)
        if (floor.scene_id == HavocGame::ThroneHall) templates.push_back(floor.battle_id);
    return templates;
}
void tellBosses(Account& account, const RequestLingXiao&) {
    LingXiaoState state{havocOf(account).zhanHun};
    for (const std::uint16_t boss : bosses()) state.bosses.push_back(boss);
    account.send(state);
}
const Serves<tellBosses> servesBosses;

// ---- Fights

Duel fightGuards(Account& account, const SkywarRow& floor) {
    // Up to six monsters, each with its place from 0: the ids 501 and 502 become "<0,501><1,502>".
    std::string wave;
    for (std::size_t i = 0; i < floor.war_info.size() && i < 6; ++i)
        wave += "<" + std::to_string(i) + "," + std::to_string(floor.war_info[i]) + ">";
    const Duel duel = fightMonsters(account, wave);
    if (!duel.won()) havocOf(account).lastDefeat = engine::clock::now();
    return duel;
}
// A defeat costs nothing, and pays a little.
bool isTired(const Havoc& havoc) {
    constexpr std::int64_t rest = 5;
    // After a defeat at 100 the player is refused up to 104 and may fight again at 105.
    const std::int64_t since = engine::clock::now() - havoc.lastDefeat;
    return since >= 0 && since < rest;  // the clock may have been ahead
}
// The client takes what comes after its answer for what the fight has brought.
void showFight(Account& account, const Duel& duel, const Reward& prize = {}) {
    payFight(account, duel.won(), Lots::none);
    if (prize.number) grant(account, {prize}, "大闹天宫", false);
    showDuel(account, duel, prize);
}
// The table must hold a row with this scene_id, as the result is dereferenced without a test. With
// several rows the first one counts.
const SkywarRow& guardsOf(int guanQia) { return *std::ranges::find(*floors, guanQia, &SkywarRow::scene_id); }

// Three of ten bring a fight; a lost one keeps nothing back.
bool somebodyComes() { return engine::chance.between(1, 10) <= 3; }

// ---- Horses and gourds

template <class Answer>
void givePrize(Account& account, int guanQia, const std::vector<HavocAward>& awards) {
    Havoc& havoc = havocOf(account);
    if (havoc.guanQia != guanQia) return account.send(Answer{});
    // This may already open the next game, so the guards below are looked up by the parameter and
    // not by havoc.guanQia.
    advance(havoc);
    const std::size_t place = drawByWeight(awards, &HavocAward::weights);
    const HavocAward& award = awards[place];
    grant(account, {{award.item_type, award.item_id, award.num}}, "大闹天宫", false);
    const bool fights = somebodyComes();
    // The client counts places from 1, so index 0 is told as 1.
    account.send(Answer{fights, static_cast<std::uint8_t>(place + 1)});
    if (fights) showFight(account, fightGuards(account, guardsOf(guanQia)));
}
void releaseHorse(Account& account, const ReleaseHorse&) {
    givePrize<HorseReleased>(account, HavocGame::Stables, *horseAwards);
}
void openGourd(Account& account, const OpenGourd&) {
    givePrize<GourdOpened>(account, HavocGame::Alchemy, *gourdAwards);
}
const Serves<releaseHorse> servesHorses;
const Serves<openGourd> servesGourds;

// ---- Peaches

void beginPeaches(Account& account, const BeginPeaches&) {
    endTurn(account);  // one that was cut off
    Havoc& havoc = havocOf(account);
    constexpr std::int64_t lasts = 45;  // with some room for the link
    // Tested after endTurn, because ending the old turn may have been the last one here and opened
    // the next game.
    if (havoc.guanQia == HavocGame::PeachGarden) {
        havoc.picks = true;
        havoc.peaches = 0;
        havoc.turnEnds = engine::clock::now() + lasts;
    }
    account.send(PeachesBegun{});
}
const Serves<beginPeaches> servesPeaches;

void pickPeach(Account& account, const PickPeach&) {
    Havoc& havoc = havocOf(account);
    constexpr int most = 18;
    // Too late, beyond the eighteenth peach or without a turn, nothing is added and the answer
    // repeats the old count.
    const bool picks = havoc.picks && engine::clock::now() <= havoc.turnEnds && havoc.peaches < most;
    havoc.peaches = static_cast<std::uint8_t>(havoc.peaches + picks);
    // The chance is drawn only for a peach that counts. That peach is kept however the fight ends.
    const bool fights = picks && engine::chance.between(1, 12) == 1;
    account.send(PeachPicked{fights, havoc.peaches});
    if (fights) showFight(account, fightGuards(account, guardsOf(HavocGame::PeachGarden)));
}
const Serves<pickPeach> servesPicking;

void endPeaches(Account& account, const EndPeaches&) {
    endTurn(account);
    account.send(PeachesEnded{});
}
const Serves<endPeaches> servesPeachesEnd;

// ---- The jade pool

void beginPool(Account& account, const BeginPool&) {
    havocOf(account).fishes = havocOf(account).guanQia == HavocGame::JadePool;
    account.send(PoolBegun{});
}
const Serves<beginPool> servesPool;

void endPool(Account& account, const EndPool& request) {
    // Read straight from the account: havocOf would reset fishes on a new day, and the catch would
    // go unpaid.
    const bool fishes = std::exchange(account.of<Havoc>().fishes, false);  // the day may end in it
    Havoc& havoc = havocOf(account);
    PoolEnded answer;
    if (fishes) {
        std::vector<Reward> gains;
        for (const YaoChiRow& kind : *poolKinds) {
            std::uint32_t count = 0;
            // A later entry of the same kind replaces the earlier one instead of adding to it, so
            // repeated entries cannot exceed maxNum. With maxNum 3 and BeiShu 2, a catch of 5 pays
            // 6.
            for (const auto& caught : request.catches)
                if (caught.kind == kind.id) count = std::min<std::uint32_t>(caught.count, kind.maxNum);
            answer.paid.push_back({kind.item_type, count * kind.BeiShu});
            if (count) gains.push_back({kind.item_type, kind.item_id, count * kind.BeiShu});
        }
        // After a change of day the player is back at the first game; the catch is still paid, but
        // must not count as a turn there.
        if (havoc.guanQia == HavocGame::JadePool) advance(havoc);
        grant(account, gains, "大闹天宫", false);
    }
    account.send(answer);
}
const Serves<endPool> servesPoolEnd;

// ---- The throne hall

void fightBoss(Account& account, const FightBoss&) {
    Havoc& havoc = havocOf(account);
    if (havoc.guanQia != HavocGame::ThroneHall || havoc.done >= havocBosses || isTired(havoc))
        return account.send(BossFought{havoc.done, havoc.zhanHun});
    // The rows of the throne hall must stand together and in the order of the bosses, because done
    // is used as an offset from the first. bossAwards follows the same order.
    const auto first = std::ranges::find(*floors, HavocGame::ThroneHall, &SkywarRow::scene_id);
    const Duel duel = fightGuards(account, first[havoc.done]);
    Reward prize;
    if (duel.won()) {
        // The award is read before advance raises done, or it would be that of the next boss.
        const HavocAward& award = (*bossAwards)[havoc.done];
        prize = {award.item_type, award.item_id, award.num};
        advance(havoc);
        // The limit keeps the byte from wrapping from 255 to 0.
        if (havoc.zhanHun < UINT8_MAX) ++havoc.zhanHun;
    }
    account.send(BossFought{havoc.done, havoc.zhanHun});
    showFight(account, duel, prize);
}
const Serves<fightBoss> servesBossFights;

void exchange(Account& account, const ExchangeBoss& request) {
    Havoc& havoc = havocOf(account);
    const auto all = bosses();
    const auto boss = std::ranges::find(all, request.partner);
    if (boss != all.end()) {
        // Bosses are numbered from 1 here, so the first in the list asks for soulsFor(1).
        const int need = soulsFor(static_cast<int>(boss - all.begin()) + 1);
        if (havoc.zhanHun >= need) {
            havoc.zhanHun = static_cast<std::uint8_t>(havoc.zhanHun - need);
            grant(account, {{GetGameItemType::Partner, request.partner, 1}}, "战魂兑换");
        }
    }
    account.send(BossExchanged{havoc.zhanHun});
}
const Serves<exchange> servesExchange;

// ---- The floors

// A won one is done until they begin anew.
void fightFloor(Account& account, const FightFloor& request) {
    Havoc& havoc = havocOf(account);
    const SkywarRow* const floor = engine::lookUp(*floors, request.floor, &SkywarRow::id);
    // Floor 5 has the bit 32. The ids must stay below 32 to fit into the mask.
    const std::uint32_t bit = floor ? 1u << floor->id : 0;
    const bool passed = havoc.floorsPassed & bit;
    if (!floor || passed || isTired(havoc)) return account.send(FloorNotFought{passed});
    const Duel duel = fightGuards(account, *floor);
    // A defeat goes through payFight in showFight; a victory is paid below from the floor's own
    // row instead.
    if (!duel.won()) return showFight(account, duel);
    havoc.floorsPassed |= bit;
    const Reward prize{floor->item_type, floor->item_id, floor->num};
    grant(account, {points(PlayerPoint::PT_Exp, floor->war_exp), prize}, "大闹天宫", false);
    showDuel(account, duel, prize);
}
const Serves<fightFloor> servesFloors;
void refreshFloors(Account& account, const RefreshFloors&) {
    // The floors open again only if useTimes agrees; otherwise the bits stay.
    if (useTimes(account, TimesCDType::TCDT_DNTG_Refresh)) havocOf(account).floorsPassed = 0;
}
const Serves<refreshFloors> servesRefreshing;

// `server havoc 3 1`: the third game, of which one turn has been played.
const PlayerWord havocWord("havoc", [](Account& account, const auto& words) {
    Havoc& havoc = havocOf(account);
    havoc.guanQia = static_cast<std::uint8_t>(std::stoi(words.at(0)));
    havoc.done = static_cast<std::uint8_t>(words.size() > 1 ? std::stoi(words[1]) : 0);
    // Cleared so that tell doesn't end a running turn, which would pay it and move the state just
    // set.
    havoc.picks = false;
    tell(account, {});
});

}  // namespace
