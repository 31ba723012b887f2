#pragma once

#include "app_core/http/URLParams.h"
#include "engine/core/JsonFwd.h"

#include <functional>

// The texts that follow the name of a call in the log.
struct RestCallTexts {
    const char* success = "  ";
    const char* threw = "  catch block";
    const char* failed = " failed block";
};

// Sends an authenticated call to a path of the backend. The method is GET, POST or PUT of engine::HttpRequest. onAnswer
// runs on the main thread: with the document and true, or with an empty document and false if the call failed. If it
// throws when called with true, it is called again with false.
void restCall(int method, const std::string& name, const std::string& path, const URLParams& params,
              std::function<void(const rapidjson::Document& document, bool success)> onAnswer,
              const RestCallTexts& texts = {});

// Returns false for the login page of a public Wi-Fi, which has status 200 but isn't JSON.
bool comesFromServer(const rapidjson::Document& answer);
