#include "app_core/account/User.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/text/JsonMembers.h"

std::shared_ptr<User> User::createFromJsonObject(const rapidjson::Value& json) {
    auto user = std::make_shared<User>();
    readMember(json, "userId", user->userId);
    readMemberOrNull(json, "id1", user->id1);
    readMemberOrNull(json, "id2", user->id2);
    readMemberOrNull(json, "email", user->email);
    readMemberOrNull(json, "facebookId", user->facebookId);
    readMemberOrNull(json, "name", user->name);
    readMember(json, "profilePicId", user->profilePicId);
    readMember(json, "profilePicId2", user->profilePicId2);
    return user;
}

int64_t User::getFinalProfilePicIDToDisplay() const {
    const int64_t id = profilePicId2 >= 0 ? profilePicId2 : profilePicId;
    return id > AppConfig::Ins().getNumberOfProfilePics() ? 1 : id;
}
