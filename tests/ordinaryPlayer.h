#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct Partner;
struct Stage;

// Somebody who plays by simple rules. He asks for what the client's screens offer, and knows no more than they show.
class OrdinaryPlayer {
public:
    // `pass` lets so many seconds go by.
    explicit OrdinaryPlayer(std::function<void(double seconds)> pass) : pass_(std::move(pass)) {}

    // Looks after all that he owns and wherever something waits, then fights once. Without stamina he rests.
    void playOn();

    std::vector<std::shared_ptr<Partner>> fighters() const;
    std::shared_ptr<Partner> lowestFighter() const;
    struct Deeds {
        int wins = 0, losses = 0;   // in fights that he has watched
        double rested = 0;          // seconds in which there was nothing to do
        std::map<int, int> uses;    // of each system: SysytemID
        std::map<int, int> bosses;  // by stage: how many of a hundred first tries he would have won
    } deeds;

    // --- for his habits
    // He has done something there that took so long.
    void use(int system, double seconds = moment);
    void look() { pass_(moment); }
    // One wave after another, as the client fights them. True if he has won them all.
    bool fightWaves(const std::map<int, std::int64_t>& lineUp, const std::vector<std::string>& waves,
                    std::int64_t assistantID = 0);
    bool playStage(const Stage& stage, int difficulty);

    // What a tap and a look at its answer take, and a fight that he skips.
    static constexpr double moment = 2, skippedFight = 10;

private:
    // What he does in the systems that are open to him (ordinaryPlayerHabits.cpp).
    void followHabits();

    void claimChests();
    void emptyBag();
    void giveGifts();
    void recruit();

    // --- those who fight
    void lineUp();
    void offerSpareOnes();
    bool advance();
    bool raiseLowest();

    // --- what they wear (ordinaryPlayerForge.cpp)
    // Those that answer have spent something, if they could.
    void equip();
    std::uint32_t spareCoins() const;
    bool strengthenLowest();
    bool feedTreasure();
    bool refineTreasure();
    bool setGem();
    bool reforge();
    void partWithSpareOnes();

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
