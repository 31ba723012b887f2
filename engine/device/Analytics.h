#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

// The SDK that counts what players do. The desktop only records it.
namespace engine::analytics {

using Parameter = std::pair<std::string, std::variant<std::string, int64_t>>;

// Before there is a view.
void start();
void event(const std::string& name, const std::vector<Parameter>& parameters = {});
void userProperty(const std::string& key, const std::string& value);

} // namespace engine::analytics
