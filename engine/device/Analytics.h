#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// The analytics SDK. On the desktop, calls are only recorded for tests.
namespace engine::analytics {

using Parameter = std::pair<std::string, std::variant<std::string, int64_t>>;

// Starts the SDK. Call this before createView().
void start();
void event(const std::string& name, const std::vector<Parameter>& parameters = {});
void userProperty(const std::string& key, const std::string& value);

} // namespace engine::analytics
