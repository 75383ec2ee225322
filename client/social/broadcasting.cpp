/*
 * Shows banners of two kinds, queued notices and news that come back at intervals, one banner at a
 * time. What arrives is only stored in player_ and starts the watch; look then decides in each
 * frame what plays, what is cut short and what is dropped. The end of a banner goes through ended,
 * which frees the place and remembers the kind, so that the two can take turns. News need a hub
 * scene, while notices play on the current one.
 */
#include "client/social/broadcasting.h"

#include <algorithm>

#include "client/common/getItemNotice.h"
#include "client/common/rewardSlot.h"
#include "client/common/sceneManage.h"
#include "client/guide/guideWindow.h"
#include "client/lib/hyperLabel.h"
#include "client/net/netEventListeners.h"
#include "client/player/playerInfo.h"
#include "client/text/gameString.h"
#include "engine/actions.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/layout.h"

Broadcasting broadcasting;

const Receives<&Broadcasting::chatDataBroadcast> receivesBroadcast{broadcasting};
const Receives<&Broadcasting::receiveGetItemBroadcast> receivesLuck{broadcasting};

namespace {
// The test for null comes first because sceneOf gives null for a hub that doesn't exist, and no
// scene would then pass for one.
bool isHub(const Node* scene) {
    return scene && (scene == sceneOf(SceneID::HomeSceneID) || scene == sceneOf(SceneID::InstanceSceneID));
}
// Of the hub that shows.
Layout& layoutOfHub() {
    // Whatever isn't home is taken for the instance hub, so this may be called only while a hub
    // shows. newsAreDue sees to that.
    const bool home = sceneManage.getCurrScene() == sceneOf(SceneID::HomeSceneID);
    return SceneModule::find(home ? SceneID::HomeSceneID : SceneID::InstanceSceneID)->layout();
}
// Tells whether a hub exists at all, even below another scene.
bool hasHub() { return sceneOf(SceneID::HomeSceneID) || sceneOf(SceneID::InstanceSceneID); }
}  // namespace

void Broadcasting::addBroadcasting(const std::string& notice) {
    player_->notices.push_back(notice);
    watch();
}

void Broadcasting::chatDataBroadcast(const packet::Broadcasting& news) {
    player_->news = news;
    // Whoever is on his way into the game sees them as soon as he is there.
    if (!hasHub()) player_->news->start = 0;
    // Zero marks news that haven't run yet: no wait applies to them, and look lets them cut a
    // notice short.
    player_->nextRun = 0;
    // The banner on show carries the old text, so it comes down and look starts the new one.
    if (player_->playing == Kind::news) ended();
    watch();
}

void Broadcasting::receiveGetItemBroadcast(const packet::GetItemBroadcast& luck) {
    const bool isPartner = luck.type == GetGameItemType::Partner;
    const Reward gain{isPartner ? GetGameItemType::Partner : GetGameItemType::Item, luck.itemID, 1};
    // The name gets the colour of its quality first, and the coloured name then goes into the
    // sentence.
    const char* const colour = GameString::itemQualityColor[static_cast<std::size_t>(rewardQuality(gain))];
    addBroadcasting(
        format(GameString::broadcastText[luck.textIndex], asTyped(luck.playerName), format(colour, rewardName(gain))));
}

void Broadcasting::watch() {
    if (!scheduler.running(watching_)) watching_ = scheduler.eachFrame([this](float) { look(); });
}

// start is compared with the server's time but nextRun with the local clock, so the two must not
// be mixed. The end isn't tested here, as look has dropped expired news before it asks.
bool Broadcasting::newsAreDue() const {
    return player_->news && player_->news->start <= playerInfo.getNowForServerTime() &&
           player_->nextRun <= clock::seconds() && isHub(sceneManage.getCurrScene());
}

