/*
 * Runs the loader against a small server in the same process: a request or download is started,
 * then both sides are polled until nothing moves any more. Archives are built with libzip, served
 * under one path and installed below resource/ in a folder of the test's own, where contents and
 * leftovers are then looked at. Callbacks run during the polling and not while the request is
 * made, so what they write to has to live until then. Two tests put a bare socket in place of the
 * server, to break an answer off or to give none.
 */
#include "engine/httpLoader.h"

#include <gtest/gtest.h>
#include <zip.h>

#include <filesystem>
#include <map>

#include "engine/archive.h"
#include "engine/clock.h"
#include "engine/files.h"
#include "server/transport.h"
#include "tests/ownFolder.h"

using namespace engine;

namespace {
std::string makeArchive(const std::map<std::string, std::string>& contents, int method = ZIP_CM_DEFAULT) {
    const std::string path = files.GetRootPath() + "made.zip";
    zip_t* zip = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, text] : contents) {
        // The buffer is not copied, and the 0 leaves its ownership here. libzip reads it when the
        // archive is closed, so contents has to outlive zip_close().
        zip_source_t* source = zip_source_buffer(zip, text.data(), text.size(), 0);
        const zip_int64_t index = zip_file_add(zip, name.c_str(), source, ZIP_FL_ENC_UTF_8);
        zip_set_file_compression(zip, static_cast<zip_uint64_t>(index), method, 0);
    }
    // Only now is the file written; before this there is nothing to read back.
    zip_close(zip);
    const std::string bytes = readFile(path).value_or("");
    std::filesystem::remove(path);
    return bytes;
}
}  // namespace

class HttpLoaderTest : public testing::Test {
protected:
    void SetUp() override { files.setRoot(ownFolder()); }

    std::string address(const std::string& path) {
        return "http://127.0.0.1:" + std::to_string(server.httpPort()) + path;
    }
    void work() {
        // Stops after three quiet rounds in a row, as bytes may still be on their way between the
        // two when one round finds nothing to do. The single | polls both sides in each round;
        // with || a busy loader would keep the server from its turn.
        for (int idle = 0; idle < 3; ++idle)
            while (httpLoader.poll() | server.poll()) idle = 0;
    }
    HttpLoader::Report download(const std::string& path) {
        reports.clear();
        httpLoader.DownLoadFile(address(path), [this](const auto& report) { reports.push_back(report); });
        // A report from within the call would reach a caller that has not finished starting the
        // download.
        EXPECT_TRUE(reports.empty());
        work();
        // Hands back the last report, or an empty one if none came. The whole series stays in
        // reports until the next download clears it.
        return reports.empty() ? HttpLoader::Report{} : reports.back();
    }
    // Looks for leftovers whether the installation worked or not, since neither outcome may leave
    // working files in the player's folder.
    HttpLoader::State install(const std::string& archive) {
        served["/1-2.zip"] = archive;
        const auto state = download("/1-2.zip").state;
        expectNothingLeft();
        return state;
    }
    static void expectNothingLeft() {
        for (const char* left : {"update.zip", "update.zip.part", "update.ready", "update.unpacking"})
            EXPECT_FALSE(std::filesystem::exists(files.GetRootPath() + left)) << left;
    }

    // The transparent comparison lets the server look up a string_view without making a string.
    // Declared before the server, the map also outlives the callback that reads it.
    std::map<std::string, std::string, std::less<>> served;
    std::vector<HttpLoader::Report> reports;
    Transport server{{{}, {}, {}, [this](std::string_view path) -> std::optional<std::string> {
                          const auto found = served.find(path);
                          return found == served.end() ? std::nullopt : std::optional(found->second);
                      }}};
};

