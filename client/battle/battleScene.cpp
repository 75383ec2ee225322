/*
 * Arms a fight, gets the record of its current wave, loads what that needs and puts the field on
 * the screen. Fights come in two ways: the server sends one, which receiveBattleInfo() checks and
 * stores in armed_, or the plan has waves, which prepareWave() turns into a record. After that
 * build() gathers pictures and sounds, the loading window calls begin(), and disposing() undoes
 * what outlasts the scene. What belongs to the order for a fight lives in armed_, what belongs to
 * one opening of the scene in now_.
 */
#include "client/battle/battleScene.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "client/battle/battleMap.h"
#include "client/battle/battleSceneData.h"
#include "client/battle/fighterLooks.h"
#include "client/battle/pveBattleSceneData.h"
#include "client/battle/xianMengBattleScene.h"
#include "client/common/sceneManage.h"
#include "client/common/smallLoading.h"
#include "client/lineup/formationData.h"
#include "client/loading/loadingWindow.h"
#include "client/net/netEventListeners.h"
#include "client/partner/partnerInfoData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/error.h"
#include "engine/pictures.h"
#include "engine/random.h"
#include "engine/scheduler.h"
#include "model/battle/storyBattle.h"

// Stands above receivesBattleInfo and receivesDrop, which take it by reference: globals of one
// file are built in the order of their definition.
BattleScene battleScene;

namespace {

// What all fights show. Those that come late may not be swept away before.
constexpr const char* sheets[] = {"battle/battle_battleTitle", "battle/battle_battleshuzi", "battle/battle_feitang",
                                  "battle/battle_tip", "skillnew/2"};

// Why a fight can't be shown; nothing if it can.
const char* faultOf(const packet::BattleInfo& info) {
    for (const auto& fighter : info.mobilesInfoAry) {
        if (fighter.Pos < 1 || fighter.Pos > 12) return "a fighter stands outside the field";
        if (!looksOf({.MobileType = fighter.MobileType, .MobileItemID = fighter.MobileItemID}))
            return "nobody knows one of the fighters";
    }
    const auto acts = [](const auto& round) { return !round.empty(); };
    // Single empty rounds pass. The fight is refused if all are empty or there are none, since
    // any_of answers false for an empty list.
    return std::ranges::any_of(info.battleRoundAry, acts) ? nullptr : "nobody does anything";
}

}  // namespace

void BattleScene::setBattleSource(BattleSource::Value source, Ended ended, std::string rightName, BattlePlan plan) {
    // Has to come first, while armed_ still holds the previous fight and its callback. Speed and
    // automatic release aren't touched below, so they carry over into the next fight.
    leave();
    armed_->source = source;
    armed_->ended = std::move(ended);
    armed_->rightName = std::move(rightName);
    armed_->plan = std::move(plan);
    armed_->level = playerInfo.getPlayerLv();
    armed_->sent.reset();
    armed_->drops.clear();
}

const Receives<&BattleScene::receiveBattleInfo> receivesBattleInfo{battleScene};
void BattleScene::receiveBattleInfo(const packet::BattleInfo& info) {
    // Comes before the check, so that the waiting ends for a refused fight too.
    smallLoading.endLoading();
    if (const char* const fault = faultOf(info)) return complain(fmt::format("a fight can't be shown: {}", fault));
    armed_->sent = battleDataOf(info);
    // Fills in the level where setBattleSource() hasn't stored one.
    if (!armed_->level) armed_->level = playerInfo.getPlayerLv();
    sceneManage.gotoScene(SceneID::BattleSceneID);
}

const Receives<&BattleScene::receivePVPDropInfo> receivesDrop{battleScene};
void BattleScene::receivePVPDropInfo(const packet::PVPDropInfo& info) {
    armed_->drops.clear();
    // Replaces earlier drops instead of adding to them; an entry of type 0 is empty and left out.
    for (const auto& [type, itemID, number] : {info.drop, info.second})
        if (type) armed_->drops.push_back({type, itemID, number});
    showDrop();
}

// Needs prepareWave() to have run. A told fight takes precedence over one that is reckoned action
// by action.
const BattleData& BattleScene::record() const { return now_->told ? *now_->told : pveBattleSceneData.fight->record(); }

// Counts over both sides and skips empty places and fighters without known looks.
int BattleScene::bosses() const {
    return static_cast<int>(std::ranges::count_if(record().mobilesInfoAry, [](const auto& fighter) {
        const auto looks = fighter ? looksOf(*fighter) : std::nullopt;
        return looks && looks->isBoss;
    }));
}

