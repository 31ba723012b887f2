#pragma once

#include "engine/core/RefPtr.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {

class HttpClient;
class HttpResponse;

// A request to a server. Also the base class of the game's own requests.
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
    // Complete lines, such as "name: value".
    const std::vector<std::string>& headers() const { return lines; }
    void setHeaders(std::vector<std::string> headers) { lines = std::move(headers); }
    const std::string& tag() const { return label; }
    void setTag(const std::string& tag) { label = tag; }
    // Sets the function that is called exactly once each time the request is sent, on the main thread and always with a
    // response.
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
