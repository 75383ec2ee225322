#include "client/battle/battlePlayer.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleSceneData.h"
#include "client/partner/partnerInfoData.h"
#include "engine/actions.h"
#include "engine/figure.h"
#include "engine/progressTimer.h"
#include "engine/random.h"
#include "engine/sprite.h"
#include "model/battle/record.h"
#include "model/enumerations.h"

BattlePlayer::BattlePlayer(std::shared_ptr<Mobile> mobile, int bosses)
    : mobile_(std::move(mobile)), curHP_(mobile_->CurHP) {
    setAnchor(0, 0);
    setSize(BattlePlayerBig::width, BattlePlayerBig::height);
    layout_ = add(Layout::read("battleplayernew"));
    container_ = layout_->get<Layout>("playerContainer");
    touchNode_ = layout_->get("touchNode");
    container_->onTimelineEnd([this](const std::string&) { ended(); });

    int image = 0, zhiYe = mobile_->ZhiYe, quality = PartnerQuality::wood;
    if (mobile_->MobileType == MobileType::Monster) {
        if (const MonsterRow* const monster = partnerInfoData.getMonsterItemInfo(mobile_->MobileItemID)) {
            image = monster->image;
            quality = monster->isBoss ? PartnerQuality::silver : static_cast<int>(chance.between(1, 3));
            if (monster->isBoss) setScale(bosses > 1 ? 1.1f : 1.3f);
        }
    } else if (const auto* const partner = partnerInfoData.getPartnerItemInfo(mobile_->MobileItemID)) {
        image = partner->image;
        quality = partner->quality;
    }
    layout_->get<Figure>("battlePlayer_1")->setFigure(std::to_string(image));
    constexpr const char* clouds[] = {"hui", "lvse", "lanse", "zise", "jinse"};
    layout_->get<Sprite>("battle_chessman_1")
        ->setPicture(fmt::format("battle_yun_{}.png", clouds[std::clamp(quality, 1, 5) - 1]));
    constexpr const char* classes[] = {"yongshi", "cike", "fashi", "naima"};
    layout_->get<Sprite>("zhiYeIcon")
        ->setPicture(fmt::format("common_item_{}.png", classes[std::clamp(zhiYe, 1, 4) - 1]));

    if (isRight()) {
        layout_->setScale(-1, 1);
        layout_->get("imgShanBi")->setScale(-1, 1);
        layout_->get("angerGroup")->setScale(-1, 1);
    }
    addAngerAction(mobile_->CurAnger);
    showHP();
    standAction();
}

void BattlePlayer::standAction() {
    walking_ = false;
    container_->run("playerStand");
}

void BattlePlayer::startWalk() {
    play("playerWalk", [this] {
        if (walking_) startWalk();
    });
    walking_ = true;
}

void BattlePlayer::endWalk() { walking_ = false; }

void BattlePlayer::prepareAction(int kind, std::function<void()> entered) {
    play(kind == 1 ? "playerPrepare1" : "playerPrepare2", std::move(entered));
}

void BattlePlayer::injuredAction(std::int64_t value, std::uint8_t stateValue, std::function<void()> ended) {
    if (stateValue & HitState::dodged) return play("shanbi", std::move(ended));
    curHP_ = std::clamp<std::int64_t>(curHP_ - value, 0, mobile_->HP);
    showHP();
    play(isDie() ? "playerDie" : value < 0 ? "playerAddHp" : "playerInjured", std::move(ended));
}

void BattlePlayer::addAngerAction(int anger) {
    mobile_->CurAnger = static_cast<std::uint8_t>(anger);
    for (int pip = 1; pip <= 4; ++pip) layout_->get(fmt::format("imgNuQi{}", pip))->setVisible(pip <= anger);
}

void BattlePlayer::showHpBar(bool visible) {
    barVisible_ = visible;
    showHP();
}

void BattlePlayer::agree() {
    const bool lay = isDie();
    curHP_ = std::clamp<std::int64_t>(mobile_->CurHP, 0, mobile_->HP);
    showHP();
    if (isDie() != lay) isDie() ? play("playerDie") : standAction();
}

void BattlePlayer::showHP() {
    auto* const bar = layout_->get<ProgressTimer>("battle_hpBar_1");
    bar->setPercentage(mobile_->HP ? 100 * static_cast<float>(curHP_) / static_cast<float>(mobile_->HP) : 0);
    for (Node* const node : {static_cast<Node*>(bar), layout_->get("angerGroup"), layout_->get("zhiYeIcon")})
        node->setVisible(barVisible_ && !isDie());
}

void BattlePlayer::play(std::string_view timeline, std::function<void()> then) {
    walking_ = false;
    const auto replaced = std::exchange(then_, std::move(then));
    container_->run(timeline);
    if (replaced) replaced();
}

void BattlePlayer::ended() {
    const auto then = std::exchange(then_, nullptr);
    const bool walks = walking_;
    if (!isDie() && !walks) standAction();
    if (then) then();
}
