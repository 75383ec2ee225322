#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <string_view>

#include "client/client.h"

// Dims the screen but for one lit place, and lets touches through only there: others make it stand out. A finger taps
// at it, and the guide may say something in her bubble, wherever there is room.
class GuideMask : public Layer {
public:
    // `tapped` runs before what the tap does.
    GuideMask(std::string_view tip, std::function<void()> tapped);

    // The bubble leaves as much as it can of what the screen says there.
    void setHole(const Node& target, const Node& screen);
    const Rect& hole() const { return hole_; }

protected:
    void entered() override;

private:
    void pointOut();
    void placeFinger();
    void placeTip(const Node& target, const Node& screen);

    const std::uint8_t darkness_;
    Rect hole_, tipFor_{-1000, -1000};
    std::array<Node*, 4> strips_{};
    Node *edge_, *finger_, *tip_;
};
