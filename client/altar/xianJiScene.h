#pragma once
#include <array>
#include <memory>
#include <vector>

#include "client/lib/sceneModule.h"
#include "client/partner/partnerChange.h"

struct Partner;

// The altar. One row of heads serves all its tabs:
//   xianJi.cpp      up to three partners are offered at a time, or all cheap ones at once
//   chuanCheng.cpp  one of two partners of the same name inherits what the other has become
// The third tab shows what each could be one step further, and leads to where he takes it.
class XianJiScene : public SceneModule {
public:
    XianJiScene() : SceneModule(SceneID::XianJiSceneID, {}) {}
    // The daily tasks lead there.
    void onJinJie() { openTab(JinJie); }

protected:
    void build() override;
    void showData() override;
    void timelineEnded(const std::string& timeline) override;

private:
    using PartnerAry = std::vector<std::shared_ptr<Partner>>;
    enum Tab : std::size_t { XianJi, JinJie, ChuanCheng };
    struct State {
        std::size_t tab = XianJi;
        std::array<std::int64_t, 3> offerings{};  // partner ids, 0 for an empty seat
        std::uint32_t daoHun = 0;                 // what the last offerings gave
        std::int64_t chosenID = 0;                // who is to inherit, or to advance
        bool keeps = false;                       // he pays to save a part of the donor's exp
        std::int64_t risenID = 0;                 // who has just inherited, and what he was before
        PartnerMoment before;
    };

    void openTab(std::size_t tab);
    void showHeads();
    void tapHead(std::int64_t partnerID);
    bool isChosen(std::int64_t partnerID) const;

    // --- offerings
    PartnerAry mayBeOffered() const;
    std::vector<std::int64_t> cheapOnes() const;
    void takeSeat(const Partner& partner);
    void showOfferings();
    void offer();
    void offerAllCheap();
    void immolate(const std::vector<std::int64_t>& partnerIDs, bool all);

    // --- advance
    PartnerAry mayAdvance() const;
    void showAdvance();

    // --- inheritance
    PartnerAry mayInherit() const;
    void showInheritance();
    void inherit();
    void showRisen(std::int64_t heirID);

    PerOpening<State> now_{*this};
};
extern XianJiScene xianJiScene;

// What the altar does. The part about offering all at once belongs to the offerings.
class XianJiHelp : public Window {
public:
    void pushWindow(bool offerings);
};
extern XianJiHelp xianJiHelp;
