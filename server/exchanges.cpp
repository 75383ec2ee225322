// What spirit and jade are good for: lots in the temple, and the goods of the post house.
#include "engine/gameTable.h"
#include "engine/random.h"
#include "model/enumerations.h"
#include "model/packets/item.h"
#include "model/tables/shopTables.h"
#include "server/gameServer.h"
#include "server/giftBox.h"
#include "server/luck.h"
#include "server/player.h"
#include "server/purchase.h"
#include "server/times.h"

namespace {

// One of each.
constexpr packet::Reward lots[] = {
    {GetGameItemType::Item, 117},  // 素包子
    {GetGameItemType::Item, 115},  // 人参果
    {GetGameItemType::Item, 126},  // 一串铜钱
    {GetGameItemType::Item, 127},  // 一袋铜钱
    {GetGameItemType::Item, 129},  // 一锭元宝
    {GetGameItemType::Item, 135},  // 铜钥匙
    {GetGameItemType::Item, 138},  // 青铜宝箱
    {GetGameItemType::Item, 446},  // 小店刷新令
    {GetGameItemType::Item, 22},   // 云纹战袍
    bestLot,
};

void drawLot(Account& account, const packet::DrawLottery&) {
    if (!useTimes(account, TimesCDType::TCDT_LingQiChouQian)) return;
    const packet::Reward& prize = engine::chance.pick(lots);
    grant(account, {prize}, "灵签", false);
    account.send(packet::LotteryDrawn{prize.type, prize.itemID});
    tellLuck(account, LuckKind::lot, prize);
}
const Serves<drawLot> servesLots;

const engine::GameList<YiGuanRow> postHouse{"xml/yiguan.xml"};

// Also who gets nothing has an answer.
void exchange(Account& account, const packet::YiGuanExchange& request) {
    for (const YiGuanRow& row : *postHouse) {
        if (row.TemplateID != request.exchangeID || row.Type != request.tab) continue;
        purchase(account, {GetGameItemType::Item, row.TemplateID}, PlayerPoint::PT_YuPai, row.YuPai);
        break;
    }
    account.send(request);
}
const Serves<exchange> servesExchange;

}  // namespace
