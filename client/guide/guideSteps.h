#pragma once
#include <span>
#include <string>

#include "model/enumerations.h"

// The tutorial as a table: at each step, where the player must tap. Nothing else is needed for a step: when its screen
// is open and a finger can reach the target, the overlay points at it; the tap ends the step.
struct GuideStep {
    int mainStep, subStep;  // MainStepType; sub-steps count from 1
    // The layout of the screen. A step may have a row for each of several screens.
    std::string screen;
    std::string target;  // a node of that screen; in lists, of the first row that has it
    struct {
        int shown = 0, tapped = 0;    // milestones that are reported then
        bool endsWithBattle = false;  // the tap only leads into one
        bool leadsBack = false;       // it only leads to the step's own screen, where the player isn't any more
    } more = {};
};

std::span<const GuideStep> guideSteps();
int subStepsOf(int mainStep);
// Whether the player can follow a main step to its end: there is room for whom he is to line up, for example. Nothing
// starts one that would end at a wall.
bool canBePlayed(int mainStep);
