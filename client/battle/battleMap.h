#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string_view>

#include "client/client.h"
#include "client/lib/ownTimer.h"
#include "model/battle/record.h"
#include "model/enumerations.h"

class BattlePlayer;
namespace engine {
class Layout;
}

// A battlefield: its picture, the fighters on their places, and what lies before and behind them. It covers the screen;
// its fighters are BattlePlayers, and go with it:
//
//     const auto map = make<BattleMap>("battleMap_3");
//     layer->addChild(map);
//     map->addPlayer(mobile)->prepareAction(1, entered);
//     showBattleAction(*map, action, next);  // battleAction.h
class BattleMap : public Layer {
public:
    explicit BattleMap(std::string_view mapImgPath,
                       SpecialInstanceType::Value weatherType = SpecialInstanceType::normal);

    // --- the fighters, by place: 1 to 6 on the left, 7 to 12 on the right
    // Puts one on the place that he names; whoever stood there goes. Where several bosses fight, each is smaller.
    BattlePlayer* addPlayer(const std::shared_ptr<Mobile>& mobile, int bosses = 1);
    void removePlayer(int pos);
    void removeAllPlayer();
    // Nothing where nobody stands; the fallen still do.
    BattlePlayer* player(int pos) const;
    template <class Do>
    void eachPlayer(Do&& act) const {
        for (int pos = 1; pos <= 12; ++pos)
            if (BattlePlayer* const someone = player(pos)) act(*someone);
    }
    Point home(const BattlePlayer& player) const;
    // The land's light falls on somebody.
    void shineOn(Node& fighter) const;
    // Puts everybody back on his place.
    void tidy();

    // --- layers above the picture, which don't scroll with it
    Node* playerLayer() const { return playerLayer_; }
    Node* startAnimationLayer() const { return startAnimationLayer_; }
    Node* skillLayer() const { return skillLayer_; }
    Node* numberLayer() const { return numberLayer_; }

    // An effect over all of one side, as it strikes the right one. It goes when it has ended.
    Layout* showSkill(std::string_view file, bool onRight, std::function<void()> ended = nullptr);

    // --- movements of the whole field
    // How far the picture moves at each wave, so that three waves see all of it.
    float scrollStep() const;
    void scrollPosition(float seconds, Point by, std::function<void()> ended = nullptr);
    // Darkens what lies behind the fighters, or clears it with 0.
    void goDark(float seconds, std::uint8_t opacity);
    // For as many frames as there are ticks of the frequency in these seconds.
    void goShake(float seconds, float frequency, float strength);

private:
    float inset() const;

    Node *mapImg_, *blackLayer_, *playerLayer_, *startAnimationLayer_, *skillLayer_, *numberLayer_;
    Color light_;
    std::array<Weak<BattlePlayer>, 13> players_;
    OwnTimer shakeTimer_;
};
