/*
 * Plays one member of a guild battle: he comes in, runs into his foe, then hops home or falls, or
 * leaves. Timelines that report their end go through play, which keeps one callback in then_; the
 * timeline's end, or another timeline that replaces it, takes the callback out and calls it once.
 * The hop home is an action and calls its callback itself. enter has to come first, since it sets
 * the member and the health that clash reduces.
 */
#include "client/battle/xianMengBattlePlayer.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/partner/partnerInfoData.h"
#include "engine/actions.h"
#include "engine/bitmapLabel.h"
#include "engine/figure.h"
#include "engine/progressTimer.h"

namespace {
constexpr float blowLands = 0.13f;  // in "playertuanzhan"
constexpr float hopSeconds = 0.3f, hopHeight = 50;
constexpr std::uint16_t unknownPartner = 28;
}  // namespace

std::uint16_t imageOf(const packet::XianMengBattle::Player& member) {
    if (!member.imageIsPartner) return member.image;
    const auto* const partner = partnerInfoData.getPartnerItemInfo(member.image);
    return partner ? static_cast<std::uint16_t>(partner->image) : unknownPartner;
}

XianMengBattlePlayer::XianMengBattlePlayer(int pos, Node& numberLayer) : numberLayer_(numberLayer), right_(pos > 3) {
    setAnchor(0, 0);
    layout_ = add(Layout::read("xianmengbattleplayer"));
    setSize(layout_->size());
    layout_->onTimelineEnd([this](const std::string&) {
        // Standing starts before the callback runs, because the callback may begin another
        // timeline, which standing would otherwise replace. It bypasses play, so then_ stays
        // untouched.
        if (stands_) layout_->run("playerStand");
        if (const auto then = std::exchange(then_, nullptr)) then();
    });
    if (!right_) return;
    // The right side is the left one mirrored. Mirroring the name group once more makes its text
    // readable again.
    layout_->setScale(-1, 1);
    layout_->get("nameGroup")->setScale(-1, 1);
}

void XianMengBattlePlayer::enter(const packet::XianMengBattle::Player& member, Then then) {
    member_ = member;
    curHP_ = member.HP;
    stands_ = true;
    layout_->get<Figure>("battlePlayer_1")->setFigure(fmt::to_string(imageOf(member)));
    layout_->setText("labPlayerName", member.name);
    layout_->get<ProgressTimer>("battle_hpBar_1")->setPercentage(100);
    layout_->get("battle_hpBar_1")->setVisible(true);
    setWinNum(0);
    play("playertuanzhanjin", std::move(then));
}

void XianMengBattlePlayer::setWinNum(int victories) {
    layout_->setText("labBattleNum", fmt::format("连胜:{}/4", victories));
}

void XianMengBattlePlayer::clash(float x, std::int64_t hurt, Then then) {
    const Point home = position();
    setPosition(x, home.y);
    // The loss is booked while the run is still playing; its end then reads curHP_ to choose
    // between going home and falling.
    runAction(sequence(delay(blowLands), call([this, hurt] { setHurtValue(hurt); })));
    play("playertuanzhan", [this, home, then = std::move(then)] {
        if (curHP_ > 0) return goHome(home, then);
        // Cleared before the fall is played, or the end of that timeline would set him standing
        // again.
        stands_ = false;
        layout_->get("battle_hpBar_1")->setVisible(false);
        play("playerDie", [this, home, then] {
            // Whoever takes this place next uses the same node, so it has to be back home.
            setPosition(home);
            then();
        });
    });
}

void XianMengBattlePlayer::goHome(Point home, const Then& then) {
    runAction(sequence(jumpTo(hopSeconds, home, hopHeight, 1), call(then)));
}

void XianMengBattlePlayer::leave(Then then) {
    stands_ = false;
    play("playerche", std::move(then));
}

void XianMengBattlePlayer::setHurtValue(std::int64_t hurt) {
    // Healing stops at the health he came with: at 900 of 1000, a hurt of -300 gives 1000, and one
    // of 1200 gives 0.
    curHP_ = std::clamp<std::int64_t>(curHP_ - hurt, 0, member_.HP);
    auto* const bar = layout_->get<ProgressTimer>("battle_hpBar_1");
    bar->runAction(
        progressTo(0.2f, member_.HP ? 100 * static_cast<float>(curHP_) / static_cast<float>(member_.HP) : 0));

    // At his back, where it hides neither names nor bars.
    const Point place = position() + Point{size().width / 2 + (right_ ? 150.f : -150.f), size().height * 0.5f};
    auto* const number = actionManage.createCCBAction("battleNumber", &numberLayer_, place);
    number->setScale(0.6f);
    auto* const digits = number->get<BitmapLabel>("digital_number");
    if (hurt < 0) digits->setFont("battle/healing");
    digits->setText(fmt::format("{}{}", hurt < 0 ? "+" : "-", std::abs(hurt)));
}

// One that another replaces counts as ended.
void XianMengBattlePlayer::play(std::string_view timeline, Then then) {
    // The new callback is stored before the replaced one runs, as that one may itself call play.
    const auto replaced = std::exchange(then_, std::move(then));
    layout_->run(timeline);
    if (replaced) replaced();
}
