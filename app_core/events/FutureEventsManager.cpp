#include "app_core/events/FutureEventsManager.h"

#include "app_core/events/FutureEventWrapper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/EncryptionUtils.h"
#include "app_core/text/Utils.h"
#include "app_core/text/ZvFileUtils.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

#include <fstream>

namespace {

// Earlier versions saved the events in this preference, and in the file when the app entered the background.
constexpr const char* oldKey = "FUTURE_EVENTS_COPY";
constexpr const char* lastIdKey = "FUTURE_EVENTS_LAST_ID";

// Preferences that store the start and end of a feature event, as followEnd() last received them. The type and the
// filter follow this prefix.
const std::string timesKey = "FUTURE_EVENTS_TIMES_";

std::shared_ptr<FutureEventWrapper> readEvents(const std::string& text) {
    try {
        rapidjson::Document document;
        document.Parse(text);
        if (!document.HasParseError())
            return FutureEventWrapper::createFromJsonObject(document);
    } catch (const std::exception&) {
        engine::log("FutureEventsManager : the stored events are damaged");
    }
    return nullptr;
}

} // namespace

FutureEventsManager::FutureEventsManager() : folder(engine::files::writablePath() + "cdn_others/future_events") {
    readFromFileIfRequired();
    // Find the last id that was used. The file that stores it may be missing, so look at the other places too.
    lastID = std::max({lastID, getLastIDStoredInFile(), Utils::stringToInt64(engine::store().getString(lastIdKey))});
    for (const auto& event : wrapper->futureEvents)
        lastID = std::max(lastID, event->futureEventID);
    initSignalsAndCallbacks();
}

FutureEventsManager& FutureEventsManager::getInstance() {
    static FutureEventsManager instance;
    return instance;
}

void FutureEventsManager::initSignalsAndCallbacks() {
    backgroundConnection =
        SignalManager::applicationDidEnterBackground.connect([this] { cleanupExpiredFutureEvents(); });
}

std::shared_ptr<FutureEvent> FutureEventsManager::createFutureEvent(int32_t type) {
    return FutureEvent::create(generateNewFutureEventID(), type);
}

int64_t FutureEventsManager::generateNewFutureEventID() {
    ++lastID;
    // Preferences can contain the ids of events that were removed, so the last id must reach the disk with them.
    engine::store().setString(lastIdKey, Utils::int64ToString(lastID));
    saveLastIDInFile();
    return lastID;
}

void FutureEventsManager::addFutureEvent(const std::shared_ptr<FutureEvent>& event) {
    wrapper->addFutureEvent(event);
    SignalManager::OnFutureEventChanged(event->type);
}

void FutureEventsManager::addFutureEvent(const std::shared_ptr<FutureEvent>& event, bool mergeIfMatching,
                                         const IntegerMap& integerFilter, const StringMap& stringFilter) {
    wrapper->addFutureEvent(event, mergeIfMatching, integerFilter, stringFilter);
    SignalManager::OnFutureEventChanged(event->type);
}

FutureEvent::Events FutureEventsManager::getFutureEventsByType(int32_t type) const {
    return getFutureEventsByFilter(type, {}, {});
}

FutureEvent::Events FutureEventsManager::getFutureEventsByFilter(int32_t type, const IntegerMap& integerFilter,
                                                                 const StringMap& stringFilter) const {
    return wrapper->getFutureEventsByFilter(type, integerFilter, stringFilter);
}

void FutureEventsManager::followEnd(int32_t type, const IntegerMap& integerFilter, int64_t start, int64_t end) {
    if (start < 1 || end < 1)
        return;
    std::string key = timesKey + std::to_string(type);
    for (const auto& [name, value] : integerFilter)
        key += "_" + name + "_" + std::to_string(value);
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const std::vector<int64_t> times{start, end};
    const std::vector<int64_t> last = preferences.getint64VectorForKey(key, {});
    if (last == times)
        return;
    const GameUserPreferences::OneWrite together;
    preferences.setint64VectorForKey(key, times);
    if (last.size() != times.size())
        return;
    const bool isReplaced = last[0] < start && start < last[1] && last[1] < end;
    if (last[0] != start && !isReplaced)
        return;
    for (const auto& event : getFutureEventsByFilter(type, integerFilter, {}))
        if (event->expiryTime == last[1])
            event->expiryTime = isReplaced ? start : end;
    saveToFile();
}

void FutureEventsManager::clearFutureEventByID(int64_t id) {
    wrapper->clearFutureEventByID(id);
}

void FutureEventsManager::clearAllFutureEventsByType(int32_t type) {
    clearFutureEventByFilter(type, {}, {});
}

void FutureEventsManager::clearFutureEventByFilter(int32_t type, const IntegerMap& integerFilter,
                                                   const StringMap& stringFilter) {
    wrapper->clearFutureEventByFilter(type, integerFilter, stringFilter);
    SignalManager::OnFutureEventChanged(type);
}

void FutureEventsManager::cleanupExpiredFutureEvents(std::optional<int32_t> onlyType) {
    wrapper->cleanupExpiredFutureEvents(onlyType);
}

void FutureEventsManager::readFromFileIfRequired() {
    if (wrapper)
        return;
    wrapper = readEvents(
        EncryptionUtils::getDecipheredValue(engine::store().getString(oldKey), AppConfig::Ins().fileKey, ""));
    if (!wrapper)
        wrapper = readEvents(ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(getDataFilePath()));
    if (!wrapper)
        wrapper = FutureEventWrapper::create();
}

void FutureEventsManager::saveToFile() {
    engine::store().remove(oldKey);
    ZvFileUtils::getInstance().saveWithPreferences(getDataFilePath(), wrapper->getJsonString());
}

int64_t FutureEventsManager::getLastIDStoredInFile() const {
    return Utils::stringToInt64(engine::files::readText(getLastIDFilePath()));
}

void FutureEventsManager::saveLastIDInFile() {
    const std::string id = Utils::int64ToString(lastID);
    // If the file exists, write into it, since replacing it can wait for the disk. The new id is never shorter.
    std::ofstream file(getLastIDFilePath(), std::ios::in);
    if (file << id << std::flush)
        return;
    engine::files::makeDirectory(folder);
    if (!engine::files::writeUnsynced(getLastIDFilePath(), id))
        engine::log("FutureEventsManager : Exception saving idgeneration file");
}

std::string FutureEventsManager::getDataFilePath() const {
    return folder + "/future_events.json";
}

std::string FutureEventsManager::getLastIDFilePath() const {
    return folder + "/future_events.lastid";
}
