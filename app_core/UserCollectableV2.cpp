/*
 * Turns one JSON object into a user's collectable and refuses it with a null pointer if an id is
 * absent or has the wrong type.
 */
#include "app_core/UserCollectableV2.h"

#include "engine/core/Json.h"

std::shared_ptr<UserCollectableV2> UserCollectableV2::createFromJsonObject(const rapidjson::Value& json) {
    const auto id = json.FindMember("userCollectableId");
    const auto user = json.FindMember("userId");
    const auto collectable = json.FindMember("collectableId");
    const auto number = json.FindMember("count");
    const auto end = json.MemberEnd();
    // Each end check must precede its type check, because the end iterator can't be dereferenced.
    // An id sent as the string "7" is refused.
    if (id == end || !id->value.IsInt64() || user == end || !user->value.IsInt64() || collectable == end ||
        !collectable->value.IsInt())
        return nullptr;
    // The count is optional: without it, or if it isn't an integer, the record gets 0.
    return std::make_shared<UserCollectableV2>(id->value.GetInt64(), user->value.GetInt64(),
                                               collectable->value.GetInt(),
                                               number != end && number->value.IsInt64() ? number->value.GetInt64() : 0);
}
