#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

struct PlayerItem;

// What no tap takes that doesn't name it, here and wherever the player sells, feeds or smelts: what a fighter would
// rather wear, also once its shreds are complete, what refines a treasure that is worn, and what has gained by
// reforging or refining.
bool isStillWanted(const PlayerItem& piece);

// Before pieces go for good: their strengthening and gems come back, but not what they have gained by reforging and
// refining. Asks if any of them has, together with the question given, if there is one; `confirmed` runs if the player
// agrees.
void partWith(const std::vector<std::shared_ptr<PlayerItem>>& pieces, std::function<void()> confirmed,
              std::string question = {});

// The same before a sale, one by one or many at once: it asks if anything precious is among them, except shreds that
// nobody wants, or a treasure that has grown, since a sale doesn't pay that back.
void partWithInSale(const std::vector<std::shared_ptr<PlayerItem>>& things, std::function<void()> confirmed);
