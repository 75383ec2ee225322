// Recruiting partners at the inn.
#include <array>

#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/enumerations.h"
#include "model/recruitRules.h"
#include "server/activities.h"
#include "server/drawByWeight.h"
#include "server/festival.h"
#include "server/gameServer.h"
#include "server/luck.h"
#include "server/partner.h"
#include "server/player.h"
#include "server/quests.h"
#include "server/times.h"

namespace {

struct Draw {
    // The index is the distance from PartnerQuality::wood, and each row of an offered draw adds up
    // to 100.
    std::array<int, 5> chances;  // in percent, from wood to gold
    packet::Reward price;
    // 0 if this draw is never free.
    int free = 0;  // the counter whose wait ends with a free draw
};
// pay() and nextGuest() use the kind as index, so the rows have to keep the order of the enum. The
// empty first row holds the place of value 0.
constexpr Draw draws[] = {
    // by XianGuanHuoBanType
    {},
    {{55, 35, 10, 0, 0}, packet::items(recruitToken, 1)},
    {{0, 35, 52, 13, 0}, packet::points(PlayerPoint::PT_YuanBao, betterDrawPrice), TimesCDType::TCDT_SuHeXiang},
    {{0, 0, 62, 32, 6}, packet::points(PlayerPoint::PT_YuanBao, bestDrawPrice), TimesCDType::TCDT_TianMuXiang},
};

constexpr std::uint16_t moonRabbit = 576;

const engine::GameList<PartnerTemplateRow> templates{"xml/partnertemplate.xml"};

std::uint16_t anybodyOf(int quality) {
    std::vector<std::uint16_t> guests;
    for (const PartnerTemplateRow& row : *templates)
        if (row.quality == quality && visitsInn(row)) guests.push_back(row.itemID);
    return engine::chance.pick(guests);
}

// The dearest draws lead to the featured partner's stages wherever they are made, also at the inn.
bool countsForFeatured(const packet::GetPartner& request) {
    return request.kind == XianGuanHuoBanType::YuanBao288 && activityRuns(ActivityID::AID_XianShiShenJiang);
}
// A draw at the inn may count for the featured partner without being able to bring him; for that
// the request must be limited too.
bool isFeatured(const packet::GetPartner& request) { return request.limited && countsForFeatured(request); }

// Each call moves the player's counters on, so it must be called exactly once for each guest.
std::uint16_t nextGuest(Account& account, const packet::GetPartner& request) {
    const int kind = request.kind;
    packet::UserInfo& info = account.of<Player>().info;
    // A healer helps a new player through the first battles.
    if (kind == XianGuanHuoBanType::YuanBao88 && !std::exchange(info.firstRecordOfXianGuan, 1)) return moonRabbit;
    // Only the dearest draws are counted, across requests. The 1st is silver and the 6th, 16th,
    // 26th and so on are gold. The others go by the chances, as do all cheaper draws, whose count
    // stays 0.
    const int count = kind == XianGuanHuoBanType::YuanBao288 ? ++info.tianMuXiang : 0;
    if (count == 1) return anybodyOf(PartnerQuality::silver);
    const int quality = count % 10 == 6 ? PartnerQuality::gold
                                        : PartnerQuality::wood + static_cast<int>(drawByWeight(draws[kind].chances));
    // Gold becomes the featured partner only while the player still wants him; otherwise it is
    // anybody of gold.
    if (quality == PartnerQuality::gold && isFeatured(request) && wantsPartner(account, featuredPartner(account)))
        return featuredPartner(account);
    return anybodyOf(quality);
}

// Says whether the draw may take place, and takes the price if it isn't free.
bool pay(Account& account, const packet::GetPartner& request) {
    const Draw& draw = draws[request.kind];
    // This comes before the free draw, so a single featured draw is paid for and leaves the
    // waiting time alone.
    if (isFeatured(request) && request.count == 1) return take(account, draw.price);
    if (request.count > 1) return take(account, PlayerPoint::PT_YuanBao, tenDrawsPrice);
    constexpr int early = 2;  // seconds that the clocks may differ by
    if (draw.free && startWait(account, draw.free, early)) return true;
    // A client that took the draw for a free one is refused rather than charged.
    return !request.free && take(account, draw.price);
}

void recruit(Account& account, const packet::GetPartner& request) {
    const bool ten = request.kind == XianGuanHuoBanType::YuanBao288 && request.count == 10;
    const bool offered = request.kind >= XianGuanHuoBanType::ZhaoMuLing &&
                         request.kind <= XianGuanHuoBanType::YuanBao288 && (ten || request.count == 1);
    // The order matters: pay() comes last, so that nobody pays for a draw that isn't offered or
    // for a partner who finds no room.
    if (offered && partnersHaveRoom(account, {{GetGameItemType::Partner}}) && pay(account, request)) {
        packet::TenPartner guests;
        for (int i = 0; i < request.count; ++i) {
            guests.templates.push_back(nextGuest(account, request));
            addPartner(account, guests.templates.back(), !ten);
        }
        if (ten) account.send(guests);
        for (const std::uint16_t guest : guests.templates)
            tellLuck(account, isFeatured(request) ? LuckKind::gotten : LuckKind::recruited,
                     {GetGameItemType::Partner, guest});
        if (countsForFeatured(request)) countFeaturedDraws(account, request.count);
        count(account, Deed::recruited, request.count);
    }
    // Sent after a refusal too.
    account.send(packet::PartnerGot{});
}
const Serves<recruit> servesRecruits;

}  // namespace
