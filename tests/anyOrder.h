#pragma once
#include <fstream>
#include <set>
#include <string>
#include <vector>

#include "engine/random.h"
#include "tests/eavesdropper.h"
#include "tests/randomFinger.h"
#include "tests/wholeClient.h"

struct SameMorning {
    SameMorning();
    const std::uint64_t seed;
    const double minutes;  // to play
};

// The whole game, played without a plan: nothing that anybody does, in whatever order, may end it or leave it hanging.
//     SEED=7 MINUTES=600 build/check/tests --gtest_filter=AnyOrder.NothingEndsTheGame
// plays longer, and otherwise.
class AnyOrder : protected SameMorning, public WholeClient {
protected:
    // The client reaches the server by way of him who listens.
    AnyOrder();

    // To these players everything is open.
    void logIn(int number);
    void logInSomebody() { logIn(static_cast<int>(chance.between(1, 4))); }

    // All windows that scripts can open, but for those that pretend to be somebody else's, or never close.
    std::vector<std::string> samples();
    // Some lines can't be done at any moment.
    void tell(const std::string& lines);
    // What the log has told since the last time, each complaint once.
    std::string complaints();
    void letGoOn(float seconds);

    // What somebody else, or the world, does meanwhile.
    void happen();
    // The client has to know exactly what the server knows.
    void compare();
    // Whether it can go on like this.
    void look();

    engine::Random chance{seed};
    RandomFinger finger{seed, [this](float seconds) { letGoOn(seconds); }};
    Eavesdropper wire{server.port()};

private:
    bool pollOthers() override { return wire.poll(); }

    std::ifstream log;
    std::set<std::string> told;
    std::set<int> known;
    std::string where;
    int sameFor = 0;
    double busySince = 0, awaySince = 0;
};
