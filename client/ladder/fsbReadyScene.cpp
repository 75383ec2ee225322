/*
 * Sets the player against one challenger and starts the ranked fight. setChallenger has to run
 * before the scene opens; showData then brings that copy up to date and draws both sides and the
 * stakes. fight waits for the duel and sends the challenge, and ended notes a win and leaves the
 * scene.
 */
#include "client/ladder/fsbReadyScene.h"

#include <fmt/format.h>

#include "client/battle/duel.h"
#include "client/common/needs.h"
#include "client/ladder/fengshenbangScene.h"
#include "client/ladder/looks.h"
#include "client/lineup/formationData.h"
#include "client/player/playerInfo.h"
#include "client/player/playerInfoData.h"
#include "client/text/gameString.h"
#include "engine/digital.h"

FSBReadyScene fsbReadyScene;

void FSBReadyScene::build() {
    readLayout("newFSBReady", *layer(1));
    onTap("btnTiaoZhan", [this] { fight(); });
    onTap("imgCheTui", [this] { popScene(); });
}

void FSBReadyScene::showData() {
    // A reference into the state of this opening: what is renewed here also counts for showStakes
    // and fight. If the ladder no longer lists him, the copy from before stays.
    Challenger& rival = now_->challenger;
    const Challenger* const offered = fengshenbangData.getChallenger(rival.PlayerID);
    if (offered) rival = *offered;  // a new day may count him as stronger or weaker
    // The player takes the form of a challenger so that showSide can draw both. Fields that
    // showSide does not read are left out.
    const Challenger self{.PlayerName = playerInfo.getPlayerName(),
                          .Rank = fengshenbangData.getRank(),
                          .headImg = playerInfo.getPlayerHeadImg(),
                          .headListAry = formationData.getFormationPartnerTemplate(),
                          .lv = static_cast<std::uint16_t>(playerInfo.getPlayerLv()),
                          .power = playerInfo.getPower()};
    showSide(1, self, fengshenbangData.getOfficialPost());
    showSide(2, rival, fengshenbangData.getOfficialByID(rival.post));
    showStakes();
    // A rival already beaten turns the button off. One who is no longer listed leaves it on, so
    // that a tap can tell the reason.
    get<MenuItem>("btnTiaoZhan")->setEnabled(!offered || !offered->isBeated);
    // Each midnight brings others, and who beats the player meanwhile is an enemy then.
    refuseWhile("btnTiaoZhan",
                [id = rival.PlayerID] { return fengshenbangData.getChallenger(id) ? "" : GameString::FSB_RivalGone; });
}

void FSBReadyScene::showStakes() const {
    // The stakes depend on the rival's strength and on the tools that work now, so showData has to
    // renew the rival first.
    const RankedGains gains =
        rankedGains(now_->challenger.strengthType, [](int tool) { return fengshenbangData.checkToolActivating(tool); });
    // The sign is written for gains as well: 5 reads +5, and 0 reads +0.
    setText("labWinYuPai", fmt::format("{:+}", gains.winYuPai));
    setText("labWinLingQi", fmt::format("{:+}", gains.winLingQi));
    setText("labFailYuPai", fmt::format("{:+}", gains.failYuPai));
    setText("labFaillLingQi", fmt::format("{:+}", gains.failLingQi));
}

// The player is side 1.
void FSBReadyScene::showSide(int side, const Challenger& who, const OfficialRank* post) const {
    const std::string number = fmt::to_string(side);
    showAvatar(*get("nodePlayer" + number), who.headImg);
    // The partner who stands for the player is passed as leader, so his head does not appear a
    // second time in the team.
    showTeam(get("team" + number), who.headListAry, who.headImg);
    setText("labPlayerName" + number, who.PlayerName);
    setText("labLv_" + number, fmt::format("Lv.{}", who.lv));
    showOfficial(layout(), post, number);
    get<Digital>("digitalPaiMing" + number)->SetNumber(who.Rank);
    get<Digital>("labShengLv" + number)->SetNumber(who.power);
}

void FSBReadyScene::fight() {
    const std::uint64_t rivalID = now_->challenger.PlayerID;
    if (!hasRoomForGains()) return;
    // The wait is set up before the challenge goes out, so that the result finds somebody
    // listening. The callback carries the rival's id by value and counts only while this scene is
    // open.
    awaitDuel(BattleSource::FSB, now_->challenger.PlayerName,
              whileOpen([this, rivalID](BattleResult::Value result, bool) { ended(result, rivalID); }));
    fengshenbangData.sendFSB_Challenge(rivalID);
}

void FSBReadyScene::ended(BattleResult::Value result, std::uint64_t rivalID) {
    if (result == BattleResult::Win) fengshenbangData.setBeaten(rivalID);
    popScene();
    // After a new level the ladder below closes too, and only once this scene has gone.
    if (playerInfoData.isLevelUp()) fengshenbangScene.popScene();  // its notice follows
}
