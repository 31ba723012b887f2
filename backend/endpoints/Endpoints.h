#pragma once

#include "backend/Endpoint.h"

#include <span>

namespace backend {

// The rows of each subsystem stand in a file of their own. A new file is named here and in Endpoints.cpp.
std::span<const Endpoint> coreEndpoints();
std::span<const Endpoint> accountEndpoints();
std::span<const Endpoint> storeEndpoints();
std::span<const Endpoint> socialEndpoints();
std::span<const Endpoint> referralEndpoints();
std::span<const Endpoint> rankingEndpoints();
std::span<const Endpoint> worldTourEndpoints();
std::span<const Endpoint> platformEndpoints();
std::span<const Endpoint> qaEndpoints();

const std::vector<const Endpoint*>& allEndpoints();

// A text as JSON, in quotes.
std::string jsonText(const std::string& text);
// Texts that are JSON themselves, as an array.
std::string jsonArray(const std::vector<std::string>& elements);

} // namespace backend
