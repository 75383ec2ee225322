#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "client/client.h"
#include "engine/layout.h"
#include "model/battle/mobile.h"

// The view of one fighter. It shows what it is told, and reports the end of each movement exactly once.
class BattlePlayer : public Layer {
public:
    // Numbers rise in a layer of their own, above all fighters. Where several bosses fight, each is smaller.
    BattlePlayer(std::shared_ptr<Mobile> mobile, Node& numberLayer, int bosses = 1);

    const std::shared_ptr<Mobile>& getMobile() const { return mobile_; }
    bool isRight() const { return mobile_->Pos > 6; }
    // Whether he lies down. The record may know already what the screen hasn't shown yet.
    bool isDie() const { return curHP_ <= 0; }
    Node* touchNode() const { return touchNode_; }
    float getWidth() const { return size().width * scaleX(); }
    // The middle of his figure, in the layer that he stands in.
    Point middle() const { return position() + Point{size().width / 2, size().height / 2} * scaleX(); }

    // --- on his way to the fight
    void standAction();
    void startWalk();
    void endWalk();  // he finishes his step
    // 1: falls from the sky, as foes do. 2: grows out of a flash.
    void prepareAction(int kind, std::function<void()> entered = nullptr);

    // --- what happens to him; whoever lies down feels nothing more. `stateValue` is a HitState.
    void injuredAction(std::uint32_t hurt, std::uint8_t stateValue = 0, std::function<void()> ended = nullptr);
    void addHpAction(std::uint32_t addHp, std::uint8_t stateValue = 0, std::function<void()> ended = nullptr);
    // Taken or given by a buff: no more than a number.
    void dotAction(std::uint32_t hurt);
    void hotAction(std::uint32_t addHp) { changeHP(addHp, true, 0); }

    // --- buffs come and go with an action; showBuf() shows those that have come since the last one.
    void addBufAction(std::uint8_t bufId);
    void removeBufAction(std::uint8_t bufId);
    bool showBuf();  // answers whether there were any
    void removeAllBufAction();

    void addAngerAction(int anger);
    // Bar and anger; once hidden they stay so, until they are shown again.
    void showHpBar(bool visible);
    bool barCovers(const BattlePlayer& other) const;
    void fadeBar(std::uint8_t opacity);
    // Life as the record has it; who has none left lies down.
    void agree();

    // Starts a timeline of the layout. One that another replaces counts as ended, so `then` runs in any case. Whoever
    // lives stands again after it.
    void play(std::string_view timeline, std::function<void()> then = nullptr);
    // An effect of skill/ or buff/ on the middle of his figure. It goes when it has ended.
    Layout* showEffect(std::string_view file, std::function<void()> ended = nullptr);

private:
    struct Buf {
        std::uint8_t bufId = 0;
        bool onePlay = false;  // gone before it was seen: it shows once
        Weak<Layout> bufMC = nullptr;
    };

    void ended();
    // Answers false if it was his end.
    bool changeHP(std::int64_t by, bool heals, std::uint8_t stateValue);
    void showHP();

    std::shared_ptr<Mobile> mobile_;
    Node& numberLayer_;
    std::int64_t curHP_;
    Layout *layout_, *container_;
    Node* touchNode_;
    std::function<void()> then_;
    std::vector<Buf> bufs_, newBufs_;
    std::array<Weak<Layout>, 3> numbers_;  // that still rise, by their row
    bool walking_ = false, barVisible_ = true;
};
