#pragma once
#include <string_view>

#include "client/client.h"
#include "engine/layout.h"
#include "engine/texture.h"

struct Partner;
struct PartnerItemInfo;

// What the looks of resource/layout/partner/theme.xml show.

// A hero by half, by the `image` of his template. Small ones have a tenth of the pixels, for lists.
SpriteFramePointer paintingOf(int image, bool small = false);
// Fills a <portrait> of a layout, by the names of its frame and its painting.
void showPortrait(const Layout& layout, std::string_view card, std::string_view partner, const PartnerItemInfo& info);
// Fills a card of "partnerlistwinitem"; "btnAvatarHead" covers it.
void showPartnerCard(Layout& card, const Partner& partner);
// The stars "imgStar1" to "imgStar5" that a partner has, and their backs, in the middle of the row "stars".
void showStars(const Layout& layout, int count);
// Fills a <stat>: a value, and what each level adds to it.
void showStat(Layout& layout, std::string_view value, std::string_view add, std::uint32_t amount, int growth);
// Name, step and level, all in the colour of his quality. Where two partners stand beside each other, the names of
// their labels end in "_1" and "_2".
void showRank(Layout& layout, const PartnerItemInfo& info, int level, std::string_view ending = "");
