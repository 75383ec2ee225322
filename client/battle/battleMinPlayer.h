#pragma once
#include <memory>

#include "client/lib/widgets.h"
#include "model/battle/mobile.h"

// The avatar of a fighter, by itself.
class BattleMinPlayer : public View {
public:
    explicit BattleMinPlayer(std::shared_ptr<Mobile> mobile);

    void setPlayerImg(int image);  // -1 leaves it as it is
    const std::shared_ptr<Mobile>& getMobile() const { return mobile_; }

private:
    std::shared_ptr<Mobile> mobile_;
    Sprite* playerImg_;
};
