#pragma once

#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <string>

class ZvHttpRequest;

// Takes the requests to the statistics server. There is no such server: what nobody in this process receives is
// dropped.
class ServerHttpExecutor {
public:
    using Receiver = std::function<void(const ZvHttpRequest&)>;

    static ServerHttpExecutor& getInstance();

    // Gets the reports to this path, for instance "/stats/roomStats/submitongameover", on the threads of the game
    // servers, which wait for it. It must outlive them. Null ends it.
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
