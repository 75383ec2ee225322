/*
 * Guards pieces against being lost by a careless tap. isStillWanted judges one piece; partWith
 * asks where needed and then runs the action; partWithInSale picks the question for a sale and
 * leaves the rest to partWith. With nothing to ask, the action runs at once, before partWith
 * returns.
 */
#include "client/forge/partWith.h"

#include <algorithm>

#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/common/alert.h"
#include "client/forge/feeding.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lineup/outfit.h"
#include "client/text/gameString.h"
#include "model/itemRules.h"

bool isStillWanted(const PlayerItem& piece) {
    const ItemTemplate& info = piece.ItemTemplateInfo;
    // A shred is judged by what it makes: a temporary item of that template is compared with what
    // is worn. From gold upwards it is wanted without comparing.
    if (info.type == ItemType::Shred)
        return info.quality >= PartnerQuality::gold || isBetterThanWorn(PlayerItem(0, info.hechengwu));
    return isBetterThanWorn(piece) || isTwinOfWorn(piece) || xiLianJingLianData.hasGained(piece);
}

void partWith(const std::vector<std::shared_ptr<PlayerItem>>& pieces, std::function<void()> confirmed,
              std::string question) {
    // The warning goes in front of the question given, so the player answers both in one alert.
    if (std::ranges::any_of(pieces, [](const auto& piece) { return xiLianJingLianData.hasGained(*piece); }))
        question = "洗炼和精炼的成果不会返还。\n" + (question.empty() ? "确定继续？" : question);
    if (question.empty()) return confirmed();
    alert.show(question, Alert::OK_And_CANCEL, std::move(confirmed));
}

void partWithInSale(const std::vector<std::shared_ptr<PlayerItem>>& things, std::function<void()> confirmed) {
    const bool precious = std::ranges::any_of(things, [](const auto& thing) {
        const ItemTemplate& info = thing->ItemTemplateInfo;
        return info.quality >= PartnerQuality::copper && (info.type != ItemType::Shred || isStillWanted(*thing));
    });
    const bool fed = std::ranges::any_of(things, [](const auto& thing) {
        return isTreasure(thing->ItemTemplateInfo) && (thing->StrengthenLv || thing->StrengthenExp);
    });
    // A grown treasure has precedence: if it is precious too, the question is still the one about
    // feeding. An empty question leaves it to partWith whether to ask about lost gains.
    partWith(things, std::move(confirmed),
             fed        ? GameString::itemData_IsSaleOfFed
             : precious ? GameString::itemData_IsSale
                        : "");
}
