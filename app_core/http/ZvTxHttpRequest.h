#pragma once

#include "app_core/http/HTTPHeader.h"
#include "app_core/http/URLParams.h"
#include "engine/core/JsonFwd.h"
#include "engine/http/HttpRequest.h"
#include "engine/http/HttpResponse.h"

// How an answer is handled.
enum class EHttpRequestType : int32_t {
    // As JSON, by its status.
    REST = 0,
    // As it is: files.
    RAW = 1,
};

// A call to the backend or a file's download. Make one, set the method and baseUrl, and submit it: REST calls through
// RestAPIAuthHandler, others through GameHttpHelper. All values travel in the address, for POST too.
class ZvTxHttpRequest : public engine::HttpRequest {
public:
    // A body that is no JSON arrives as a document that is no object.
    using DocumentFn = std::function<void(const rapidjson::Document& document, engine::HttpResponse* response)>;
    using ResponseFn = std::function<void(engine::HttpResponse* response)>;

    static constexpr int32_t downloadPriority = 0;
    static constexpr int32_t normalPriority = 1;
    static constexpr int32_t topPriority = 5;

    explicit ZvTxHttpRequest(EHttpRequestType type, const URLParams& params = {})
        : requestType(type), urlParams(params) {}

    void addParam(const std::string& name, const std::string& value) { urlParams.addParam(name, value); }

    const EHttpRequestType requestType;
    // Appended to the address each time the request is submitted.
    URLParams urlParams;
    HTTPHeader header;
    // The address without urlParams. A request that may be submitted again needs it: from the address itself its
    // parameters would double.
    std::string baseUrl;
    // Downloads have 0 and a queue of their own.
    int32_t priority = normalPriority;
    // Set when it is submitted; the lower goes first.
    int64_t sequenceNumber = 0;
    // How often it went out again after a login.
    int32_t resubmissions = 0;

    // All on the main thread. For status 200, for 401, and for any other.
    DocumentFn onSuccess;
    ResponseFn on401;
    DocumentFn onError;
    // For every answer to a RAW request.
    DoneFn onRawResponse;
};
