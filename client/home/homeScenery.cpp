/*
 * Fills the hub's background and foreground with moving scenery and keeps the buildings nearly
 * upright, all from a single endless action. Its constructor notes where the buildings stand and
 * adds the sprites, each drifting one with its start, speed and share of the wheel's turn. From
 * then on show() works out every place afresh from the time passed and the wheel's rotation, so
 * nothing adds up errors and a jump of the wheel needs no special care. Only the twinkling of
 * stars and lanterns runs as actions of their own.
 */
#include "client/home/homeScenery.h"

#include <numbers>
#include <vector>

#include "engine/actions.h"
#include "engine/director.h"
#include "engine/random.h"
#include "engine/sprite.h"

namespace {
constexpr float lean = 0.3f;  // of a building's way round the wheel

// Holds bare pointers to sprites and buildings and a reference to the wheel, while the layout's
// groups own them. They must therefore stay in place as long as the action runs.
class Scenery : public Action {
public:
    explicit Scenery(Layout& hub)
        : window_(director.size()),
          corner_{(hub.size().width - window_.width) / 2, (hub.size().height - window_.height) / 2},
          wheel_(*hub.get("wheel")) {
        // The wheel's centre is its origin. With x before y, atan2 measures from the top,
        // clockwise: (100, 100) gives 45 degrees and (-100, 0) gives -90.
        for (const auto& child : wheel_.children()) {
            const Point place = child->position();
            standing_.push_back({child.get(), place, std::atan2(place.x, place.y) * 180 / std::numbers::pi_v<float>});
        }
        fillBehind(*hub.get("behind"));
        fillBefore(*hub.get("before"));
    }

    // Puts everything in place at once, so that nothing is seen at its unmoved position before the
    // first step.
    void start(Node&) override { show(); }
    float step(Node&, float seconds) override {
        time_ += seconds;
        show();
        return -1;
    }
    bool endless() const override { return true; }

private:
    // Moves over the window again and again.
    struct Drifting {
        Node* node;
        Point place;          // from the window's lower-left corner, at the beginning
        Point speed;          // points a second
        float perDegree = 0;  // how far a turn of the wheel moves it
        float width = 0;      // after which it comes again
        float left = 0;       // how much of that lies to the left of the window
    };
    struct Standing {
        Node* node;
        Point place;
        float angle;  // from the top of the wheel, in degrees
    };

    Sprite* add(Node& parent, const char* picture, float scale = 1) {
        auto* sprite = parent.add(make<Sprite>(picture));
        sprite->setScale(scale);
        return sprite;
    }
    void addStars(Node& parent);
    void addLand(Node& parent, const std::vector<const char*>& pictures, float top, float perDegree, float speed = 0,
                 float scale = 1, Color color = {});
    void addClouds(Node& parent, const char* picture, int count, float y, float scale, float speed, float perDegree,
                   std::uint8_t opacity, Color color);
    void addLanterns(Node& parent, int count, float scale, float perDegree);
    void fillBehind(Node& parent);
    void fillBefore(Node& parent);
    void show();

