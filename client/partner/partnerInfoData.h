#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/lib/onAnswer.h"
#include "client/lib/perLogin.h"
#include "engine/gameTable.h"
#include "model/packets/partner.h"
#include "model/tables/partnerTables.h"

struct Partner;
struct SpecialEquipmentAddition;

// A kind of partner.
struct PartnerTypeInfo : PartnerTypeRow {
    std::map<std::uint16_t, std::string> XiaYuanTable;  // his bonds: id and name
};

// A partner template: one advance step of a kind. Everyone who shows or owns it shares the one record.
struct PartnerItemInfo : PartnerTemplateRow {
    static constexpr std::uint16_t atkSpeed = 255;
    static constexpr std::uint8_t xingji = 1;
    std::string shredName;
    std::uint8_t type = 0;  // PartnerType, the race
    const std::map<std::uint16_t, std::string>* XiaYuanTable = nullptr;
    std::vector<const SpecialEquipmentAddition*> SpecialEqupmentAdditions;  // pieces that were made for him
};

// What an advance takes besides coins.
struct AdvanceInfo {
    struct Need {
        std::uint8_t type = 0;  // GetGameItemType
        std::uint16_t itemid = 0;
        std::uint32_t number = 0;
    };
    std::vector<Need> needItemSet;
    std::uint16_t level = 0;  // that the partner needs
    bool is_myself = false;
};

// What the affinity of a general adds to his partners.
struct HaoGanJiaCheng {
    std::uint32_t atk = 0, def = 0, hp = 0;
};

// A general: a kind of partner of copper quality or better, with the player's affinity.
struct MingJiang {
    std::uint32_t fuid = 0;
    std::uint8_t haoGanLevel = 0;
    std::uint32_t haoGanExp = 0;  // within the level
};

// The partner tables. Whatever is looked up and not found is nullptr, unless it says otherwise.
struct PartnerInfoDataModule {
    const PartnerItemInfo* getPartnerItemInfo(std::uint16_t templateID) const;
    // The steps of a kind, the first step first.
    const std::vector<const PartnerItemInfo*>& getPartnerTemplateByTypeID(std::uint32_t fuid) const;
    const PartnerItemInfo* getNextJinJiePartnertemplateData(std::uint32_t fuid, int jinjie) const;
    std::string getPartnerNameByFuID(std::uint32_t fuid) const;
    std::uint16_t getPartnerImageByFuID(std::uint32_t fuid) const;
    std::uint8_t getPartnerQualityByID(std::uint32_t fuid) const;

    const MonsterRow* getMonsterItemInfo(std::uint16_t monsterID) const;
    const TianFuRow* getTianFuInfo(std::uint16_t talentID) const;

    std::optional<std::uint32_t> getUpGradNeedExpBy(std::uint16_t level, std::uint8_t quality) const;
    // What the template's next step takes.
    std::optional<AdvanceInfo> getAdvanceDataByCount(const PartnerItemInfo& info) const;

    // Generals. Class and quality of a kind are those of its first step.
    bool isMingJiang(std::uint32_t fuid) const;
    bool isMingJiangFullLv(std::uint32_t fuid, int level) const;
    const std::vector<FairyMagicRow>& getMingJiangShuXingByID(std::uint32_t fuid) const;  // level 1 first
    const FairyMagicRow* getInfoByPartnerFidAndLv(std::uint32_t fuid, int level) const;
    const FairyMagicRow* getFairyMagicInfo(std::uint8_t zhiYe, std::uint8_t quality, int level) const;
    // What the player's affinity adds to partners of that template now.
    std::optional<HaoGanJiaCheng> getHaoGanJiaChengAry(const PartnerItemInfo& info) const;
    const std::map<std::uint32_t, MingJiang>& getMingJiangListAry() const { return player_->generals; }
    void setMingJiangList(const MingJiang& general) { player_->generals[general.fuid] = general; }

    // --- the player's partners (partnerPackets.cpp)
    void sendGetPartner(std::uint8_t kind, std::uint8_t count, bool limited = false, bool free = false);
    void sendQingXian();
    // A partner grows; `answered` runs once he has.
    void sendStrengthenPartner(std::uint32_t partnerID, const std::vector<std::uint32_t>& consumedIDs,
                               std::function<void()> answered);
    void sendStrengthenPartnerSoul(std::uint32_t partnerID, std::uint16_t count, std::function<void()> answered);
    void sendImmolateAdvance(std::uint32_t partnerID, std::function<void()> answered);
    void sendShengXingPartner(std::uint32_t partnerID, std::uint32_t itemID);
    // A gift of the bag, or all of them.
    void sendAddPartnerHaoGan(std::uint32_t fuid, std::uint32_t itemID, bool all, std::function<void()> answered);
    void sendHaoGanHuHuan(std::uint32_t first, std::uint32_t second, std::function<void()> answered);  // kinds
    void sendCompositePartner(std::uint16_t templateID);

