#include "client/common/personPanel.h"

#include <algorithm>

void PersonPanel::open(engine::Layout& layout, std::uint64_t playerID, const engine::Node& row) {
    playerID_ = playerID;
    engine::Node* const panel = layout.get("panel");
    engine::Node* const area = panel->parent();
    area->setVisible(true);
    // Over the middle of his row, but never beyond the window that lists him.
    const engine::Rect box = row.screenBox(), window = layout.screenBox();
    const engine::Size half{panel->size().width / 2, panel->size().height / 2};
    const float x = std::clamp(box.x + box.width / 2, window.x + half.width, window.x + window.width - half.width);
    const float y = std::clamp(box.y + box.height / 2, window.y + half.height, window.y + window.height - half.height);
    panel->setPosition(area->toNodeSpace({x, y}));
}

void PersonPanel::close(engine::Layout& layout) {
    playerID_ = 0;
    layout.get("operations")->setVisible(false);
}
