// What scripted runs open of snatching: no button leads there.
#include <fmt/format.h>

#include "client/bag/itemTemplateData.h"
#include "client/common/sceneManage.h"
#include "client/common/timesCDConfigData.h"
#include "client/lib/window.h"
#include "client/player/playerInfoData.h"
#include "client/snatching/duobaoData.h"
#include "client/snatching/newDuoBaoWindow1.h"
#include "client/snatching/treasureItems.h"
#include "client/text/gameString.h"
#include "engine/format.h"
#include "engine/script.h"
#include "engine/sprite.h"

using TimesCDType::TCDT_BuySnatchTimes, TimesCDType::TCDT_Snatch;

namespace {

// Has nothing to fill in, so it overrides no showData.
struct DuobaoHelpWindow : Window {
    void pushWindow() { open("duobaohelp", Mask::closing); }
} helpWindow;
// The scene is looked up inside the lambda, when the sample opens, and not while this global is
// being built.
const SampleWindow help("duobaohelp", [] { openOver(sceneManage.getCurrScene(), helpWindow); });

// Over those from whom one can snatch: who buys more tries needs the energy for them, too.
struct SnatchUsesWindow : Window {
    void pushWindow() {
        if (!open("snatchUses")) return;
        onTap("btnBuy", [this] {
            timesCDConfigData.BuyTimes(GameString::DuoBao_BuyTimes, TCDT_BuySnatchTimes, whileOpen([this] {
                                           playerInfoData.sendBuyTimes(TCDT_BuySnatchTimes);
                                           // Closes before the energy dialog opens, since that
                                           // dialog belongs to the window beneath and would be
                                           // covered.
                                           popWindow();
                                           newDuoBaoWindow1.openEnergyDialog();
                                       }));
        });
    }
    void showData() override {
        const int left = timesCDConfigData.getRemainTimes(TCDT_Snatch);
        const std::uint32_t price = timesCDConfigData.getUseCost(TCDT_BuySnatchTimes);
        const TimesRule* const rule = timesCDConfigData.getTimeCDTemplateInfo(TCDT_BuySnatchTimes);
        // With 3 tries left and a price of 20 the first text names both numbers. At 0 the other
        // text takes rule->cishu, a fixed 0 and the price.
        setText("labUses", left > 0 ? fmt::format("今日还可夺宝{}次，再买一次需要{}元宝", left, price)
                                    : format(GameString::DuoBao_labBuySnatchTimes, rule->cishu, 0, price));
    }
} snatchUsesWindow;
// Needs newDuoBaoWindow1 to be open already, as it lies over that window and ends in its energy
// dialog.
const SampleWindow uses("snatchUses", [] { openOver(newDuoBaoWindow1.getWindow(), snatchUsesWindow); });

// Puts three states side by side, 112 apart: a plain template, a treasure with its count of
// shards, and an empty frame.
const SampleWindow icons("treasureItems", [] {
    constexpr std::uint16_t mirror = 37, frame = 242;
    Node* const scene = sceneManage.getCurrScene();
    // A light ground at depth 98, one below the icons at 99, so that it covers the scene but not
    // them.
    scene->add(make<ColorLayer>(Color{250, 240, 220}), 98);
    make<ItemTreasureItem>(itemTemplateData.getItemTemplate(mirror))
        ->setGirdPoint(5)
        ->setXY(400, 400)
        ->addTo(scene, 99);
    make<PlayerTreasureItem>(duobaoData.getComposeTimer(frame), duobaoData.getTreasureShredCount(frame))
        ->setGirdPoint(5)
        ->setXY(512, 400)
        ->addTo(scene, 99);
    make<ItemTreasureItem>()->setGirdPoint(5)->setXY(624, 400)->addTo(scene, 99);
});

}  // namespace
