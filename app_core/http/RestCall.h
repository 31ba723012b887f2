#pragma once

#include "app_core/http/URLParams.h"
#include "engine/core/JsonFwd.h"

#include <functional>
#include <string>
#include <string_view>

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

// Like restCall(), for calls whose answer isn't read. The response needn't be JSON, so onAnswer must ignore the
// document.
void restReport(int method, const std::string& name, const std::string& path, const URLParams& params,
                std::function<void(const rapidjson::Document& document, bool success)> onAnswer);

// Returns true for the login page of a public Wi-Fi, which has status 200 like a response of the server.
bool isLoginPage(std::string_view body);
