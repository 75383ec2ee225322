#pragma once
#include <functional>

#include "client/lib/widget.h"

struct ComposeTimer;
struct ItemTemplate;

// Icons of treasures and their shards, for lists of them: one that only shows what a template looks like,
class ItemTreasureItem : public Widget<ItemTreasureItem, Layer> {
public:
    explicit ItemTreasureItem(const ItemTemplate* item = nullptr);
    void setPlayerItem(const ItemTemplate* item);  // an empty frame without one
    void addClickHandler(std::function<void()> tapped);
};

// and one that also tells how many there are of what composing takes.
class PlayerTreasureItem : public Widget<PlayerTreasureItem, Layer> {
public:
    explicit PlayerTreasureItem(const ComposeTimer* timer = nullptr, int count = 0);
    void setPlayerItem(const ComposeTimer* timer, int count);
    void addClickHandler(std::function<void()> tapped);
    void setEnabled(bool enabled);
};