    Size window_;
    Point corner_;
    Node& wheel_;
    std::vector<Drifting> drifting_;
    std::vector<Standing> standing_;
    // The order of the draws counts as well: one more in addStars() would shift all clouds and
    // lanterns.
    Random random_{7};  // the same sky every day
    float time_ = 0;
};

float between(Random& random, float low, float high) {
    return low + (high - low) * static_cast<float>(random.fraction());
}

void Scenery::addStars(Node& parent) {
    for (int number = 0; number < 16; ++number) {
        auto* star = add(parent, "home_light.png", between(random_, 0.05f, 0.13f));
        star->setBlend(Blend::add);
        // Squared below, this crowds the stars towards the upper edge: 0.5 puts one 0.09 of the
        // window's height below the top, and 1 puts it at the limit of 0.36.
        const float height = between(random_, 0, 1);
        star->setPosition(corner_.x + between(random_, 0, window_.width),
                          corner_.y + window_.height * (1 - 0.36f * height * height));
        const float seconds = between(random_, 1, 3);
        star->runAction(forever(sequence(fadeTo(seconds, 60), fadeTo(seconds, 255))));
    }
}

// Lays a closed strip of land that can run round without a seam. Pictures A and B become A, B,
// mirrored B, mirrored A. If each is 500 wide, the strip is 2000 and serves windows up to 1500,
// since one piece may be on its way out at the left; a wider window gets a second round.
void Scenery::addLand(Node& parent, const std::vector<const char*>& pictures, float top, float perDegree, float speed,
                      float scale, Color color) {
    std::vector<Drifting> pieces;
    float width = 0, widest = 0;
    const auto append = [&](const char* picture, bool mirrored) {
        auto* piece = add(parent, picture, scale);
        piece->setFlipped(mirrored);
        piece->setColor(color);
        // Places are left upper corners, so the width so far is also where the next piece begins.
        piece->setAnchor(0, 1);
        pieces.push_back({piece, {width, top}, {speed, 0}, perDegree});
        width += piece->size().width * scale;
        widest = std::max(widest, piece->size().width * scale);
    };
    // Side by side, then mirrored back to the first: every edge meets its own likeness. As often as the window needs.
    do {
        for (const char* picture : pictures) append(picture, false);
        for (auto picture = pictures.rbegin(); picture != pictures.rend(); ++picture) append(*picture, true);
    } while (width - widest < window_.width);
    // The whole width is known only now, and each piece needs it to come round again.
    for (Drifting& piece : pieces) {
        piece.width = width;
        piece.left = widest;
        drifting_.push_back(piece);
    }
}

void Scenery::addClouds(Node& parent, const char* picture, int count, float y, float scale, float speed,
                        float perDegree, std::uint8_t opacity, Color color) {
    // The way round reaches 480 * scale past either edge of the window, so clouds change sides out
    // there.
    const float width = window_.width + 2 * 480 * scale;
    for (int number = 0; number < count; ++number) {
        auto* cloud = add(parent, picture, scale * between(random_, 0.8f, 1.15f));
        cloud->setFlipped(number % 2 == 1);
        cloud->setOpacity(opacity);
        cloud->setColor(color);
        // Each cloud gets an equal share of the way and stands in the middle part of it, so they
        // don't bunch. With 3 clouds on 900 points the second starts between 360 and 540.
        const float x = width * (static_cast<float>(number) + between(random_, 0.2f, 0.8f)) / static_cast<float>(count);
        drifting_.push_back(
            {cloud, {x, y + between(random_, -18, 18) * scale}, {speed, 0}, perDegree, width, 480 * scale});
    }
}

void Scenery::addLanterns(Node& parent, int count, float scale, float perDegree) {
    for (int number = 0; number < count; ++number) {
        auto* lantern = add(parent, "home_lantern.png", scale * between(random_, 0.8f, 1.2f));
        // As a child of the lantern the light drifts and scales with it.
        auto* light = lantern->add(make<Sprite>("home_light.png"), -1);
        light->setPosition(22, 20);
        const float seconds = between(random_, 0.7f, 1.4f);
        light->runAction(forever(sequence(fadeTo(seconds, 150), fadeTo(seconds, 255))));
        drifting_.push_back({lantern,
                             {between(random_, 0, window_.width), between(random_, 0, window_.height)},
                             {2 * scale, between(random_, 7, 12) * scale},
                             perDegree,
                             window_.width + 200,
                             100});
    }
}

void Scenery::fillBehind(Node& parent) {
    auto* sky = add(parent, "home/homeScene_bg_1.png");
    // The larger scale covers the window both ways. The sky isn't among the drifting things, so it
    // stands still.
    sky->setScale(std::max(window_.width / sky->size().width, window_.height / sky->size().height));
    sky->setPosition(corner_ + Point{window_.width / 2, window_.height / 2});
    addStars(parent);
    // From here on the layers go from far to near, and the points per degree grow with them, from
    // 1.2 to 10. A new layer should keep to both orders.
    addLand(parent, {"home/homeScene_bg_2.png"}, 658, 1.2f);
    addClouds(parent, "home_cloud.png", 3, 430, 0.5f, 2, 1.8f, 130, {236, 205, 222});
    addLand(parent, {"home/homeScene_bg_3.png"}, 640, 2.5f);
    addClouds(parent, "home_cloud.png", 4, 330, 0.8f, 3, 3.5f, 150, {236, 205, 222});
    addLand(parent, {"home/homeScene_bg1_1.png", "home/homeScene_bg1_2.png"}, 520, 5);
    addLanterns(parent, 7, 0.5f, 6);
    addLand(parent, {"home/homeScene_bg2_1.png", "home/homeScene_bg2_2.png"}, 270, 8, 4);
    addLanterns(parent, 4, 0.9f, 10);
}

void Scenery::fillBefore(Node& parent) {
    addLand(parent, {"home/homeScene_bg2_1.png", "home/homeScene_bg2_2.png"}, 72, 16, 9, 0.9f, {214, 186, 226});
}

void Scenery::show() {
    const float turned = wheel_.rotation();
    for (const auto& [node, place, angle] : standing_) {
        // On the screen the wheel's turn is added to this, which leaves lean * (angle + turned). A
        // building at 20 degrees on a wheel turned by 10 gets -1 and is seen leaning by 9.
        node->setRotation(lean * (angle + turned) - turned);
        // Moves a building by at most 0.3 percent of its distance from the centre. The angle only
        // shifts the phase, so that they don't all bob together.
        const float floats = 1 + 0.003f * std::sin(0.9f * time_ + angle);
        node->setPosition(place * floats);
    }
    for (const Drifting& thing : drifting_) {
        // Rounding down also brings negative values into the range: -50 on a length of 1000 gives
        // 950, where a plain remainder would stay at -50.
        const auto around = [](float value, float length) { return value - length * std::floor(value / length); };
        const float x =
            around(thing.place.x + thing.speed.x * time_ + thing.perDegree * turned, thing.width) - thing.left;
        float y = thing.place.y;
        // Only what rises wraps in height, from 60 below the window to 60 above it. Land and
        // clouds must skip this, or they would sit 60 points too low.
        if (thing.speed.y != 0) y = around(y + thing.speed.y * time_, window_.height + 120) - 60;
        thing.node->setPosition(corner_.x + x, corner_.y + y);
    }
}
}  // namespace

// The group "behind" only carries the action, which moves the other groups too. The wheel couldn't
// carry it, because dragWheel() stops all actions there.
void addHomeScenery(Layout& hub) { hub.get("behind")->runAction(std::make_shared<Scenery>(hub)); }
