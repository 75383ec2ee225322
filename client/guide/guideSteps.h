#pragma once
#include <string>
#include <vector>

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
        std::string leadsTo = {};     // another screen, for whoever isn't there: such rows belong to no step
    } more = {};
};

// Where the player must tap at a step, and after that on his way to its screen, from the last tap to the first.
std::vector<const GuideStep*> guideRows(int mainStep, int subStep);
int subStepsOf(int mainStep);
// The sub-step at which the player begins a main step, as far as he has come; 0 if he has reached its aim, or could not
// follow it to its end: there is no room for whom he is to line up, for example.
int firstSubStep(int mainStep);
