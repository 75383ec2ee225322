#include "client/menu/menuEntries.h"

#include "client/menu/ringItem.h"
#include "model/enumerations.h"

namespace {

const MenuEntry entries[] = {
    {.system = SysytemID::BuZhen},   {.system = SysytemID::BeiBao},    {.system = SysytemID::MingJiang},
    {.system = SysytemID::YouJian},  {.system = RingItem::nothing},    {.system = RingItem::nothing},
    {.system = SysytemID::XianYuan}, {.system = SysytemID::JuXianTai},
};

}  // namespace

std::span<const MenuEntry> menuEntries() { return entries; }
