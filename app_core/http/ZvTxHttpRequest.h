#pragma once

#include "app_core/http/HTTPHeader.h"
#include "app_core/http/URLParams.h"
#include "engine/core/JsonFwd.h"
#include "engine/http/HttpRequest.h"
#include "engine/http/HttpResponse.h"

// How a response is handled.
enum class EHttpRequestType : int32_t {
    // Parsed as JSON, with a callback for each kind of status.
    REST = 0,
    // Passed on unchanged, for files.
    RAW = 1,
};

// A call to the backend or a file's download. Create one, set the method and baseUrl, and submit it: REST calls through
// RestAPIAuthHandler, others through GameHttpHelper. All parameters are sent in the address, also for POST.
class ZvTxHttpRequest : public engine::HttpRequest {
public:
    // If the body isn't JSON, the document isn't an object.
    using DocumentFn = std::function<void(const rapidjson::Document& document, engine::HttpResponse* response)>;
    using ResponseFn = std::function<void(engine::HttpResponse* response)>;

    static constexpr int32_t downloadPriority = 0;
    static constexpr int32_t normalPriority = 1;
    // For data that the player is waiting for, and for their actions.
    static constexpr int32_t playerPriority = 2;
    static constexpr int32_t topPriority = 5;

    explicit ZvTxHttpRequest(EHttpRequestType type, const URLParams& params = {})
        : requestType(type), urlParams(params) {}

    void addParam(const std::string& name, const std::string& value) { urlParams.addParam(name, value); }

    const EHttpRequestType requestType;
    // Appended to the address each time the request is submitted.
    URLParams urlParams;
    HTTPHeader header;
    // The address without urlParams. Set it if the request may be submitted again, or its parameters would be added
    // twice.
    std::string baseUrl;
    // The highest priority is sent first. Requests with downloadPriority have a queue of their own.
    int32_t priority = normalPriority;
    // Set when the request is submitted. The lowest number is sent first.
    int64_t sequenceNumber = 0;
    // How often the request was sent again after a login.
    int32_t resubmissions = 0;

    // Callbacks for status 200, for 401, and for any other status. They run on the main thread.
    DocumentFn onSuccess;
    ResponseFn on401;
    DocumentFn onError;
    // Callback for every response to a RAW request. Runs on the main thread.
    DoneFn onRawResponse;
};
