#pragma once

#include "engine/core/JsonFwd.h"

#include <string>

// The encrypted file with the local player's equipped items, for starting without the server.
class UserSelectionLocalDataUtils {
public:
    static std::string getUserselectionFileDirectoryPath();
    static std::string getUserselectionFilePath();
    // Returns a null document if the file is missing or damaged.
    static rapidjson::Document extractFromFile();
    static void saveToFile(const std::string& json);
};
