/*
 * Builds the local player's avatar from two sources. The stored preferences give the picture
 * number and the VIP mark, and the account details, if there are any, add the name and a Facebook
 * picture.
 */
#include "Classes/social/UserProfileUIHelper.h"

#include "Classes/social/ProfilePicSprite.h"
#include "app_core/GameUserPreferences.h"
#include "app_core/UserDetailManager.h"

namespace {

// Shorter ids are none.
constexpr size_t shortestSocialId = 4;

} // namespace

UserProfileUIHelper& UserProfileUIHelper::getInstance() {
    static UserProfileUIHelper instance;
    return instance;
}

engine::RefPtr<ProfilePicSprite> UserProfileUIHelper::createUserProfilePic() const {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Without a stored choice the avatar is created with -1.
    const int number = preferences.getIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, -1);
    const auto avatar = ProfilePicSprite::create(number);
    avatar->setVIP(preferences.getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false));
    avatar->setGiftButtonVisible(false);
    avatar->setMoneyInHandVisible(false);

    UserDetailManager* details = UserDetailManager::inst();
    if (!details)
        return avatar;
    avatar->setName(details->getName());
    // An id needs at least 4 characters, so "123" leaves the avatar with its numbered picture,
    // while "1234" asks for the Facebook one.
    if (const std::string socialId = details->getFacebookIdForProfilePic(); socialId.size() >= shortestSocialId) {
        avatar->fallbackPicId = ProfilePicSprite::placeholderPicId;
        avatar->setFacebookProfilePicID(socialId);
    }
    return avatar;
}
