#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "client/client.h"
#include "engine/texture.h"

namespace engine {
class Layout;
class Sprite;
}  // namespace engine

// Pictures that belong to partners, items and points, and effects that play by themselves. Rewards, items and heads are
// best shown in slots: see client/common/rewardSlot.h.
struct ActionManage {
    // --- by the `image` of a template
    SpriteFramePointer createAvatarFrame(int image) const;    // the whole figure
    SpriteFramePointer createItemIconFrame(int image) const;  // 1000 and a PlayerPoint for points
    // --- by the template
    SpriteFramePointer createAvatarHeadFrame(std::uint16_t partnerTemplateID) const;
    void setPartnerZhiYeIcon(Sprite* sprite, std::uint16_t partnerTemplateID) const;

    SpriteFramePointer createItemQualityIcon(int quality) const;
    void createPlayerPointIcon(Sprite* sprite, int pointType) const;

    // A figure that moves through the frames NAME_1.png, NAME_2.png, ... of a sheet, once or for ever.
    std::shared_ptr<Sprite> createMC2(std::string_view sheet, std::string_view name, bool loop,
                                      float secondsAFrame = 0.1f) const;
    // The same for the sheet "FOLDER/ID" and its frames "LAST_ID_1.png", where LAST is the folder's own name.
    std::shared_ptr<Sprite> createMC(std::string_view folder, int id, bool loop, float secondsAFrame = 0.1f) const;

    // Plays a layout's timeline over the parent, in the middle of the window or with its lower-left corner at a place.
    // Then it goes, and `ended` is called.
    Layout* createCCBAction(std::string_view layout, Node* parent, std::optional<Point> place = {},
                            std::function<void()> ended = nullptr) const;
};
inline constexpr ActionManage actionManage;
