#pragma once

#include "engine/http/HttpClient.h"
#include "engine/http/HttpRequest.h"
#include "engine/testing/Testing.h"

#include <memory>
#include <mutex>
#include <string>
#include <vector>

// Answers every request with "{}", without a network, and records its address.
class FakeBackend {
public:
    FakeBackend() {
        // Share ownership of the record, since a sending thread may still use it after the test.
        engine::http().setAnswer([kept = calls](const engine::RefPtr<engine::HttpRequest>& request) {
            std::lock_guard lock(kept->mutex);
            kept->addresses.push_back(request->url());
            return engine::make<engine::HttpResponse>(request, 200, "{}");
        });
    }
    ~FakeBackend() { engine::http().setAnswer({}); }

    // Waits for `count` calls to the path, and a moment longer to notice surplus ones. Returns their addresses and
    // clears the record.
    std::vector<std::string> callsTo(const std::string& path, size_t count) {
        engine::testing::stepUntil([&] { return find(path).size() >= count; });
        engine::testing::stepUntil([] { return false; }, 0.05);
        std::vector<std::string> found = find(path);
        std::lock_guard lock(calls->mutex);
        calls->addresses.clear();
        return found;
    }

private:
    struct Calls {
        std::mutex mutex;
        std::vector<std::string> addresses;
    };

    std::vector<std::string> find(const std::string& path) const {
        std::lock_guard lock(calls->mutex);
        std::vector<std::string> found;
        std::ranges::copy_if(calls->addresses, std::back_inserter(found),
                             [&](const std::string& address) { return address.find(path) != std::string::npos; });
        return found;
    }

    const std::shared_ptr<Calls> calls = std::make_shared<Calls>();
};
