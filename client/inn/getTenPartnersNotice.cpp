/*
 * Shows the cards of up to ten new partners and turns them over in a chain: turnNext turns a card
 * or leaves a golden one to showGolden, and a timer leads from there back to turnNext, until no
 * card is left and the buttons appear. now_->turned keeps the place in the chain. The timers are
 * actions of the node golden, so hurry can cut the chain there and take it up again from the same
 * count.
 */
#include "client/inn/getTenPartnersNotice.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/getItemNotice.h"
#include "client/common/money.h"
#include "client/common/rewardDetails.h"
#include "client/common/sceneManage.h"
#include "client/inn/draws.h"
#include "client/inn/jinXianWindows.h"
#include "client/lib/colorLib.h"
#include "client/partner/partnerInfoData.h"
#include "client/partner/portrait.h"
#include "engine/actions.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"
#include "model/enumerations.h"

GetTenPartnersNotice getTenPartnersNotice;

using XianGuanHuoBanType::YuanBao288;

namespace {
// Nodes in the layout count from 1, indexes from 0: index 0 gives one1, index 9 gives one10.
std::string named(const char* node, std::size_t index) { return fmt::format("{}{}", node, index + 1); }
}  // namespace

// Nothing here empties now_->partners, so this relies on open to begin with a fresh State, and the
// list must be filled after it.
void GetTenPartnersNotice::showTenPartnerResult(const std::vector<std::uint16_t>& templates) {
    popWindow();
    open("getPartner10", Mask::clear);
    onTap("btnQueDing", [this] { close(); });
    onTap("btnZaiChouYiCi", [this] { drawAgain(1); });
    onTap("btnZaiChouShiCi", [this] { drawAgain(10); });
    constexpr std::size_t cards = 10;
    // Ids without a partner are left out and those beyond ten dropped, so the list holds no null.
    // With 7 partners, cards 1 to 7 are filled and 8 to 10 hidden.
    for (const std::uint16_t templateID : templates)
        if (const auto* const partner = partnerInfoData.getPartnerItemInfo(templateID);
            partner && now_->partners.size() < cards)
            now_->partners.push_back(partner);
    for (std::size_t index = 0; index < cards; ++index) {
        const bool taken = index < now_->partners.size();
        get(named("one", index))->setVisible(taken);
        if (!taken) continue;
        const PartnerItemInfo& partner = *now_->partners[index];
        const Color color = getColorByQuality(partner.quality);
        showPortrait(layout(), named("card", index), named("imgAvatar", index), partner);
        actionManage.setPartnerZhiYeIcon(get<Sprite>(named("imageZhiYe", index)), partner.itemID);
        setText(named("labPartnerName", index), partner.name);
        get(named("labPartnerName", index))->setColor(color);
        get(named("light", index))->setColor(color);
        get(named("particle", index))->setVisible(partner.quality >= PartnerQuality::silver);
        // Until all are there, a tap only hurries them.
        onTap(named("btnPartner", index), [this, id = partner.itemID] {
            if (get("nodeButtons")->visible()) showDetails(getWindow(), {GetGameItemType::Partner, id, 1});
        });
    }
    addToParent(sceneManage.getCurrScene(), 100);
    get("dusk")->setTouchHandler({.began =
                                      [this](Point) {
                                          hurry();
                                          return false;
                                      },
                                  .priority = -129});
    after(0.4f, [this] { turnNext(); });
}

void GetTenPartnersNotice::showData() {
    showPrice(get("price1"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288));
    get("price1")->setVisible(!drawIsFree(YuanBao288));
    get("free")->setVisible(drawIsFree(YuanBao288));
    showPrice(get("price10"), PlayerPoint::PT_YuanBao, drawPrice(YuanBao288, 10));
    setText("digitalLeftTime", std::to_string(drawsToRare()));
}

// The check comes first, so that the window stays open if the draw can't be made. The end function
// must be set before close.
void GetTenPartnersNotice::drawAgain(int count) {
    if (!canDraw(YuanBao288, count)) return;
    setEndFun([count] { jinXianWindows.draw(count); });
    close();
}

