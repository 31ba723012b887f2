#pragma once

#include <memory>

class ZvHttpRequest;

// Takes the requests to the statistics server. There is no such server: they are dropped.
class ServerHttpExecutor {
public:
    static ServerHttpExecutor& getInstance();

    void send(const std::shared_ptr<ZvHttpRequest>&) {}
    void networkThread() {}
    void processRequest(const std::shared_ptr<ZvHttpRequest>&) {}
    void increaseThreadCount() {}
    void decreaseThreadCountAndMayDeleteThis() {}
    void lazyInitThreadSemphore() {}
};
