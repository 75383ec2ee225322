/*
 * Checks when the display draws, that partial drawing gives the same picture as a whole one, and
 * how points relate to window pixels. Scenes are shown directly, except where touches are needed:
 * these come as SDL events, which events.pump hands on to the director's scene. The display is
 * shared, so each test opens its own window and closes it at the end.
 */
#include "engine/display.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/events.h"
#include "engine/glyph.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

using namespace engine;

TEST(Display, DrawsWhateverHasChangedAndNothingElse) {
    display.openWindow("", 64, 48, true);
    events.pump();
    const std::vector<std::uint8_t> grey(4 * 4 * 4, 100);
    SpriteFrame frame;
    frame.texture = std::make_shared<Texture>(Pixels{4, 4, grey});
    frame.pixels = {0, 0, 4, 4};
    frame.size = {100, 100};
    const auto scene = make<Scene>();
    // The sprite gets a copy of the frame, but both share one texture, so the update below reaches
    // the picture on the screen.
    const auto picture = scene->add(make<Sprite>(std::make_shared<const SpriteFrame>(frame)));
    const auto label = scene->add(make<TextLabel>("不周山"));
    label->setPosition(500, 400);
    // The empty first entry stands for the new window, which has to be drawn once in any case. The
    // texture update counts as a change even though it writes the same grey again.
    const std::function<void()> changes[] = {
        [] {},
        [&] { picture->setPosition(300, 300); },
        [&] {
            picture->setColor({255, 0, 0});
        },
        [&] { picture->setOpacity(99); },
        [&] { label->setText("不周川"); },
        [&] { frame.texture->update(0, 0, 4, 4, grey.data(), 16); },
        [&] { picture->removeFromParent(); },
        [] {
            SDL_Event uncovered{.type = SDL_WINDOWEVENT};
            uncovered.window.event = SDL_WINDOWEVENT_EXPOSED;
            SDL_PushEvent(&uncovered);
            events.pump();
        },
    };
    // The first show must draw the change and the second must find nothing left to do. The number
    // printed on failure is the index of the change.
    for (const auto& change : changes) {
        change();
        EXPECT_TRUE(display.show(*scene)) << &change - changes;
        EXPECT_FALSE(display.show(*scene)) << &change - changes;
    }
    display.close();
}

TEST(Display, APartDrawnAnewLooksAsInAWholePicture) {
    display.openWindow("", 512, 384, true);
    const auto scene = make<Scene>();
    const auto rectangle = [&](Color color, std::uint8_t opacity, Rect place) {
        auto* const layer = scene->add(make<ColorLayer>(color, opacity));
        layer->setPosition(place.x, place.y);
        layer->setSize(place.width, place.height);
        return layer;
    };
    rectangle({90, 60, 30}, 255, {100, 100, 800, 500});
    // It lies between two other layers and is translucent, so a part drawn anew must blend all
    // three in the right order.
    auto* const moving = rectangle({200, 0, 0}, 150, {152, 300, 132, 88});
    rectangle({0, 0, 250}, 99, {200, 352, 300, 88});
    const auto picture = [] {
        std::vector<std::uint8_t> pixels(512 * 384 * 4);
        SDL_RenderReadPixels(display.renderer(), nullptr, SDL_PIXELFORMAT_RGBA32, pixels.data(), 512 * 4);
        return pixels;
    };
    for (int frame = 0; frame < 20; ++frame) {
        moving->setRotation(static_cast<float>(7 * frame));
        EXPECT_TRUE(display.show(*scene));
    }
    // These pixels are the sum of twenty partial drawings, so they must be read before
    // windowChanged has the whole picture drawn.
    const auto parts = picture();
    display.windowChanged();
    EXPECT_TRUE(display.show(*scene));
    EXPECT_EQ(parts, picture());
    display.close();
}

TEST(Display, ThePictureKeepsItsShapeInEveryWindow) {
    display.openWindow("", 1600, 768, true);
    EXPECT_EQ(display.points(), (Size{1400, 768}));
    // 1600 pixels are 200 more than the picture is wide, which leaves 100 on each side. Points
    // count upwards from the bottom, so the window's lower edge is 0.
    EXPECT_EQ(display.toPoints({100, 768}), (Point{0, 0}));
    std::vector<Point> touched;
    const auto scene = make<Scene>();
    scene->setTouchHandler({.began = [&](Point point) { return touched.push_back(point), false; }});
    director.pushScene(scene);
    const DeviceFont font(Font{.size = 24});
    EXPECT_EQ(glyph(font, U'山', 0, false)->frame->size.height, glyph(font, U'山', 0, false)->frame->pixels.height);

    // Now 1400 points share 700 pixels, two to a pixel. The picture is 384 pixels high, with 192
    // free above and below it. The display learns of the new size when the events are pumped.
    SDL_SetWindowSize(display.window(), 700, 768);
    events.pump();
    EXPECT_EQ(display.points(), (Size{1400, 768}));
    EXPECT_EQ(display.pixels(), (Size{700, 384}));
    EXPECT_EQ(display.toWindow({0, 768, 0, 0}), (Rect{0, 192, 0, 0}));
    // A letter of as many pixels is now twice as large.
    EXPECT_EQ(glyph(font, U'山', 0, false)->frame->size.height, 2 * glyph(font, U'山', 0, false)->frame->pixels.height);
    // The picture covers rows 192 to 576, so the clicks at 100 and 700 miss it. The one at 292 is
    // 100 pixels, or 200 points, below its top: 768 - 200 = 568.
    for (const int y : {100, 292, 700}) {
        SDL_Event down{.type = SDL_MOUSEBUTTONDOWN};
        down.button.button = SDL_BUTTON_LEFT;
        down.button.x = 350;
        down.button.y = y;
        SDL_PushEvent(&down);
    }
    events.pump();
    EXPECT_EQ(touched, (std::vector<Point>{{700, 568}}));
    director.forgetAllScenes();
    display.close();
}
