/*
 * Takes a new player from naming his role, through the opening story, to the home scene and his
 * first battle. The guide step FuBen1Battle decides where a player enters: goOn and build both
 * read it, so whoever is already at that step goes straight to the story. The end of the animation
 * and the skip button both lead to enterGame, which changes scene and then starts the battle. The
 * step ends only after that battle, so until then it still stands for the next entry.
 */
#include "client/createAction/createActionScene.h"

#include <algorithm>
#include <cmath>

#include "client/battle/levelUpWindow.h"
#include "client/campaign/instanceData.h"
#include "client/campaign/stageBattle.h"
#include "client/common/sceneManage.h"
#include "client/createRole/createNameWindow.h"
#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "client/lib/widgets.h"
#include "client/login/monitor.h"
#include "client/player/playerInfoData.h"
#include "client/settings/sheZhiWindow.h"
#include "engine/audio.h"

CreateActionScene createActionScene;

static void startFirstBattle() {
    // Without a record for stage 1, or at another guide step, no battle starts and the player
    // simply stays in the home scene. That is why enterGame may call this for everybody.
    const Stage* const first = instanceData.getInstanceSubItemInfo(1);
    if (!first || !guideWindow.isAt(MainStepType::FuBen1Battle)) return;
    guideWindow.keepStep(MainStepType::FuBen1Battle, true);
    // The result is ignored: won or lost, the battle ends the guide step.
    fightStage(*first, 1, [](BattleResult::Value) {
        const auto goOn = [] {
            guideWindow.endStep(MainStepType::FuBen1Battle);
            homeScene.refreshGuide();
        };
        // After a level-up the guide goes on only from the level-up window's callback; otherwise
        // it goes on at once.
        if (!playerInfoData.isLevelUp()) return goOn();
        showLevelUp(goOn);
    });
}

void CreateActionScene::goOn() {
    // A player whose film is over skips this scene, but enterGame still offers him the battle if
    // the step is open.
    if (guideWindow.isAt(MainStepType::FuBen1Battle) && !guideWindow.filmIsOver())
        return sceneManage.gotoScene(SceneID::CreateActionSceneID);
    enterGame();
}

void CreateActionScene::build() {
    if (guideWindow.isAt(MainStepType::FuBen1Battle)) return playStory();  // his role has a name
    createNameWindow.setEndFun([this] { playStory(); });
    openOver(layer(1), createNameWindow);
    // This hears of a log-out before the window does: without a name there is no story.
    listen(RWPType::CloseWindows, [] { createNameWindow.setEndFun(nullptr); });
}

void CreateActionScene::disposing() { audio.stopMusic(true); }

void CreateActionScene::playStory() {
    monitor(MonitorPoint::StartPlayAnimation);
    guideWindow.monitor(1);
    readLayout("createAnimation/donghuapian", *layer(1));
    addSkipButton();

    // Measured on each axis by itself: from (100, 100) a move to (109, 109) is still a tap, one to
    // (111, 100) is a drag. Once dragged is set it stays so until the next press, even if the
    // finger comes back.
    constexpr float tapReach = 10;
    layout().setTouchHandler({.began =
                                  [this](Point point) {
                                      now_->touchStart = point;
                                      now_->dragged = false;
                                      return true;
                                  },
                              .moved =
                                  [this](Point point) {
                                      const Point way = point - now_->touchStart;
                                      if (std::abs(way.x) > tapReach || std::abs(way.y) > tapReach)
                                          now_->dragged = true;
                                  },
                              .ended =
                                  [this](Point) {
                                      if (!now_->dragged) now_->skip->setVisible(true);
                                  }});

    // Stopped whatever the setting says, so that earlier music doesn't play on under the story
    // when background music is turned off.
    audio.stopMusic(true);
    if (sheZhiWindow.getPlayBgMusic()) audio.playMusic("music/animation.mp3", true);
}

// In the lower right corner of the story's pictures, which leave the edges of a wide window black.
void CreateActionScene::addSkipButton() {
    const auto skip =
        make<Button>("", "", "createAnimation/animationbtn1_upskin.png", "createAnimation/animationbtn1_downskin.png",
                     "", "createAnimation/animation_text_tiaoGuo.png");
    constexpr float wordsAt = 52;  // the height of the line that the button shares with the story's words
    // The pictures' right edge, taking them as centred. With a scene 1200 wide and a layout of 960
    // it is (1200 + 960) / 2 = 1080, which leaves 120 black on each side. A layout wider than the
    // scene counts as the scene's width, so the button stays on screen.
    const float right = (getSceneSize().width + std::min(getSceneSize().width, layout().size().width)) / 2;
    skip->setXY(right - skip->size().width, wordsAt + skip->size().height / 2)->addTo(layer(1));
    skip->setName("btnSkip");
    // Hidden until the touch handler in playStory sees a tap.
    skip->setVisible(false);
    onTap(skip.get(), [this] {
        guideWindow.monitor(2);
        monitor(MonitorPoint::SkipAnimation);
        enterGame();
    });
    now_->skip = skip.get();
}

void CreateActionScene::timelineEnded(const std::string&) {
    monitor(MonitorPoint::EndPlayAnimation);
    enterGame();
}

// The home scene has to be entered before the battle starts, because the battle's callback
// refreshes the guide there.
void CreateActionScene::enterGame() {
    popScene();
    sceneManage.gotoScene(SceneID::HomeSceneID);
    startFirstBattle();
}