TEST_F(HttpLoaderTest, AnswersARequestOnceAndLater) {
    // The query and its percent signs belong to the key, so the request must reach the server
    // exactly as it was written.
    served["/report?name=%E4%BB%99"] = "thanks";
    std::string answers;
    const auto note = [&](int status, const std::string& body) { answers += std::to_string(status) + body + " "; };
    httpLoader.get(address("/report?name=%E4%BB%99"), note);
    httpLoader.get(address("/nothing"), note);
    EXPECT_EQ(answers, "");
    work();
    // Two requests run side by side and may end in either order, but each is answered once. An
    // unknown path gives 404 with an empty body.
    EXPECT_TRUE(answers == "200thanks 404 " || answers == "404 200thanks ") << answers;
    answers.clear();
    // Neither a file address nor a port where nobody listens leads to an HTTP answer, and both are
    // told as status 0. The file is not read.
    httpLoader.get("file:///etc/passwd", note);
    httpLoader.get("http://127.0.0.1:1/", note);
    work();
    EXPECT_EQ(answers, "0 0 ");
}

TEST_F(HttpLoaderTest, TheSmallServerIsReachedWithoutTheSystemsProxy) {
    served["/serverList"] = "here";
    // Points the usual proxy variable at a port where nobody listens, so a loader that obeyed it
    // would get no answer. It is removed again, because the environment belongs to the whole
    // process.
    setenv("http_proxy", "http://127.0.0.1:1", 1);
    std::string answer;
    httpLoader.get(address("/serverList"), [&](int, const std::string& body) { answer = body; });
    work();
    unsetenv("http_proxy");
    EXPECT_EQ(answer, "here");
}

TEST_F(HttpLoaderTest, ADownloadTellsHowFarItIs) {
    // Stored and not compressed: three million equal letters would shrink to a few thousand bytes
    // and could arrive in one piece, leaving no progress to report.
    served["/1-2.zip"] = makeArchive({{"resource/big", std::string(3'000'000, 'x')}}, ZIP_CM_STORE);
    const std::size_t size = served["/1-2.zip"].size();
    const auto last = download("/1-2.zip");
    EXPECT_EQ(last.state, HttpLoader::State::installed);
    EXPECT_EQ(last.received, size);
    ASSERT_GT(reports.size(), 1u);
    for (const auto& report : reports) EXPECT_EQ(report.total, size);
    EXPECT_LT(reports.front().received, size);

    EXPECT_EQ(download("/nothing").state, HttpLoader::State::failed);
    EXPECT_EQ(reports.back().total + reports.back().received, 0u);
}

