#pragma once
#include <functional>
#include <memory>
#include <utility>

// Things that go on side by side, and what follows once all have ended. None of them knows of the others:
//
//     Steps both([] { next(); });
//     attacker.play("playerAttack", both.begin());
//     foe.injuredAction(hurt, 0, both.begin());
//     both.close();  // nothing more begins
class Steps {
public:
    explicit Steps(std::function<void()> then) : state_(std::make_shared<State>(std::move(then))) {}

    // Answers what has to be called at its end.
    std::function<void()> begin() const {
        ++state_->open;
        return [state = state_] { end(*state); };
    }
    void close() const { end(*state_); }

private:
    struct State {
        std::function<void()> then;
        int open = 1;  // until it is closed
    };
    static void end(State& state) {
        if (--state.open == 0) std::exchange(state.then, nullptr)();
    }
    std::shared_ptr<State> state_;
};
