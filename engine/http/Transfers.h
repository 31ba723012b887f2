#pragma once

#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

// What HttpClient and BundleDownload stand on: one thread that carries everything over the network at the same time,
// and one for what takes long afterwards.
namespace engine {

struct Transfer {
    struct End {
        // The HTTP status, -1 without a whole answer.
        int64_t status = -1;
        std::string headers;
        std::string error;
    };

    int method = 0;
    std::string url;
    // Sent to the server of this address only, not to another one that it redirects to.
    std::vector<std::string> headers;
    // Others wait for it, so it has to be over within a set time, however much arrives.
    bool hurries = false;

    // All on the transfers' thread. False breaks it off.
    std::function<bool(std::string_view part)> onBody;
    std::function<void(int64_t received, int64_t total)> onProgress;
    // Exactly once.
    std::function<void(const End& end)> onEnd;
};

class Transfers {
public:
    Transfers();
    ~Transfers();

    void start(Transfer transfer);
    // Runs the work after all earlier ones, on a thread of its own.
    void process(std::function<void()> work);

    // How many are under way. What has ended may still wait for the main thread.
    int countOpen() const { return open; }

    // Breaks off what is open, joins the threads, and lets a later start begin anew.
    void stop();
    // For long work: end soon.
    bool isStopping() const;

    void setTimeouts(int64_t connectSeconds, int64_t readSeconds, int64_t wholeSeconds);
    // For tests: without a network whatever is started ends at once.
    static void setConnected(bool connected);

private:
    struct Network;

    void runWorks();

    std::unique_ptr<Network> network;
    std::atomic<int> open{0};

    mutable std::mutex mutex;
    std::condition_variable woken;
    std::deque<std::function<void()>> works;
    std::thread worker;
    bool stopping = false;
};

Transfers& transfers();

} // namespace engine
