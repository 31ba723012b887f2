/*
 * Reads a list of prizes and, if there is a validator, keeps only what it returns.
 */
#include "Classes/meta_game/ConfigRecord.h"

#include "app_core/wallet/GenericPrizeValidator.h"

bool readPrizes(const rapidjson::Value& json, const char* key, const std::shared_ptr<GenericPrizeValidator>& validator,
                GenericPrize::Prizes& out) {
    const auto member = json.FindMember(key);
    // `out` stays unchanged in this case. An empty list isn't an error.
    if (member == json.MemberEnd() || !member->value.IsArray())
        return false;
    out = GenericPrize::createVectorFromJsonObject(member->value);
    if (validator)
        out = validator->getValidRewards(out);
    return true;
}
