#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// The analytics SDK. On the desktop, events are recorded for tests, and user properties are ignored.
namespace engine::analytics {

using Parameter = std::pair<std::string, std::variant<std::string, int64_t>>;

// Starts the SDK. Call this before createView().
void start();
void event(const std::string& name, const std::vector<Parameter>& parameters = {});
void userProperty(const std::string& key, const std::string& value);

} // namespace engine::analytics
