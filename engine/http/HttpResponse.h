#pragma once

#include "engine/http/HttpRequest.h"

namespace engine {

class HttpResponse : public Ref {
public:
    HttpRequest* request() const { return asked; }
    // The HTTP status, -1 without an answer.
    int64_t status() const { return code; }
    const std::string& body() const { return content; }
    // Raw, lines ended by "\r\n".
    const std::string& headers() const { return lines; }
    // Why there is no answer; empty otherwise.
    const std::string& error() const { return problem; }

    explicit HttpResponse(const RefPtr<HttpRequest>& request, int64_t status = -1, std::string body = "",
                          std::string headers = "", std::string error = "")
        : asked(request), code(status), content(std::move(body)), lines(std::move(headers)), problem(std::move(error)) {
    }

private:
    RefPtr<HttpRequest> asked;
    int64_t code;
    std::string content;
    std::string lines;
    std::string problem;
};

} // namespace engine
