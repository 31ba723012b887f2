#pragma once

#include <string>

// For a tile that shows a picture which is still on its way: refreshes the lobby's tiles once it has arrived. Call it
// as often as the tile is filled.
void refreshTilesOnceThere(const std::string& path);
