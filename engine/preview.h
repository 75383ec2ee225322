#pragma once
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/node.h"

namespace engine {

// Shows a layout with its samples, as a window stands over the scene: nothing behind it can be tapped. One as large as
// the screen stands for a scene itself, and hides this one. Without a name, takes the last one away.
void preview(std::string_view layout);
// Whether one shows: no code has filled it, and its buttons do nothing.
bool previewing();

// Saves a picture of every layout there is, so that each screen can be looked at before anything opens it. Several runs
// may share the work: this one is number `part` of `parts`.
class Gallery {
public:
    explicit Gallery(std::filesystem::path folder, std::size_t part = 1, std::size_t parts = 1);

    // Runs in each frame. False once all are saved. Throws in the end if some had mistakes, with their names.
    bool step(float seconds);

private:
    std::filesystem::path folder_;
    std::vector<std::string> waiting_, faulty_;
    std::size_t complaintsBefore_ = 0;
    std::shared_ptr<Node> scene_;
    float shown_ = -1;  // for how long the last one of `waiting_` has been on the screen
    float drawn_ = 0;   // when it was drawn last
};

}  // namespace engine
