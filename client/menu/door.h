#pragma once
#include <functional>
#include <utility>

#include "client/lib/sceneModule.h"

// The way into a feature. Buildings, the ring menu and the hub's buttons are tables with one row each; connecting a
// feature is writing its door into its row:
//
//     {SysytemID::XianYou, opens(friendWindow)},
//     {SysytemID::JuBaoPen, opens(shopWindow, ShopWndType::juBaoPeng)},
//     {SysytemID::XiuXian, enters(SceneID::XiuXianSceneID)},
//
// A row without a door, or with one to a scene that nobody has written yet, answers a tap with a few words.
//
// A door is told where to put a window, and whom to tell when what it opened has closed. False: nothing opened.
struct Visit {
    Node* parent = nullptr;
    int depth = 0;
    std::function<void()> closed = nullptr;
};
using Door = std::function<bool(const Visit&)>;

template <class Window, class... Arguments>
Door opens(Window& window, Arguments... arguments) {
    return [&window, arguments...](const Visit& visit) {
        window.setEndFun(visit.closed);
        window.pushWindow(arguments...);
        window.addToParent(visit.parent, visit.depth);
        return window.isOpen();
    };
}
Door enters(SceneID::Value scene);

// Goes through a door, or says that there is none.
bool go(const Door& door, const Visit& visit);
