#pragma once

#include "app_core/events/FutureEvent.h"

// The list of future events in the order in which they came: what the store's file holds.
class FutureEventWrapper {
public:
    using IntegerMap = FutureEvent::IntegerMap;
    using StringMap = FutureEvent::StringMap;

    static std::shared_ptr<FutureEventWrapper> create();
    static std::shared_ptr<FutureEventWrapper> createFromJsonObject(const rapidjson::Document& document);
    // True when the document has a list of events.
    bool populateFromJson(const rapidjson::Document& document);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    void addFutureEvent(const std::shared_ptr<FutureEvent>& event);
    // With merging, the rewards go to the stored events that match, and the event itself is kept only when none does.
    void addFutureEvent(const std::shared_ptr<FutureEvent>& event, bool mergeIfMatching,
                        const IntegerMap& integerFilter, const StringMap& stringFilter);
    FutureEvent::Events getFutureEventsByFilter(int32_t type, const IntegerMap& integerFilter,
                                                const StringMap& stringFilter) const;
    void clearFutureEventByID(int64_t id);
    void clearFutureEventByFilter(int32_t type, const IntegerMap& integerFilter, const StringMap& stringFilter);
    void cleanupExpiredFutureEvents();

    FutureEvent::Events futureEvents;
    // Grows with each save, so that of two copies the later one is known.
    int64_t revision = 0;
};