TEST_F(HttpLoaderTest, ADownloadThatBreaksOffIsNoArchive) {
    const std::string archive = makeArchive({{"resource/a", "new"}});
    const Socket broken = Socket::listenHere(0);
    HttpLoader::Report last;
    httpLoader.DownLoadFile("http://127.0.0.1:" + std::to_string(broken.port()) + "/1-2.zip",
                            [&](const auto& report) { last = report; });
    Socket link;
    while (!link.isOpen()) httpLoader.poll(), link = broken.accept();
    // Loader and socket take turns in one thread, so the loader has to be polled for its request
    // to go out at all.
    for (std::string request; request.empty();) httpLoader.poll(), link.receive(request);
    // Promises one byte more than it sends. The archive itself is complete and could be unpacked,
    // so the missing byte is the only sign that the download broke off.
    link.send("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(archive.size() + 1) + "\r\n\r\n" + archive);
    link.close();
    while (last.state != HttpLoader::State::failed) httpLoader.poll();
    EXPECT_FALSE(files.exists("a"));
    expectNothingLeft();
}

TEST_F(HttpLoaderTest, ASilentServerIsGivenUp) {
    const Socket silent = Socket::listenHere(0);
    // Tells "not answered yet" from the 0 of a failed request.
    int status = -1;
    httpLoader.get("http://127.0.0.1:" + std::to_string(silent.port()),
                   [&](int answer, const auto&) { status = answer; });
    work();
    EXPECT_EQ(status, -1);
    // The clock is moved on instead of waited for. Silence alone must not end the request early,
    // hence the check for -1 before.
    clock::advance(31);
    work();
    EXPECT_EQ(status, 0);
}

TEST_F(HttpLoaderTest, AnArchiveReplacesOldContent) {
    files.write("resource/xml/item.xml", "old");
    files.write("resource/xml/other.xml", "stays");
    files.write("resource/folder/file", "becomes a file");
    files.write("resource/file", "becomes a folder");
    files.write("settings.txt", "the player's");
    const std::string big(500'000, 'y');
    // Covers a file replaced, a file added, a folder turned into a file, a file turned into a
    // folder and an empty file. The last two entries lie outside resource/ and are passed over;
    // "resources/a" shows that the slash belongs to the comparison.
    const auto archive = makeArchive({{"resource/xml/item.xml", "new"},
                                      {"resource/image/仙.png", big},
                                      {"resource/folder", "file"},
                                      {"resource/file/in/it", "deep"},
                                      {"resource/empty", ""},
                                      {"settings.txt", "not for an archive"},
                                      {"resources/a", "nor this"}});
    EXPECT_EQ(install(archive), HttpLoader::State::installed);
    // Written with its full path, but read without resource/: names are looked up below that
    // folder as well as from the root.
    EXPECT_EQ(files.read("xml/item.xml"), "new");
    EXPECT_EQ(files.read("xml/other.xml"), "stays");
    EXPECT_EQ(files.read("image/仙.png"), big);
    EXPECT_EQ(files.read("folder"), "file");
    EXPECT_EQ(files.read("file/in/it"), "deep");
    EXPECT_EQ(files.read("empty"), "");
    EXPECT_EQ(files.read("settings.txt"), "the player's");
    EXPECT_FALSE(files.exists("resources/a"));
}

TEST_F(HttpLoaderTest, ABadArchiveChangesNothing) {
    files.write("resource/a", "old");
    const std::string good = makeArchive({{"resource/a", "new"}, {"resource/b", "a text that is not compressed"}});
    std::string damaged = good;
    // libzip stores a text that deflating would not shrink, so it can be found in the bytes as it
    // is. One changed letter no longer fits the entry's checksum.
    damaged[good.find("a text")] = 'A';
    const std::string bad[] = {damaged,
                               good.substr(0, good.size() / 2),
                               "",
                               "no archive",
                               makeArchive({{"settings.txt", "x"}}),
                               makeArchive({{"resource/a", "new"}, {"resource/../../outside", "x"}}),
                               makeArchive({{"resource/a", "new"}, {"/tmp/outside", "x"}})};
    for (const std::string& archive : bad) {
        // The difference of the addresses is the number of the case, from 0 for the damaged
        // archive to 6. Several of these hold a good resource/a as well, and it must not be
        // installed on its own.
        EXPECT_EQ(install(archive), HttpLoader::State::failed) << &archive - bad;
        EXPECT_EQ(reports.back().total, 0u);
        EXPECT_EQ(files.read("a"), "old");
        EXPECT_FALSE(files.exists("b"));
    }
}

TEST_F(HttpLoaderTest, AStartFinishesWhatACrashInterrupted) {
    files.write("resource/a", "new already");
    files.write("resource/b", "old");
    // What lies in update.ready is complete and only has to be moved into place; a is no longer
    // there because it was moved before the crash. The other three stages are thrown away, even
    // the whole update.zip. A zip with a foreign name is left alone.
    files.write("update.ready/resource/b", "new");
    files.write("update.unpacking/resource/a", "half an upd");
    files.write("update.zip.part", "half a");
    files.write("update.zip", "not yet unpacked");
    files.write("holidays.zip", "somebody else's");
    EXPECT_TRUE(finishInstallation());
    EXPECT_EQ(files.read("a"), "new already");
    EXPECT_EQ(files.read("b"), "new");
    EXPECT_TRUE(files.exists("holidays.zip"));
    expectNothingLeft();
}
