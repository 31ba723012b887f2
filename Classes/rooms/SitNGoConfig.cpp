/*
 * Reads a tournament's JSON object into a config and looks up blinds and prizes in it. The helpers
 * choose the conversion by the type of the field, so a new numeric or list member needs just one
 * more readMember() call. The getters accept lists that are empty or too short.
 */
#include "Classes/rooms/SitNGoConfig.h"

namespace {

template <typename T>
void readInto(T& field, const rapidjson::Value& value) {
    // Enums of four bytes take this branch too, hence the cast.
    if constexpr (sizeof(T) == sizeof(int32_t))
        field = static_cast<T>(value.GetInt());
    else
        field = value.GetInt64();
}

template <typename T>
void readInto(std::vector<T>& list, const rapidjson::Value& value) {
    for (const rapidjson::Value& element : value.GetArray())
        readInto(list.emplace_back(), element);
}

template <typename T>
void readMember(T& field, const rapidjson::Value& object, const char* name) {
    const auto member = object.FindMember(name);
    if (member != object.MemberEnd())
        readInto(field, member->value);
}

} // namespace

std::shared_ptr<SitNGoConfig> SitNGoConfig::createFromJsonObject(const rapidjson::Value& object) {
    auto config = std::make_shared<SitNGoConfig>();
    readMember(config->buyInAmount, object, "buyInAmount");
    readMember(config->gemsBuyInAmount, object, "gemsBuyInAmount");
    readMember(config->startingChips, object, "startingChips");
    readMember(config->eventType, object, "eventType");
    readMember(config->gameId, object, "gameId");
    readMember(config->winsRequiredForFirstTrophy, object, "winsRequiredForFirstTrophy");
    readMember(config->roundIndexes, object, "roundIndexes");
    readMember(config->smallBlinds, object, "smallBlinds");
    readMember(config->prizeAmounts, object, "prizeAmounts");
    readMember(config->rewardPoints, object, "rewardPoints");
    // Unlike the members above, this one is ignored if it has the wrong type.
    const auto collectable = object.FindMember("collectableID");
    if (collectable != object.MemberEnd() && collectable->value.IsInt())
        config->collectableID = collectable->value.GetInt();
    return config;
}

// Counts the entries of roundIndexes that have begun; the last of them gives the blind. With
// roundIndexes {0, 3, 6} and smallBlinds {10, 20, 40}, round 4 gives 2 steps and returns 20. If
// smallBlinds is shorter, its last value stays in force.
int64_t SitNGoConfig::getSmallBlind(int32_t round) const {
    const auto begun = std::ranges::find_if(roundIndexes, [round](int32_t first) { return first > round; });
    const auto steps = static_cast<size_t>(begun - roundIndexes.begin());
    if (steps == 0 || smallBlinds.empty())
        return 0;
    return smallBlinds[std::min(steps, smallBlinds.size()) - 1];
}

int64_t SitNGoConfig::getPrize(int32_t place) const {
    // Place 0 wraps around to the largest size_t, so it fails the range check and gets 0.
    const auto index = static_cast<size_t>(place) - 1;
    return index < prizeAmounts.size() ? prizeAmounts[index] : 0;
}
