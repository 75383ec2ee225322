/*
 * Checks how particles look on their first picture and that they keep moving beneath a modal
 * layer. The first test compares saved image files byte by byte, the second asks the director
 * whether a frame still had something to do.
 */
#include "engine/emitter.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/director.h"
#include "engine/display.h"
#include "engine/sprite.h"
#include "tests/ownFolder.h"

using namespace engine;

TEST(Emitter, WhatNeverEndsIsUnderWayWhenItFirstShows) {
    display.openWindow("", 1024, 768, true);
    const auto saved = [](int count, bool loop) {
        const auto emitter = make<Emitter>();
        emitter->look = {.count = count, .life = 1, .spread = 1, .loop = loop};
        emitter->setPosition(500, 400);
        const auto scene = make<Scene>();
        scene->addChild(emitter);
        const std::string path = ownFolder() + "emitter.png";
        EXPECT_TRUE(display.save(*scene, path));
        std::ifstream file(path, std::ios::binary);
        return std::string(std::istreambuf_iterator<char>(file), {});
    };
    // A burst has nothing to show at its start, so it looks like an emitter without particles; a
    // looping one must already have some in the air.
    EXPECT_EQ(saved(20, false), saved(0, false));
    EXPECT_NE(saved(20, true), saved(0, true));
    display.close();
}

TEST(Emitter, ABurstDoesntHangInTheAirWhileAWindowLiesOverIt) {
    display.openWindow("", 1024, 768, true);
    const auto scene = make<Scene>();
    scene->add(make<Emitter>())->setPosition(500, 400);
    auto* const veil = scene->add(make<ColorLayer>(Color{}, 125));
    // The veil takes all touches as a modal window would, and the emitter below it must still go
    // on.
    veil->setTouchHandler({.began = [](Point) { return true; }, .modal = true});
    director.setSceneryStep(0.1f);
    director.pushScene(scene);
    director.frame(0.125f);
    EXPECT_TRUE(director.frame(0.125f)) << "it flies on";
    // The director outlives this test, so the step is set back for those that follow.
    director.setSceneryStep(0);
    director.forgetAllScenes();
    display.close();
}
