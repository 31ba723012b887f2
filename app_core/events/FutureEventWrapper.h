#pragma once

#include "app_core/events/FutureEvent.h"

#include <optional>

// The list of future events, in the order in which they were added. FutureEventsManager saves it.
class FutureEventWrapper {
public:
    using IntegerMap = FutureEvent::IntegerMap;
    using StringMap = FutureEvent::StringMap;

    static std::shared_ptr<FutureEventWrapper> create();
    static std::shared_ptr<FutureEventWrapper> createFromJsonObject(const rapidjson::Document& document);
    // Returns true if the document contains a list of events.
    bool populateFromJson(const rapidjson::Document& document);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;
    std::string getJsonString() const;

    void addFutureEvent(const std::shared_ptr<FutureEvent>& event);
    // If mergeIfMatching is true, the rewards are added to all stored events that match the filters. The event itself
    // is only added if none matches.
    void addFutureEvent(const std::shared_ptr<FutureEvent>& event, bool mergeIfMatching,
                        const IntegerMap& integerFilter, const StringMap& stringFilter);
    FutureEvent::Events getFutureEventsByFilter(int32_t type, const IntegerMap& integerFilter,
                                                const StringMap& stringFilter) const;
    void clearFutureEventByID(int64_t id);
    void clearFutureEventByFilter(int32_t type, const IntegerMap& integerFilter, const StringMap& stringFilter);
    void cleanupExpiredFutureEvents(std::optional<int32_t> onlyType);

    FutureEvent::Events futureEvents;
};
