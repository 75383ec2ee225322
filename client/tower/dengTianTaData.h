#pragma once
#include <vector>

#include "client/lib/perLogin.h"
#include "client/ranking/ranking.h"
#include "model/packets/tower.h"
#include "model/towerRules.h"

struct PlayerDTTInfo {
    int currLayer = 0, maxLayer = 0;     // where the player stands, and has ever stood; 0 until the server has told
    int nTrageLayer = 0;                 // where a climb by itself ends; 0 while there is none
    std::uint32_t nSaoDangEndTimes = 0;  // when, in server time
    std::uint16_t rank = 0;

    // How many a climb by itself has before it, or could have: below the highest layer it ends.
    int layersToClimb() const { return (nTrageLayer ? nTrageLayer : maxLayer - 1) - currLayer; }
};

// The player's way up the tower.
struct DengTianTaDataModule {
    // As of this second: a climb by itself goes on without a word from the server.
    PlayerDTTInfo getplayerDTTinfo() const;

    const DTTAvatarRow* getDTTAvatarImg(int layer) const;
    const std::vector<DTTAwardRow>& getDTTAwardDataSet() const;
    const DTTAwardRow* getAwardSet(int layer) const;  // the next one from this layer on

    const std::vector<RankingRow>& getDTTRankList() const { return player_->rankList; }

    void sendDTTInfo();
    void sendDTTRankListInfo();
    // These spend something: the busy indicator shows until the server has answered.
    void sendDTT_Challenge(int layer);
    void sendDTTResetInfo();
    void sendDTTWipeOutInfo(int trageLayer);
    void sendDTTQuickWipeOutInfo();

    void receiveDTTInfo(const packet::DTTInfo& info);
    void receiveDTTWipeOutInfoList(const packet::DTTWipeOutInfo& info);
    void receiveDTTRankList(const packet::DTTRanking& ranking);

private:
    int layersToGo() const;
    void reckonTrageLayer();

    struct OfPlayer {
        PlayerDTTInfo info;
        std::vector<RankingRow> rankList;
    };
    PerLogin<OfPlayer> player_;
};
extern DengTianTaDataModule dengTianTaData;
