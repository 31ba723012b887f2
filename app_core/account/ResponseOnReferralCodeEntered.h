#pragma once

#include "app_core/account/EErrorOnEnteringReferralCode.h"
#include "engine/core/JsonFwd.h"

#include <memory>

class UserReferralReward;

// The backend's response to a code that the player entered.
class ResponseOnReferralCodeEntered {
public:
    // Throws if a member has the wrong type or the value isn't an object.
    static std::shared_ptr<ResponseOnReferralCodeEntered> createFromJsonObject(const rapidjson::Value& json);

    // The reward for entering the code. May be null.
    std::shared_ptr<UserReferralReward> referralReward;
    EErrorOnEnteringReferralCode error = EErrorOnEnteringReferralCode::UNKNOWN;
};
