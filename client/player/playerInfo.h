#pragma once
#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "client/lib/perLogin.h"
#include "client/player/partner.h"
#include "model/enumerations.h"
#include "model/packets/player.h"

struct XianYuanRow;

// The logged-in player, as the server told last. Nearly every screen reads it; packets change it. Without a player
// everything is 0, empty or nullptr.
struct PlayerInfoModule {
    using PartnerAry = std::vector<std::shared_ptr<Partner>>;

    void receivePlayerInfo(const packet::UserInfo& info);

    // --- who he is, and how far he has come
    std::uint64_t getPlayerID() const { return player_->info.playerID; }  // 0 until his record has come
    const std::string& getPlayerName() const { return player_->info.playerName; }
    void setPlayerName(const std::string& name) { player_->info.playerName = name; }
    int getPlayerLv() const { return player_->info.playerLv; }
    void setPlayerLv(std::uint16_t level);  // and what the next one needs: 0 for the last
    std::uint32_t getMaxExp() const { return player_->info.maxExp; }
    std::uint32_t getPower() const { return player_->info.power; }
    void setPower(std::uint32_t power) { player_->info.power = power; }
    int getVipLevel() const { return player_->info.vipLevel; }
    std::uint16_t getCompleteInstanceID() const { return player_->info.completeInstanceID; }
    void setCompleteInstanceID(std::uint16_t stageID) { player_->info.completeInstanceID = stageID; }
    std::uint16_t getCompleteEliteInstanceID() const { return player_->info.completeEliteInstanceID; }
    void setCompleteEliteInstanceID(std::uint16_t stageID) { player_->info.completeEliteInstanceID = stageID; }
    std::uint32_t getAreaRank() const { return player_->info.areaRank; }
    void setAreaRank(std::uint32_t rank) { player_->info.areaRank = rank; }
    std::uint32_t getAreaRankForAward() const { return player_->areaRankForAward; }
    void setAreaRankForAward(std::uint32_t rank) { player_->areaRankForAward = rank; }
    std::uint8_t getCurXiuXianID() const { return player_->info.curXiuXianID; }
    void setCurXiuXianID(std::uint8_t stageID) { player_->info.curXiuXianID = stageID; }
    std::uint16_t getTianMuXiang() const { return player_->info.tianMuXiang; }
    void setTianMuXiang(std::uint16_t draws) { player_->info.tianMuXiang = draws; }
    std::uint16_t getCurTaskID() const { return player_->curTaskID; }
    std::uint16_t getCurTaskValue() const { return player_->curTaskValue; }
    void setCurTask(std::uint16_t taskID, std::uint16_t progress);
    std::uint32_t getGuildID() const { return player_->info.guildID; }
    void setGuildID(std::uint32_t guildID) { player_->info.guildID = guildID; }
    std::uint16_t getHeadImageID() const { return player_->headImageID; }  // partner template, 0 for the default
    void setHeadImageID(std::uint16_t headID) { player_->headImageID = headID; }
    // The partner template whose head shows for him.
    std::uint16_t getPlayerHeadImg() const { return getHeadImageID() ? getHeadImageID() : std::uint16_t{1}; }
    const std::string& getServerMark() const { return player_->info.serverMark; }

    // The home hub sets it: from then on the player is told what he gains.
    bool getIsLogined() const { return player_->isLogined; }
    void setIsLogined() { player_->isLogined = true; }

