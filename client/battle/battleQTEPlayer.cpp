/*
 * Builds the large figure of a foe from his record and plays his reaction to each stroke. The
 * constructor reads life, stars and anger once, so later changes of the record don't show here.
 */
#include "client/battle/battleQTEPlayer.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/battle/fighterLooks.h"
#include "client/common/sceneManage.h"
#include "engine/progressTimer.h"
#include "engine/random.h"
#include "engine/sprite.h"
#include "model/enumerations.h"

BattleQTEPlayer::BattleQTEPlayer(std::shared_ptr<Mobile> mobile, int bosses) : mobile_(std::move(mobile)) {
    setAnchor(0, 0);
    setSize(BattlePlayerBig::width, BattlePlayerBig::height);
    Layout* const layout = add(Layout::read("battleplayernewqte"));
    container_ = layout->get<Layout>("playerContainer");
    const FighterLooks looks = looksOf(*mobile_).value_or(FighterLooks{});
    // A boss is drawn larger, but less so where he shares the field with others.
    if (looks.isBoss) setScale(bosses > 1 ? 1.1f : 1.3f);
    // Monsters have no rank of their own: it shows what they are worth, and stays.
    if (!mobile_->xingJi && mobile_->MobileType == MobileType::Monster)
        mobile_->xingJi = looks.isBoss ? 4 : static_cast<std::uint8_t>(chance.between(1, 3));
    layout->get<Sprite>("battlePlayer_1")->setPicture(fmt::format("avatar/{}.png", looks.image));
    // A missing quality is drawn by lot for this figure only; unlike the rank above, it isn't
    // written to the record.
    layout->get<Sprite>("battle_chessman_1")
        ->setPicture(cloudPicture(looks.quality ? looks.quality : static_cast<int>(chance.between(1, 3))));
    layout->get<Sprite>("zhiYeIcon")->setPicture(classPicture(looks.zhiYe));
    const auto life = static_cast<float>(std::max<std::int64_t>(0, mobile_->CurHP));
    // 250 of 1000 gives 25 percent. Life below zero counts as 0, and a record without a maximum
    // shows a full bar rather than dividing by zero.
    layout->get<ProgressTimer>("battle_hpBar_1")
        ->setPercentage(mobile_->HP ? 100 * life / static_cast<float>(mobile_->HP) : 100);
    for (int star = 1; star <= 5; ++star)
        layout->get(fmt::format("imgStar{}", star))->setVisible(star <= std::max<int>(1, mobile_->xingJi));
    // Anger of 6 lights all four pips and adds X6; up to 4 the pips alone tell it.
    for (int pip = 1; pip <= 4; ++pip) layout->get(fmt::format("imgNuQi{}", pip))->setVisible(pip <= mobile_->CurAnger);
    layout->setText("labNuQi", mobile_->CurAnger > 4 ? fmt::format("X{}", mobile_->CurAnger) : "");
}

// Both directions share this sound and differ in the timeline alone.
void BattleQTEPlayer::strike(const char* timeline) {
    container_->run(timeline);
    sceneManage.playSkillEffect("cut_atk");
}
