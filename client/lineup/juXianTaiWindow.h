#pragma once
#include <array>
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "client/lib/window.h"

struct Partner;

// The line-up's hub: who fights and who helps, the chosen one with all that he wears, and the bench.
//   juXianTaiWindow.cpp  heads, the chosen partner, and who takes a place
//   hubEquipment.cpp     his six things
//   hubBench.cpp         the bench, and the bonds of all who fight
class JuXianTaiWindow : public Window {
public:
    void pushWindow();
    std::shared_ptr<Partner> getSelectedPartner() const;

private:
    static constexpr int assistantHead = 7, benchHead = 8;
    struct Head {
        std::int64_t partnerID = 0;
        bool open = false;
        int level = 0;  // that opens it
    };

    void showData() override;
    std::array<Head, assistantHead> heads() const;
    void showHeads();
    void select(int head);
    void showPartner(const Partner* partner);
    void showTraits(const Partner& partner);
    void celebrate(const Partner& partner, std::set<std::string> lit);
    void tapAvatar();
    void choosePartner(std::function<void(const std::shared_ptr<Partner>&)> chosen);
    void place(const std::shared_ptr<Partner>& newcomer);
    void followTutorial();

    // --- hubEquipment.cpp
    void showEquipment(const Partner* partner);
    void tapEquipment(int slot);
    void chooseEquipment(int slot);
    void equip(std::uint32_t itemID);
    void equipAll();

    // --- hubBench.cpp
    void showBench();
    void tapBench(int place);
    void showBonds();

    struct State {
        int head = 1;
        Weak<Layout> bench;
        // Of the partner who was shown last: what has become more or lit up since then is celebrated.
        std::int64_t partnerID = 0;
        std::uint32_t power = 0;
        std::set<std::string> lit;
    };
    PerOpening<State> now_{*this};
    double lastEquipAll_ = -100;
};
inline JuXianTaiWindow juXianTaiWindow;
