#pragma once

#include "engine/http/HttpClient.h"
#include "engine/http/HttpRequest.h"
#include "engine/testing/Testing.h"

#include <memory>
#include <mutex>
#include <string>
#include <vector>

// Answers every call to a backend without a network, and notes what was asked.
class FakeBackend {
public:
    FakeBackend() {
        // The sending thread may come back here after the test is over.
        engine::http().setAnswer([kept = calls](const engine::RefPtr<engine::HttpRequest>& request) {
            std::lock_guard lock(kept->mutex);
            kept->addresses.push_back(request->url());
            return engine::make<engine::HttpResponse>(request, 200, "{}");
        });
    }
    ~FakeBackend() { engine::http().setAnswer({}); }

    // The addresses of the calls to that path since the last question. Waits for so many, and a moment longer, since
    // one too many is a fault.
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
