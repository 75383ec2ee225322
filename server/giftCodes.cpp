// Codes that are handed out outside the game. Each gives its gift once to a player, and he gets one gift of a kind.
#include <algorithm>
#include <set>
#include <vector>

#include "engine/eventMixin.h"
#include "model/packets/role.h"
#include "server/bag.h"
#include "server/gameServer.h"
#include "server/player.h"
#include "server/recharge.h"

using namespace packet;

namespace {

struct GiftCode {
    std::string text;
    int kind;
    std::vector<Reward> gifts;
    std::uint32_t yuan = 0;  // instead: what can be had for so much money
};
const std::vector<GiftCode> codes{
    {"BUZHOUSHAN", 1, {{GetGameItemType::Point, PlayerPoint::PT_YuanBao, 200}, {GetGameItemType::Item, 487, 1}}},
    {"XIANYOU666", 2, {{GetGameItemType::Point, PlayerPoint::PT_GameToken, 50000}}},
    {"XIANYOU888", 2, {{GetGameItemType::Point, PlayerPoint::PT_GameToken, 80000}}},
    {"GUIBIN648", 3, {}, 648},
};

struct UsedCodes {
    std::set<std::string> texts;
    std::set<int> kinds;
};

GiftCodeResult::Value redeem(Account& account, const std::string& text) {
    const auto code = std::ranges::find(codes, text, &GiftCode::text);
    if (code == codes.end()) return GiftCodeResult::unknownCode;
    UsedCodes& used = account.of<UsedCodes>();
    if (used.texts.contains(text)) return GiftCodeResult::used;
    if (used.kinds.contains(code->kind)) return GiftCodeResult::sameKindUsed;
    // What has no room is told before the answer, whose words don't show then.
    if (!bagTakes(account, code->gifts)) return GiftCodeResult::failed;
    if (!(code->yuan ? recharge(account, code->yuan, true) : give(account, code->gifts))) return GiftCodeResult::failed;
    used.texts.insert(text);
    used.kinds.insert(code->kind);
    return GiftCodeResult::given;
}

void answerCode(Account& account, const RedeemGiftCode& request) {
    // Phones' keyboards begin with one capital letter.
    account.send(GiftCodeRedeemed{redeem(account, engine::upperCase(request.code))});
}
const Serves<answerCode> servesCode;

}  // namespace
