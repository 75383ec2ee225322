/*
 * Keeps a constant table of ring entries in the order of the ring and hands it out as a view,
 * without copying. Rows that name only a system have an empty door, which go answers with a
 * message.
 */
#include "client/menu/menuEntries.h"

#include "client/mail/mailData.h"
#include "client/mail/mailWindow.h"
#include "client/menu/ringItem.h"
#include "model/enumerations.h"

namespace {

const MenuEntry entries[] = {
    {.system = SysytemID::BuZhen},
    {.system = SysytemID::BeiBao},
    {.system = SysytemID::MingJiang},
    {.system = SysytemID::YouJian,
     .door = opens(mailWindow),
     .waits = [] { return mailData.getUnreadMailsCount() > 0; }},
    {.system = RingItem::nothing},
    {.system = RingItem::nothing},
    {.system = SysytemID::XianYuan},
    {.system = SysytemID::JuXianTai},
};

}  // namespace

std::span<const MenuEntry> menuEntries() { return entries; }
