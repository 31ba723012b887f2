#pragma once

#include "app_core/http/RestCall.h"

using RestGetTexts = RestCallTexts;

// Calls restCall() with the method GET.
void restGet(const std::string& name, const std::string& path, const URLParams& params,
             std::function<void(const rapidjson::Document& document, bool success)> onAnswer,
             const RestGetTexts& texts = {});
