/*
 * Fills numbered places with fighters, hides the rest and shifts the visible ones so that their
 * middle lies at x = 0 of the group.
 */
#include "client/battle/heroes.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/figure.h"
#include "engine/sprite.h"

// Goes through the whole subtree, so a place may hold its figure or picture at any depth.
static void show(Node& node, std::uint16_t hero) {
    if (auto* const figure = dynamic_cast<Figure*>(&node)) figure->setFigure(fmt::to_string(hero));
    if (auto* const sprite = dynamic_cast<Sprite*>(&node)) sprite->setPicture(fmt::format("beaten/{}.png", hero));
    for (const auto& child : node.children()) show(*child, hero);
}

void showHeroes(Node& group, const std::vector<std::uint16_t>& heroes) {
    std::vector<Node*> places;
    // The next number follows from how many were found; the first gap in the numbering ends the
    // search.
    while (Node* const place = group.find(fmt::format("place{}", places.size() + 1))) {
        place->setVisible(places.size() < heroes.size());
        if (place->visible()) show(*place, heroes[places.size()]);
        places.push_back(place);
    }
    // Hidden places would pull the middle towards them.
    std::erase_if(places, [](const Node* place) { return !place->visible(); });
    if (places.empty()) return;
    // Places at x 100 and 300 have their middle at 200 and move to -100 and 100.
    const auto [left, right] = std::ranges::minmax(places, {}, [](const Node* place) { return place->position().x; });
    const float middle = (left->position().x + right->position().x) / 2;
    for (Node* const place : places) place->setPosition(place->position() - Point{middle, 0});
}
