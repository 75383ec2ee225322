/*
 * Compares the cost of drawing a full screen through the director with that of drawing the same
 * quads from a canvas filled beforehand, so that the ratio shows what the work on the nodes adds.
 * One scene serves all figures: the time, the batches, and the calls of new while nothing changes.
 * The window must be open already.
 */
#include <SDL.h>
#include <fmt/format.h>

#include "bench/measure.h"
#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/display.h"
#include "engine/pictures.h"
#include "engine/sharedPage.h"
#include "engine/sprite.h"
#include "engine/textLabel.h"

using namespace engine;

namespace {
// A full screen: 500 pictures and 80 labels in 20 groups.
std::shared_ptr<Node> fullScreen() {
    pictures.loadSheet("common/theme", true);
    auto scene = make<Scene>();
    const char* names[] = {"buttonJade_up.png", "row.png", "pill.png", "field.png", "toast.png"};
    for (int group = 0; group < 20; ++group) {
        auto* layer = scene->add(make<Layer>());
        // Five groups in a row, 200 apart, and four rows, 190 apart: group 7 lands at 400, 190.
        layer->setPosition(static_cast<float>(group % 5 * 200), static_cast<float>(group / 5 * 190));
        for (int index = 0; index < 25; ++index) {
            auto* sprite = layer->add(make<Sprite>(names[index % 5]));
            sprite->setScale(0.4f);
            sprite->setPosition(static_cast<float>(20 + index % 5 * 40), static_cast<float>(20 + index / 5 * 36));
        }
        for (int index = 0; index < 4; ++index)
            layer->add(make<TextLabel>(fmt::format("等级 {} 孙悟空", group * 4 + index), "Helvetica", 20))
                ->setPosition(100, static_cast<float>(30 + index * 40));
    }
    return scene;
}

// Waits until the picture is there.
void finish() {
    std::uint32_t pixel = 0;
    const SDL_Rect corner{0, 0, 1, 1};
    // SDL may queue what is drawn; to read a pixel back it has to carry that out first, so the
    // cost falls into the measured time.
    SDL_RenderReadPixels(display.renderer(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
}
}  // namespace

void measureFrame() {
    const auto scene = fullScreen();
    director.replaceScene(scene);
    // The same quads, gathered once.
    Canvas ready;
    ready.begin(display.pixelsInAPoint(), display.pixels().height);
    scene->visit(ready, {}, 1);
    sharedPage().upload();
    const auto frame = compare(
        [&] {
            scene->setShift({scene->shift().x == 0 ? 1.f : 0.f, 0});  // what looks as before isn't drawn
            director.frame(1.f / 60);
            finish();
        },
        [&] {
            SDL_RenderClear(display.renderer());
            // Uses the quads gathered above, without visiting the scene again.
            ready.end({0, 0, display.pixels().width, display.pixels().height});
            SDL_RenderPresent(display.renderer());
            finish();
        },
        300);
    report("a frame of 500 pictures and 80 labels", frame.ratio(), 1.3, "times",
           fmt::format("the same quads in ready batches: {:.2f} ms", frame.second));
    report("its batches", static_cast<double>(display.batches()), 2, "", "");
    // The scene keeps still from here on. The counter covers the whole program, so a call of new
    // need not come from the scene to be counted.
    const std::size_t before = allocations();
    for (int count = 0; count < 10; ++count) director.frame(1.f / 60);
    report("calls of new in 10 unchanged frames", static_cast<double>(allocations() - before), 0, "", "");
    director.forgetAllScenes();
}
