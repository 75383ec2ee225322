// What scripted runs open of the line-up's windows.
#include "client/bonds/juXianTaiData.h"
#include "client/common/sceneManage.h"
#include "client/lineup/formationWindow.h"
#include "client/lineup/selectEquipmentWindow.h"
#include "client/lineup/setXianYuanWindow.h"
#include "client/lineup/zhuanShuZhuangBeiWindow.h"
#include "client/player/playerInfo.h"
#include "engine/script.h"

namespace {

// Only the kind is passed, so the partner id keeps its default of 0.
const SampleWindow treasures("selectEquipmentWindow", [] {
    openOver(sceneManage.getCurrScene(), selectEquipmentWindow, static_cast<int>(EquipmentType::FaBao));
});
// Both ids have the same type, so only their order tells them apart: here the first is 0 and the
// second is filled.
const SampleWindow recipe("zhuanShuZhuangBeiWindow", [] {
    constexpr std::uint16_t sword = 21;
    openOver(sceneManage.getCurrScene(), zhuanShuZhuangBeiWindow, std::uint16_t{0}, sword);
});
// The other way round than the recipe: the first id is filled and the second is 0.
const SampleWindow exclusive("exclusiveEquipment", [] {
    constexpr std::uint16_t wuKong = 97;
    openOver(sceneManage.getCurrScene(), zhuanShuZhuangBeiWindow, wuKong, std::uint16_t{0});
});
// SetXianYuanWindow lists only bonds with a status that lends an assistant, so the active ones are
// given such a status before the window opens and builds its list.
const SampleWindow assistant("setXianYuanWindow", [] {
    for (const auto& [bondID, bond] : playerInfo.getActivedXianYuanAry())
        juXianTaiData.setXianYuanStatus(bondID, XianYuanStatus::CanSetAssist);
    openOver(sceneManage.getCurrScene(), setXianYuanWindow);
});

// As a trial arms its own line-up.
const SampleWindow trial("trialFormation",
                         [] { formationWindow.openForTrial(sceneManage.getCurrScene(), ShiLianType::Yao); });

}  // namespace
