#pragma once

#include "app_core/wallet/GenericPrize.h"
#include "engine/core/Json.h"

class GenericPrizeValidator;

// The prizes that a member lists, as far as the validator lets them pass; without one all. False, and `out` as it was,
// when the member is no list.
bool readPrizes(const rapidjson::Value& json, const char* key, const std::shared_ptr<GenericPrizeValidator>& validator,
                GenericPrize::Prizes& out);

// One row of a list in the event's configuration. A Record brings `populateFromJson(json, validator)`, which tells
// whether the row is complete.
template <typename Record>
class ConfigRecord {
public:
    using Records = std::vector<std::shared_ptr<Record>>;

    // Null for a row that was refused.
    static std::shared_ptr<Record> createFromJsonObject(const rapidjson::Value& json,
                                                        const std::shared_ptr<GenericPrizeValidator>& validator) {
        auto record = std::make_shared<Record>();
        return record->populateFromJson(json, validator) ? record : nullptr;
    }

    // Those that were not refused, in their order. A value that is no list has none.
    static Records createVectorFromJsonObject(const rapidjson::Value& json,
                                              const std::shared_ptr<GenericPrizeValidator>& validator) {
        Records records;
        if (!json.IsArray())
            return records;
        for (const rapidjson::Value& element : json.GetArray()) {
            if (auto record = createFromJsonObject(element, validator))
                records.push_back(std::move(record));
        }
        return records;
    }
};
