#pragma once

#include "app_core/account/EUserSelectionType.h"
#include "app_core/wallet/ECurrency.h"
#include "engine/core/JsonFwd.h"

#include <memory>
#include <vector>

class User;
class UserSocialStats;
struct UserCollectableV2;
struct UserCurrency;
struct UserSelection;

// The data shown in a player's profile. The functions that look something up return the first match, or null.
class UserFullProfileInfoResponse {
public:
    // Throws if a record is malformed or the value isn't an object.
    static std::shared_ptr<UserFullProfileInfoResponse> createFromJsonObject(const rapidjson::Value& json);

    // Ignores the user id, because all currencies in a profile belong to one player.
    std::shared_ptr<UserCurrency> getUserCurrency(int64_t userId, ECurrency currency) const;
    std::shared_ptr<UserSelection> getUserSelection(EUserSelectionType type) const;
    std::shared_ptr<UserCollectableV2> getUserCollectableV2(int32_t collectableId) const;

    std::shared_ptr<User> user;
    std::vector<std::shared_ptr<UserCurrency>> userCurrencies;
    std::shared_ptr<UserSocialStats> userSocialStats;
    std::vector<std::shared_ptr<UserSelection>> userSelections;
    std::vector<std::shared_ptr<UserCollectableV2>> userCollectablesV2;
};
