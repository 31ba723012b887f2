#include "Classes/server/ServerHttpExecutor.h"

#include "Classes/server/ZvHttpRequest.h"

ServerHttpExecutor& ServerHttpExecutor::getInstance() {
    static ServerHttpExecutor instance;
    return instance;
}

void ServerHttpExecutor::receive(const std::string& path, Receiver receiver) {
    std::lock_guard lock(mutex);
    if (receiver)
        receivers[path] = std::move(receiver);
    else
        receivers.erase(path);
}

void ServerHttpExecutor::send(const std::shared_ptr<ZvHttpRequest>& request) {
    Receiver receiver;
    {
        std::lock_guard lock(mutex);
        for (const auto& [path, candidate] : receivers)
            if (request->url.ends_with(path))
                receiver = candidate;
    }
    if (receiver)
        receiver(*request);
}
