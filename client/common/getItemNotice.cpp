#include "client/common/getItemNotice.h"

#include <fmt/format.h>

#include <utility>

#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/lib/commonLib.h"
#include "client/lib/screen.h"
#include "client/player/playerInfo.h"
#include "engine/layout.h"
#include "engine/textLabel.h"

GetItemNotice getItemNotice;

static constinit const TellsGains* first = nullptr;

TellsGains::TellsGains(const Screen& window, Notices notices)
    : window_(window), notices_(notices), next_(std::exchange(first, this)) {}

bool TellsGains::anyOpen(Notices notices) {
    for (const TellsGains* each = first; each; each = each->next_)
        if (each->notices_ == notices && each->window_.isOpen()) return true;
    return false;
}

// The server settles ranked fights before it tells them: while the player still stands before one.
bool GetItemNotice::mustWait() {
    return sceneOf(SceneID::FSBReadySceneID) || sceneOf(SceneID::BattleSceneID) ||
           TellsGains::anyOpen(TellsGains::wait);
}

void GetItemNotice::addNotice(const Reward& gain, std::optional<Point> place) {
    if (playerInfo.getIsLogined() && !TellsGains::anyOpen(TellsGains::drop)) tell(gain, place);
}

void GetItemNotice::tell(const Reward& gain, std::optional<Point> place) {
    constexpr Point side{0, 250};  // what is read stands in the middle
    queue_.add([gain, at = place.value_or(side), alone = !place] {
        const auto notice = actionManage.createCCBAction("getItem", sceneManage.getCurrScene(), at);
        notice->get("strip")->setVisible(alone);  // there it would hide what is played with
        // With its scene, which would go on with it minutes later.
        notice->setEventHandler([notice](NodeEvent event) {
            if (event == NodeEvent::exit) notice->removeFromParent();
        });
        notice->setDepth(100);
        showReward(notice->get("reward"), gain, nullptr);
        notice->get("count")->setVisible(false);
        auto* text = notice->get<TextLabel>("labText");
        text->setText(rewardName(gain) + (gain.number > 1 ? fmt::format(" +{}", gain.number) : ""));
        text->setColor(getColorByQuality(rewardQuality(gain)));
    });
}
