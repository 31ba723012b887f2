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

// Everything that another player's profile shows. Look-ups give the first match, or null.
class UserFullProfileInfoResponse {
public:
    // Throws when a record in it is malformed or the value is no object.
    static std::shared_ptr<UserFullProfileInfoResponse> createFromJsonObject(const rapidjson::Value& json);

    // The profile is that of one player, whatever the id.
    std::shared_ptr<UserCurrency> getUserCurrency(int64_t userId, ECurrency currency) const;
    std::shared_ptr<UserSelection> getUserSelection(EUserSelectionType type) const;
    std::shared_ptr<UserCollectableV2> getUserCollectableV2(int32_t collectableId) const;

    std::shared_ptr<User> user;
    std::vector<std::shared_ptr<UserCurrency>> userCurrencies;
    std::shared_ptr<UserSocialStats> userSocialStats;
    std::vector<std::shared_ptr<UserSelection>> userSelections;
    std::vector<std::shared_ptr<UserCollectableV2>> userCollectablesV2;
};
