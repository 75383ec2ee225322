#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "client/lib/perLogin.h"
#include "model/packets/formation.h"

struct Partner;

// Who fights for the player, and on which place. Whoever wants to know whether a partner is deployed asks here. A place
// whose partner has gone counts as empty.
//
// Each trial race has a line-up of its own, which only this client knows. While the player edits one (trial mode), it
// stands in for the line-up in all questions and changes.
struct FormationDataModule {
    using Formation = std::map<int, std::int64_t>;  // partner ids by place, 1 to 6; 0 for nobody

    // --- questions. Places are -1 for somebody who has none.
    bool partnerIsFormation(std::int64_t partnerID) const { return getPartnerPos(partnerID) > 0; }
    bool partnerIsYuanZhu(std::int64_t partnerID) const;  // the assistant
    int getPartnerPos(std::int64_t partnerID) const;
    int getSmallPartnerPos(std::int64_t partnerID) const;  // on the bench
    bool isDeployed(std::int64_t partnerID) const;         // fights, assists or sits on the bench
    bool checkCanFormation(const Partner& partner) const;  // nobody of his kind is deployed: two never are
    int getUpFormationNum() const;                         // how many fight
    int getOpenFormationNum() const;                       // how many might, at this level
    bool getNewUpFormation() const { return getUpFormationNum() < getOpenFormationNum(); }
    std::vector<std::uint16_t> getFormationPartnerTemplate() const;  // of those who fight, by place

    // What battles take: the open places of the line-up, also in trial mode.
    Formation getFormationInfoAry() const { return present(player_->lineUp); }
    // What the line-up screen shows: that of the trial while the player edits one.
    Formation getShownFormation() const { return present(active()); }
    Formation getSmallPartnerAry() const { return present(player_->bench); }

    // --- changes. From 0 a partner comes in, to 0 he leaves; on an occupied place he changes with who stands there.
    // Who replaces somebody from the line-up, or the assistant, exchanges equipment with him.
    void sendChangeFormation(int from, int to, std::uint32_t partnerID);
    void sendChageSmallPartner(int from, int to, std::uint32_t partnerID);
    void sendSetXianYuan(std::uint16_t bondID, std::uint32_t partnerID);  // the assistant, and who lends him

    void receiveFormationList(const packet::FormationList& list);
    void receiveChangeFormation(const packet::FormationChanged& answer);
    void receiveSmallPartnerInfo(const packet::SmallPartnerList& list);
    void receiveChageSmallPartner(const packet::SmallPartnerChanged& answer);
    void receiveSetXianYuan(const packet::SetXianYuan& answer);

    // --- trials. A race is a ShiLianType.
    // Begins trial mode; 0 ends it and keeps the line-up for the next time.
    void setCurrShiLianType(int race);
    int getCurrShiLianType() const { return player_->trialMode; }
    int getExcludedRace() const;  // the PartnerType that may not fight there
    int getChosenRace() const { return player_->trialRace; }
    // The race that the player tries next, and who fights there: those of the main line-up who may, until he changes
    // it.
    void chooseShiLian(int race) { player_->trialRace = race; }
    Formation getCurrShiLianPartnerFormationAry() const { return lineUpFor(player_->trialRace); }
    bool fightsInTrial(std::int64_t partnerID) const;
    // Stores the line-ups of all trials, which go by the player's name: he has a new one.
    void keepTrials() const;
    // Who may fight there: those of the trial's line-up first, then by quality, level and exp.
    std::vector<std::shared_ptr<Partner>> getCurrShiLianPartnerAry() const;

private:
    const Formation& active() const {
        return player_->trialMode ? player_->trials[player_->trialMode] : player_->lineUp;
    }
    Formation mainFor(int race) const;
    Formation lineUpFor(int race) const;
    static Formation present(const Formation& places);
    void placed(int place, std::int64_t heldThere);

    struct OfPlayer {
        Formation lineUp, bench;
        std::map<int, Formation> trials;  // by race, of those that the player has changed
        int trialMode = 0, trialRace = 0;
        // Who waits for the server's answer, and where: 0 is the assistant's place.
        std::pair<int, std::int64_t> placed{};
    };
    PerLogin<OfPlayer> player_;
};
extern FormationDataModule formationData;
