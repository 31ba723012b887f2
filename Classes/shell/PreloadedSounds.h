#pragma once

#include <string>
#include <vector>

// The effects that are decoded while the game loads, so that none is late the first time.
std::vector<std::string> getPreloadedSounds();
