#pragma once
#include <memory>
#include <utility>

#include "client/client.h"

// What a module knows about the logged-in player. A log-out forgets it for all modules at once, so nobody writes
// clean-up code and the next account never sees the last one's mail:
//
//     struct OfPlayer { std::vector<Mail> mails; };
//     PerLogin<OfPlayer> player_;
//     ... player_->mails ...
class PerLoginBase {
public:
    PerLoginBase(const PerLoginBase&) = delete;
    PerLoginBase& operator=(const PerLoginBase&) = delete;

protected:
    PerLoginBase() : next_(std::exchange(first, this)) {}
    ~PerLoginBase() = default;  // modules live as long as the program

private:
    friend void forgetPlayer();
    virtual void forget() = 0;

    static constinit PerLoginBase* first;
    PerLoginBase* next_;
};

void forgetPlayer();

template <class T>
class PerLogin final : PerLoginBase {
public:
    T* operator->() const { return held_.get(); }
    T& operator*() const { return *held_; }

private:
    // A log-out may come from inside a call that still uses the old data.
    void forget() override { destroyLater(std::exchange(held_, std::make_shared<T>())); }

    std::shared_ptr<T> held_ = std::make_shared<T>();
};
