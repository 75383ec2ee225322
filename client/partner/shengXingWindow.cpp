/*
 * Shows the stars of a partner and his progress to the next one. showData also compares him with
 * the moment kept from the last drawing and opens partnerChange when he has gained a star.
 */
#include "client/partner/shengXingWindow.h"

#include <algorithm>

#include "client/bonds/juXianTaiData.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "client/player/playerInfo.h"
#include "engine/progressTimer.h"

ShengXingWindow shengXingWindow;

static constexpr int mostStars = 5;

void ShengXingWindow::pushWindow(std::int64_t partnerID) {
    const auto partner = playerInfo.getPartner(partnerID);
    if (!partner || !open("shengxingwin")) return;
    now_->partnerID = partnerID;
    // The starting point for the comparison in showData.
    now_->before = PartnerMoment(*partner);
}

void ShengXingWindow::showData() {
    const auto partner = playerInfo.getPartner(now_->partnerID);
    if (!partner) return;
    showPortrait(layout(), "imgQuality", "imgPartner", *partner->partnerItemInfo);
    for (int star = 1; star <= mostStars; ++star)
        get("imgStar" + std::to_string(star))->setVisible(star <= partner->xingJi);
    showExp(*partner);

    // Reads the old moment and stores the new one in a single step, so a rise from 3 to 4 is shown
    // once; the next drawing compares 4 with 4.
    const PartnerMoment before = std::exchange(now_->before, PartnerMoment(*partner));
    if (partner->xingJi > before.stars) openOver(getWindow(), partnerChange, before, now_->before);
}

void ShengXingWindow::showExp(const Partner& partner) {
    const bool full = partner.xingJi >= mostStars;
    // The row of the next star tells what he needs; with five stars there is none, so his own row
    // serves.
    const ShengXingRow* const row =
        juXianTaiData.getShengXingInfo(static_cast<std::uint8_t>(full ? partner.xingJi : partner.xingJi + 1));
    // Without a row the cap is the exp he has, and at least 1 divides below.
    const std::uint32_t cap = row ? row->exp : partner.xingJiExp, exp = full ? cap : partner.xingJiExp;
    setText("exp_digital1", std::to_string(exp));
    setText("exp_digital2", std::to_string(cap));
    now_->exp.show(*get<ProgressTimer>("progress_expBar"),
                   full ? 100 : 100.f * static_cast<float>(exp) / static_cast<float>(std::max(cap, 1u)));
}
