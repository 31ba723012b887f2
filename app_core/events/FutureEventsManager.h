#pragma once

#include "app_core/events/FutureEvent.h"
#include "app_core/events/Signal.h"

class FutureEventWrapper;

// Keeps future events over restarts until their feature has dealt with them. A feature that changed the list calls
// saveToFile itself. Main thread only.
class FutureEventsManager {
public:
    using IntegerMap = FutureEvent::IntegerMap;
    using StringMap = FutureEvent::StringMap;

    // Loads the store on first use.
    static FutureEventsManager& getInstance();

    // A new event with an id of its own; it is not in the store yet.
    std::shared_ptr<FutureEvent> createFutureEvent(int32_t type);
    // An id is never given twice, also over restarts.
    int64_t generateNewFutureEventID();

    // Both tell SignalManager::OnFutureEventChanged, also when the event was merged into stored ones.
    void addFutureEvent(const std::shared_ptr<FutureEvent>& event);
    void addFutureEvent(const std::shared_ptr<FutureEvent>& event, bool mergeIfMatching,
                        const IntegerMap& integerFilter, const StringMap& stringFilter);

    // The stored events themselves: change one, then save.
    FutureEvent::Events getFutureEventsByType(int32_t type) const;
    FutureEvent::Events getFutureEventsByFilter(int32_t type, const IntegerMap& integerFilter,
                                                const StringMap& stringFilter) const;

    // Tells nobody.
    void clearFutureEventByID(int64_t id);
    void clearAllFutureEventsByType(int32_t type);
    void clearFutureEventByFilter(int32_t type, const IntegerMap& integerFilter, const StringMap& stringFilter);
    // Tells nobody. Runs by itself when the app goes to the background.
    void cleanupExpiredFutureEvents();

    // Within a GameUserPreferences::OneWrite the events are written with the rest or not at all.
    void saveToFile();
    void readFromFileIfRequired();
    int64_t getLastIDStoredInFile() const;
    void saveLastIDInFile();
    std::string getDataFilePath() const;
    std::string getLastIDFilePath() const;

private:
    FutureEventsManager();
    void initSignalsAndCallbacks();
    bool isWithinOneWrite();

    std::shared_ptr<FutureEventWrapper> wrapper;
    std::string folder;
    int64_t lastID = 1;
    bool isWriteOpen = false;
    ScopedConnection backgroundConnection;
    ScopedConnection wipeConnection;
};
