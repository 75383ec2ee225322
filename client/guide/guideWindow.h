#pragma once
#include <string_view>
#include <vector>

#include "client/client.h"
#include "client/lib/ownTimer.h"
#include "client/lib/perLogin.h"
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
    bool getIsGuide() const { return player_->running; }
    // Ends the tutorial early.
    void setIsGuide(bool running);
    int getMainStep() const { return player_->mainStep; }
    int getSubStep() const { return player_->subStep; }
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

    // --- when the game is closed. Each main step that begins is kept on the disk.
    // At a login: goes on with the main step in which the player left, or with the next one that he can still use.
    void goOn();
    // What he finds then, although it hasn't begun yet.
    void keepStep(int mainStep, bool filmIsOver = false) const;
    // What his last level brings, until he has read of it.
    void keepLesson() const;
    // Of the opening film: the first main step then begins with its battle.
    bool filmIsOver() const { return player_->filmIsOver; }

    // Reports how far new players come.
    void monitor(int milestone);

private:
    void begin(int mainStep);
    // At the first main step from this one on that has something left for the player.
    void beginFrom(int mainStep);
    void enter(int subStep);
    void look(float seconds);
    void show(const GuideStep& row);
    void close();

    struct OfPlayer {
        int mainStep = 0, subStep = 0;
        bool running = false, reported = false, filmIsOver = false;
        std::vector<const GuideStep*> rows;  // of this sub-step
        float seconds = 0;                   // since it began
        OwnTimer looking;

        Weak<GuideMask> mask;
        const GuideStep* row = nullptr;  // that a finger can reach
        Rect hole;                       // where it was in the last frame
        float restedFor = 0;             // seconds since it moved
    };
    PerLogin<OfPlayer> player_;
};
extern GuideWindow guideWindow;
