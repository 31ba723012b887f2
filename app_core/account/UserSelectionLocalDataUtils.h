#pragma once

#include "engine/core/JsonFwd.h"

#include <string>

// Saves the local player's equipped items, for starting without the server.
class UserSelectionLocalDataUtils {
public:
    static std::string getUserselectionFileDirectoryPath();
    static std::string getUserselectionFilePath();
    // Returns a null document if nothing usable was saved.
    static rapidjson::Document extractFromFile();
    static void saveToFile(const std::string& json);
};
