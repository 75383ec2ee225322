#include "client/battle/battleAction.h"

#include "client/battle/battleMap.h"
#include "client/battle/battlePlayer.h"
#include "engine/actions.h"

void showBattleAction(BattleMap& map, const BattleRound& action, std::function<void()> ended) {
    for (const auto& hit : action.beAttackInfoAry)
        if (BattlePlayer* const target = map.player(hit.Pos)) target->injuredAction(hit.hurt, hit.stateValue);
    if (BattlePlayer* const actor = map.player(action.attackPos)) actor->play("playerSkill");
    map.runAction(sequence(delay(1), call([&map, ended = std::move(ended)] {
                               map.tidy();
                               map.eachPlayer([](BattlePlayer& player) { player.agree(); });
                               ended();
                           })));
}
