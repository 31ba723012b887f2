#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <map>
#include <string>

// Remembers when each package was last requested, by its address. Changes are written to a file in the next frame. Main
// thread only.
class AssetDownloadHistoryJsonWrapper {
public:
    static AssetDownloadHistoryJsonWrapper& getInstance();

    void updateTimestampForURL(const std::string& address);
    void deleteZipUrlInfo(const std::string& address);

    // If the file is missing or damaged, the history is empty.
    void readFromFile();
    void saveToFile() const;
    std::string getJsonString() const;
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() { zipURLToTimestampMap.clear(); }

    // When each package was last requested, in Unix seconds of GameClock. Keyed by the package's address.
    std::map<std::string, int64_t> zipURLToTimestampMap;

private:
    AssetDownloadHistoryJsonWrapper();
    void saveSoon();

    const std::string directory;
    bool saveIsDue = false;
};
