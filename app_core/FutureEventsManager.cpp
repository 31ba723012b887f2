/*
 * Keeps events that are due later, hands out their ids and carries both across restarts. The
 * events live in one wrapper, which is loaded on construction and then serves the queries,
 * additions and removals. Saving raises the wrapper's revision, puts an enciphered copy into the
 * preferences and leaves the encrypted file to a callback; loading compares revisions to pick the
 * later of the two. The id counter has its own plain file. Listeners learn of changes by event
 * type through OnFutureEventChanged.
 */
#include "app_core/FutureEventsManager.h"

#include "app_core/AppConfig.h"
#include "app_core/EncryptionUtils.h"
#include "app_core/FutureEventWrapper.h"
#include "app_core/GameUserPreferences.h"
#include "app_core/SignalManager.h"
#include "app_core/UserDataDeletionManager.h"
#include "app_core/Utils.h"
#include "app_core/ZvFileUtils.h"
#include "engine/core/Core.h"
#include "engine/files/Files.h"
#include "engine/store/Store.h"

namespace {

// The preferences hold the events too while both are written, so that an app that is killed then has both or neither.
constexpr const char* copyKey = "FUTURE_EVENTS_COPY";

// Returns null for text that does not parse, which includes empty text, and for content that makes
// the conversion throw. The caller can therefore treat an absent and a damaged source alike.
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
    // Must come first: the loop over the events below needs a wrapper, and so do the signal
    // handlers connected at the end.
    readFromFileIfRequired();
    // The file with the last id may be lost while events with higher ids are still there.
    lastID = std::max<int64_t>(lastID, getLastIDStoredInFile());
    // With 12 in the id file and a stored event numbered 15, the counter becomes 15 and the next
    // new id is 16.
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
    // Deleted data must not come back with the next save.
    wipeConnection =
        UserDataDeletionManager::onDeleteAllDataOnDevice.connect([this] { wrapper = FutureEventWrapper::create(); });
}

std::shared_ptr<FutureEvent> FutureEventsManager::createFutureEvent(int32_t type) {
    return FutureEvent::create(generateNewFutureEventID(), type);
}

// The counter is stored before the id is handed out, so an id stays used even if its event is
// never added. Gaps in the sequence are normal.
int64_t FutureEventsManager::generateNewFutureEventID() {
    ++lastID;
    saveLastIDInFile();
    return lastID;
}

// The signal follows the change, so a listener that queries at once already sees the new event.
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

// Knows the id but not the type, so it sends no OnFutureEventChanged itself, unlike clearing by
// type or filter.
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

void FutureEventsManager::cleanupExpiredFutureEvents() {
    wrapper->cleanupExpiredFutureEvents();
}

// Runs once, as a set wrapper ends it at the top. A readable copy replaces the file's events if
// its revision is higher or the file gave nothing: file 7 and copy 8 take the copy, 8 and 8 keep
// the file.
void FutureEventsManager::readFromFileIfRequired() {
    if (wrapper)
        return;
    wrapper = readEvents(ZvFileUtils::getInstance().getDecryptedStringFromEncryptedFile(getDataFilePath()));
    if (const std::string copy = engine::store().getString(copyKey); !copy.empty()) {
        const auto later = readEvents(EncryptionUtils::getDecipheredValue(copy, AppConfig::Ins().fileKey, ""));
        if (later && (!wrapper || later->revision > wrapper->revision))
            wrapper = later;
    }
    // From here on the wrapper is never null, which the other methods rely on when they use it
    // unchecked.
    if (!wrapper)
        wrapper = FutureEventWrapper::create();
}

// The revision rises before anything is written, so file and copy both carry the new number.
void FutureEventsManager::saveToFile() {
    ++wrapper->revision;
    // The exchange returns the old flag, so a callback is registered just for the first save of a
    // batch. Three saves before the write raise the revision by three but write the file once,
    // with the contents of that moment.
    if (!std::exchange(isSaveDue, true))
        GameUserPreferences::OneWrite::whenWritten([this] {
            isSaveDue = false;
            ZvFileUtils::getInstance().saveStringToEncryptedFile(getDataFilePath(), wrapper->getJsonString());
            // Goes with the next write: until then the file is the later one.
            if (!engine::store().getString(copyKey).empty())
                engine::store().setString(copyKey, "");
        });
    // If the callback has already run inside whenWritten, the flag is false again and the file is
    // current, so no copy is needed. Otherwise each further save refreshes the copy.
    if (isSaveDue)
        engine::store().setString(
            copyKey, EncryptionUtils::getCipheredValue(wrapper->getJsonString(), AppConfig::Ins().fileKey, ""));
}

int64_t FutureEventsManager::getLastIDStoredInFile() const {
    return Utils::stringToInt64(engine::files::readText(getLastIDFilePath()));
}

void FutureEventsManager::saveLastIDInFile() {
    // The folder must exist before the file can be created in it. A failed write is just logged,
    // and the counter goes on in memory.
    engine::files::makeDirectory(folder);
    if (!engine::files::writeText(getLastIDFilePath(), Utils::int64ToString(lastID)))
        engine::log("FutureEventsManager : Exception saving idgeneration file");
}

std::string FutureEventsManager::getDataFilePath() const {
    return folder + "/future_events.json";
}

std::string FutureEventsManager::getLastIDFilePath() const {
    return folder + "/future_events.lastid";
}
