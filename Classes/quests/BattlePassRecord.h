#pragma once

#include "engine/core/Json.h"

#include <memory>
#include <vector>

class GenericPrizeValidator;

// Base class for the parts of a season that are read from JSON. An invalid part becomes null, in a list too, so that
// the other elements keep their index.
template <typename T>
class BattlePassRecord {
public:
    using List = std::vector<std::shared_ptr<T>>;

    static std::shared_ptr<T> createFromJsonObject(const rapidjson::Value& json,
                                                   const std::shared_ptr<GenericPrizeValidator>& validator) {
        auto record = std::make_shared<T>();
        return record->populateFromJson(json, validator) ? record : nullptr;
    }
    static List createVectorFromJsonObject(const rapidjson::Value& json,
                                           const std::shared_ptr<GenericPrizeValidator>& validator) {
        List list;
        if (json.IsArray())
            for (const rapidjson::Value& element : json.GetArray())
                list.push_back(createFromJsonObject(element, validator));
        return list;
    }
};
