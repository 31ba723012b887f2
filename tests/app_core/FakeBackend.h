#pragma once

#include "engine/http/HttpClient.h"
#include "engine/http/HttpRequest.h"
#include "engine/testing/Testing.h"

#include <mutex>
#include <string>
#include <vector>

// Answers every call to a backend without a network, and notes what was asked.
class FakeBackend {
public:
    FakeBackend() {
        engine::http().setAnswer([this](const engine::RefPtr<engine::HttpRequest>& request) {
            std::lock_guard lock(mutex);
            addresses.push_back(request->url());
            return engine::make<engine::HttpResponse>(request, status, body);
        });
    }
    ~FakeBackend() { engine::http().setAnswer({}); }

    // What comes from now on.
    void answer(int64_t newStatus, const std::string& newBody) {
        std::lock_guard lock(mutex);
        status = newStatus;
        body = newBody;
    }

    // The addresses of the calls to that path since the last question. Waits for so many, and a moment longer, since
    // one too many is a fault.
    std::vector<std::string> callsTo(const std::string& path, size_t count) {
        engine::testing::stepUntil([&] { return find(path).size() >= count; });
        engine::testing::stepUntil([] { return false; }, 0.05);
        std::vector<std::string> found = find(path);
        std::lock_guard lock(mutex);
        addresses.clear();
        return found;
    }

private:
    std::vector<std::string> find(const std::string& path) {
        std::lock_guard lock(mutex);
        std::vector<std::string> found;
        std::ranges::copy_if(addresses, std::back_inserter(found),
                             [&](const std::string& address) { return address.find(path) != std::string::npos; });
        return found;
    }

    std::mutex mutex;
    std::vector<std::string> addresses;
    int64_t status = 200;
    std::string body = "{}";
};
