#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>

#include "client/client.h"
#include "engine/layout.h"
#include "model/battle/mobile.h"

// The view of one fighter. It shows what it is told, and reports the end of each movement exactly once.
class BattlePlayer : public Layer {
public:
    explicit BattlePlayer(std::shared_ptr<Mobile> mobile, int bosses = 1);

    const std::shared_ptr<Mobile>& getMobile() const { return mobile_; }
    bool isRight() const { return mobile_->Pos > 6; }
    // Whether he lies down. The record may know already what the screen hasn't shown yet.
    bool isDie() const { return curHP_ <= 0; }
    Node* touchNode() const { return touchNode_; }
    float getWidth() const { return size().width * scaleX(); }

    // --- on his way to the fight
    void standAction();
    void startWalk();
    void endWalk();  // he finishes his step
    // 1: falls from the sky, as foes do. 2: grows out of a flash.
    void prepareAction(int kind, std::function<void()> entered = nullptr);

    // --- in the fight. Damage is above 0, healing below; both raise a number.
    void injuredAction(std::int64_t value, std::uint8_t stateValue = 0, std::function<void()> ended = nullptr);
    void addAngerAction(int anger);
    // Bar and anger; once hidden they stay so, until they are shown again.
    void showHpBar(bool visible);
    // Life and anger as the record has them; who has no life left lies down.
    void agree();

    // Starts a timeline of the layout. One that another replaces counts as ended, so `then` runs in any case. Whoever
    // lives stands again after it.
    void play(std::string_view timeline, std::function<void()> then = nullptr);

private:
    void ended();
    void showHP();

    std::shared_ptr<Mobile> mobile_;
    std::int64_t curHP_;
    Layout *layout_, *container_;
    Node* touchNode_;
    std::function<void()> then_;
    bool walking_ = false, barVisible_ = true;
};