void Broadcasting::look() {
    OfPlayer& player = *player_;
    // A banner whose scene has gone, or lies below another one, keeps nobody waiting.
    if (player.playing != Kind::none && !(player.banner && player.banner->running())) ended();
    // News that are playing are kept past their end, because the callback that closes their banner
    // still reads the interval from them.
    if (player.playing != Kind::news && player.news && player.news->end <= playerInfo.getNowForServerTime())
        player.news.reset();
    // A notice stays in the queue while it plays, so the watch can't stop under its banner. The
    // next arrival starts it again.
    if (player.notices.empty() && !player.news) return scheduler.remove(watching_);
    // Each new hub shows the news without waiting.
    if (Node* const scene = sceneManage.getCurrScene(); isHub(scene) && player.hub.get() != scene) {
        player.hub = scene;
        // Only ever moves the time forward to now. The minimum keeps the zero of fresh news, which
        // would otherwise lose their precedence.
        player.nextRun = std::min(player.nextRun, clock::seconds());
    }

    const bool newsFirst = newsAreDue() && player.nextRun == 0;
    // Before he comes to his first hub the player sees the story and fights in it. The hub lies ready below that fight.
    const bool inStory = !hasHub() || guideWindow.isAt(MainStepType::FuBen1Battle);
    // Whoever aims a treasure or draws a lot has a few seconds, and reads there how it is done.
    Node* const scene = sceneManage.getCurrScene();
    const bool hurries = !player.notices.empty() && (scene->find("qtenew") || scene->find("chouqian"));
    const bool engrossed = inStory || hurries || TellsGains::anyOpen(TellsGains::wait);
    // The notice that is cut short remains at the front of the queue and later plays from its
    // beginning. News are not interrupted here.
    if (player.playing == Kind::notice && (newsFirst || engrossed)) ended();
    if (player.playing != Kind::none) return;
    // If both kinds wait, news that ran before go only after a notice, and a notice gets its turn
    // after news. Fresh news skip this order.
    if (newsAreDue() && (newsFirst || player.notices.empty() || player.last == Kind::notice))
        playChatDataBroadcast();
    else if (!player.notices.empty() && !engrossed)
        playBroadcasting();
}

Layout& Broadcasting::hangBanner(const char* layout, Node& parent, int depth) {
    constexpr float aboveTheMiddle = 200;
    const auto banner = Layout::read(layout);
    // With a parent 1100 high and a banner of 100 this gives (1100 - 100) / 2 + 200 = 700.
    banner->setPosition((parent.size().width - banner->size().width) / 2,
                        (parent.size().height - banner->size().height) / 2 + aboveTheMiddle);
    parent.addChild(banner, depth);
    player_->banner = banner;
    return *banner;
}

void Broadcasting::ended() {
    // The banner may have gone with its scene already, while the kind still has to be cleared.
    if (player_->banner) player_->banner->removeFromParent();
    player_->last = std::exchange(player_->playing, Kind::none);
}

void Broadcasting::playBroadcasting() {
    player_->playing = Kind::notice;
    Layout& banner = hangBanner("broadcasting", *sceneManage.getCurrScene(), 100);
    auto* const text = banner.get<HyperLabel>("labContent");
    text->setFontContent(player_->notices.front());
    // Measured after the text is set. A text of 800 in a parent of 600 shrinks to 0.75; one of 300
    // keeps its size, as the scale never exceeds 1.
    text->setScale(std::min(1.f, text->parent()->size().width / text->size().width));
    banner.onTimelineEnd([this, &banner](const std::string&) {
        if (player_->banner.get() != &banner) return banner.removeFromParent();  // it was another player's
        // Taken out only after the whole timeline has run.
        player_->notices.pop_front();
        ended();
    });
    banner.run("tl_play");
}

void Broadcasting::playChatDataBroadcast() {
    player_->playing = Kind::news;
    // Below the hub's windows, whose titles would stand behind them for long.
    Layout& banner = hangBanner("runningNews", layoutOfHub(), 1000);
    auto* const text = banner.get<HyperLabel>("labContent");
    text->setFontContent(player_->news->text);
    text->setAnchor(0, 0.5f);
    // Starts with its left edge at the parent's right border and ends at -width, where the last
    // letter has just left on the other side.
    text->setPosition(text->parent()->size().width, text->position().y);
    const float width = text->size().width;
    // The floor gives short texts the same time: a width of 400 takes (800 + 800) / 80 = 20
    // seconds, one of 1600 takes 30.
    constexpr float speed = 80, shortest = 800;
    text->runAction(
        sequence(moveTo((std::max(shortest, width) + 800) / speed, {-width, text->position().y}), call([this, &banner] {
                     if (player_->banner.get() != &banner) return banner.removeFromParent();
                     // Counts the interval from the end of the run, so long texts don't shorten
                     // the pause.
                     player_->nextRun = clock::seconds() + player_->news->interval;
                     ended();
                 })));
    banner.run("tl_chatBroadcast");
}
