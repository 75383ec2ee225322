/*
 * Runs transfers with libcurl's multi interface, a little at each call of poll and without
 * waiting. get collects an answer in memory; DownLoadFile writes to a draft, which end renames
 * once it is whole and which an ArchiveInstallation then installs step by step. Callbacks run
 * inside poll. A finished transfer is only marked as over and leaves the list at the end of poll,
 * since the loop there still walks over it.
 */
#include "engine/httpLoader.h"

#include <curl/curl.h>

#include <cstdio>
#include <filesystem>
#include <list>
#include <utility>

#include "engine/archive.h"
#include "engine/clock.h"
#include "engine/error.h"
#include "engine/files.h"

namespace engine {

namespace {
constexpr double silenceLimit = 30;
// 16 MiB; this holds for answers kept in memory, not for files.
constexpr std::size_t longestBody = 16 << 20;

// One request. Where report is set it is an update that goes to a file, otherwise its body is for
// answered. curl holds its address, so it must neither move nor be copied; the list it lives in
// keeps it in place.
struct Transfer {
    CURL* curl = curl_easy_init();
    std::string url, body;
    std::FILE* file = nullptr;
    std::function<void(int, const std::string&)> answered;
    std::function<void(const HttpLoader::Report&)> report;
    std::unique_ptr<ArchiveInstallation> installation;
    std::uint64_t received = 0, reported = 0;
    // Counts from the start, so a server that never says anything runs out of time too.
    double lastSign = clock::seconds();
    bool over = false;

    Transfer() = default;
    Transfer(const Transfer&) = delete;
    ~Transfer() {
        if (file) std::fclose(file);
        curl_easy_cleanup(curl);
    }
};

// A return other than count makes curl break off the transfer, so a full disk or a body over the
// limit ends as not arrived.
std::size_t receive(char* bytes, std::size_t, std::size_t count, void* user) {
    Transfer& transfer = *static_cast<Transfer*>(user);
    transfer.received += count;
    transfer.lastSign = clock::seconds();
    if (transfer.file) return std::fwrite(bytes, 1, count, transfer.file);
    if (transfer.body.size() + count > longestBody) return 0;
    transfer.body.append(bytes, count);
    return count;
}
}  // namespace

struct HttpLoader::Transfers {
    CURLM* multi = curl_multi_init();
    std::list<Transfer> all;

    ~Transfers() {
        // curl wants each handle taken out before it is cleaned up, and the multi handle to go
        // last.
        for (Transfer& transfer : all) curl_multi_remove_handle(multi, transfer.curl);
        all.clear();
        curl_multi_cleanup(multi);
    }

    // Only queues the request; curl_multi_perform in poll gets it going.
    void start(Transfer& transfer) {
        CURL* curl = transfer.curl;
        curl_easy_setopt(curl, CURLOPT_URL, transfer.url.c_str());
        curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
        // Redirects are held to the same two protocols, so none can lead to a local file.
        curl_easy_setopt(curl, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
        curl_easy_setopt(curl, CURLOPT_FOLLOWLOCATION, 1L);
        curl_easy_setopt(curl, CURLOPT_MAXREDIRS, 5L);
        curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
        // No proxy that the system names for the world outside would find the small server on this machine.
        if (transfer.url.starts_with("http://127.0.0.1:")) curl_easy_setopt(curl, CURLOPT_PROXY, "");
        curl_easy_setopt(curl, CURLOPT_PRIVATE, &transfer);
        curl_easy_setopt(curl, CURLOPT_WRITEDATA, &transfer);
        curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, receive);
        curl_multi_add_handle(multi, curl);
    }

    // An answer gets status 0 when it didn't arrive in whole; a 404 that did arrive comes as 404,
    // with its body.
    void end(Transfer& transfer, bool arrived) {
        long status = 0;
        curl_easy_getinfo(transfer.curl, CURLINFO_RESPONSE_CODE, &status);
        curl_multi_remove_handle(multi, transfer.curl);
        if (!transfer.report) {
            transfer.over = true;
            if (transfer.answered)
                guarded([&] { transfer.answered(arrived ? static_cast<int>(status) : 0, transfer.body); });
            return;
        }
        // Closing writes the last buffered bytes and can fail on a full disk, so its result
        // counts. It comes before the renaming, and the exchange keeps the destructor from closing
        // the file again.
        if (transfer.file) arrived &= std::fclose(std::exchange(transfer.file, nullptr)) == 0;
        const std::string& root = files.GetRootPath();
        // Only what has arrived in whole gets its final name.
        if (arrived && status == 200 && std::rename((root + updateDraft).c_str(), (root + updateArchive).c_str()) == 0)
            transfer.installation = std::make_unique<ArchiveInstallation>();
        else
            finish(transfer, State::failed);
    }

