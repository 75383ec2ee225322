#include "client/common/personPanel.h"

#include <algorithm>

#include "client/lib/screen.h"

void PersonPanel::onTap(engine::Layout& layout, std::string_view button,
                        std::function<void(std::uint64_t playerID)> does) {
    Screen::onTap(layout.get<engine::MenuItem>(button), [this, &layout, does = std::move(does)] {
        const std::uint64_t playerID = playerID_;
        close(layout);
        does(playerID);
    });
}

void PersonPanel::open(engine::Layout& layout, std::uint64_t playerID, const engine::Node& row) {
    playerID_ = playerID;
    Screen::onTap(layout.get<engine::MenuItem>("btnMask"), [this, &layout] { close(layout); });
    engine::Node* const panel = layout.get("panel");
    engine::Node* const area = panel->parent();
    area->setVisible(true);
    // It hangs over the lower edge of his row and hides the row's own buttons, so that he stays in sight, but never
    // beyond the window that lists him.
    constexpr float lap = 16;
    const engine::Rect box = row.screenBox(), window = layout.screenBox();
    const engine::Size half{panel->size().width / 2, panel->size().height / 2};
    const float x = std::clamp(box.x + box.width / 2, window.x + half.width, window.x + window.width - half.width);
    const float y = std::clamp(box.y + lap, window.y + half.height, window.y + window.height - half.height);
    panel->setPosition(area->toNodeSpace({x, y}));
}

void PersonPanel::close(engine::Layout& layout) {
    playerID_ = 0;
    layout.get("operations")->setVisible(false);
}
