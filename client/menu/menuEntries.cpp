#include "client/menu/menuEntries.h"

#include "client/menu/ringItem.h"
#include "model/enumerations.h"

namespace {

const MenuEntry entries[] = {
    {.system = SysytemID::BuZhen,
     .guides = {{{MainStepType::ZhenRong, 2}},
                {{MainStepType::DuoBao, 8}},
                {{MainStepType::ZhuangBeiQiangHua, 2}},
                {{MainStepType::HuoBanShangZhen, 2}, 13}}},
    {.system = SysytemID::BeiBao},
    {.system = SysytemID::MingJiang, .guides = {{{MainStepType::XianMoBaoJian, 2}}}},
    {.system = SysytemID::YouJian},
    {.system = RingItem::nothing},
    {.system = RingItem::nothing},
    {.system = SysytemID::XianYuan},
    {.system = SysytemID::JuXianTai, .guides = {{{MainStepType::HuoBanJinJie, 2}, 6}}},
};

}  // namespace

std::span<const MenuEntry> menuEntries() { return entries; }
