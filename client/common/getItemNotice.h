#pragma once
#include <optional>

#include "client/common/noticeQueue.h"
#include "client/common/rewardSlot.h"

class Screen;

// Small notices of what was just gained. They rise over the running scene, one after another, and go by themselves.
// What a fight brings waits until it is over, and what comes with new partners until their cards have gone.
class GetItemNotice {
public:
    // Nothing happens until the player has entered the game. Without a place they rise at the left edge.
    void addNotice(const Reward& gain, std::optional<Point> place = {});
    // The same for a window that tells its gains by itself.
    void tell(const Reward& gain, std::optional<Point> place = {});

private:
    static bool mustWait();

    NoticeQueue queue_{0.3f, mustWait};
};
extern GetItemNotice getItemNotice;

// A window that tells by itself what the player has got: while it is open, no notices rise. With `wait` those of other
// gains come once it has closed.
//     static const TellsGains tellsGains{lianHuaLuWindow};
class TellsGains {
public:
    enum Notices { drop, wait };
    explicit TellsGains(const Screen& window, Notices notices = drop);
    static bool anyOpen(Notices notices);

private:
    const Screen& window_;
    Notices notices_;
    const TellsGains* next_;
};
