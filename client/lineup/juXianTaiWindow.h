#pragma once
#include <functional>
#include <map>
#include <optional>

#include "client/lib/window.h"

struct Partner;

// The line-up: who fights, what he is worth and what he wears. Eight heads lead to the six who fight, the assistant and
// the bench; an empty place invites somebody.
class JuXianTaiWindow : public Window {
public:
    void pushWindow();

private:
    void showData() override;

    // --- heads: 1 to 6 fight, 7 assists, 8 is the bench
    struct Head {
        bool isOpen;
        int level;  // that opens it
        std::int64_t partnerID = 0;
    };
    Head headAt(int head) const;
    int headOf(std::int64_t fighter) const;  // 0 for nobody
    void arrangeFighters();
    void showHeads();
    void showPages();
    void select(int head);

    // --- who comes in
    using Place = std::function<void(std::uint32_t partnerID)>;
    void tapAvatar();
    void visit(const std::shared_ptr<Partner>& partner, const Place& place);
    void choosePartner(const Place& place);
    void placeInHead(int head, std::uint32_t partnerID);

    // --- the chosen one; nobody at an empty place and at the bench
    std::shared_ptr<Partner> getSelectedPartner() const;
    void showPartner(const Partner& partner);
    void showTags(const Partner& partner);

    // --- what he wears (juXianTaiEquipment.cpp)
    void showEquipment(const Partner* partner);
    void tapEquipment(int kind);
    void chooseEquipment(int kind);
    void equipBest();

    // --- the bench (juXianTaiBench.cpp)
    void showBench();
    void tapBench(int place);

    struct State {
        std::vector<std::int64_t> fighters;  // by head, from the first one
        int head = 1;
        Weak<Layout> bench;
        Point touchStart;
        // What the panel showed last, to celebrate what has become more.
        std::int64_t partnerID = 0;
        std::uint32_t power = 0;
        std::map<int, int> gains;  // by property, since the last picture
        std::vector<std::string> lit;
    };
    PerOpening<State> now_{*this};
    std::optional<double> equippedBest_;  // when the player last asked for it, for whom he sees
};
extern JuXianTaiWindow juXianTaiWindow;