// Runs before anything that calls record(). Waves count from 1, so wave 1 reads waves[0]; at()
// throws for a wave beyond the plan.
void BattleScene::prepareWave() {
    now_->round = now_->action = 0;
    if (!getIsPVE()) {
        now_->told = armed_->sent;
        return;
    }
    const std::string& fighters = armed_->plan.waves.at(static_cast<std::size_t>(now_->wave) - 1).fighters;
    // Text without a '<' is tried as a finished record first. If that yields nothing, or there is
    // a '<', the same text sets up a fight to be reckoned.
    now_->told = fighters.find('<') == std::string::npos ? createBattData(fighters) : std::nullopt;
    if (now_->told) return;
    // A line-up in the plan replaces the player's own formation, and then his extra partner isn't
    // passed either.
    if (const auto& trial = armed_->plan.lineUp)
        pveBattleSceneData.initMobilesData(*trial, fighters);
    else
        pveBattleSceneData.initMobilesData(formationData.getFormationInfoAry(), fighters,
                                           playerInfo.getXianYuanPartnerID());
}

// Sheets and pictures of those who fight, and the sounds of their skills.
std::vector<std::string> BattleScene::picturesOfFighters() {
    // Sets, because several fighters may share looks or skills; each file is then listed once.
    std::set<std::string> pictures, sounds;
    for (const auto& fighter : record().mobilesInfoAry) {
        const auto looks = fighter ? looksOf(*fighter) : std::nullopt;
        if (!looks) continue;
        pictures.insert(fmt::format("fighter/{}.png", looks->image));
        pictures.insert(fmt::format("avatar/{}.png", looks->image));
        // For the cut-in of his great skill.
        if (fighter->Pos <= 6 && fighter->MobileType == MobileType::Player)
            pictures.insert(fmt::format("portrait/{}.png", looks->image));
        const SkillRow* const skill = battleSceneData.getSkillItemInfo(looks->skillID);
        if (!skill) continue;
        // The two fields differ: music gets its ending here, yinxiao is used as it is written.
        if (!skill->music.empty()) sounds.insert(fmt::format("music/{}.mp3", skill->music));
        if (!skill->yinxiao.empty()) sounds.insert("music/" + skill->yinxiao);
    }
    // Kept beyond loading, as disposing() unloads exactly this list.
    now_->sounds.assign(sounds.begin(), sounds.end());
    return {pictures.begin(), pictures.end()};
}

void BattleScene::build() {
    xianMengBattleScene.giveWay();
    prepareWave();
    // Must follow prepareWave(), whose record it reads, and precede openOver(), which takes the
    // sounds it stores.
    std::vector<std::string> images = picturesOfFighters();
    for (const char* const sheet : sheets) images.push_back(fmt::format("{}.png", sheet));
    const std::function<void()> loaded = whileOpen([this] { begin(); });
    openOver(layer(1), loadingWindow, images, loaded, now_->sounds);
}

void BattleScene::begin() {
    // The handles are held in now_ so that the sheets stay for as long as this opening does.
    for (const char* const sheet : sheets) now_->sheets.push_back(pictures.keepSheet(sheet));
    constexpr int first = 4, last = 14;
    // A plan whose map is 0 leaves the field to chance, between 4 and 14.
    const int field = armed_->plan.map ? armed_->plan.map : static_cast<int>(chance.between(first, last));
    const auto map = make<BattleMap>(fmt::format("battleMap_{}", field), armed_->plan.weather);
    layer(1)->addChild(map);
    now_->map = map;
    readLayout("battleSceneTip", *layer(1));
    // layout() is there only after readLayout(), and the controls can be connected only then.
    layout().setDepth(controlsDepth);
    connectControls();
    sceneManage.JugdePlayBgMusic();
    goBattleScene();
}

void BattleScene::disposing() {
    // Time scale and volume belong to the whole program, so the fight's speed or quiet would
    // otherwise go on in the next screen.
    director.setTimeScale(1);
    audio.setMusicVolume(1);
    for (const std::string& sound : now_->sounds) audio.unloadEffect(sound);
    // Once the scene has gone, a guild's fight that waited begins, or the music of the screen below goes on.
    scheduler.after(0, [] {
        xianMengBattleScene.showNext();
        sceneManage.JugdePlayBgMusic();
    });
}

void BattleScene::centre(Node& node) const {
    const Size window = director.size();
    node.setPosition(window.width / 2, window.height / 2);
}
