#pragma once
#include <array>
#include <deque>

#include "client/battle/xianMengBattlePlayer.h"
#include "client/common/rewardSlot.h"
#include "client/lib/perLogin.h"
#include "client/lib/sceneModule.h"

class BattleMap;

// Two teams of a guild's members run into each other, bout by bout, until the server's record ends. The scene shows
// when that arrives, and leaves by itself.
class XianMengBattleScene : public SceneModule {
public:
    XianMengBattleScene() : SceneModule(SceneID::XianMengBattleSceneID, {.layers = 2}) {}
    // What a victory brings; the guild's dungeon tells it before the fight arrives.
    void setRewards(std::vector<Reward> rewards) { player_->rewards = std::move(rewards); }
    // One that comes while another fight shows, of whatever kind, is shown after it.
    void receiveXianMengBattle(const packet::XianMengBattle& battle);
    void showNext();
    // Another kind of fight begins, which loads and ends with the same windows.
    void giveWay();

private:
    using HuiHe = packet::XianMengBattle::HuiHe;

    void build() override;
    void disposing() override;
    // A bout: newcomers enter, all run into each other, those who have won often enough withdraw.
    void startHuiHePlay();
    void fight(const HuiHe& huiHe);
    void endHuiHePlay(const HuiHe& huiHe);
    void end();

    // Nothing where nobody stands.
    XianMengBattlePlayer* standing(int pos) const;
    XianMengBattlePlayer* place(int pos);
    void showImpact(int row);

    struct Record {
        packet::XianMengBattle battle;
        std::vector<Reward> rewards;
    };
    struct OfPlayer {
        Record shown;
        std::deque<Record> waiting;
        std::vector<Reward> rewards;  // of the one that arrives next
    };
    PerLogin<OfPlayer> player_;
    struct State {
        std::size_t huiHe = 0;  // that plays
        Weak<BattleMap> map;
        std::array<Weak<XianMengBattlePlayer>, 7> players;  // by place
    };
    PerOpening<State> now_{*this};
};
extern XianMengBattleScene xianMengBattleScene;