    // --- points, by PlayerPoint
    std::uint32_t getPlayerPointByPointType(int kind) const;
    void setPlayerPoint(int kind, std::uint32_t value);
    // With `tell`, a toast names what is short.
    bool isPointEnough(int kind, std::uint64_t amount, bool tell = false) const;
    std::uint32_t getGold() const { return player_->points[PlayerPoint::PT_GameToken]; }
    std::uint32_t getYuanBao() const { return player_->points[PlayerPoint::PT_YuanBao]; }
    std::uint32_t getYuPai() const { return player_->points[PlayerPoint::PT_YuPai]; }
    std::uint32_t getKongQueYuPai() const { return player_->points[PlayerPoint::PT_KongQueYuPai]; }
    std::uint32_t getExp() const { return player_->points[PlayerPoint::PT_Exp]; }
    std::uint32_t getTiLi() const { return player_->points[PlayerPoint::PT_TiLi]; }
    std::uint32_t getLingQi() const { return player_->points[PlayerPoint::PT_LingQi]; }
    std::uint32_t getVipExp() const { return player_->points[PlayerPoint::PT_VipExp]; }
    std::uint32_t getRechargeAmount() const { return player_->points[PlayerPoint::PT_RechargeAmount]; }
    std::uint32_t getDaoHun() const { return player_->points[PlayerPoint::PT_DaoHun]; }
    std::uint32_t getNaiLi() const { return player_->points[PlayerPoint::PT_NaiLi]; }
    std::uint32_t getLingHun() const { return player_->points[PlayerPoint::PT_LingHun]; }
    std::uint32_t getRongYu() const { return player_->points[PlayerPoint::PT_RongYu]; }
    std::uint32_t getXianDan() const { return player_->points[PlayerPoint::PT_XianDan]; }
    std::uint32_t getGongXian() const { return player_->points[PlayerPoint::PT_GongXian]; }
    std::uint32_t getXiLianShi() const { return player_->points[PlayerPoint::PT_XiLianShi]; }

    // --- bag
    GameContainer& getBag() const { return player_->bag; }

    // --- partners, those of the line-up first
    const PartnerAry& getSortPartnerAry() const { return player_->partners; }
    std::shared_ptr<Partner> getPartner(std::int64_t partnerID) const;
    std::shared_ptr<Partner> getPartnerByTemplate(std::uint16_t templateID) const;
    std::shared_ptr<Partner> getPartnerByFuID(std::uint32_t fuid) const;
    void addPartner(const std::shared_ptr<Partner>& partner, bool noSort = false);
    void removePartner(std::int64_t partnerID);
    void cleanPartner() { player_->partners.clear(); }
    void refreshSortPartnerAry();  // after each change of the line-up
    // False, after a toast, if there is no room for that many more.
    bool checkPartnerCount(int extra = 0) const;
    // Others of his kind who could be given up for his advance, and how many they are. The server takes the one of the
    // lowest level.
    PartnerAry getTwins(const Partner& partner) const;
    int getJinJieCanUserPartner(const Partner& partner) const { return static_cast<int>(getTwins(partner).size()); }

    // Those that he may consume.
    PartnerAry getConsumePartnerAry(std::int64_t partnerID) const;

    // Shreds, by partner template.
    std::map<std::uint16_t, int>& getPartnerShred() const { return player_->shreds; }
    int getPartnerShredCountById(std::uint16_t templateID) const;

    // --- bonds. How far each has come tells juXianTaiData.getXianYuanStatus.
    std::map<std::uint16_t, const XianYuanRow*>& getActivedXianYuanAry() const { return player_->activedXianYuan; }
    const XianYuanRow* getXianYuanItem() const { return player_->assistBond; }  // the bond that lends an assistant
    void setXianYuanItem(const XianYuanRow* bond) { player_->assistBond = bond; }
    std::uint32_t getXianYuanPartnerID() const;  // 0 for none
    void setXianYuanPartnerID(std::uint32_t partnerID);

    // --- time
    void setServerTimeMistake(std::uint32_t serverSeconds);
    std::uint32_t getNowForServerTime() const;

private:
    struct OfPlayer {
        packet::UserInfo info;                   // its points stand below
        std::array<std::uint32_t, 23> points{};  // by PlayerPoint
        std::uint32_t areaRankForAward = 0;
        std::uint16_t curTaskID = 0, curTaskValue = 0, headImageID = 0;
        bool isLogined = false;
        GameContainer bag;
        PartnerAry partners;
        std::map<std::uint16_t, int> shreds;
        std::map<std::uint16_t, const XianYuanRow*> activedXianYuan;
        const XianYuanRow* assistBond = nullptr;
        std::uint32_t assistPartnerID = 0;
        std::int64_t serverTimeMistake = 0;
    };
    PerLogin<OfPlayer> player_;
};
extern PlayerInfoModule playerInfo;
