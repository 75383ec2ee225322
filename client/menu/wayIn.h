#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "client/lib/sceneModule.h"
#include "client/lib/window.h"
#include "model/enumerations.h"

// Where a way in leads, and what it is told: where to put a window, and whom to tell when what it opened has closed.
// False: nothing opened.
struct Visit {
    Node* parent = nullptr;
    int depth = 0;
    std::function<void()> closed = nullptr;
};
using Door = std::function<bool(const Visit&)>;

// Opens a window with these arguments: opens(shopWindow, ShopWndType::juBaoPeng). A scene:
// enters(SceneID::XiuXianSceneID).
template <class AnyWindow, class... Arguments>
Door opens(AnyWindow& window, Arguments... arguments) {
    return [&window, arguments...](const Visit& visit) {
        if constexpr (requires { window.setEndFun(visit.closed); })
            if (visit.closed) window.setEndFun(visit.closed);
        return window.show(visit.parent, visit.depth, [&] { window.pushWindow(arguments...); });
    };
}
Door enters(SceneID::Value scene);

// How a feature is entered. It says so itself, in one line of its own folder:
//
//     const WayIn wayIn({.system = SysytemID::YouJian,
//                        .door = opens(mailWindow),
//                        .waits = [] { return mailData.getUnreadMailsCount() > 0; }});
//
// The hub's buildings, the ring menu and the buttons for activities have their places and their order, and find the
// rest here. Where nobody has said anything yet, a tap is answered with a few words.
class WayIn {
public:
    struct Told {
        int system = 0;                // SysytemID, for a building or an entry of the ring menu
        int ringEntry = 0;             // the same, for an entry that leads elsewhere than the building of its name
        std::string_view button = {};  // or a button of the hub
        Door door = nullptr;
        // Whether something waits there: a red dot or a light tells it.
        bool (*waits)() = nullptr;
        // For an activity, whether its button shows now.
        bool (*shown)() = nullptr;
        // The hub rests while a window covers all of it.
        bool hidesHub = false;
    };
    explicit WayIn(Told told);
    WayIn(const WayIn&) = delete;
    WayIn& operator=(const WayIn&) = delete;

    // Nothing that anybody has told: an empty one.
    static const Told& to(int system);
    static const Told& to(std::string_view button);
    static const Told& toRingEntry(int system);

private:
    template <class Place>
    static const Told& find(Place Told::*place, Place wanted);

    Told told_;
    const WayIn* next_;
};

// While the player's level is too low for a system.
bool opensLater(int system);
// "27级开启的", to stand before its name; empty once it is open.
std::string openingLevel(int system);
// False, after a few words, as long as it opens later.
bool mayOpen(int system);
// Goes through a door, or says that there is none.
bool go(const Door& door, const Visit& visit);