    // Success reports the received size as both numbers; failure reports 0 twice and removes the
    // draft.
    static void finish(Transfer& transfer, State state) {
        transfer.over = true;
        std::error_code ignored;
        if (state == State::failed) std::filesystem::remove(files.GetRootPath() + updateDraft, ignored);
        const std::uint64_t size = state == State::failed ? 0 : transfer.received;
        guarded([&] { transfer.report({size, size, state}); });
    }

    static void reportProgress(Transfer& transfer) {
        // Nothing for plain answers, or when no byte has come since the last report.
        if (!transfer.report || transfer.received == transfer.reported) return;
        transfer.reported = transfer.received;
        curl_off_t total = 0;
        curl_easy_getinfo(transfer.curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
        // curl says -1 when the length is unknown; the report then has 0.
        const std::uint64_t size = total > 0 ? static_cast<std::uint64_t>(total) : 0;
        guarded([&] { transfer.report({size, transfer.received, State::loading}); });
    }
};

HttpLoader httpLoader;

// Both stand here because destroying transfers_ needs Transfers to be complete.
HttpLoader::HttpLoader() = default;
HttpLoader::~HttpLoader() = default;

void HttpLoader::get(const std::string& url, std::function<void(int, const std::string&)> answered) {
    if (!transfers_) transfers_ = std::make_unique<Transfers>();
    Transfer& transfer = transfers_->all.emplace_back();
    transfer.url = url;
    transfer.answered = std::move(answered);
    transfers_->start(transfer);
}

void HttpLoader::DownLoadFile(const std::string& url, std::function<void(const Report&)> report) {
    if (!transfers_) transfers_ = std::make_unique<Transfers>();
    Transfer& transfer = transfers_->all.emplace_back();
    transfer.url = url;
    transfer.report = std::move(report);
    if (!files.GetRootPath().empty()) transfer.file = std::fopen((files.GetRootPath() + updateDraft).c_str(), "wb");
    // Without a place for it the transfer is over: that, too, is told in the next frame.
    if (transfer.file)
        transfers_->start(transfer);
    else
        complain("Can't write an update into " + files.GetRootPath());
}

// True means that something was done or is ready to be done, so that another call soon is
// worthwhile.
bool HttpLoader::poll() {
    if (!transfers_ || transfers_->all.empty()) return false;
    CURLM* multi = transfers_->multi;
    int running = 0, ready = 0, left = 0;
    long wait = 0;
    curl_multi_perform(multi, &running);
    bool worked = false;
    // Reports may ask for more transfers: those are for the next frame.
    auto next = transfers_->all.begin();
    for (std::size_t count = transfers_->all.size(); count > 0; --count) {
        Transfer& transfer = *next++;
        if (transfer.installation) {
            // One step a call, so the installation is spread over many frames.
            const auto state = transfer.installation->step();
            worked = true;
            if (state != ArchiveInstallation::State::working)
                Transfers::finish(transfer,
                                  state == ArchiveInstallation::State::installed ? State::installed : State::failed);
        } else if (transfer.report && !transfer.file) {
            Transfers::finish(transfer, State::failed);
        } else {
            Transfers::reportProgress(transfer);
            // end takes the handle out, so no message about it follows below.
            if (clock::seconds() - transfer.lastSign > silenceLimit) transfers_->end(transfer, false);
        }
    }
    while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        // Read before end, which removes the handle and with it the message.
        const bool arrived = message->data.result == CURLE_OK;
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        transfers_->end(*transfer, arrived);
        worked = true;
    }
    transfers_->all.remove_if([](const Transfer& transfer) { return transfer.over; });
    if (worked || transfers_->all.empty()) return worked;
    // Asks without waiting: activity on a socket or a timeout of 0 means that curl has work right
    // now.
    curl_multi_poll(multi, nullptr, 0, 0, &ready);
    curl_multi_timeout(multi, &wait);
    return ready > 0 || wait == 0;
}

}  // namespace engine
