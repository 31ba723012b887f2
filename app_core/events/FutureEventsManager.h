#pragma once

#include "app_core/events/FutureEvent.h"
#include "app_core/events/Signal.h"

#include <optional>

class FutureEventWrapper;

// Stores future events, also across restarts, until their feature has handled them. A feature that changes the list
// must call saveToFile. Main thread only.
class FutureEventsManager {
public:
    using IntegerMap = FutureEvent::IntegerMap;
    using StringMap = FutureEvent::StringMap;

    // Loads the stored events on first use.
    static FutureEventsManager& getInstance();

    // Returns a new event with a unique id. It isn't in the list yet.
    std::shared_ptr<FutureEvent> createFutureEvent(int32_t type);
    // Ids are never reused, even after a restart.
    int64_t generateNewFutureEventID();

    // Both emit SignalManager::OnFutureEventChanged, even if the event was merged into stored ones.
    void addFutureEvent(const std::shared_ptr<FutureEvent>& event);
    void addFutureEvent(const std::shared_ptr<FutureEvent>& event, bool mergeIfMatching,
                        const IntegerMap& integerFilter, const StringMap& stringFilter);

    // These return the stored events, not copies. After changing one, call saveToFile.
    FutureEvent::Events getFutureEventsByType(int32_t type) const;
    FutureEvent::Events getFutureEventsByFilter(int32_t type, const IntegerMap& integerFilter,
                                                const StringMap& stringFilter) const;

    // Call it when the configuration of a feature event, such as a tournament event, has been read. If the server has
    // changed when that ends, future events that expire at its end get the new one. `start` and `end` are in Unix
    // seconds. They are stored for each type and filter. Another start means another feature event. If that begins
    // before the last one should have ended, future events of the last one expire at the new start. Does nothing if the
    // feature event has no start or no end.
    void followEnd(int32_t type, const IntegerMap& integerFilter, int64_t start, int64_t end);

    // Emits no signal, unlike clearAllFutureEventsByType() and clearFutureEventByFilter().
    void clearFutureEventByID(int64_t id);
    void clearAllFutureEventsByType(int32_t type);
    void clearFutureEventByFilter(int32_t type, const IntegerMap& integerFilter, const StringMap& stringFilter);
    // Emits no signal. Called automatically when the app goes to the background. Keys and points of the last events are
    // kept, because the clock may be ahead.
    void cleanupExpiredFutureEvents(std::optional<int32_t> onlyType = std::nullopt);

    // Within a GameUserPreferences::OneWrite, the events are saved atomically with the other changes.
    void saveToFile();
    void readFromFileIfRequired();
    int64_t getLastIDStoredInFile() const;
    void saveLastIDInFile();
    std::string getDataFilePath() const;
    std::string getLastIDFilePath() const;

private:
    FutureEventsManager();
    void initSignalsAndCallbacks();

    std::shared_ptr<FutureEventWrapper> wrapper;
    std::string folder;
    int64_t lastID = 1;
    ScopedConnection backgroundConnection;
};
