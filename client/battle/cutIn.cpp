/*
 * Plays the full-screen show of a great skill in two steps. The caster's own effect runs first,
 * and its callback builds the layout, fills in picture and letters and lays it over the map. When
 * the letters' timeline ends, the same node sinks behind the fighters and the fight goes on.
 * hideCutIn() finds it again by its node name, so nobody keeps a pointer.
 */
#include "client/battle/cutIn.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/battle/battleMap.h"
#include "client/battle/battlePlayer.h"
#include "client/battle/fighterLooks.h"
#include "client/common/sceneManage.h"
#include "client/lib/hyperLabel.h"
#include "client/partner/portrait.h"
#include "engine/audio.h"
#include "engine/layout.h"
#include "engine/sprite.h"
#include "engine/utf8.h"
#include "model/enumerations.h"

namespace {
constexpr int above = 200, behindFighters = 50;
constexpr const char* name = "daZhao";
}  // namespace

bool isGreatSkill(const Mobile& caster, const SkillRow& skill) {
    if (caster.Pos > 6 || caster.MobileType != MobileType::Player) return false;
    const auto looks = looksOf(caster);
    return looks && looks->skillID == skill.skillId;
}

void showCutIn(BattleMap& map, BattlePlayer& caster, const SkillRow& skill, std::function<void()> ended) {
    // Map and skill are held by reference and must outlive the effect. The caster must have a
    // known template, which a true isGreatSkill() implies.
    const auto strike = [&map, &skill, image = looksOf(*caster.getMobile())->image, ended = std::move(ended)] {
        const auto cutIn = Layout::read("daZhao");
        cutIn->setName(name);
        cutIn->setPosition((map.size().width - cutIn->size().width) / 2,
                           (map.size().height - cutIn->size().height) / 2);
        cutIn->get<Sprite>("imgPlayer")->setFrame(paintingOf(image));
        std::string_view letters = skill.name;
        for (int i = 1; i <= 5; ++i) {
            const auto letter = firstCharacters(letters, 1);
            cutIn->get<HyperLabel>(fmt::format("lab{}", i))->setText(letter);
            // The size is in bytes, so a character of three bytes is stepped over whole.
            letters.remove_prefix(letter.size());
        }
        sceneManage.playSkillEffect("daZhao");
        if (!skill.yinxiao.empty()) {
            audio.setMusicVolume(0.1f);
            sceneManage.playTalkEffect("music/" + skill.yinxiao);
        }
        cutIn->onTimelineEnd([raw = cutIn.get(), ended](const std::string&) {
            // Clearing the handler destroys this very closure, hence the copy. It's cleared before
            // "tl_da" runs, or the end of that timeline would call `ended` again.
            const auto after = ended;
            raw->onTimelineEnd(nullptr);
            raw->setDepth(behindFighters);
            raw->run("tl_da");
            after();
        });
        map.addChild(cutIn, above);
        // A name of two characters plays "tl_3", one of seven "tl_5".
        cutIn->run(fmt::format("tl_{}", std::clamp<std::size_t>(characterCount(skill.name), 3, 5)));
    };
    caster.showEffect("buff/999", strike)->run("Default Timeline");
}

void hideCutIn(BattleMap& map) {
    Node* const cutIn = map.find(name);
    if (!cutIn) return;
    cutIn->removeFromParent();
    audio.setMusicVolume(1);
}
