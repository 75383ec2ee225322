#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace engine {

// Requests by HTTP and HTTPS. All answers come from `poll`; a transfer in which nothing happens for 30 seconds has
// failed.
class HttpLoader {
public:
    HttpLoader();
    ~HttpLoader();

    // `status` is 0 if there was no answer.
    void get(const std::string& url, std::function<void(int status, const std::string& body)> answered = {});

    enum class State : std::uint8_t { loading = 1, installed = 3, failed = 5 };
    struct Report {
        std::uint64_t total = 0, received = 0;  // bytes; the total is 0 as long as it is unknown
        State state{};
    };
    // Fetches an update archive into the writable root and installs it there. Reports come while it loads; the last one
    // says `installed`, or `failed` with both sizes 0.
    void DownLoadFile(const std::string& url, std::function<void(const Report&)> report);

    // For the frame loop. True if it did anything.
    bool poll();

private:
    struct Transfers;
    std::unique_ptr<Transfers> transfers_;
};
extern HttpLoader httpLoader;

}  // namespace engine
