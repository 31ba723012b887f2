#include "app_core/events/FutureEvent.h"

#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/GameClock.h"
#include "app_core/text/ZvJsonUtils.h"

namespace {

// Seconds until a new event expires.
constexpr int64_t lifetime = 7 * 86400;

// Returns true for what never expires: rewards that the player has earned, and reports to the server.
bool isKeptForGood(int32_t type) {
    using namespace FutureEventTypes;
    return type == fameLevelUp || type == xpLevelUp || type == collectableSync || type == worldTourReward;
}

template <typename Map>
bool holdsAll(const Map& map, const Map& wanted) {
    return std::ranges::all_of(wanted, [&](const auto& entry) {
        const auto found = map.find(entry.first);
        return found != map.end() && found->second == entry.second;
    });
}

template <typename Map>
typename Map::mapped_type valueOr(const Map& map, const std::string& key, const typename Map::mapped_type& fallback) {
    const auto found = map.find(key);
    return found == map.end() ? fallback : found->second;
}

} // namespace

std::shared_ptr<FutureEvent> FutureEvent::create(int64_t id, int32_t type) {
    auto event = std::make_shared<FutureEvent>();
    event->setDefaultValues();
    event->futureEventID = id;
    event->type = type;
    if (isKeptForGood(type))
        event->expiryTime = -1;
    return event;
}

std::shared_ptr<FutureEvent> FutureEvent::createFromJsonObject(const rapidjson::Value& json) {
    auto event = std::make_shared<FutureEvent>();
    event->populateFromJson(json);
    return event;
}

FutureEvent::Events FutureEvent::createVectorFromJsonObject(const rapidjson::Value& json) {
    Events events;
    if (json.IsArray())
        std::ranges::transform(json.GetArray(), std::back_inserter(events), createFromJsonObject);
    return events;
}

void FutureEvent::setDefaultValues() {
    futureEventID = -1;
    expiryTime = GameClock::now() + lifetime;
}

bool FutureEvent::populateFromJson(const rapidjson::Value& json) {
    setDefaultValues();
    type = -1;
    const bool isComplete = ZvJsonUtils::extractInt64FromJson(json, futureEventID, "futureEventID") &&
                            ZvJsonUtils::extractInt32FromJson(json, type, "type");
    ZvJsonUtils::extractInt64MapFromJson(json, integerMap, "integerMap");
    ZvJsonUtils::extractStringMapFromJson(json, stringMap, "stringMap");
    const auto prizes = json.FindMember("rewards");
    if (prizes != json.MemberEnd() && prizes->value.IsArray())
        rewards = GenericPrize::createVectorFromJsonObject(prizes->value);
    ZvJsonUtils::extractInt64FromJson(json, expiryTime, "expiryTime");
    if (isKeptForGood(type))
        expiryTime = -1;
    return isComplete;
}

void FutureEvent::getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const {
    using rapidjson::Value;
    json.AddMember("futureEventID", futureEventID, allocator);
    json.AddMember("type", type, allocator);
    json.AddMember("expiryTime", expiryTime, allocator);

    Value strings(rapidjson::kObjectType);
    for (const auto& [key, value] : stringMap)
        strings.AddMember(Value(key, allocator), Value(value, allocator), allocator);
    json.AddMember("stringMap", strings, allocator);

    Value integers(rapidjson::kObjectType);
    for (const auto& [key, value] : integerMap)
        integers.AddMember(Value(key, allocator), Value(value), allocator);
    json.AddMember("integerMap", integers, allocator);

    Value prizes(rapidjson::kArrayType);
    for (const auto& reward : rewards) {
        Value prize(rapidjson::kObjectType);
        reward->getJsonObject(prize, allocator);
        prizes.PushBack(prize, allocator);
    }
    json.AddMember("rewards", prizes, allocator);
}

int64_t FutureEvent::getIntegerFromMap(const std::string& key, int64_t defaultValue) const {
    return valueOr(integerMap, key, defaultValue);
}

std::string FutureEvent::getStringFromMap(const std::string& key, const std::string& defaultValue) const {
    return valueOr(stringMap, key, defaultValue);
}

void FutureEvent::addRewards(const GenericPrize::Prizes& prizes) {
    rewards.insert(rewards.end(), prizes.begin(), prizes.end());
    rewards = GenericPrize::mergeGenericPrizes(rewards);
}

void FutureEvent::addReward(const std::shared_ptr<GenericPrize>& prize) {
    addRewards({prize});
}

bool FutureEvent::doAllConditionsMatch(int32_t wantedType, const IntegerMap& integerFilter,
                                       const StringMap& stringFilter) const {
    return type == wantedType && holdsAll(integerMap, integerFilter) && holdsAll(stringMap, stringFilter);
}
