#pragma once
#include <memory>

#include "client/client.h"
#include "engine/layout.h"
#include "model/battle/mobile.h"

// The foe whom the player strikes himself.
class BattleQTEPlayer : public Layer {
public:
    BattleQTEPlayer(std::shared_ptr<Mobile> mobile, int bosses);

    const std::shared_ptr<Mobile>& getMobile() const { return mobile_; }
    bool takes(Point screenPoint) const { return container_->covers(screenPoint); }
    // Struck from the right, or from the left.
    void leftAction() { strike("playerInjured1"); }
    void rightAction() { strike("playerInjured2"); }

private:
    void strike(const char* timeline);

    std::shared_ptr<Mobile> mobile_;
    Layout* container_;
};
