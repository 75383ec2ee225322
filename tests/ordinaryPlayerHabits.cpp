// What an ordinary player does in each system of the game, and how he claims what has a dot.
#include <algorithm>

#include "client/activities/activityPanel.h"
#include "client/arena/areaData.h"
#include "client/awards/awardData.h"
#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/boss/worldBossData.h"
#include "client/campaign/instanceData.h"
#include "client/common/timesCDConfigData.h"
#include "client/cultivation/xiuXianData.h"
#include "client/festival/festivalData.h"
#include "client/garden/chanYuanData.h"
#include "client/guild/guildDungeonData.h"
#include "client/guild/xianMengData.h"
#include "client/ladder/fengshenbangData.h"
#include "client/lineup/formationData.h"
#include "client/mail/mailData.h"
#include "client/menu/menuData.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/shops/refreshShopData.h"
#include "client/shops/shopData.h"
#include "client/shops/xianMengShopData.h"
#include "client/snatching/duobaoData.h"
#include "client/social/friendData.h"
#include "client/tower/dengTianTaData.h"
#include "client/trials/shiLianData.h"
#include "engine/clock.h"
#include "engine/random.h"
#include "model/awards.h"
#include "model/duelRules.h"
#include "model/quests.h"
#include "model/shopRules.h"
#include "tests/ordinaryPlayer.h"

using namespace TimesCDType;

