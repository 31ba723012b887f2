#pragma once

#include "app_core/wallet/GenericPrizeValidator.h"

// Base class for a row of a list in the mini-game event's configuration. `Record` is the derived class. It must have
// `populateFromJson(json, validator)`, which returns whether the row is complete.
template <typename Record>
class ConfigRecord {
public:
    using Records = std::vector<std::shared_ptr<Record>>;

    // Returns null if the row is incomplete.
    static std::shared_ptr<Record> createFromJsonObject(const rapidjson::Value& json,
                                                        const std::shared_ptr<GenericPrizeValidator>& validator) {
        auto record = std::make_shared<Record>();
        return record->populateFromJson(json, validator) ? record : nullptr;
    }

    // Returns the complete rows in their order, or none if the value isn't a list.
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
