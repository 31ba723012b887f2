#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <memory>
#include <string>

struct DbCurrencyLevel;
namespace engine {
class Node;
}

// What the sources of the leagues' popups share.
namespace fame {

inline constexpr ECurrency currency = ECurrency::FAMEPOINTS;

std::shared_ptr<DbCurrencyLevel> levelOf(int id);
std::string translated(const std::string& phrase);
std::string shortAmount(int64_t amount);
// Every text of that name. Scene files may do without it.
void write(engine::Node* node, const std::string& name, const std::string& text, bool keepSize = false);
// The player's own, as wide as that node.
void putOwnPicture(engine::Node* place);

} // namespace fame
