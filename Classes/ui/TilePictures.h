#pragma once

#include <string>

// Refreshes the lobby's tiles once the picture at this path has been downloaded. Does nothing if it's there already, so
// tiles can call this every time they are filled.
void refreshTilesOnceThere(const std::string& path);
