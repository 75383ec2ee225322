#include "client/common/getItemNotice.h"

#include <fmt/format.h>

#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/player/playerInfo.h"
#include "engine/layout.h"
#include "engine/textLabel.h"

void GetItemNotice::addNotice(const Reward& gain, std::optional<Point> place) {
    if (!playerInfo.getIsLogined()) return;
    queue_.add([gain, place] {
        const auto notice = actionManage.createCCBAction("getItem", sceneManage.getCurrScene(), place);
        showReward(notice->get("reward"), gain, nullptr);
        notice->get("count")->setVisible(false);
        auto* text = notice->get<TextLabel>("labText");
        text->setText(rewardName(gain) + (gain.number > 1 ? fmt::format(" +{}", gain.number) : ""));
        text->setColor(getColorByQuality(rewardQuality(gain)));
    });
}
