#pragma once

#include "app_core/wallet/ECurrency.h"

#include <cstdint>
#include <memory>
#include <string>

class Popup;
struct DbCurrencyLevel;
namespace engine {
class Node;
}

// Helpers that the .cpp files of the leagues' popups share.
namespace fame {

inline constexpr ECurrency currency = ECurrency::FAMEPOINTS;

std::shared_ptr<DbCurrencyLevel> levelOf(int id);
// Writes into every text node with this name. Does nothing if the scene file has none. With `keepSize`, a longer text
// is shrunk to the size of the old one.
void write(engine::Node* node, const std::string& name, const std::string& text, bool keepSize = false);
// Adds the player's profile picture to the node, scaled to its width.
void putOwnPicture(engine::Node* place);
// Closes the popup shortly after the season's end, or earlier if another season's configuration arrives.
void closeWithSeason(Popup* popup);

} // namespace fame
