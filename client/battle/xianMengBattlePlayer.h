#pragma once
#include <functional>
#include <string_view>

#include "client/client.h"
#include "engine/layout.h"
#include "model/packets/xianMengBattle.h"

// The picture of a member.
std::uint16_t imageOf(const packet::XianMengBattle::Player& member);

// A member of a guild in its battle: lighter than the fighters of other battles. Each movement reports its end once.
class XianMengBattlePlayer : public Layer {
public:
    using Then = std::function<void()>;
    XianMengBattlePlayer(int pos, Node& numberLayer);

    // Somebody comes onto this place, in full health.
    void enter(const packet::XianMengBattle::Player& member, Then then);
    // Runs into his foe at `x`, loses life (wins some, below 0), and goes back or falls.
    void clash(float x, std::int64_t hurt, Then then);
    void leave(Then then);

    void setWinNum(int victories);
    const packet::XianMengBattle::Player& member() const { return member_; }
    // Neither fallen nor gone.
    bool stands() const { return stands_; }
    bool fell() const { return curHP_ <= 0; }

private:
    void play(std::string_view timeline, Then then);
    void setHurtValue(std::int64_t hurt);
    void goHome(Point home, const Then& then);

    Node& numberLayer_;
    const bool right_;
    Layout* layout_;
    packet::XianMengBattle::Player member_;
    std::int64_t curHP_ = 0;
    bool stands_ = false;
    Then then_;
};
