/*
 * Builds a profile from one JSON object and answers lookups in it. Parsing hands each member to
 * one of two helpers, which leave the field null or the list empty when the member is absent or
 * has another type. The lookups share a third helper, which scans a parsed list from the front.
 */
#include "app_core/account/UserFullProfileInfoResponse.h"

#include "app_core/account/User.h"
#include "app_core/account/UserSelection.h"
#include "app_core/account/UserSocialStats.h"
#include "app_core/collectables/UserCollectableV2.h"
#include "app_core/wallet/UserCurrency.h"
#include "engine/core/Json.h"

namespace {

// These two read the records in a member of the JSON object. Unlike the functions in JsonMembers.h, they ignore a
// member of the wrong type.
template <typename Record>
void readObject(const rapidjson::Value& json, const char* key, std::shared_ptr<Record>& out) {
    if (const auto member = json.FindMember(key); member != json.MemberEnd() && member->value.IsObject())
        out = Record::createFromJsonObject(member->value);
}

template <typename Record>
void readList(const rapidjson::Value& json, const char* key, std::vector<std::shared_ptr<Record>>& out) {
    // Expects a JSON object, since FindMember can't search another kind of value.
    const auto member = json.FindMember(key);
    if (member == json.MemberEnd() || !member->value.IsArray())
        return;
    for (const rapidjson::Value& element : member->value.GetArray()) {
        // Records that their factory rejects are dropped, for example a UserSelection without an
        // owner. findRecord relies on this, because it dereferences the elements without checking
        // them.
        if (auto record = Record::createFromJsonObject(element))
            out.push_back(std::move(record));
    }
}

template <typename Record, typename Key>
std::shared_ptr<Record> findRecord(const std::vector<std::shared_ptr<Record>>& records, Key Record::* field,
                                   Key value) {
    const auto found = std::ranges::find_if(records, [&](const auto& record) { return (*record).*field == value; });
    // Returns the stored record itself, not a copy, so a change made through it shows up in the
    // profile.
    return found == records.end() ? nullptr : *found;
}

} // namespace

std::shared_ptr<UserFullProfileInfoResponse>
UserFullProfileInfoResponse::createFromJsonObject(const rapidjson::Value& json) {
    // The result is never null: from an empty object comes a profile with no user, no social stats
    // and three empty lists.
    auto profile = std::make_shared<UserFullProfileInfoResponse>();
    readObject(json, "user", profile->user);
    readList(json, "userCurrencies", profile->userCurrencies);
    readObject(json, "userSocialStats", profile->userSocialStats);
    readList(json, "userSelections", profile->userSelections);
    readList(json, "userCollectablesV2", profile->userCollectablesV2);
    return profile;
}

std::shared_ptr<UserCurrency> UserFullProfileInfoResponse::getUserCurrency(int64_t, ECurrency currency) const {
    return findRecord(userCurrencies, &UserCurrency::currencyId, currency);
}

std::shared_ptr<UserSelection> UserFullProfileInfoResponse::getUserSelection(EUserSelectionType type) const {
    return findRecord(userSelections, &UserSelection::selectionType, type);
}

std::shared_ptr<UserCollectableV2> UserFullProfileInfoResponse::getUserCollectableV2(int32_t collectableId) const {
    return findRecord(userCollectablesV2, &UserCollectableV2::collectableId, collectableId);
}
