#include "client/startOptions.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <thread>

#include "server/gameServer.h"
#include "tests/ownFolder.h"

TEST(StartOptions, AreReadAndChecked) {
    const StartOptions options = StartOptions::read({"--server", "::1:4506", "--size", "1366x768", "--seed", "0"});
    EXPECT_EQ(options.serverHost, "::1");
    EXPECT_EQ(options.serverPort, 4506);
    EXPECT_EQ(options.width, 1366);
    EXPECT_EQ(options.height, 768);
    EXPECT_EQ(options.seed, 0u);
    EXPECT_TRUE(StartOptions::read({"--data", "here"}).data.is_absolute());
    for (const auto& wrong : std::initializer_list<std::vector<std::string>>{{"--server", "host"},
                                                                             {"--server", "host:65536"},
                                                                             {"--server", ":1"},
                                                                             {"--server"},
                                                                             {"--size", "1366"},
                                                                             {"--size", "1x1"},
                                                                             {"--size", "1366x768x"},
                                                                             {"--seed", "-1"},
                                                                             {"--data", ""},
                                                                             {"--tours"},
                                                                             {"file"}})
        EXPECT_THROW(StartOptions::read(wrong), std::runtime_error) << wrong[0] << " " << wrong.back();
}

TEST(Game, PlaysOnAServerElsewhere) {
    const std::string script = ownFolder() + "elsewhere.script";
    std::ofstream(script) << "until account\ntap account\ntype lanhe\ntap password\ntype secret\ntap btnLogin\n"
                             "until btnLoginSDK\nexpect labServerName 不周风雪\n";
    GameServer server;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    std::string words[] = {std::filesystem::read_symlink("/proc/self/exe").replace_filename("game"), "--server",
                           "127.0.0.1:" + std::to_string(server.port()), "--script", script};
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), words[4].data(), nullptr};
    pid_t process = 0;
    ASSERT_EQ(posix_spawn(&process, words[0].c_str(), nullptr, nullptr, arguments, environ), 0);
    int status = 0;
    while (waitpid(process, &status, WNOHANG) == 0) {
        server.poll();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(status, 0);
}
