#pragma once
#include <algorithm>
#include <functional>
#include <initializer_list>

#include "client/client.h"
#include "model/enumerations.h"

// What the hub and the ring menu ask of the tutorial, and tell it. The tutorial sets these functions; without it no
// step runs and nothing points anywhere.
inline struct GuideHooks {
    struct Step {
        int main = 0;  // MainStepType; 0 while no step runs
        int sub = 1;
        bool operator==(const Step&) const = default;
    };
    // Where an overlay leaves a hole, and where its finger points.
    struct Hint {
        Step step;
        Rect hole;  // in the design area
        Point finger;
        int tipCorner = 1;                          // 1 left-top, 2 right-top, 3 left-bottom
        bool tip = true;                            // the step's text shows
        enum Edge { middle, right } edge = middle;  // right: moves with the window's right edge
    };

    std::function<Step()> current = [] { return Step{}; };
    std::function<bool()> overlayIsOpen = [] { return false; };
    std::function<void(const Hint& hint, Node* parent, int depth)> show = [](const Hint&, Node*, int) {};
    // Closes the overlay and begins the next step.
    std::function<void()> goNextStep = [] {};
    std::function<void(int milestone)> monitor = [](int) {};
    // Starts the step of a newly opened system. Answers the one that has a building on the wheel, or 0.
    std::function<int()> judgeIsGuide = [] { return 0; };

    // A control was tapped: if the running step is one of these, it ends.
    void tapped(std::initializer_list<Step> steps, int milestone = 0) const {
        if (current().main == 0 || std::ranges::find(steps, current()) == steps.end()) return;
        if (milestone) monitor(milestone);
        goNextStep();
    }
} guideHooks;
