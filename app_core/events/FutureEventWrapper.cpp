#include "app_core/events/FutureEventWrapper.h"

#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/GameClock.h"
#include "app_core/text/JsonText.h"

namespace {

// Maximum number of expired records that are kept for each type of keys or points. Each save writes all of them. Two
// would be enough for one kind of event, but mini games and tournaments store their points with the same type.
constexpr int mostKept = 4;

bool isProgressInEvent(int32_t type) {
    using namespace FutureEventTypes;
    return type == trophyProgress || type == miniGameKeys || type == miniGameKeyProgress;
}

} // namespace

std::shared_ptr<FutureEventWrapper> FutureEventWrapper::create() {
    return std::make_shared<FutureEventWrapper>();
}

std::shared_ptr<FutureEventWrapper> FutureEventWrapper::createFromJsonObject(const rapidjson::Document& document) {
    std::shared_ptr<FutureEventWrapper> wrapper = create();
    wrapper->populateFromJson(document);
    return wrapper;
}

bool FutureEventWrapper::populateFromJson(const rapidjson::Document& document) {
    const auto list = document.FindMember("futureEvents");
    if (list == document.MemberEnd() || !list->value.IsArray())
        return false;
    futureEvents = FutureEvent::createVectorFromJsonObject(list->value);
    return true;
}

void FutureEventWrapper::getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const {
    rapidjson::Value list(rapidjson::kArrayType);
    for (const auto& event : futureEvents) {
        rapidjson::Value entry(rapidjson::kObjectType);
        event->getJsonObject(entry, allocator);
        list.PushBack(entry, allocator);
    }
    json.AddMember("futureEvents", list, allocator);
}

std::string FutureEventWrapper::getJsonString() const {
    rapidjson::Document document(rapidjson::kObjectType);
    getJsonObject(document, document.GetAllocator());
    return toJsonText(document);
}

void FutureEventWrapper::addFutureEvent(const std::shared_ptr<FutureEvent>& event) {
    futureEvents.push_back(event);
}

void FutureEventWrapper::addFutureEvent(const std::shared_ptr<FutureEvent>& event, bool mergeIfMatching,
                                        const IntegerMap& integerFilter, const StringMap& stringFilter) {
    FutureEvent::Events matching;
    if (mergeIfMatching)
        matching = getFutureEventsByFilter(event->type, integerFilter, stringFilter);
    for (const auto& stored : matching)
        stored->addRewards(event->rewards);
    if (matching.empty())
        addFutureEvent(event);
}

FutureEvent::Events FutureEventWrapper::getFutureEventsByFilter(int32_t type, const IntegerMap& integerFilter,
                                                                const StringMap& stringFilter) const {
    FutureEvent::Events found;
    std::ranges::copy_if(futureEvents, std::back_inserter(found), [&](const auto& event) {
        return event->doAllConditionsMatch(type, integerFilter, stringFilter);
    });
    return found;
}

void FutureEventWrapper::clearFutureEventByID(int64_t id) {
    std::erase_if(futureEvents, [&](const auto& event) { return event->futureEventID == id; });
}

void FutureEventWrapper::clearFutureEventByFilter(int32_t type, const IntegerMap& integerFilter,
                                                  const StringMap& stringFilter) {
    std::erase_if(futureEvents,
                  [&](const auto& event) { return event->doAllConditionsMatch(type, integerFilter, stringFilter); });
}

void FutureEventWrapper::cleanupExpiredFutureEvents(std::optional<int32_t> onlyType) {
    FutureEvent::Events expired;
    std::ranges::copy_if(futureEvents, std::back_inserter(expired), [&](const auto& event) {
        return event->type == onlyType.value_or(event->type) && event->expiryTime >= 1 &&
               GameClock::isSurelyOver(event->expiryTime);
    });
    std::ranges::sort(expired, std::greater(), [](const auto& event) { return event->expiryTime; });
    // If the clock is ahead, the keys and points of a running event seem to have expired. So keep the last ones.
    std::map<int32_t, int> kept;
    for (const auto& event : expired)
        if (!isProgressInEvent(event->type) || ++kept[event->type] > mostKept)
            std::erase(futureEvents, event);
}
