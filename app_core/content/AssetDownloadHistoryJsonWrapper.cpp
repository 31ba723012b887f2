/*
 * Remembers for each package address when it was last updated, and keeps this in a JSON file. The
 * map is read once, when the instance is created, and afterwards changes are made in memory and
 * written together in the next frame.
 */
#include "app_core/content/AssetDownloadHistoryJsonWrapper.h"

#include "app_core/events/GameClock.h"
#include "app_core/text/JsonText.h"
#include "app_core/text/ZvJsonUtils.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"

namespace files = engine::files;

namespace {

constexpr const char* fileName = "/asset_download_history.json";
constexpr const char* mapMember = "zipURLToTimestampMap";

} // namespace

AssetDownloadHistoryJsonWrapper& AssetDownloadHistoryJsonWrapper::getInstance() {
    // Never deleted, so the pointer that saveSoon() hands to a later frame stays valid.
    static auto& instance = *new AssetDownloadHistoryJsonWrapper;
    return instance;
}

AssetDownloadHistoryJsonWrapper::AssetDownloadHistoryJsonWrapper()
    : directory(files::writablePath() + "asset_download_history") {
    readFromFile();
}

void AssetDownloadHistoryJsonWrapper::updateTimestampForURL(const std::string& address) {
    zipURLToTimestampMap[address] = GameClock::now();
    saveSoon();
}

void AssetDownloadHistoryJsonWrapper::deleteZipUrlInfo(const std::string& address) {
    // An address that isn't in the map changes nothing, so no write is needed.
    if (zipURLToTimestampMap.erase(address) > 0)
        saveSoon();
}

// Saves the history in the next frame. Many packages are requested at launch, and writing the file for each would be
// slow.
void AssetDownloadHistoryJsonWrapper::saveSoon() {
    // Sets the flag and returns its old value, so of ten calls in one frame only the first
    // schedules a save.
    if (std::exchange(saveIsDue, true))
        return;
    engine::onMainThread([this] {
        // Cleared once the save runs, so that the next change schedules another.
        saveIsDue = false;
        saveToFile();
    });
}

void AssetDownloadHistoryJsonWrapper::readFromFile() {
    rapidjson::Document document;
    document.Parse(files::readText(directory + fileName));
    populateFromJson(document);
}

void AssetDownloadHistoryJsonWrapper::saveToFile() const {
    files::makeDirectory(directory);
    files::writeUnsynced(directory + fileName, getJsonString());
}

std::string AssetDownloadHistoryJsonWrapper::getJsonString() const {
    rapidjson::Document document(rapidjson::kObjectType);
    auto& allocator = document.GetAllocator();
    rapidjson::Value map(rapidjson::kObjectType);
    for (const auto& [address, seconds] : zipURLToTimestampMap)
        map.AddMember(rapidjson::Value(address, allocator), rapidjson::Value(seconds), allocator);
    // StringRef() doesn't copy the name, which is fine for a constant; the addresses above are
    // copied into the document.
    document.AddMember(rapidjson::StringRef(mapMember), map, allocator);
    return toJsonText(document);
}

bool AssetDownloadHistoryJsonWrapper::populateFromJson(const rapidjson::Value& json) {
    // Comes first, so that the map is read over the defaults. The result of the extraction is
    // ignored, and the function returns true either way.
    setDefaultValues();
    ZvJsonUtils::extractInt64MapFromJson(json, zipURLToTimestampMap, mapMember);
    return true;
}
