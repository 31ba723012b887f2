#pragma once

#include "engine/http/HttpRequest.h"

namespace engine {

class HttpResponse : public Ref {
public:
    HttpRequest* request() const { return asked; }
    // The HTTP status, or -1 if there was no response.
    int64_t status() const { return code; }
    const std::string& body() const { return content; }
    // The raw header lines, each ending in "\r\n".
    const std::string& headers() const { return lines; }
    // The reason if there was no response, otherwise empty.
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
