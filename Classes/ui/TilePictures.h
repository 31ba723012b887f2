#pragma once

#include <string>

// Refreshes the lobby's tiles once a picture has been downloaded. Tiles can call this every time they are filled.
void refreshTilesOnceThere(const std::string& path);
