/*
 * Filters prizes against lists of allowed ids that the feature fills in beforehand. readPrizes
 * combines this with parsing, so a feature gets its list already filtered.
 */
#include "app_core/wallet/GenericPrizeValidator.h"

namespace {

template <typename List, typename T>
bool contains(const List& list, T value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

} // namespace

// Looks at type and id only, not at the amount. With a range from 100 to 199, the ids 100 and 199
// pass and 200 fails.
bool GenericPrizeValidator::isRewardValid(const std::shared_ptr<GenericPrize>& prize) const {
    if (!prize)
        return false;
    const int32_t id = prize->prizeID;
    switch (prize->type) {
    case GenericPrize::EType::CURRENCY:
        return contains(validCurrencies, static_cast<ECurrency>(id));
    case GenericPrize::EType::TREASURE_BOX:
        return contains(validTreasureBoxIds, id);
    case GenericPrize::EType::COLLECTABLE_V2:
        return std::any_of(validCollectableV2Ranges.begin(), validCollectableV2Ranges.end(),
                           [id](const auto& range) { return range.first <= id && id <= range.second; });
    // COLLECTABLE, NONE and unknown numbers have no list, so they can't be allowed.
    default:
        return false;
    }
}

GenericPrize::Prizes GenericPrizeValidator::getValidRewards(const GenericPrize::Prizes& prizes) const {
    GenericPrize::Prizes valid;
    std::copy_if(prizes.begin(), prizes.end(), std::back_inserter(valid),
                 [this](const auto& prize) { return isRewardValid(prize); });
    return valid;
}

// Returns true with an empty `out` if every prize is rejected. False means only that there was no
// array.
bool readPrizes(const rapidjson::Value& json, const char* key, const std::shared_ptr<GenericPrizeValidator>& validator,
                GenericPrize::Prizes& out) {
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd() || !member->value.IsArray())
        return false;
    out = GenericPrize::createVectorFromJsonObject(member->value);
    if (validator)
        out = validator->getValidRewards(out);
    return true;
}
