#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {

class HttpClient;
class HttpResponse;

// One call to a server. Made to be derived from.
class HttpRequest : public Ref {
public:
    using DoneFn = std::function<void(HttpClient* client, HttpResponse* response)>;

    static constexpr int GET = 0;
    static constexpr int POST = 1;
    static constexpr int PUT = 2;

    int method() const { return verb; }
    void setMethod(int method) { verb = method; }
    const std::string& url() const { return address; }
    void setUrl(const std::string& url) { address = url; }
    // Whole lines, "name: value".
    const std::vector<std::string>& headers() const { return lines; }
    void setHeaders(std::vector<std::string> headers) { lines = std::move(headers); }
    const std::string& tag() const { return label; }
    void setTag(const std::string& tag) { label = tag; }
    // Exactly once for each sending, on the main thread, always with a response.
    void setOnDone(DoneFn fn) { done = std::move(fn); }
    const DoneFn& onDone() const { return done; }

    HttpRequest() = default;

private:
    int verb = -1;
    std::string address;
    std::vector<std::string> lines;
    std::string label;
    DoneFn done;
};

} // namespace engine
