#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

enum class ECurrency : int32_t;

// A reward or a cost: an amount of a currency, a collectable or a treasure box. Features describe everything that they
// give or take as a list of these. Several lists may share the same prize object.
class GenericPrize {
public:
    // The kind of prize. A configuration may contain a number that isn't in this list. Such a prize is displayed as
    // "Unknown" and never paid.
    enum class EType : int32_t {
        NONE = -1,
        CURRENCY = 0,
        // Identified by prizeIDString. The other types use prizeID.
        COLLECTABLE = 1,
        COLLECTABLE_V2 = 2,
        TREASURE_BOX = 3,
    };
    using Prizes = std::vector<std::shared_ptr<GenericPrize>>;

    GenericPrize() = default;
    GenericPrize(EType prizeType, int32_t id, int64_t prizeAmount)
        : type(prizeType), prizeID(id), amount(prizeAmount) {}
    static std::shared_ptr<GenericPrize> of(ECurrency currency, int64_t amount);

    // The value must be an object. Members of the wrong type are ignored.
    static GenericPrize createFromJsonObject(const rapidjson::Value& json);
    static Prizes createVectorFromJsonObject(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    static std::string EPrizeType_toString(EType type);
    // Recognises only "None", "Currency" and "Collectable". The other types are stored as numbers.
    static EType EPrizeType_fromString(const std::string& text);

    // Returns a text such as "25,000 COIN".
    std::string getDisplayString() const;
    static std::string getDisplayStringFromVector(const Prizes& prizes);

    // Merges equal prizes into one with the sum of their amounts. The original prizes aren't changed.
    static Prizes mergeGenericPrizes(const Prizes& prizes);
    static bool hasMixedRewardTypes(const Prizes& prizes);
    static int64_t getCurrencyPrizeFromVector(const std::vector<GenericPrize>& prizes, int32_t currency);
    static int64_t getCurrencyPrizeFromVector(const Prizes& prizes, int32_t currency);
    // Returns the prizeIDString of the first collectable, or an empty string.
    static std::string getCollectableIDFromVector(const std::vector<GenericPrize>& prizes);

    EType type = EType::NONE;
    // The number of the currency (see ECurrency), collectable or treasure box.
    int32_t prizeID = 0;
    std::string prizeIDString;
    int64_t amount = 0;
};
