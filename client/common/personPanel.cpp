/*
 * Opens a panel of actions beside a person's row or card and keeps his ID until it closes. The
 * buttons read that ID at the tap, so one set of handlers serves whoever the panel was last opened
 * for.
 */
#include "client/common/personPanel.h"

#include <algorithm>

#include "client/lib/screen.h"
#include "engine/textLabel.h"

void PersonPanel::onTap(engine::Layout& layout, std::string_view button,
                        std::function<void(std::uint64_t playerID)> does) {
    Screen::onTap(layout.get<engine::MenuItem>(button), [this, &layout, does = std::move(does)] {
        // Copied first, because close sets the member to 0.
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
    layout.setText("who", row.get<engine::TextLabel>("labName")->text());
    // It stands beside his card, or hangs over the lower edge of his row and hides the row's own buttons, so that he
    // stays in sight; but never beyond the window that lists him.
    constexpr float lap = 16;
    const engine::Rect box = row.screenBox(), window = layout.screenBox();
    const engine::Size half{panel->size().width / 2, panel->size().height / 2};
    const bool isCard = box.height > box.width;
    const float right = window.x + window.width - half.width, way = isCard ? (box.width + 2 * half.width) / 2 : 0;
    // With the window's right edge at 1000, a panel 200 wide and a card from 800 to 880, the right
    // side would need a centre of 980, beyond 900; so it goes to 840 - 140 = 700 and ends at the
    // card's left edge.
    const float middle = box.x + box.width / 2, beside = middle + way > right ? middle - way : middle + way;
    // Clamping needs a panel no larger than the window, or the lower bound would exceed the upper.
    const float x = std::clamp(beside, window.x + half.width, right);
    const float y = std::clamp(isCard ? box.y + box.height / 2 : box.y + lap, window.y + half.height,
                               window.y + window.height - half.height);
    panel->setPosition(area->toNodeSpace({x, y}));
}

void PersonPanel::close(engine::Layout& layout) {
    playerID_ = 0;
    layout.get("operations")->setVisible(false);
}
