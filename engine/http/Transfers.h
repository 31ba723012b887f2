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

// The network layer of HttpClient and BundleDownload. One thread runs all transfers in parallel. Another does the long
// work that follows, such as unpacking. A third one saves what the player did.
namespace engine {

struct Transfer {
    struct End {
        // The HTTP status, or -1 if the response is missing or incomplete.
        int64_t status = -1;
        std::string headers;
        std::string error;
    };

    int method = 0;
    std::string url;
    // Sent only to the server in `url`, not to another one after a redirect.
    std::vector<std::string> headers;
    // If true, the transfer has the time limits `hurriedReadSeconds` and `wholeSeconds` of setTimeouts(). Set it for
    // requests whose caller waits for the response, but not for large downloads.
    bool hurries = false;

    // All callbacks run on the network thread. If onBody returns false, the transfer is cancelled.
    std::function<bool(std::string_view part)> onBody;
    std::function<void(int64_t received, int64_t total)> onProgress;
    // Called exactly once.
    std::function<void(const End& end)> onEnd;
};

class Transfers {
public:
    Transfers();
    ~Transfers();

    void start(Transfer transfer);
    // Queues a long task, such as unpacking. They run one after the other on a separate thread.
    void process(std::function<void()> work);
    // Like process(), but for waiting until the player's data is on the disk. That has a thread of its own, since
    // unpacking can take a minute.
    void save(std::function<void()> work);

    // The number of unfinished transfers and tasks. Callbacks of finished ones may still be queued for the
    // main thread.
    int countOpen() const { return open; }

    // Cancels all transfers, runs the queued work and joins the threads. start() works again afterwards.
    void stop();
    // Returns whether stop() is running. Tasks of process() must check this and then end soon.
    bool isStopping() const;

    void setTimeouts(int64_t connectSeconds, int64_t readSeconds, int64_t hurriedReadSeconds, int64_t wholeSeconds);
    // For tests: without a connection, every transfer fails immediately.
    static void setConnected(bool connected);

private:
    struct Network;
    struct Worker {
        std::deque<std::function<void()>> works;
        std::thread thread;
    };

    void queue(Worker& worker, std::function<void()> work);
    void runWorks(Worker& worker);

    std::unique_ptr<Network> network;
    std::atomic<int> open{0};

    mutable std::mutex mutex;
    std::condition_variable woken;
    Worker processing;
    Worker saving;
    bool stopping = false;
};

Transfers& transfers();

} // namespace engine