namespace {

bool canUse(int counter) { return timesCDConfigData.canUse(counter); }
// A duel takes both a try from its counter and enough NaiLi for one fight.
bool mayDuel(int counter) { return canUse(counter) && playerInfo.getNaiLi() >= energyOfDuel; }

// ---- What is given to whoever comes

void claimAwards(OrdinaryPlayer& player) {
    if (awardData.hadLoginAward()) {
        awardData.sendLoginAward(loginAwardDay(timesCDConfigData.getUseTimes(TCDT_LoginAward)), nullptr);
        player.look();
    }
    if (awardData.hadCheckin()) {
        // The counter holds the check-ins already made, so after four of them he asks for the
        // fifth.
        awardData.sendKaiFuQianDao(timesCDConfigData.getUseTimes(TCDT_Checkin) + 1, nullptr);
        player.look();
    }
    // Awards are numbered from 1 and the array from 0: award 1 has its days in checkinChests[0].
    for (int award = 1; award <= std::ssize(checkinChests); ++award)
        if (!awardData.isCheckinAwardClaimed(award) &&
            timesCDConfigData.getUseTimes(TCDT_Checkin) >= checkinChests[static_cast<std::size_t>(award) - 1].days) {
            awardData.sendReceiveCheckinAward(award);
            player.look();
        }
    for (const AwardGroup& award : levelAwards())
        if (awardData.getLevelAward(award.number) == AwardState::waits) {
            awardData.sendLevelAward(award.number);
            player.look();
        }
    if (canUse(TCDT_ZaiXianActivity)) {
        awardData.sendZaiXianActivity();
        player.look();
    }
    // A copy is walked through, so that whatever a claim does to the table can't disturb the loop.
    // The claimed ones are dropped from the table afterwards, in one go.
    const auto gifts = awardData.getGifts();
    // The bag is looked at again for each gift, as the one before may have taken the last place.
    for (const auto& [awardID, gift] : gifts)
        if (!gift.yiLingQu && !playerInfo.getBag().IsFull(1)) {
            playerInfoData.sendReceiveAward(awardID);
            player.look();
        }
    awardData.forgetClaimedGifts();
}

void claimQuests(OrdinaryPlayer& player) {
    // A task number of 0 is read as the first task. The task is looked up anew on each turn,
    // because a claim is expected to move him on to the next. The loop ends when there is no
    // further task, when the progress differs from the required number, or when the bag is full.
    for (const MainTask* task; (task = getMainTask(std::max<int>(playerInfo.getCurTaskID(), 1))) &&
                               playerInfo.getCurTaskValue() == task->number && !playerInfo.getBag().IsFull(1);) {
        playerInfoData.sendPlayerZhuXianAward();
        player.look();
    }
}

void goToTheFair(OrdinaryPlayer& player) {
    if (ActivityPanel::waitsAt(ActivityID::ZhaiFan)) {
        festivalData.sendChiZhai();
        player.look();
    }
    // He guesses: a random question, numbered from 1 up to the number of rows, and one of four
    // answers. Each round must bring the dot closer to going out, since nothing else ends this
    // loop.
    while (ActivityPanel::waitsAt(ActivityID::VelMorText)) {
        const auto questions = static_cast<std::int64_t>(festivalData.questions.rows().size());
        festivalData.sendAnswerVelMorTest(static_cast<int>(engine::chance.between(1, questions)),
                                          static_cast<int>(engine::chance.between(1, 4)), nullptr);
        player.look();
    }
    // He does it once a visit, and just while it costs nothing.
    if (canUse(TCDT_YaoQianShu) && timesCDConfigData.getUseCost(TCDT_YaoQianShu) == 0) {
        playerInfoData.sendYaoQianShu();
        player.look();
    }
}

void readMail(OrdinaryPlayer& player) {
    // The mails are copied, because opening one may change the list.
    const auto mails = mailData.getPlayerMails();
    for (const MailData& mail : mails) {
        // A mail with a state other than 0 has been dealt with and is passed over.
        if (mail.mailState) continue;
        mailData.requestMailContent(mail.id, nullptr);
        player.look();
        // The content is requested first, then what came with the mail. Where isAccessory is 1, he
        // leaves it at opening.
        if (mail.isAccessory != 1) {
            mailData.sendMailReceivePlayerPoint(mail.id);
            player.look();
        }
    }
}

void meetFriends(OrdinaryPlayer& player) {
    const auto requests = friendData.friendRequestAry();
    for (const auto& request : requests) {
        friendData.sendFriendAgree(request.who.playerID);
        player.look();
    }
    // This list is taken after the requests have been answered, so that a new friend in it can get
    // something in the same visit.
    const auto friends = friendData.friendAry();
    // tiLiCD is the time from which he may send to this friend again. The counter is asked for
    // each friend, as every gift may use it up.
    for (const auto& each : friends)
        if (each.tiLiCD <= playerInfo.getNowForServerTime() && canUse(TCDT_Friend_SendTiLi)) {
            friendData.sendFriendSendTiLi(each.who.playerID);
            player.look();
        }
}

// ---- Against other players

void fightInArena(OrdinaryPlayer& player) {
    if (!mayDuel(TCDT_ArenaChallenge)) return;
    areaData.sendBattlePlayerList();
    player.look();
    // The next one above him, or whoever comes after the best.
    const auto& rivals = areaData.battlePlayerListAry();
    const auto himself = std::ranges::find(rivals, playerInfo.getPlayerID(), &ArenaRival::playerID);
    // Without a row of his own there is no neighbour to challenge.
    if (himself == rivals.end()) return;
    areaData.sendStartBattle((himself == rivals.begin() ? himself + 1 : himself - 1)->playerID);
    player.use(SysytemID::Area, OrdinaryPlayer::skippedFight);
}

void climbLadder(OrdinaryPlayer& player) {
    if (!mayDuel(TCDT_FSBChallenge)) return;
    fengshenbangData.sendFSBInfo();
    player.look();
    const auto& challengers = fengshenbangData.ChallengerList();
    // The first challenger who is still unbeaten is taken, in the order of the list.
    const auto rival = std::ranges::find(challengers, false, &Challenger::isBeated);
    // When all are beaten, he asks for new ones if that is free, and fights them on a later visit.
    // Otherwise he leaves the ladder alone.
    if (rival == challengers.end()) {
        if (!canUse(TCDT_FSB_ChallengerListForFree)) return;
        fengshenbangData.sendFSB_ChallengerList();
        return player.look();
    }
    fengshenbangData.sendFSB_Challenge(rival->PlayerID);
    player.use(SysytemID::FengShenBang, OrdinaryPlayer::skippedFight);
}

// The shards come in the order in which the treasure lists them, and the result is empty if he has
// at least one of every kind.
std::vector<std::uint16_t> missingShards(const ItemTemplate& treasure) {
    std::vector<std::uint16_t> missing;
    for (const auto* const shard : treasure.faBaoLingJian)
        if (!duobaoData.getTreasureShredCount(shard->itemID)) missing.push_back(shard->itemID);
    return missing;
}

// Counts over all fighters, so a treasure worn by two of them gives 2.
int worn(const OrdinaryPlayer& player, std::uint16_t itemID) {
    int count = 0;
    for (const auto& partner : player.fighters())
        count += partner->EquipmentBar.getPlayerItemNumByItemTemplateID(itemID);
    return count;
}

// A treasure that is complete is composed; else he goes for a shard of the one that fewest wear. The first treasures
// are always offered, others once he has a shard.
void snatchShards(OrdinaryPlayer& player) {
    // The set keeps each treasure once, even if he has several of its shards.
    std::set<std::uint16_t> offered{37, 38, 41, 42};
    // The table may hold shards with a count of 0; those don't make a treasure available.
    for (const auto& [shardID, count] : duobaoData.treasureShredTable())
        if (count) offered.insert(itemTemplateData.getItemTemplate(shardID)->hechengwu);
    // A start value with a high count and no shards: if nothing smaller turns up, the list stays
    // empty and he doesn't fight.
    std::pair<int, std::vector<std::uint16_t>> wanted{99, {}};
    for (const std::uint16_t treasureID : offered) {
        const ItemTemplate& treasure = *itemTemplateData.getItemTemplate(treasureID);
        // Composing must use up shards for this loop to end. The bag is checked each time, as the
        // new treasure needs a place.
        while (duobaoData.canCompose(&treasure) && !playerInfo.getBag().IsFull(1)) {
            duobaoData.sendTreasurecompound(treasureID);
            player.use(SysytemID::DuoBao);
        }
        // Pairs compare the number of wearers first and the missing shards next, so a treasure
        // worn by nobody beats one worn by a single fighter, whatever shards they lack. The list
        // must be drawn up after composing, when the shards used are gone.
        wanted = std::min(wanted, {worn(player, treasureID), missingShards(treasure)});
    }
    if (playerInfo.getNaiLi() < energyOfDuel || playerInfo.getBag().IsFull(1) || wanted.second.empty()) return;
    const std::uint16_t shardID = wanted.second.front();
    // The holders have to be requested before getHolders is read. If there are none, the visit
    // ends without a fight.
    duobaoData.sendTreasureHeroList(shardID, true);
    player.look();
    const auto* const holders = duobaoData.getHolders(shardID);
    if (!holders || holders->empty()) return;
    duobaoData.sendStartBattle(shardID, holders->front().playerID, false);
    player.use(SysytemID::DuoBao, OrdinaryPlayer::skippedFight);
}

// ---- Against monsters

// Up to where he was; then as far as he can.
void climbTower(OrdinaryPlayer& player) {
    if (!canUse(TCDT_ChallengeCountDTT) && !canUse(TCDT_ResetCountDTT)) return;
    dengTianTaData.sendDTTInfo();
    player.look();
    // The state is read after the request above, so the choice below rests on the fresh answer.
    const PlayerDTTInfo info = dengTianTaData.getplayerDTTinfo();
    if (info.nTrageLayer || playerInfo.getBag().IsFull(1)) return;
    // If he once came to layer 20 and now stands on 5, then 5 < 19 and he sweeps up to 19. From
    // there he fights for himself, as long as he is below the top and has a try left. Starting
    // over comes last, because it would give up the layers he has just climbed.
    if (info.currLayer < info.maxLayer - 1)
        dengTianTaData.sendDTTWipeOutInfo(info.maxLayer - 1);
    else if (info.currLayer < topLayer && canUse(TCDT_ChallengeCountDTT))
        dengTianTaData.sendDTT_Challenge(info.currLayer);
    else if (canUse(TCDT_ResetCountDTT))
        dengTianTaData.sendDTTResetInfo();
    else
        return;
    player.use(SysytemID::ShiLian, OrdinaryPlayer::skippedFight);
}

// The hardest one that he may enter, of a race that is open today.
void passTrial(OrdinaryPlayer& player) {
    if (!canUse(TCDT_ShiLianChallengerTimes) || playerInfo.getBag().IsFull(1)) return;
    shiLianData.sendShiLianOpen();
    player.look();
    for (const int race : {ShiLianType::Yao, ShiLianType::Xian, ShiLianType::Fo}) {
        const ShiLianRow* trial = nullptr;
        // Trials are numbered from 1 and end with a null. The last one whose level he has reached
        // is kept: with conditions of 30, 40 and 50, a player of level 45 gets the second.
        for (int number = 1; const ShiLianRow* const next = shiLianData.getShiLian(race, number); ++number)
            if (next->lv_conditions <= playerInfo.getPlayerLv()) trial = next;
        if (!shiLianData.isOpen(race) || !trial) continue;
        // The race must be set before the partners are asked for, since the list depends on the
        // current choice.
        formationData.chooseShiLian(race);
        formationData.setCurrShiLianType(race);
        const auto comers = formationData.getCurrShiLianPartnerAry();
        // Places count from 1 and the comers from 0. The smaller number sets the limit: with three
        // open places and two comers, places 1 and 2 are filled.
        for (int place = 1; place <= std::min<int>(formationData.getOpenFormationNum(), std::ssize(comers)); ++place)
            formationData.sendChangeFormation(0, place, static_cast<std::uint32_t>(comers[place - 1]->partnerID));
        formationData.setCurrShiLianType(0);
        // Both waves have to be won. The result is reported either way, and the return below makes
        // it one trial a visit.
        const bool won =
            player.fightWaves(formationData.getCurrShiLianPartnerFormationAry(), {trial->war1_info, trial->war2_info});
        shiLianData.sendShiLianChallenge(*trial, won);
        return player.use(SysytemID::ShiLian);
    }
}

void strikeWorldBoss(OrdinaryPlayer& player) {
    worldBossData.sendWBInfo();
    player.look();
    const auto& boss = worldBossData.getWBInfo();
    // There may be no boss at all, or one whose time is still to come; he doesn't wait for it
    // here.
    if (!boss || boss->startTime > engine::clock::now()) return;
    worldBossData.sendEnterWB();
    player.look();
    // He stays until the boss is dead or the fight is over. The time must pass even on turns
    // without a strike, or neither the counter nor the fight would move on and the loop would
    // hang.
    while (worldBossData.isInFight() && !worldBossData.killer()) {
        if (canUse(TCDT_KillWB)) worldBossData.sendKillWB();
        player.use(SysytemID::WorldBoss, OrdinaryPlayer::skippedFight);
    }
}

void fightForGoods(OrdinaryPlayer& player) {
    const auto& bag = playerInfo.getBag();
    if (canUse(TCDT_YaoQianShuBattleTimes) && !bag.IsFull(1)) {
        instanceData.sendYaoQianShuBattle();
        player.use(SysytemID::ActivityInstance, OrdinaryPlayer::skippedFight);
    }
    // Each row gives the stage, the counter that limits it and the level from which he goes there.
    constexpr struct {
        int stage, counter, level;
    } stages[] = {{2003, TCDT_JingYanBaoWuBattleTimes, 30}, {2002, TCDT_RenShenGuoBattleTimes, 35}};
    for (const auto& [stage, counter, level] : stages) {
        // The time is read for each stage, because the fight before may have taken a while.
        const engine::clock::Date now = engine::clock::localDate(engine::clock::now());
        // Stage 2002 has its hours: weekdays with an odd number, from ten o'clock on. The other
        // one is ripe at any time.
        const bool ripe = stage != 2002 || (now.weekday % 2 == 1 && now.hour >= 10);
        if (!ripe || !canUse(counter) || playerInfo.getPlayerLv() < level || bag.IsFull(1)) continue;
        player.playStage(*instanceData.getInstanceSubItemInfo(stage), 1);
        player.use(SysytemID::ActivityInstance);
    }
}

// ---- What goes on by itself

// The lowest of those who fight learns most from it.
void meditate(OrdinaryPlayer& player) {
    if (chanYuanData.isMeditating()) return;
    // The partner is chosen first and the garden queried next, so that the places below are up to
    // date.
    chanYuanData.sendSetZuoChanPartner(1, player.lowestFighter()->partnerID, nullptr);
    chanYuanData.sendQueryChanYuanInfo();
    player.look();
    if (playerInfo.getGold() < timesCDConfigData.getUseCost(TCDT_ChanYuanZuoChan)) return;
    // He tries one free place after another until he sits. Asking isMeditating before each place
    // lets him go on if a place was refused, and stops further requests once one was granted.
    for (int hall = 1; hall <= gardenHalls; ++hall)
        for (int place = 1; place <= gardenPlaces; ++place)
            if (!chanYuanData.isMeditating() && !chanYuanData.getPlace(hall, place).PlayerID) {
                chanYuanData.sendZuoChan(hall, place, nullptr);
                player.use(SysytemID::ChanYuan);
                // The first protection found in the bag is used, and the return ends the search.
                // Without any he meditates unprotected.
                for (const Protection& protection : protections)
                    if (playerInfo.getBag().getPlayerItemByTemplateID(protection.itemID))
                        return chanYuanData.sendProtectZuoChan(protection.itemID);
            }
}

void cultivate(OrdinaryPlayer& player) {
    const bool mayStart = !xiuXianData.getSelfIsXiuXian() && canUse(TCDT_XiuXianStart);
    // He doesn't even ask for the list if he can neither start nor rob.
    if (!mayStart && !canUse(TCDT_XiuXianRobbe)) return;
    xiuXianData.sendXiuXianPlayerList(packet::QueryXiuXianPlayers::first);
    player.look();
    if (mayStart) {
        // Better cushions come before the start, as the start takes the one he has then. Each try
        // needs a charm, so the loop ends at the best cushion or with the last charm.
        while (playerInfo.getCurXiuXianID() < bestCushion) {
            const auto charm = playerInfo.getBag().getPlayerItemByTemplateID(cushionCharm);
            if (!charm) break;
            xiuXianData.sendRefreshZuoDian(charm->ItemID);
            player.look();
        }
        xiuXianData.sendStartXiuXian(playerInfo.getCurXiuXianID());
        player.use(SysytemID::XiuXian);
    }
    const auto others = xiuXianData.xiuXianPlayerAry();
    // He goes for players no higher than himself who can still be robbed. The counter is asked for
    // each, so he stops when his tries are gone.
    for (const XiuXianPlayer& other : others)
        if (canUse(TCDT_XiuXianRobbe) && other.RemainDJTimes > 0 && other.Lv <= playerInfo.getPlayerLv()) {
            xiuXianData.sendDaJie(other.PlayerID);
            player.use(SysytemID::XiuXian, OrdinaryPlayer::skippedFight);
        }
}

// ---- The guild

void joinGuild(OrdinaryPlayer& player) {
    xianMengData.sendQueryGuildList(1);
    player.look();
    // An application that is still pending anywhere on the list makes him wait. This needs a loop
    // of its own: the pending one may stand behind a guild that has room.
    for (const GuildListItem* const guild : xianMengData.guildInfoAry())
        if (guild->isRequest == 1) return;
    // He applies to the first guild with a free place and to no other.
    for (const GuildListItem* const guild : xianMengData.guildInfoAry())
        if (guild->memberNum < xianMengData.capacityOf(*guild)) {
            xianMengData.sendApplyJoin(guild->guildID);
            return player.use(SysytemID::XianMeng);
        }
}

// Through the last gate that is open.
void fightForGuild(OrdinaryPlayer& player) {
    if (!canUse(TCDT_GuildDungeonAtk) || playerInfo.getBag().IsFull(1)) return;
    guildDungeonData.sendXMFuBenInfo();
    player.look();
    // Gates that aren't closed overwrite each other, so the last of them stays; 0 means that none
    // is open.
    int gate = 0;
    for (const auto& each : guildDungeonData.getXMFuBenMainAry())
        if (each.nPass != packet::XMFuBenList::closed) gate = each.id;
    if (!gate) return;
    guildDungeonData.sendXMFuBenTeamInfo(gate);
    player.look();
    // Without a team he founds one and lets some seconds pass in which somebody may join.
    if (guildDungeonData.getMySteats() == XMFBMySteats::NoTeam) {
        constexpr double untilMateComes = 10;
        guildDungeonData.sendCreateXMFuBenTeamInfo();
        player.use(SysytemID::XianMeng, untilMateComes);
    }
    // The team is counted after the wait. Alone he doesn't start, and the team isn't dissolved
    // here.
    if (guildDungeonData.getMyTeamInfo().size() < 2) return;
    guildDungeonData.sendStartXMBattleInfo();
    player.use(SysytemID::XianMeng, OrdinaryPlayer::skippedFight);
}

void liveInGuild(OrdinaryPlayer& player) {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    // Joining is all he can do without a guild; the rest needs its data.
    if (!guild) return joinGuild(player);
    const GuildMember* const self = guild->mySelfInfo();
    constexpr int forCoins = 1;
    // He gives once, while his jianSheType is still 0, and if he can pay the price in the row for
    // coins.
    if (const JianSheRow& price = *xianMengData.daTingJianSheAry.find(forCoins);
        self && !self->jianSheType && playerInfo.isPointEnough(price.itemid, price.itemnum)) {
        xianMengData.sendXianMengJianShe(forCoins);
        player.use(SysytemID::XianMeng);
    }
    const int hour = engine::clock::localDate(engine::clock::now()).hour;
    // Open from 6:00 until 21:59.
    const bool templeIsOpen = hour >= 6 && hour < 22;
    if (templeIsOpen && canUse(TCDT_XianMengNvWaDian) && timesCDConfigData.getUseCost(TCDT_XianMengNvWaDian) == 0 &&
        playerInfo.getGongXian() >= worshipContribution) {
        xianMengData.sendNvWaDianInfo(packet::RequestNvWaDian::worship, nullptr);
        player.use(SysytemID::XianMeng);
    }
    fightForGuild(player);
}

// ---- Shops

// The dearest thing that he can pay, but nothing of which he has plenty.
void shopFor(OrdinaryPlayer& player, int coinType) {
    shopData.sendShopItemList(coinType);
    player.look();
    // Remembers the points before the last purchase. If they haven't changed, the purchase didn't
    // go through and he stops, or he would ask for the same thing forever. From 500 points a price
    // of 200 leaves 300 and he goes on; a refusal leaves 300 again and ends it. Starting at 0 also
    // keeps out whoever has no points.
    std::uint32_t before = 0;
    while (!playerInfo.getBag().IsFull(1) && playerInfo.getPlayerPointByPointType(coinType) != before) {
        before = playerInfo.getPlayerPointByPointType(coinType);
        // This must be a copy, as the next step strikes goods from it.
        auto goods = shopData.getShopItemDataByType(coinType);
        // What goes: items of which he holds five or more, goods that are sold out, those above
        // his level and those he can't pay. The five apply to items alone, not to other kinds of
        // goods.
        std::erase_if(goods, [&](const ShopGoods* each) {
            constexpr int plenty = 5;
            return (each->Type == GetGameItemType::Item &&
                    playerInfo.getBag().getPlayerItemNumByItemTemplateID(each->itemID) >= plenty) ||
                   !remainingOf(*each) || each->needLev > playerInfo.getPlayerLv() ||
                   !playerInfo.isPointEnough(coinType, nextPrice(*each));
        });
        if (goods.empty()) return;
        // The list isn't empty here, so there is always a maximum; of equal prices the first wins.
        const auto dearest = std::ranges::max_element(goods, {}, [](const auto* each) { return nextPrice(*each); });
        itemData.sendBuyItem(static_cast<std::uint16_t>((*dearest)->id), 1);
        player.look();
    }
}

// Soul points buy whatever they can there. New goods come for nothing, or for a token.
void shopForSouls(OrdinaryPlayer& player) {
    using packet::RefreshShopKind::RefreshShop;
    const bool mayRefresh =
        canUse(TCDT_RefreshShopRefreshNum) || playerInfo.getBag().getPlayerItemByTemplateID(refreshOrder);
    // Without soul points he leaves the goods as they are, since he buys nothing else here and a
    // refresh would be wasted.
    refreshShopData.sendRefreshShopList(RefreshShop, mayRefresh && playerInfo.getLingHun() > 0);
    player.look();
    // Points and room are checked for each of the goods, because every purchase lessens them.
    for (const auto& goods : refreshShopData.getGoods(RefreshShop)) {
        const RefreshShopRow& row = *refreshShopData.refreshShopTempalteInfoAry.find(goods.id);
        if (goods.bought || row.coinType != PlayerPoint::PT_LingHun || playerInfo.getBag().IsFull(1) ||
            !playerInfo.isPointEnough(row.coinType, row.price))
            continue;
        refreshShopData.sendRefreshShopBuy(RefreshShop, goods.id);
        player.use(SysytemID::RefreshShop);
    }
}

void shopInGuild(OrdinaryPlayer& player) {
    const MyGuildInfo* const guild = xianMengData.getMyGuildInfo();
    if (!guild) return;
    // The order of the tabs decides what the contribution is spent on first.
    for (const auto tab : {XMShopType::ZhenPin, XMShopType::DaoJu}) {
        xianMengShopData.sendXianMengShopInfo(tab);
        player.look();
        // He keeps worshipContribution back, the amount that liveInGuild asks for before he
        // worships. Something that costs 200 is bought if he has at least 200 more than that.
        for (const XMShopGoods* const goods : xianMengShopData.getXMShopDataByType(tab))
            if (remainingOf(*goods) && goods->XMLeve <= guild->shangDianLv &&
                playerInfo.getGongXian() >= goods->price + worshipContribution && !playerInfo.getBag().IsFull(1)) {
                xianMengShopData.sendXMShopBuyInfo(goods->id, 1);
                player.use(SysytemID::XianMeng);
            }
    }
}

// A plain function pointer is enough, since the lambdas in the table capture nothing.
struct Habit {
    int system;  // SysytemID; 0 for what is always there
    void (*follow)(OrdinaryPlayer&);
};
// The rows are followed from top to bottom. A system may appear more than once: the shops stand
// below the fights and the guild's affairs, so that points earned there can be spent in the same
// round.
constexpr Habit habits[] = {
    {0, claimAwards},
    {0, claimQuests},
    {0, goToTheFair},
    {SysytemID::YouJian, readMail},
    {SysytemID::XianYou, meetFriends},
    {SysytemID::Area, fightInArena},
    {SysytemID::FengShenBang, climbLadder},
    {SysytemID::DuoBao, snatchShards},
    {SysytemID::ShiLian, climbTower},
    {SysytemID::ShiLian, passTrial},
    {SysytemID::WorldBoss, strikeWorldBoss},
    {SysytemID::ActivityInstance, fightForGoods},
    {SysytemID::ChanYuan, meditate},
    {SysytemID::XiuXian, cultivate},
    {SysytemID::XianMeng, liveInGuild},
    {SysytemID::XianMeng, shopInGuild},
    {SysytemID::RefreshShop, shopForSouls},
    {SysytemID::Area, [](OrdinaryPlayer& player) { shopFor(player, PlayerPoint::PT_YuPai); }},
    {SysytemID::FengShenBang, [](OrdinaryPlayer& player) { shopFor(player, PlayerPoint::PT_RongYu); }},
};

}  // namespace

void OrdinaryPlayer::followHabits() {
    // A system is passed over if the menu knows it and hasn't opened it yet. One that the menu has
    // no entry for is followed, which lets the rows with 0 through.
    for (const Habit& habit : habits)
        if (!menuData.getOpenSystemInfo(habit.system) || menuData.systemOpened(habit.system)) habit.follow(*this);
}
