/*
 * Shows a conversation line by line over the screen and calls back when it has closed. next()
 * drives it, called by the constructor, by taps and by a timer for each line; after the last line
 * it plays the closing timeline, whose end removes the layer and runs the callback.
 */
#include "client/battle/battleTalk.h"

#include <algorithm>
#include <string>
#include <utility>

#include "client/common/actionManage.h"
#include "client/common/sceneManage.h"
#include "client/lib/ownTimer.h"
#include "client/partner/partnerInfoData.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/layout.h"
#include "engine/sprite.h"

namespace {

constexpr float quietMusic = 0.1f;

const GameTable<&MonsterRow::image> monstersByImage{"xml/monster.xml"};

// The picture of a hero has the number of his kind; a monster is known by its own.
std::string nameOf(std::uint32_t image) {
    // A hero's name wins over a monster's. If neither is found the result is empty, and next()
    // hides the name plate.
    const MonsterRow* const monster = monstersByImage.find(image);
    const std::string hero = partnerInfoData.getPartnerNameByFuID(image);
    return hero.empty() && monster ? monster->name : hero;
}

class Talks : public Layer {
public:
    Talks(std::vector<BattleTalk> talks, std::function<void()> ended)
        : talks_(std::move(talks)), ended_(std::move(ended)) {
        setName("talks");
        const auto page = Layout::read("screenDialog");
        page->setPosition((size().width - page->size().width) / 2, 0);
        page_ = add(page);
        // On wide screens they stand at its edges.
        page_->get("nodeLeft")->setPosition(-page->position().x, 0);
        // On a layer 1200 wide, a page of 960 starts at 120: nodeLeft goes to -120 and nodeRight
        // to 1080, which are 0 and 1200 in the layer.
        page_->get("nodeRight")->setPosition(page->size().width + page->position().x, 0);
        page_->onTimelineEnd([this](const std::string& timeline) {
            if (timeline != "tl_closeDialog") return;
            // Taken out before the removal, which may destroy this layer and ended_ with it.
            const auto then = std::exchange(ended_, nullptr);
            removeFromParent();
            if (then) then();
        });
        // One tap moves on by one line, wherever it lands.
        setTouchHandler({.began = [](Point) { return true; },
                         .ended = [this](Point) { next(); },
                         .priority = -129,
                         .swallows = true,
                         .modal = true});
        page_->run("tl_screenTalk");
        // Follows the opening timeline because an empty conversation closes right here; its
        // callback still runs once the closing has ended.
        next();
    }
    // Restores the volume even if the layer is removed before its last line; the callback doesn't
    // run in that case.
    ~Talks() override {
        audio.setMusicVolume(1);
        for (const BattleTalk& talk : talks_) audio.unloadEffect(voice(talk));
    }

private:
    static std::string voice(const BattleTalk& talk) { return "music/yinxiao/" + talk.music; }

    void next() {
        // While the page closes, taps would otherwise start the closing timeline again.
        if (closing_) return;
        // After a tap, the old line's timer would still fire and cut the new line short.
        timer_.stop();
        audio.stopAllEffects();
        if (line_ == talks_.size()) {
            closing_ = true;
            return page_->run("tl_closeDialog");
        }
        const BattleTalk& talk = talks_[line_++];
        const bool left = talk.weizhi == 0;
        page_->setText("leftLabTalk", left ? talk.dialog : "");
        page_->setText("rightLabTalk", left ? "" : talk.dialog);
        const auto face = talk.image ? actionManage.createAvatarFrame(talk.image) : nullptr;
        const std::string name = nameOf(talk.image);
        for (const std::string side : {"left", "right"}) {
            // True for one side only: with left false, the right side speaks and the left one
            // loses picture and plate.
            const bool speaks = (side == "left") == left;
            page_->get(side + "Talker")->setVisible(speaks && face);
            if (speaks && face) page_->get<Sprite>(side + "Talker")->setFrame(face);
            page_->get(side + "Plate")->setVisible(speaks && !name.empty());
            page_->setText(side + "Name", name);
        }
        if (!talk.music.empty()) {
            sceneManage.playTalkEffect(voice(talk));
            // The music stays quiet through later lines without a voice, until the destructor
            // raises it.
            audio.setMusicVolume(quietMusic);
        }
        timer_ = scheduler.after(talk.seconds, [this] { next(); });
    }

    std::vector<BattleTalk> talks_;
    std::function<void()> ended_;
    Layout* page_ = nullptr;
    // Index of the line to be shown next; equal to the size once all have been shown.
    std::size_t line_ = 0;
    bool closing_ = false;
    OwnTimer timer_;
};

}  // namespace

void showTalks(Node& parent, std::vector<BattleTalk> talks, std::function<void()> ended) {
    parent.addChild(make<Talks>(std::move(talks), std::move(ended)), 1);
}
