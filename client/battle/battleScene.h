#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/battle/battleMap.h"
#include "client/battle/battlePlan.h"
#include "client/lib/perLogin.h"
#include "client/lib/sceneModule.h"
#include "model/battle/battleMobilerData.h"
#include "model/packets/battle.h"

// A fight on the screen. A feature arms it, and says what follows:
//
//     battleScene.setBattleSource(BattleSource::Area, [](BattleResult::Value result, bool again) { ... }, rival.name);
//     clientNet.send(packet::Challenge{rival.id});                          // the server's answer starts the fight
//
//     battleScene.setBattleSource(BattleSource::Instance, ended, "", {.waves = stage.waves, .lineUp = ...});
//     sceneManage.gotoScene(SceneID::BattleSceneID);                        // the client fights it itself
//
//   battleScene.cpp     arming, the records of waves, building and leaving
//   battleEntry.cpp     how both sides come onto the field
//   battlePlayback.cpp  action by action; speed, automatic release, skipping
//   battleEnd.cpp       victory and defeat, and the windows after them
class BattleScene : public SceneModule {
public:
    // Runs once, when the scene and its last window have gone. `again`: the player wants the same fight once more.
    using Ended = std::function<void(BattleResult::Value result, bool again)>;

    BattleScene() : SceneModule(SceneID::BattleSceneID, {.layers = 1}) {}

    void setBattleSource(BattleSource::Value source, Ended ended, std::string rightName = "", BattlePlan plan = {});
    // The windows after a fight lead on to others, and these to the map or to another fight: whoever goes there ends
    // it.
    void leave();
    BattleSource::Value getBattleSource() const { return armed_->source; }
    const std::string& getRightName() const { return armed_->rightName; }
    int getCurrBattleScene() const { return now_->wave; }
    // Whether the client fights it itself.
    bool getIsPVE() const { return !armed_->plan.waves.empty(); }
    bool getIsRecordBattle() const { return getIsPVE() && now_->told; }
    BattleMap* getBattleMap() const { return now_->map.get(); }

    // The server has settled a stage of the campaign that the player won.
    void endInstance(const Settlement& settlement);

    void receiveBattleInfo(const packet::BattleInfo& info);
    void receivePVPDropInfo(const packet::PVPDropInfo& info);

private:
    // The controls lie above all that happens on the field, titles above them.
    static constexpr int controlsDepth = 10, titleDepth = 20;

    struct Armed {
        BattleSource::Value source = BattleSource::Instance;
        Ended ended;
        std::string rightName;
        BattlePlan plan;
        int level = 0;                   // the player's before it, by which it pays
        std::optional<BattleData> sent;  // the server's fight
        std::vector<Reward> drops;
        int speed = 1;  // 1 to 3
        bool autoRelease = false;
    };
    struct State {
        std::vector<std::shared_ptr<const void>> sheets;
        std::vector<std::string> sounds;
        Weak<BattleMap> map;
        int wave = 1;
        // A fight that server or story tell, from the first action to the last. Without it, each is reckoned in turn.
        std::optional<BattleData> told;
        std::size_t round = 0, action = 0;
        bool skips = false;
        bool bossStood = false;  // when the player last saw his life
        Weak<Layout> result;     // victory or defeat
        bool unsettled = false;  // a stage of the campaign was won, and the server hasn't settled it yet
    };

    // --- battleScene.cpp
    void build() override;
    void disposing() override;
    void prepareWave();
    const BattleData& record() const;
    int bosses() const;
    std::vector<std::string> picturesOfFighters();
    void begin();
    void centre(Node& node) const;

    // --- battleEntry.cpp
    void goBattleScene();
    void flyIn();
    void landed();
    void walkOn();
    void foesEnter();
    void showTitle();
    void talk();
    void startBattlePlay();
    void showBossLife();

    // --- battlePlayback.cpp
    void connectControls();
    void showControls(bool visible);
    void changeSpeed();
    void nextAction();
    void nextTold();
    void nextReckoned();
    void strike(BattleMobilerData& attacker, std::uint16_t faBaoID, std::uint8_t target, int hits);
    void showRound(std::size_t round);
    void skipToEnd();

    // --- battleEnd.cpp
    void endBattlePlay();
    void showResult(const std::string& animation, float y, std::function<void()> then);
    void showDrop();
    void settle(Settlement settlement);
    void drawLots();
    void lose(BattleResult::Value result);
    void finish(BattleResult::Value result, bool again = false);
    BattleResult::Value result() const;
    std::vector<std::uint16_t> heroes() const;

    PerLogin<Armed> armed_;
    PerOpening<State> now_{*this};
};
extern BattleScene battleScene;
