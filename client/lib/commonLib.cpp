#include "client/lib/commonLib.h"

#include "engine/director.h"
#include "engine/layout.h"
#include "engine/menu.h"
#include "engine/pictures.h"
#include "engine/scheduler.h"
#include "engine/sprite.h"

Node* addMaskLayer(Node& node, bool dimmed, std::function<void()> onTap) {
    auto mask = make<ColorLayer>(Color{0, 0, 0}, dimmed ? 125 : 0);
    const auto inside = [mask = mask.get()](Point point) {
        return Rect{0, 0, mask->size().width, mask->size().height}.contains(mask->toNodeSpace(point));
    };
    mask->setName("mask");
    mask->setTouchHandler({
        .began = inside,
        .moved = nullptr,
        .ended =
            [inside, onTap](Point point) {
                if (onTap && inside(point)) onTap();
            },
        .priority = KXMenu::defaultPriority,
        .swallows = true,
        .modal = true,
    });
    return node.add(mask);
}

Layout* addLayout(Node& parent, std::string_view file) {
    const auto layout = Layout::read(file);
    const Size window = director.size(), size = layout->size();
    layout->setPosition((window.width - size.width) / 2, (window.height - size.height) / 2);
    return parent.add(layout);
}

void removeUnusedTextures() {
    static Scheduler::Timer pending = 0;
    if (!scheduler.running(pending)) pending = scheduler.after(0.5f, [] { pictures.dropUnused(); });
}
