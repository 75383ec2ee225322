#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

struct Partner;
struct Stage;

// Somebody who plays by simple rules. He asks for what the client's screens offer, and knows no more than they show.
class OrdinaryPlayer {
public:
    // `pass` lets so many seconds go by.
    explicit OrdinaryPlayer(std::function<void(double seconds)> pass) : pass_(std::move(pass)) {}

    // Looks after all that he owns, then fights once. Without stamina he rests.
    void playOn();

    int wins = 0, losses = 0;
    std::vector<std::shared_ptr<Partner>> fighters() const;

private:
    void claimChests();
    void emptyBag();
    void partWithSpareOnes();
    void giveGifts();
    void recruit();

    // --- those who fight
    void lineUp();
    void offerSpareOnes();
    bool advance();
    bool raiseLowest();
    void equip();
    bool strengthenLowest();

    // --- the campaign
    struct Goal {
        const Stage* stage;
        int difficulty;
    };
    static int difficultyOf(const Goal& goal);
    std::optional<Goal> choose() const;
    bool isTooHard(const Goal& goal) const;
    bool hasStamina(const Stage& stage);
    void fight(const Goal& goal);

    struct Defeat {
        int stageID = 0;
        double power = 0;  // that wasn't enough
    };
    std::map<int, Defeat> defeats_;  // the last one at each difficulty
    std::function<void(double)> pass_;
};
