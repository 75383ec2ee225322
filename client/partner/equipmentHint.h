#pragma once

struct Partner;

// Whether he fights for the player and could now get a piece of equipment that was made for him.
bool checkPartnerEquipmentTiShi(const Partner& partner);
// The same for any of them.
bool anyPieceWaits();