    void receivePartnerList(const packet::PartnerList& list);
    void receiveNewPartner(const packet::NewPartner& partner);
    void receiveRemovePartner(const packet::RemovePartner& partner);
    void receiveUpdatePartnerExp(const packet::UpdatePartnerExp& update);
    void receiveUpdatePartnerLv(const packet::UpdatePartnerLv& update);
    void receiveUpdatePartnerProperty(const packet::UpdatePartnerProperty& update);
    void receiveGetPartner(const packet::PartnerGot&);
    void receiveTenPartner(const packet::TenPartner& guests);
    void receiveQingXianResult(const packet::QingXianResult&);
    void receiveStrengthenPartner(const packet::PartnerStrengthened& answer);
    void receiveStrengthenPartnerSoul(const packet::PartnerStrengthenedBySoul& answer);
    void receiveImmolateAdvance(const packet::PartnerAdvanced& answer);
    void receiveShengXingPartner(const packet::PartnerShengXing& answer);
    void receiveMingJiangList(const packet::MingJiangList& list);
    void receiveAddPartnerHaoGan(const packet::PartnerHaoGanAdded& answer);
    void receiveHaoGanHuHuan(const packet::HaoGanHuHuan& answer);
    void receivePartnerShred(const packet::PartnerShreds& list);
    void receiveUpdatePartnerShred(const packet::UpdatePartnerShred& update);

    // A partner who came by a fight. One whom the player has already stays as he is.
    void addWonPartner(std::uint32_t partnerID, std::uint16_t templateID, std::uint16_t level);

    // Not while he stands in the line-up or assists.
    bool partnerCanDelete(std::int64_t partnerID) const;

    // Those chosen to be consumed: five at most, each once, and nobody who has gone since.
    using PartnerAry = std::vector<std::shared_ptr<Partner>>;
    void setSelectedConsumePartnerSet(std::int64_t partnerID);
    void removeSelectConsumePartner(std::int64_t partnerID) { std::erase(player_->selected, partnerID); }
    bool getPartnerIsHave(std::int64_t partnerID) const;
    PartnerAry getSelectedConsumePartnerSet() const;
    std::vector<std::uint32_t> getSelectedConsumePartnerIdSet() const;
    void clearSelectedConsumePartnerSet() { player_->selected.clear(); }
    // The exp that they give, and as many coins as it costs.
    std::uint32_t getConsumePartnerExpAndNeedTongQian() const;

    using Templates = std::map<std::uint16_t, PartnerItemInfo>;                  // by template id
    using Steps = std::map<std::uint32_t, std::vector<const PartnerItemInfo*>>;  // by kind
    using Kinds = std::map<std::uint32_t, PartnerTypeInfo>;
    const FromTables<Kinds> partnerTypeInfoAry{readKinds};
    const FromTables<Templates> partnerItemInfoAry{readTemplates};
    const FromTables<Steps> partnerItemAdvanceInfoAry{readSteps};

private:
    static Kinds readKinds();
    static Templates readTemplates();
    static Steps readSteps();
    const PartnerItemInfo* firstStep(std::uint32_t fuid) const;
    const std::vector<FairyMagicRow>& affinity(std::uint8_t zhiYe, std::uint8_t quality) const;
    std::shared_ptr<Partner> add(std::uint32_t partnerID, std::uint16_t templateID, std::uint16_t level);
    void waitForGrowth(std::function<void()> answered);
    void guestsHaveCome();
    template <class Answer>
    void strengthened(const Answer& answer);
    void grown();

    struct OfPlayer {
        std::map<std::uint32_t, MingJiang> generals;
        OnAnswer<> generalAnswered, grown;
        std::vector<std::int64_t> selected;
        std::uint16_t composed = 0;  // of whom pieces are becoming a whole one
        bool awaitsGuests = false;   // of a draw
    };
    PerLogin<OfPlayer> player_;
};
extern PartnerInfoDataModule partnerInfoData;
