#pragma once
#include "client/client.h"
#include "engine/scheduler.h"

// The busy indicator: shown from a request until its reply, above all windows and below alerts. It keeps touches from
// the rest, for a moment also when the reply is quick: the second tap of a double tap would ask again. When no reply
// comes, it goes, and the server is asked for the player's state.
class SmallLoading {
public:
    // With `relogin`, a player who waited in vain has to log in again.
    void startLoading(bool relogin = false);
    void endLoading();
    bool isLoading() const { return bool(sign_); }

    float timeOut = 10;  // in seconds

private:
    void giveUp();

    Weak<Node> shield_, sign_;
    double began_ = 0;
    Scheduler::Timer timer_ = 0;
    bool relogin_ = false;
};
extern SmallLoading smallLoading;
