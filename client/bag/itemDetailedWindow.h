#pragma once
#include <memory>

#include "client/lib/window.h"

struct ItemTemplate;
struct PlayerItem;

// All about an item: one that somebody owns, or what a template would be. What has no attributes is told in a line.
//
//     openOver(getWindow(), itemDetailedWindow, item);                            // to look at
//     openOver(getWindow(), itemDetailedWindow, item, ItemDetailedWindow::Worn);  // with what its owner can do
//     openOver(getWindow(), itemDetailedWindow, templateID);
class ItemDetailedWindow : public Window {
public:
    enum Buttons : std::uint8_t { None, Worn, InBag };

    void pushWindow(const std::shared_ptr<PlayerItem>& item, Buttons buttons = None);
    // For sale: `buy` is what its button does.
    void pushWindow(std::uint16_t templateID, std::function<void()> buy = nullptr);
    // Told whether the player wants another piece in its place.
    void setEndFun(std::function<void(bool change)> endFun);

private:
    void bindButtons();
    void showData() override;
    void showStory(const ItemTemplate& info);
    void showAttributes(const PlayerItem& item);
    void showSkill(const ItemTemplate& info);
    void showSuit(const PlayerItem& item);
    float showPartners(const ItemTemplate& info);
    void arrange(float partnersHeight);

    void takeOff();
    void change();
    void sell();

    struct State {
        std::shared_ptr<PlayerItem> item;
        Buttons buttons = None;
        bool equipment = false;  // else it is told in a line
    };
    PerOpening<State> now_{*this};
    bool change_ = false;
};
extern ItemDetailedWindow itemDetailedWindow;