// ---- One card after another

void GetTenPartnersNotice::turnNext() {
    if (now_->turned == now_->partners.size()) {
        get("dusk")->removeTouchHandler();
        return get("nodeButtons")->setVisible(true);
    }
    const int quality = now_->partners[now_->turned]->quality;
    // Below silver the sound is turnpage, from silver to below gold it is star. Gold and better go
    // on to showGolden.
    if (quality < PartnerQuality::gold) {
        turn(quality < PartnerQuality::silver ? "turnpage" : "star");
        return after(now_->hurried ? 0.1f : 0.34f, [this] { turnNext(); });
    }
    // turned hasn't moved yet, so a tap during the 0.8 seconds of breathing comes back to this
    // same card and shows it at once.
    if (now_->hurried) return showGolden();
    get<Layout>(named("one", now_->turned))->run("breath");
    sceneManage.playSkillEffect("breath");
    after(0.8f, [this] { showGolden(); });
}

void GetTenPartnersNotice::turn(std::string_view sound) {
    // The count moves on when the card starts to turn: with turned at 3, card 4 runs and turned
    // becomes 4. So showGolden fetches the partner and the back before it calls this.
    get<Layout>(named("one", now_->turned++))->run("turn");
    sceneManage.playSkillEffect(sound);
}

// He turns over on his way to the middle, and goes back to his place.
void GetTenPartnersNotice::showGolden() {
    const PartnerItemInfo& partner = *now_->partners[now_->turned];
    const Node& back = *get(named("back", now_->turned));
    showPortrait(layout(), "goldenCard", "goldenPartner", partner);
    setText("goldenName", partner.name);
    get("goldenName")->setColor(getColorByQuality(partner.quality));
    turn("golden");

    constexpr float small = 0.59f, large = 1.5f;
    // The middle of the back goes through screen space into the space of the layout, where golden
    // is placed.
    const Point place = layout().toNodeSpace(back.toScreenSpace({back.size().width / 2, back.size().height / 2}));
    auto* const golden = get("golden");
    golden->setPosition(place);
    golden->setScale(0, small);
    golden->setVisible(true);
    get("dusk")->runAction(fadeTo(0.3f, 190));
    // This takes 0.35 + 1.2 + 0.25 = 1.8 seconds, or 0.35 + 0.4 + 0.25 = 1 second once hurried,
    // before the next card has its turn.
    golden->runAction(sequence(spawn(easeSineOut(moveTo(0.35f, {512, 400})), easeSineOut(scaleTo(0.35f, large))),
                               delay(now_->hurried ? 0.4f : 1.2f),
                               call([this] { get("dusk")->runAction(fadeTo(0.25f, 0)); }),
                               spawn(moveTo(0.25f, place), scaleTo(0.25f, small)), call([this] {
                                   get("golden")->setVisible(false);
                                   turnNext();
                               })));
}

void GetTenPartnersNotice::after(float seconds, std::function<void()> next) {
    get("golden")->runAction(sequence(delay(seconds), call(std::move(next))));
}

void GetTenPartnersNotice::hurry() {
    // Stops the waiting timer or a running golden show. Otherwise the old chain would call
    // turnNext beside the new one.
    for (const char* const node : {"golden", "dusk"}) get(node)->stopAllActions();
    get("golden")->setVisible(false);
    get("dusk")->setOpacity(0);
    // The first tap sets hurried and goes on with shorter waits. The second turns all remaining
    // cards with a single sound, and turnNext then finds none left and shows the buttons.
    if (std::exchange(now_->hurried, true)) {
        sceneManage.playTurnPage();
        while (now_->turned < now_->partners.size()) get<Layout>(named("one", now_->turned++))->run("turn");
    }
    turnNext();
}

static const TellsGains tenPartnersGains{getTenPartnersNotice, TellsGains::wait};
