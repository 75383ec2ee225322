// The player does this and that in any order, and the client always knows what a new login would tell it.
#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <functional>
#include <iterator>
#include <set>

#include "client/altar/xianJiData.h"
#include "client/awards/awardData.h"
#include "client/bag/itemData.h"
#include "client/bag/itemTemplateData.h"
#include "client/campaign/instanceData.h"
#include "client/common/smallLoading.h"
#include "client/common/timesCDConfigData.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/garden/chanYuanData.h"
#include "client/lineup/formationData.h"
#include "client/lineup/wear.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfoData.h"
#include "client/smelting/lianHuaLuData.h"
#include "engine/random.h"
#include "model/itemRules.h"
#include "server/partner.h"
#include "server/player.h"
#include "tests/playing.h"

namespace {

using engine::chance;
using packet::StrengthenItem;
using Picture = std::set<std::string>;

// First the bag, then what each partner wears. The shared pointers keep an item alive for the
// caller even if an answer from the server removes it from its table.
std::vector<std::shared_ptr<PlayerItem>> allItems() {
    std::vector<std::shared_ptr<PlayerItem>> items;
    for (const auto& [pos, item] : playerInfo.getBag().PlayerItemTable) items.push_back(item);
    for (const auto& partner : playerInfo.getSortPartnerAry())
        for (const auto& [slot, item] : partner->EquipmentBar.PlayerItemTable) items.push_back(item);
    return items;
}

// Puts what the client knows of an item into one line, including its wearer and what reforging has
// brought. Two items that differ in any of these values give different lines.
std::string describe(const PlayerItem& item) {
    const packet::Reforged gained = xiLianJingLianData.recordOf(item);
    std::string reforged;
    // The plus sign in the format always writes the sign: 12 with a gain of 5 becomes 12+5, and
    // with a loss of 5 it becomes 12-5.
    for (const auto& [kept, add] : gained.attributes) reforged += fmt::format(" {}{:+}", kept, add);
    return fmt::format("item {}: worn by {}, at {}, template {}, {} pieces, level {}, exp {}, gems {}, refined {},{}",
                       item.ItemID, itemData.wearerOf(item), item.Pos, item.ItemTemplateID, item.Count,
                       item.StrengthenLv, item.StrengthenExp, item.BaoShiTemplateIDAry, gained.jinglianNum, reforged);
}

// Writes down what the client knows, one fact to a line, and reads nothing from the server. A set
// is used because the order of the tables may differ after a new login without meaning anything.
// Most lines carry an ID, so equal values of two partners or items don't fall together. A value
// that is missing here is one whose errors the test can't notice.
Picture look() {
    Picture picture{fmt::format("power {}", playerInfo.getPower())};
    for (const auto& one : playerInfo.getSortPartnerAry()) {
        const std::int64_t id = one->partnerID;
        picture.insert(fmt::format("partner {}: template {}, level {}, exp {} of {}, {} in all", id, one->MobileItemID,
                                   one->level, one->currExp, one->upgradeNeedExp, one->totalExp));
        picture.insert(fmt::format("partner {}: values {} {} {} {} {} {} {}, power {}", id, one->HP, one->Attack,
                                   one->Defense, one->Hit, one->Dodge, one->Critical, one->Block, one->Pow));
        picture.insert(fmt::format("partner {}: place {}, seat {}, assists {}", id, formationData.getPartnerPos(id),
                                   formationData.getSmallPartnerPos(id), formationData.partnerIsYuanZhu(id)));
    }
    for (const auto& item : allItems()) picture.insert(describe(*item));
    // Every possible key is tried, and those without a template are skipped.
    for (int key = 1; key < 256; ++key)
        if (timesCDConfigData.getTimeCDTemplateInfo(key))
            picture.insert(fmt::format("counter {}: {} left, {} used", key, timesCDConfigData.getRemainTimes(key),
                                       timesCDConfigData.getUseTimes(key)));
    // A negative number of stars is written as 0, so that it doesn't count as a difference from
    // none.
    for (const auto& [stageID, stage] : campaign->stages)
        picture.insert(fmt::format("stage {}: {} stars, {} left", stageID, std::max(0, instanceData.getStars(stage)),
                                   instanceData.getRemainTimes(stage)));
    // A claimed gift is left out, so it makes no difference whether the client still keeps it with
    // its mark or no longer has it at all.
    for (const auto& [giftID, gift] : awardData.getGifts())
        if (!gift.yiLingQu) picture.insert(fmt::format("gift {}", giftID));
    // An entry with a count of 0 means the same as no entry.
    for (const auto& [templateID, count] : playerInfo.getPartnerShred())
        if (count) picture.insert(fmt::format("{} pieces of {}", count, templateID));
    // Goes through all the kinds of points by number, both ends included.
    for (int point = PlayerPoint::PT_GameToken; point <= PlayerPoint::PT_XiLianShi; ++point)
        picture.insert(fmt::format("point {}: {}", point, playerInfo.getPlayerPointByPointType(point)));
    return picture;
}

std::uint32_t idOf(const Partner& partner) { return static_cast<std::uint32_t>(partner.partnerID); }
// There has to be at least one partner to pick from. It may well be the same one that the deed is
// about, so a partner can be asked to eat himself.
std::uint32_t anybody() { return idOf(*chance.pick(playerInfo.getSortPartnerAry())); }
// Both ends can come up: `upTo(4)` gives 1, 2, 3 or 4.
std::uint16_t upTo(int most) { return static_cast<std::uint16_t>(chance.between(1, most)); }
std::uint8_t posOf(const PlayerItem& item) { return static_cast<std::uint8_t>(item.Pos); }
// The request names a kind beside the item's ID, and the template decides whether that is treasure
// or equipment.
LianHuaChoice choice(const PlayerItem& item) {
    return {isTreasure(item.ItemTemplateInfo) ? LianHuaKind::baoWu : LianHuaKind::zhuangBei, {item.ItemID}};
}

// As the windows ask. What can't be done now, the server has to refuse.
struct AnyDeed {
    const char* name;
    // A plain function pointer is enough, because none of the functions captures anything. Each is
    // handed both a partner and an item, and uses what it needs.
    void (*ask)(const Partner& partner, PlayerItem& item);
};
// The names complete a line of the story, and those that begin with "it" speak of the item. A
// place to fight is worked out from the partner's ID: 7 % 3 is 1, so partner 7 asks for place 2.
// Partner and item are drawn without regard to the deed, so many requests make no sense, which is
// intended. Where a callback could be given it is null, as no window waits for the answer.
constexpr AnyDeed deeds[] = {
    {"fights",
     [](auto& partner, auto&) { formationData.sendChangeFormation(0, 1 + idOf(partner) % 3, idOf(partner)); }},
    {"sits on the bench", [](auto& partner, auto&) { formationData.sendChageSmallPartner(0, 1, idOf(partner)); }},
    {"assists", [](auto& partner, auto&) { formationData.sendSetXianYuan(0, idOf(partner)); }},
    {"is raised", [](auto& partner, auto&) { partnerInfoData.sendStrengthenPartnerSoul(idOf(partner), 5, nullptr); }},
    {"eats", [](auto& partner, auto&) { partnerInfoData.sendStrengthenPartner(idOf(partner), {anybody()}, nullptr); }},
    {"advances", [](auto& partner, auto&) { partnerInfoData.sendImmolateAdvance(idOf(partner), nullptr); }},
    {"inherits", [](auto& partner, auto&) { xianJiData.sendChuanCheng(anybody(), idOf(partner), false, nullptr); }},
    {"is offered", [](auto& partner, auto&) { xianJiData.sendImmolatePartner({idOf(partner)}, nullptr); }},
    {"is smelted",
     [](auto& partner, auto&) {
         // For a partner the kind is fixed, while `choice` works it out for an item.
         lianHuaLuData.sendLianHua({LianHuaKind::huoBan, {idOf(partner)}}, nullptr);
     }},
    {"is reborn",
     [](auto& partner, auto&) {
         lianHuaLuData.sendChongSheng({LianHuaKind::huoBan, {idOf(partner)}}, nullptr);
     }},
    {"wears it", [](auto& partner, auto& item) { wear(partner, item); }},
    {"it is taken off",
     [](auto&, auto& item) { itemData.sendUnEquiped(itemData.wearerOf(item), posOf(item), posOf(item)); }},
    {"it is strengthened", [](auto&, auto& item) { itemData.sendStrengthenItem(item, StrengthenItem::several); }},
    {"it eats", [](auto&, auto& item) { itemData.sendStrengthenFaBao(item, {posOf(*chance.pick(allItems()))}); }},
    {"it takes a gem", [](auto&, auto& item) { itemData.sendBaoShiXiangQian(item, 406); }},
    {"it gives a gem back", [](auto&, auto& item) { itemData.sendBaoShiChaiChu(item, 406); }},
    {"it is reforged", [](auto&, auto& item) { xiLianJingLianData.sendXiLian(item, 3, 10, nullptr); }},
    {"the result is taken", [](auto&, auto& item) { xiLianJingLianData.sendXiLianQuXiaoTiHuan(item, true); }},
    {"it is refined", [](auto&, auto& item) { xiLianJingLianData.sendJingLian(item, nullptr); }},
    {"it is smelted", [](auto&, auto& item) { lianHuaLuData.sendLianHua(choice(item), nullptr); }},
    {"it is reborn", [](auto&, auto& item) { lianHuaLuData.sendChongSheng(choice(item), nullptr); }},
    {"it is sold", [](auto&, auto& item) { itemData.sendSellItem({posOf(item)}); }},
    {"it is used", [](auto&, auto& item) { itemData.sendUseItem(posOf(item)); }},
    {"it is opened", [](auto&, auto& item) { itemData.sendOpenChest(posOf(item)); }},
    {"something is bought", [](auto&, auto&) { itemData.sendBuyItem(upTo(25), 1); }},
    {"somebody is called", [](auto&, auto&) { partnerInfoData.sendGetPartner(3, 10); }},
    {"a stage is won",
     [](auto&, auto&) {
         // The client itself reports the win, so no fight has to be run.
         instanceData.sendPlayInstance({upTo(4), 1, BattleResult::Win}, nullptr);
     }},
    {"a stage is mopped up",
     [](auto&, auto&) {
         // Draws from the same four numbers as the deed above, so it often meets a stage that has
         // been won before.
         instanceData.sendInstanceMopUp({upTo(4), 1, 3}, nullptr);
     }},
    {"meditates",
     [](auto& partner, auto&) {
         // The partner is seated first and meditation begins after that. Both requests go out
         // before the next `serve`.
         chanYuanData.sendSetZuoChanPartner(1, partner.partnerID, nullptr);
         chanYuanData.sendZuoChan(0, 1, nullptr);
     }},
    {"stands up", [](auto&, auto&) { chanYuanData.sendStopZuoChan(); }},
    {"an award is claimed", [](auto&, auto&) { awardData.sendLoginAward(1, nullptr); }},
    {"a gift is claimed", [](auto&, auto&) { playerInfoData.sendReceiveAward(upTo(20)); }},
};

struct SameAsAtLogin : Playing {
    // Gives the player enough for many of the deeds to succeed. Level and money are set to fixed
    // values, so spending is made good each time, while partners and items are added to those he
    // still has.
    void supply() {
        // This changes the server's record only. The client learns of it through `tellAnew` at the
        // end.
        packet::UserInfo& record = account.of<Player>().info;
        record.playerLv = 60;
        record.gold = 100'000'000, record.yuanBao = 100'000, record.daoHun = 1'000'000, record.xiLianShi = 10'000;
        // The first step of this partner is added twice, so that there are two of the same
        // template, and a later step once.
        const auto& steps = partnerInfoData.getPartnerTemplateByTypeID(23);
        for (const std::uint16_t templateID :
             {steps[0]->itemID, steps[0]->itemID, steps[5]->itemID, std::uint16_t{436}})
            addPartner(account, templateID, false);
        for (const std::uint16_t templateID : {21, 21, 12, 39, 39, 41, 73, 406, 117, 135, 138})
            give(account, {GetGameItemType::Item, templateID, 1}, false);
        tellAnew();
    }
    // Does what a new login would do. The client has to forget first, or old entries that the
    // server no longer sends would remain and hide the very differences that are looked for.
    void tellAnew() {
        forgetPlayer();
        pushPlayer(account);
        serve();
    }
};

}  // namespace

