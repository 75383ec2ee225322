// Guild battles, until the guild has its dungeon.
#include "model/packets/xianMengBattle.h"

#include "engine/script.h"
#include "model/enumerations.h"
#include "server/account.h"
#include "server/gameServer.h"

namespace {

using packet::XianMengBattle;

// Three bouts. The first on the left withdraws after his fourth victory; as the other side of it, the team loses.
XianMengBattle battle(BattleResult::Value result) {
    const XianMengBattle::Player leader{1, "青山客", 9000, 13}, picker{2, "采荷", 7000, 22},
        smith{3, "老铁匠", 12000, 27}, fresh{1, "云中鹤", 8000, 1}, second{2, "小石头", 8000, 15};
    const XianMengBattle::Player guard{4, "黑风", 8000, 58}, fox{5, "九尾", 9000, 41}, bull{6, "大力", 11000, 14},
        third{4, "白骨", 7000, 48}, last{5, "蚩尤", 14000, 40};
    XianMengBattle battle;
    battle.battleResult = result;
    battle.huiHeInfoAry = {
        {{leader, picker, smith, guard, fox, bull},
         {{1, 1, 2400}, {4, 1, 8000}, {2, 1, 7000}, {5, 1, 2600}, {3, 1, 4100}, {6, 1, 5200}},
         {},
         {{1, 3}, {5, 1}}},
        {{leader, second, smith, third, fox, bull},
         {{1, 2, 1500}, {4, 1, 7000}, {2, 1, 3000}, {5, 1, 6400}, {3, 1, 3300}, {6, 1, 5800}},
         {1},
         {{1, 4}, {2, 1}, {3, 1}}},
        {{fresh, second, smith, last}, {{2, 1, 2800}, {5, 1, 14000}}, {}, {{2, 2}}},
    };
    if (result == BattleResult::Win) return battle;
    const auto turn = [](std::uint8_t& pos) { pos = static_cast<std::uint8_t>(pos <= 3 ? pos + 3 : pos - 3); };
    for (XianMengBattle::HuiHe& huiHe : battle.huiHeInfoAry) {
        for (auto& member : huiHe.xianMengPlayerAry) turn(member.Pos);
        for (auto& hit : huiHe.hurtInfoAry) turn(hit.Pos);
        for (auto& pos : huiHe.removePlayerAry) turn(pos);
        for (auto& win : huiHe.winInfoAry) turn(win.Pos);
    }
    return battle;
}

// `server guildBattle won` sends one to everybody who plays; `lost` another.
const engine::ServerWord word("guildBattle", [](const std::vector<std::string>& words) {
    const bool won = !words.empty() && words[0] == "won";
    for (Account& account : GameServer::running().accounts())
        account.send(battle(won ? BattleResult::Win : BattleResult::Lose));
});

}  // namespace
