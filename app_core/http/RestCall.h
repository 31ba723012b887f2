#pragma once

#include "app_core/http/URLParams.h"
#include "engine/core/JsonFwd.h"

#include <functional>

// What the log says after the name of a call.
struct RestCallTexts {
    const char* success = "  ";
    const char* threw = "  catch block";
    const char* failed = " failed block";
};

// Sends an authenticated call to a path of the backend; the method is GET, POST or PUT of engine::HttpRequest. The
// answer's handler runs once, on the main thread: with the document and true, or with an empty one and false when the
// call failed. When it throws on an answer, it runs again with false.
void restCall(int method, const std::string& name, const std::string& path, const URLParams& params,
              std::function<void(const rapidjson::Document& document, bool success)> onAnswer,
              const RestCallTexts& texts = {});

// Of an answer with status 200. A network that wants its guests to sign in gives everybody its own web page.
bool comesFromServer(const rapidjson::Document& answer);
