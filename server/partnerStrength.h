#pragma once
#include "model/partnerValues.h"
#include "server/partner.h"

// What a partner is worth with the player's affinity to him, with his bonds, and with all that he wears: pieces and
// their strengthening, gems, suits, and pieces that were made for him. If he fights, the bench helps him.
PartnerValues strengthOf(Account& account, const OwnedPartner& partner);

// As the client knows them.
PartnerValues valuesOf(const OwnedPartner& partner);
// Sends those that differ from what the client knew.
void sendValues(Account& account, const OwnedPartner& partner, const PartnerValues& before, bool show = false);
