#pragma once
#include <cstdint>
#include <string_view>

#include "client/client.h"
#include "client/lib/perLogin.h"
#include "engine/scheduler.h"
#include "model/enumerations.h"

struct GuideStep;
class GuideMask;

// The tutorial: a chain of steps for a new role, and short ones when a system opens. Screens need no code for it: a row
// in guideSteps.cpp says which node of which layout the player must tap, the overlay appears there as soon as a finger
// can reach it, and the tap leads on to the next row.
//
// A screen asks only if it does something else during the tutorial:
//     if (guideWindow.getIsGuide()) ...                          // a step runs
//     if (guideWindow.isAt(MainStepType::DuoBao, 4)) ...         // this one
//     if (guideWindow.getWindow()) ...                           // the player must tap one place: no scrolling now
class GuideWindow {
public:
    bool getIsGuide() const { return running_ && belongsToPlayer(); }
    // Ends the tutorial early.
    void setIsGuide(bool running);
    int getMainStep() const { return mainStep_; }
    int getSubStep() const { return subStep_; }
    bool isAt(int mainStep, int subStep = 1) const;
    Node* getWindow() const;
    // Whether the player must tap this node of the screen that shows.
    bool pointsAt(std::string_view node) const;

    // The layout in which the player has to tap next; empty without a tutorial.
    std::string_view screen() const;

    // Starts a main step at its first sub-step, in place of the one that runs, and tells the server.
    void initStep(MainStepType::Value mainStep);
    // The player did what he was shown. Taps on a target do this by themselves.
    void goNextStep();
    // The same for a step that ends in another way than by its target.
    void endStep(int mainStep, int subStep = 1);
    // For the end of each battle of the campaign.
    void battleEnded();

    // Starts the step of a system that has just opened. Answers the one that has a building on the hub's wheel, or 0.
    int judgeIsGuide();
    // After each level-up: starts the step of that level, if it has one, and answers whether it does.
    bool judgeLevelGuide();

    // Reports how far new players come.
    void monitor(int milestone);

private:
    // Whose tutorial runs, and on which game server.
    struct Owner {
        std::uint32_t serverID = 0;
        std::uint64_t playerID = 0;
        bool operator==(const Owner&) const = default;
    };
    static Owner currentPlayer();
    bool belongsToPlayer() const;

    void reportStep() const;
    void look(float seconds);
    void show(const GuideStep& step, const Rect& hole);
    void close();

    int mainStep_ = 0, subStep_ = 0;
    bool running_ = false, newRole_ = false, reported_ = false;
    Weak<GuideMask> mask_;
    Rect hole_;            // where the target was in the last frame
    float restedFor_ = 0;  // seconds since it moved
    Scheduler::Timer looking_ = 0;

    // A log-out doesn't end the tutorial: it goes on when the same player comes back. For another one it is over,
    // unless it was started for him.
    Owner owner_;
    struct OfPlayer {
        bool started = false;
    };
    PerLogin<OfPlayer> player_;
};
extern GuideWindow guideWindow;
