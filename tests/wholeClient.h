#pragma once
#include <gtest/gtest.h>

#include <fstream>
#include <string>

#include "client/common/sceneManage.h"
#include "client/config/config.h"
#include "engine/clientNet.h"
#include "engine/clock.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/httpLoader.h"
#include "engine/mainThread.h"
#include "engine/random.h"
#include "engine/script.h"
#include "server/gameServer.h"
#include "tests/ownFolder.h"

// The client from its start, as a fresh install, with the small server beside it. Played by script lines.
class WholeClient : public testing::Test {
protected:
    WholeClient() {
        chance.seed(1);  // no fight is long by bad luck
        files.setRoot(folder);
        Config.UPDATE_URL = "http://127.0.0.1:" + std::to_string(server.httpPort()) + "/alpha/";
        Config.Monitor_URL = Config.UPDATE_URL;
    }
    ~WholeClient() override { director.forgetAllScenes(); }

    void start() { sceneManage.gotoScene(SceneID::LoginSceneID); }
    // A player with a role, all the way into the real hub.
    void comeIn(const std::string& account, const std::string& role) {
        play("until btnLogin\nserver role test@@" + account + " " + role + "\ntap btnReset\ntap account\ntype " +
             account +
             "\ntap password\ntype secret\ntap btnLogin\nuntil btnLoginSDK\ntap btnLoginSDK\nuntil btnHeadBg\nwait 1\n"
             "expect labPlayerName " +
             role);
    }
    void play(const std::string& lines) {
        const std::string path = folder + "test.script";
        std::ofstream(path) << lines;
        Script script(path, folder);
        constexpr float frame = 1.f / 30;
        do pass(frame);
        while (script.step(frame));
    }
    void pass(float seconds) {
        clock::advance(seconds);
        for (int idle = 0; idle < 3; ++idle)
            while (runPosted() | clientNet.poll() | httpLoader.poll() | server.poll() | pollOthers()) idle = 0;
        director.frame(seconds);
    }

    // Whoever else has a link.
    virtual bool pollOthers() { return false; }

    const std::string folder = ownFolder();
    GameServer server;
};
