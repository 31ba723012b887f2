#pragma once

#include "engine/core/JsonFwd.h"

#include <string>

// The file that keeps the local player's equipped items for a start without the server. Enciphered.
class UserSelectionLocalDataUtils {
public:
    static std::string getUserselectionFileDirectoryPath();
    static std::string getUserselectionFilePath();
    // Null when the file is missing or damaged.
    static rapidjson::Document extractFromFile();
    static void saveToFile(const std::string& json);
};
