#pragma once
#include <string_view>

#include "client/client.h"
#include "engine/layout.h"

struct PartnerItemInfo;

// Fills a <portrait> of a layout, by the names of its card and its figure.
void showPortrait(const Layout& layout, std::string_view card, std::string_view partner, const PartnerItemInfo& info);
