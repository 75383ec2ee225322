// Scripted runs start any main step of the tutorial by its number: `open guide2`.
#include <string>

#include "client/guide/guideWindow.h"
#include "client/home/homeScene.h"
#include "engine/script.h"

static const bool known = [] {
    for (int step = MainStepType::ZhenRong; step <= MainStepType::FengShenBang; ++step)
        SampleWindow("guide" + std::to_string(step), [step] {
            guideWindow.initStep(static_cast<MainStepType::Value>(step));
            homeScene.showGuideHint();
        });
    return true;
}();
