#pragma once

#include <string>

// Of a picture that has words on it: the path of the one in the player's language, where there is one. It lies in a
// folder beside the English one ("tags/german/call.png").
std::string getLocalizedPicture(const std::string& path);
