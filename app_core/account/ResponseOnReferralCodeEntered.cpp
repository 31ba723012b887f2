#include "app_core/account/ResponseOnReferralCodeEntered.h"

#include "app_core/account/UserReferralReward.h"
#include "app_core/text/ZvJsonUtils.h"

std::shared_ptr<ResponseOnReferralCodeEntered>
ResponseOnReferralCodeEntered::createFromJsonObject(const rapidjson::Value& json) {
    auto response = std::make_shared<ResponseOnReferralCodeEntered>();
    if (const auto reward = json.FindMember("referralReward"); reward != json.MemberEnd() && !reward->value.IsNull())
        response->referralReward = UserReferralReward::createFromJsonObject(reward->value);
    std::string error;
    if (ZvJsonUtils::extractStringFromJson(json, error, "error"))
        response->error = EErrorOnEnteringReferralCode_fromString(error);
    return response;
}
