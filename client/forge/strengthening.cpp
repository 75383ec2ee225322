/*
 * Shows a strengthening in the layout it is given: the piece at one level beside the same piece at
 * another, and afterwards the strike with the gains. Both take their attributes from shownRows, so
 * the notices name the same ones as the window. The limits follow the player's level, which is
 * read afresh at each call.
 */
#include "client/forge/strengthening.h"

#include <fmt/format.h>

#include "client/bag/attributeRows.h"
#include "client/bag/itemTemplateData.h"
#include "client/bag/playerItem.h"
#include "client/common/actionManage.h"
#include "client/common/propChange.h"
#include "client/common/rewardSlot.h"
#include "client/forge/xiLianJingLianData.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "model/forgeRules.h"

namespace {

constexpr std::size_t linesAtMost = 3;

// With what reforging and refining have added, as everywhere.
std::vector<AttributeRow> shownRows(const PlayerItem& piece, int level) {
    auto rows = xiLianJingLianData.getItemAllAtt(piece);
    // The values are those of the piece's present level, so they are moved by the growth of the
    // levels between. At level 10 with value 100 and growth 5, level 8 shows 100 - 2 * 5 = 90; a
    // level above the present one makes the difference negative and adds.
    for (AttributeRow& row : rows) row.value -= (piece.StrengthenLv - level) * row.growth;
    if (rows.size() > linesAtMost) rows.resize(linesAtMost);
    return rows;
}

}  // namespace

bool isLastStrengthening(int level) {
    const int playerLv = playerInfo.getPlayerLv();
    // Being at the limit isn't enough, since the limit can rise with the player. It is the last
    // one if there is no player level after this one either.
    return level >= highestStrengthening(playerLv) && !itemTemplateData.getExpTemplate(playerLv + 1);
}

std::string whyNotHigher(const PlayerItem& piece) {
    // An empty string means that nothing hinders. At the limit the text depends on whether a
    // higher player level exists.
    if (piece.StrengthenLv < highestStrengthening(playerInfo.getPlayerLv())) return "";
    return isLastStrengthening(piece.StrengthenLv) ? GameString::zhuangBeiQiangHuaWindow_manJi
                                                   : GameString::zhuangBeiQiangHuaWindow_shangXian;
}

void showStrengthening(Layout& window, const PlayerItem& piece, int level, int next) {
    const ItemTemplate& info = piece.ItemTemplateInfo;
    showReward(window.get("imgItemIcon"), {GetGameItemType::Item, info.itemID, 1}, nullptr);
    window.setText("labelItemName", info.itemName);
    window.get("labelItemName")->setColor(getColorByQuality(info.quality));
    window.setText("digital_pingJi", fmt::to_string(info.pinji));
    window.setText("labelLVBefore1", fmt::format("LV.{}", level));
    window.setText("labelLVAfter1", fmt::format("LV.{}", next));
    window.setText("labelMostLv", fmt::format("{}/{}", level, highestStrengthening(playerInfo.getPlayerLv())));
    // At the last level there is no next one to compare with, so the right-hand values are hidden
    // and labHighest appears.
    const bool last = isLastStrengthening(level);
    window.get("nodeNextLv")->setVisible(!last);
    window.get("labHighest")->setVisible(last);
    const auto rows = shownRows(piece, level);
    shareHeight(*window.get("attributes"), rows.size());
    for (std::size_t i = 0; i < rows.size(); ++i) {
        window.get(fmt::format("nodeAttAfter{}", i + 1))->setVisible(!last);
        window.setText(fmt::format("labelAttBefore{}", i + 1), rows[i].label + fmt::to_string(rows[i].value));
        // From level 8 to 11 a value of 90 with growth 5 becomes 90 + 5 * 3 = 105. The cast makes
        // the multiplication run in 64 bits.
        window.setText(fmt::format("labelAttAfter{}", i + 1),
                       fmt::to_string(rows[i].value + std::int64_t{rows[i].growth} * (next - level)));
    }
}

void strike(Layout& window, const PlayerItem& piece, int levels) {
    Node* const anvil = window.get("nodeQiangHuaAnim");
    // Food may bring experience without a level. Then levels is 0: the single strike is played,
    // and no notice follows because each gain is 0.
    actionManage.createCCBAction(levels > 1 ? "forgeStrikes" : "forgeStrike", anvil);
    // The gain covers all levels at once: growth 5 over 3 levels gives one notice of 15.
    for (const AttributeRow& row : shownRows(piece, piece.StrengthenLv))
        if (const int gain = row.growth * levels) propChange.addNotice(propertyOf(row.kind), gain, anvil);
}
