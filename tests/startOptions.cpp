/*
 * Checks how the command line becomes StartOptions, then runs the real game as a child process
 * steered by script files. The scripts type, tap and wait for named elements, and the exit status
 * tells whether all went well. One test serves the child from a GameServer in this process; the
 * other kills a game and starts a second one on the same data folder.
 */
#include "client/startOptions.h"

#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <thread>

#include "server/gameServer.h"
#include "tests/ownFolder.h"

TEST(StartOptions, AreReadAndChecked) {
    // The address itself contains colons, so the port is what follows the last one. Seed 0 is a
    // value like others and not a sign that none was given.
    const StartOptions options = StartOptions::read({"--server", "::1:4506", "--size", "1366x768", "--seed", "0"});
    EXPECT_EQ(options.serverHost, "::1");
    EXPECT_EQ(options.serverPort, 4506);
    EXPECT_EQ(options.width, 1366);
    EXPECT_EQ(options.height, 768);
    EXPECT_EQ(options.seed, 0u);
    EXPECT_TRUE(StartOptions::read({"--data", "here"}).data.is_absolute());
    // Among these are a port just above 65535, an empty host, an option without its value, a size
    // with something left over, an unknown option and a word that is no option.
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

namespace {

// The game in a process of its own, without a screen.
pid_t startGame(std::vector<std::string> words) {
    // The child is given this process's environ, so the variable must be set before the spawn. It
    // stays set for later tests too.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    // The game is expected beside the test program, whatever the working directory is. Its path
    // also serves as the first argument.
    words.insert(words.begin(), std::filesystem::read_symlink("/proc/self/exe").replace_filename("game"));
    std::vector<char*> arguments;
    // The pointers lead into the strings of words, so words mustn't grow or change from here until
    // the spawn. The list has to end with a null pointer.
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    if (posix_spawn(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0)
        throw std::runtime_error(words[0] + " can't be started");
    return process;
}

}  // namespace

TEST(Game, PlaysOnAServerElsewhere) {
    const std::string script = ownFolder() + "elsewhere.script";
    std::ofstream(script) << "until account\ntap account\ntype lanhe\ntap password\ntype secret\ntap btnLogin\n"
                             "until btnLoginSDK\nexpect labServerName 不周风雪\n";
    GameServer server;
    const pid_t process = startGame({"--server", "127.0.0.1:" + std::to_string(server.port()), "--script", script});
    int status = 0;
    // WNOHANG gives 0 while the child runs. A blocking wait would hang, because the server answers
    // only when this same thread polls it.
    while (waitpid(process, &status, WNOHANG) == 0) {
        server.poll();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(status, 0);
}

TEST(Game, GoesOnWhereItWasKilled) {
    const std::string folder = ownFolder(), killed = folder + "killed.script", again = folder + "again.script";
    // Streaming a filesystem path puts it in quotes. The long wait at the end keeps the game alive
    // until it is killed.
    std::ofstream(killed) << "play " << std::filesystem::absolute("resource/tour/intoHub.steps") << "\nshot "
                          << std::filesystem::path(folder + "there.png") << "\nwait 1000000\n";
    std::ofstream(again)
        << "until btnLogin\ntap btnReset\ntap account\ntype lanhe\ntap password\ntype secret\n"
           "tap btnLogin\nuntil btnLoginSDK\ntap btnLoginSDK\nuntil btnHeadBg\nexpect labPlayerName 青山客\n";
    int status = 0;
    const pid_t process = startGame({"--data", folder + "data", "--script", killed});
    // The picture is the signal that the steps before it were played. A child that ends sooner
    // would never make it, so the loop checks for that as well.
    while (!std::filesystem::exists(folder + "there.png")) {
        ASSERT_EQ(waitpid(process, &status, WNOHANG), 0) << "it ended too early";
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // SIGKILL can't be caught, so the game has no chance to save on its way out. What the second
    // game finds was written while the first one played.
    kill(process, SIGKILL);
    // Waits until the first process is really gone before another uses its folder. The status it
    // yields is overwritten by that of the second game.
    waitpid(process, &status, 0);
    waitpid(startGame({"--data", folder + "data", "--script", again}), &status, 0);
    EXPECT_EQ(status, 0);
}
