#pragma once

#include "engine/core/Json.h"

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

enum class ECurrency : int32_t;

// One reward: an amount of a currency, a collectable or a treasure box. Every feature that gives or takes something
// describes it by a list of these. A prize may be shared between lists.
class GenericPrize {
public:
    // Configurations may hold other numbers; such a prize is shown as "Unknown" and never claimed.
    enum class EType : int32_t {
        NONE = -1,
        CURRENCY = 0,
        // By the text id.
        COLLECTABLE = 1,
        COLLECTABLE_V2 = 2,
        TREASURE_BOX = 3,
    };
    using Prizes = std::vector<std::shared_ptr<GenericPrize>>;

    GenericPrize() = default;
    GenericPrize(EType prizeType, int32_t id, int64_t prizeAmount)
        : type(prizeType), prizeID(id), amount(prizeAmount) {}
    static std::shared_ptr<GenericPrize> of(ECurrency currency, int64_t amount);

    // A value that is no object throws; members of the wrong kind are ignored.
    static GenericPrize createFromJsonObject(const rapidjson::Value& json);
    static Prizes createVectorFromJsonObject(const rapidjson::Value& json);
    void getJsonObject(rapidjson::Value& json, rapidjson::Document::AllocatorType& allocator) const;

    static std::string EPrizeType_toString(EType type);
    // Knows "None", "Currency" and "Collectable"; the other types come as numbers.
    static EType EPrizeType_fromString(const std::string& text);

    // "25,000 COIN"
    std::string getDisplayString() const;
    static std::string getDisplayStringFromVector(const Prizes& prizes);

    // Equal prizes become one with the sum of their amounts. The given prizes stay as they are.
    static Prizes mergeGenericPrizes(const Prizes& prizes);
    static bool hasMixedRewardTypes(const Prizes& prizes);
    static int64_t getCurrencyPrizeFromVector(const std::vector<GenericPrize>& prizes, int32_t currency);
    static int64_t getCurrencyPrizeFromVector(const Prizes& prizes, int32_t currency);
    // The text id of the first collectable, or an empty text.
    static std::string getCollectableIDFromVector(const std::vector<GenericPrize>& prizes);

    EType type = EType::NONE;
    // The number of an ECurrency, a collectable or a treasure box.
    int32_t prizeID = 0;
    std::string prizeIDString;
    int64_t amount = 0;
};
