#pragma once
#include "client/client.h"
#include "engine/scheduler.h"

// The busy indicator: shown from a request until its reply, over a mask that keeps touches from the rest. When no reply
// comes, it goes, and the server is asked for the player's state.
class SmallLoading {
public:
    // On the running scene unless told. With `relogin`, a player who waited in vain has to log in again.
    void startLoading(Node* parent = nullptr, bool relogin = false);
    void endLoading();
    bool isLoading() const { return bool(node_); }

    float timeOut = 10;  // in seconds

private:
    void giveUp();

    Weak<Node> node_;
    Scheduler::Timer timer_ = 0;
    bool relogin_ = false;
};
inline SmallLoading smallLoading;
