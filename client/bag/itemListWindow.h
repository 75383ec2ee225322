#pragma once
#include <map>

#include "client/bag/listItemType.h"
#include "client/lib/window.h"

struct Partner;

// All that the player owns: partners, equipment or things, whichever the tab belongs to that it opens at.
class ItemListWindow : public Window {
public:
    void pushWindow(ListItemType::Value tab);

private:
    void showData() override;
    void showPartners();
    void showPartnerShreds();
    void showItems();
    std::vector<std::shared_ptr<PlayerItem>> itemsInPlace();

    void advance(std::int64_t partnerID);
    void compose(const PlayerItem& shred);
    void use(const std::shared_ptr<PlayerItem>& item);
    void consume(std::uint32_t itemID, std::uint8_t count);
    void giveAway();

    struct State {
        ListItemType::Value tab = ListItemType::None;
        std::map<std::uint32_t, std::size_t> places;  // of equipment, by item
    };
    PerOpening<State> now_{*this};
};
extern ItemListWindow itemListWindow;
