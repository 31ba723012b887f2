#pragma once

#include <string>

// Returns the path of a picture's version in the player's language, or the given path if there is none. The versions
// are in subfolders next to the English picture, such as "tags/german/call.png".
std::string getLocalizedPicture(const std::string& path);