TEST_F(SameAsAtLogin, WhateverThePlayerDoes) {
    // With a fixed seed the same deeds come in the same order on each run, so a failure can be
    // repeated.
    chance.seed(2);
    std::string story;
    // Stops at the first failure, whose story ends with the deed that caused it.
    for (int step = 0; step < 600 && !HasFailure(); ++step) {
        // Every 30 steps the supplies are renewed. Both sides agree after that, so earlier deeds
        // no longer matter, and the story never grows beyond 30 lines.
        if (step % 30 == 0) supply(), story.clear();
        const auto partner = chance.pick(playerInfo.getSortPartnerAry());
        const auto item = chance.pick(allItems());
        const AnyDeed& deed = chance.pick(deeds);
        story += fmt::format("partner {}, item {}: {}\n", partner->partnerID, item->ItemID, deed.name);
        deed.ask(*partner, *item);
        serve();
        // A request may leave the loading state on, for instance when no answer ends it. It is
        // ended here so that the next deed starts without it.
        smallLoading.endLoading();
        // Has to be taken before `tellAnew`, which wipes out what the client has worked out from
        // the single answers.
        const Picture known = look();
        refreshPartners(account);  // as strong as a fight would find them
        tellAnew();
        Picture wrong;
        // Keeps the lines that are in only one of the two pictures. A counter with 2 left on one
        // side and 3 on the other gives two lines, a gift known to one side gives one. The
        // algorithm needs sorted input, which a set provides.
        std::ranges::set_symmetric_difference(known, look(), std::inserter(wrong, wrong.end()));
        EXPECT_EQ(wrong, Picture()) << story;
    }
}
