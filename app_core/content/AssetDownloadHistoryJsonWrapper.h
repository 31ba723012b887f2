#pragma once

#include "engine/core/JsonFwd.h"

#include <cstdint>
#include <map>
#include <string>

// When each package was last asked for, by its address. Survives a restart: what changes in a frame is written in
// the next one. Main thread only.
class AssetDownloadHistoryJsonWrapper {
public:
    static AssetDownloadHistoryJsonWrapper& getInstance();

    void updateTimestampForURL(const std::string& address);
    void deleteZipUrlInfo(const std::string& address);

    // A missing or damaged file gives an empty history.
    void readFromFile();
    void saveToFile() const;
    std::string getJsonString() const;
    bool populateFromJson(const rapidjson::Value& json);
    void setDefaultValues() { zipURLToTimestampMap.clear(); }

    // Unix seconds by the device's clock.
    std::map<std::string, int64_t> zipURLToTimestampMap;

private:
    AssetDownloadHistoryJsonWrapper();
    void saveSoon();

    const std::string directory;
    bool saveIsDue = false;
};
