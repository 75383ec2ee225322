#include "engine/emitter.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/director.h"
#include "engine/display.h"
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
    EXPECT_EQ(saved(20, false), saved(0, false));
    EXPECT_NE(saved(20, true), saved(0, true));
    display.close();
}
