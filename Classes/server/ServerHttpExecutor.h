#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

class ZvHttpRequest;

// Accepts requests that are meant for a statistics server. There is no such server, so each request is passed to the
// receiver for its path in this process, or dropped if there is none.
class ServerHttpExecutor {
public:
    using Receiver = std::function<void(const ZvHttpRequest&)>;

    static ServerHttpExecutor& getInstance();

    // Sets the receiver for reports to this path, for example "/stats/roomStats/submitongameover". It's called on the
    // threads of the game servers, which it blocks, and must outlive them. Null removes it.
    void receive(const std::string& path, Receiver receiver);

    void send(const std::shared_ptr<ZvHttpRequest>& request);
    void networkThread() {}
    void processRequest(const std::shared_ptr<ZvHttpRequest>&) {}
    void increaseThreadCount() {}
    void decreaseThreadCountAndMayDeleteThis() {}
    void lazyInitThreadSemphore() {}

private:
    std::mutex mutex;
    std::map<std::string, Receiver> receivers;
};
