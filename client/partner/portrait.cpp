#include "client/partner/portrait.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/partner/partnerInfoData.h"
#include "engine/sprite.h"

void showPortrait(const Layout& layout, std::string_view card, std::string_view partner, const PartnerItemInfo& info) {
    layout.get<Sprite>(card)->setPicture(fmt::format("card_{}.png", info.quality));
    layout.get<Sprite>(partner)->setFrame(actionManage.createAvatarFrame(info.image));
}
