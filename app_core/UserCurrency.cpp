/*
 * Fills a currency record from JSON, member by member, and leaves the default in place for a
 * member that is absent. The result is never null.
 */
#include "app_core/UserCurrency.h"

#include "engine/core/Json.h"

std::shared_ptr<UserCurrency> UserCurrency::createFromJsonObject(const rapidjson::Value& json) {
    auto record = std::make_shared<UserCurrency>();
    const auto end = json.MemberEnd();
    if (const auto member = json.FindMember("userId"); member != end)
        record->userId = member->value.GetInt64();
    // The currency travels as a name, which is converted to the enum here.
    if (const auto member = json.FindMember("currencyId"); member != end)
        record->currencyId = ECurrency_fromString(member->value.GetString());
    if (const auto member = json.FindMember("balance"); member != end)
        record->balance = member->value.GetInt64();
    return record;
}
