/*
 * Shows one fighter's avatar in a view as large as the big fighter, choosing the picture from his
 * looks when it is made.
 */
#include "client/battle/battleMinPlayer.h"

#include "client/battle/fighterLooks.h"
#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "engine/script.h"
#include "model/enumerations.h"

BattleMinPlayer::BattleMinPlayer(std::shared_ptr<Mobile> mobile) : mobile_(std::move(mobile)) {
    setSize(BattlePlayerBig::width, BattlePlayerBig::height);
    playerImg_ = add(make<Sprite>());
    playerImg_->setAnchor(getOPoint(7));
    // Without looks the sprite gets no frame, but the view keeps its size.
    if (const auto looks = looksOf(*mobile_)) setPlayerImg(looks->image);
}

void BattleMinPlayer::setPlayerImg(int image) {
    if (image != -1) playerImg_->setFrame(actionManage.createAvatarFrame(image));
}

// Puts a monster into the current scene for trying out the view.
static const SampleWindow sample("battleMinPlayer", [] {
    const auto monster = std::make_shared<Mobile>(Mobile{MobileType::Monster, 1});
    make<BattleMinPlayer>(monster)->setXY(745, 140)->addTo(sceneManage.getCurrScene(), 1001);
});
