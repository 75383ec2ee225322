/*
 * Finds pictures by the numbers in templates and builds small effects that play by themselves. The
 * picture methods turn an image number, a template ID or a point type into a file name. createMC
 * works out the names for a folder and leaves the rest to createMC2, which turns numbered frames
 * into a chain of actions on a new sprite. createCCBAction plays a layout instead and removes it
 * at the end of its timeline.
 */
#include "client/common/actionManage.h"

#include <fmt/format.h>

#include "client/battle/fighterLooks.h"
#include "client/lib/commonLib.h"
#include "client/partner/partnerInfoData.h"
#include "engine/actions.h"
#include "engine/layout.h"
#include "engine/log.h"
#include "engine/pictures.h"
#include "engine/sprite.h"
#include "model/enumerations.h"

namespace {
// The result is never null: a type without a case of its own gets the tongQian picture.
const char* pointPicture(int pointType) {
    switch (pointType) {
        case PlayerPoint::PT_YuanBao:
            return "common_item_yuanbao.png";
        case PlayerPoint::PT_YuPai:
            return "common_item_yupai.png";
        case PlayerPoint::PT_KongQueYuPai:
            return "common_item_kongqueyupai.png";
        case PlayerPoint::PT_TiLi:
            return "common_item_tiLi.png";
        case PlayerPoint::PT_LingQi:
            return "common_item_lingQi.png";
        case PlayerPoint::PT_NaiLi:
            return "common_item_huoli.png";
        case PlayerPoint::PT_DaoHun:
            return "common_item_daoHun2.png";
        case PlayerPoint::PT_XianHun:
            return "common_item_daoHun3.png";
        case PlayerPoint::PT_LingHun:
            return "common_item_linghun.png";
        case PlayerPoint::PT_RongYu:
            return "common_item_rongyu.png";
        case PlayerPoint::PT_XianDan:
            return "common_item_xiandan.png";
        case PlayerPoint::PT_XiLianShi:
            return "common_item_xilianshi.png";
        default:
            return "common_item_tongQian.png";
    }
}
}  // namespace

SpriteFramePointer ActionManage::createAvatarFrame(int image) const {
    return pictures.find(fmt::format("avatar/{}.png", image));
}
SpriteFramePointer ActionManage::createItemIconFrame(int image) const {
    return pictures.find(fmt::format("itemIcon/itemIcon_{}.png", image));
}
SpriteFramePointer ActionManage::createItemQualityIcon(int quality) const {
    return pictures.find(fmt::format("common_frame_partnerQuality_{}_s.png", quality));
}

SpriteFramePointer ActionManage::createAvatarHeadFrame(std::uint16_t partnerTemplateID) const {
    const auto* const info = partnerInfoData.getPartnerItemInfo(partnerTemplateID);
    // An unknown partner falls back to image 0, so the name asked for is avatarHead_0.png.
    return pictures.find(fmt::format("avatarHead/avatarHead_{}.png", info ? info->image : 0));
}

void ActionManage::setPartnerZhiYeIcon(Sprite* sprite, std::uint16_t partnerTemplateID) const {
    const auto* const info = partnerInfoData.getPartnerItemInfo(partnerTemplateID);
    // The range test relies on the order of the enumeration: a class placed outside YongShi to
    // NaiMa would get no icon.
    const bool known = info && info->zhiYe >= ZhiYe::YongShi && info->zhiYe <= ZhiYe::NaiMa;
    // Visibility is set both ways, so a sprite hidden for one partner shows again when it is used
    // for another.
    sprite->setVisible(known);
    if (known) sprite->setPicture(classPicture(info->zhiYe));
}

void ActionManage::createPlayerPointIcon(Sprite* sprite, int pointType) const {
    sprite->setPicture(pointPicture(pointType));
}

std::shared_ptr<Sprite> ActionManage::createMC2(std::string_view sheet, std::string_view name, bool loop,
                                                float secondsAFrame) const {
    // The sheet has to be loaded before the loop below asks for its frames.
    pictures.loadSheet(sheet);
    auto sprite = make<Sprite>();
    std::vector<ActionPointer> steps;
    // Numbers start at 1 and the first one missing ends the search: with frames 1, 2 and 4, only
    // two are played.
    for (int number = 1; auto frame = pictures.frame(fmt::format("{}_{}.png", name, number)); ++number) {
        // The sprite has its first picture at once, before the action runs.
        if (number == 1) sprite->setFrame(frame);
        steps.push_back(callNode([frame](Node& node) { static_cast<Sprite&>(node).setFrame(frame); }));
        // The last frame also gets its delay, so it stays as long as the others before a loop
        // starts again: 4 frames at 0.1 take 0.4 seconds a round.
        steps.push_back(delay(secondsAFrame));
    }
    // Without frames the caller still gets a sprite, just one with no picture and no action.
    if (steps.empty())
        debugLog("==============createMC2:%s %s no find!!!==============", sheet, name);
    else
        sprite->runAction(loop ? forever(sequence(std::move(steps))) : sequence(std::move(steps)));
    return sprite;
}

std::shared_ptr<Sprite> ActionManage::createMC(std::string_view folder, int id, bool loop, float secondsAFrame) const {
    // For "effect/fire" and 7 the sheet is "effect/fire/7" and the first frame "fire_7_1.png".
    // Without a slash rfind gives npos, and adding 1 wraps to 0, so the whole name is taken.
    const std::string_view last = folder.substr(folder.rfind('/') + 1);
    return createMC2(fmt::format("{}/{}", folder, id), fmt::format("{}_{}", last, id), loop, secondsAFrame);
}

Layout* ActionManage::createCCBAction(std::string_view file, Node* parent, std::optional<Point> place,
                                      std::function<void()> ended) const {
    Layout* layout = addLayout(*parent, file);
    if (place) layout->setPosition(*place);
    // `ended` is called after the layout has left its parent, so it can already build on a parent
    // without the effect.
    layout->onTimelineEnd([layout, ended = std::move(ended)](const std::string&) {
        const auto after = ended;  // goes with the layout
        layout->removeFromParent();
        if (after) after();
    });
    // The parent holds the layout, so the caller may use this pointer only until the timeline
    // ends.
    return layout;
}
