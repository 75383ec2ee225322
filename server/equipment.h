#pragma once
#include <optional>

#include "server/bag.h"
#include "server/partner.h"

// A piece of equipment, in the bag or worn. It holds until that piece moves or goes.
struct Piece {
    std::uint32_t itemID;
    const ItemTemplateRow& info;
    std::uint16_t& strengthenLv;
    std::uint32_t& strengthenExp;
    engine::List<std::uint8_t, std::uint16_t>& gems;
    OwnedPartner* wearer;  // nullptr in the bag
};

// As packets name it: by who wears it and the slot, or by 0 and its position in the bag.
std::optional<Piece> findPiece(Account& account, std::uint32_t partnerID, int pos);

// Removes partners whom the player gives up: what they wear goes into the bag. False, after a word to the client, if
// there is no room for it; then they stay.
bool giveUpPartners(Account& account, const std::vector<std::uint32_t>& partnerIDs);
