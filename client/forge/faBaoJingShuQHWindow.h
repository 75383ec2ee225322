/*
 * The window where one treasure eats others; its state lasts for one opening, and the chosen food
 * is not part of it.
 */
#pragma once
#include "client/common/runningBar.h"
#include "client/lib/window.h"

struct PlayerItem;

// Treasures and scriptures are strengthened: they eat others of their kind.
class FaBaoJingShuQHWindow : public Window {
public:
    void pushWindow(std::uint32_t itemID);

private:
    void showData() override;
    void showExp(const PlayerItem& treasure);
    void showMaterials(const PlayerItem& treasure);
    void closed() override;

    void addAutomatically();
    void strengthen();

    struct State {
        // An ID instead of a pointer, so that each use looks the item up again.
        std::uint32_t itemID = 0;
        RunningBar exp;
    };
    PerOpening<State> now_{*this};
};
extern FaBaoJingShuQHWindow faBaoJingShuQHWindow;
