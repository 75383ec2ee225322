#pragma once
#include <memory>
#include <vector>

#include "client/lib/window.h"
#include "model/packets/itemEquipment.h"

struct Partner;
struct PlayerItem;
struct SpecialEquipmentAddition;

// Equipment is made of materials, and these of others: the player walks from what he wants down to what he lacks. For a
// partner it shows the pieces that were made for him, and puts them on.
class ZhuanShuZhuangBeiWindow : public Window {
public:
    // A partner's template, or 0 and the item to make.
    void pushWindow(std::uint16_t partnerTemplateID, std::uint16_t itemID, int firstTab = 1);
    // Told whether anything was made.
    void setEndFun(std::function<void(bool composed)> endFun);

    void onComplete(const packet::EquipmentComposited& answer);

private:
    void showData() override;

    void select(int kind);
    void walk(std::vector<std::uint16_t> path);
    void appear();
    void showPath();
    void showTree(std::uint16_t itemID);
    void showStages(std::uint16_t itemID);
    void compose();
    void equip();

    const SpecialEquipmentAddition* exclusivePiece(int kind) const;
    std::shared_ptr<Partner> wearer() const;
    int owned(std::uint16_t itemID) const;
    std::vector<std::shared_ptr<PlayerItem>> usedFor(std::uint16_t itemID) const;

    struct State {
        std::uint16_t partnerTemplateID = 0;
        int kind = 0;                     // the tab's EquipmentType; 0 without a partner
        std::vector<std::uint16_t> path;  // from what is to be made down to what is looked at
        bool moving = false;              // what is shown waits for an animation
    };
    PerOpening<State> now_{*this};
    bool composed_ = false;
};
extern ZhuanShuZhuangBeiWindow zhuanShuZhuangBeiWindow;
