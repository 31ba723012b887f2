#include "Classes/ui/UserProfileUIHelper.h"

#include "Classes/ui/ProfilePicSprite.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/nodes/Node.h"

namespace {

// Minimum length of an id from the social network. Shorter ones are invalid.
constexpr size_t shortestSocialId = 4;
constexpr int teenPattiEdition = 9;

} // namespace

UserProfileUIHelper& UserProfileUIHelper::getInstance() {
    static UserProfileUIHelper instance;
    return instance;
}

engine::RefPtr<ProfilePicSprite> UserProfileUIHelper::createUserProfilePic() const {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int number = preferences.getIntegerForKey(GameUserPreferencesKeys::KEY_PROFILE_PIC_ID, -1);
    const auto avatar = ProfilePicSprite::create(number);
    avatar->setVIP(preferences.getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false));
    avatar->setGiftButtonVisible(false);
    avatar->setMoneyInHandVisible(false);

    UserDetailManager* details = UserDetailManager::inst();
    if (!details)
        return avatar;
    avatar->setName(details->getName());
    showPicture(avatar.get(), details->getFacebookIdForProfilePic(), number);
    return avatar;
}

ProfilePicSprite* UserProfileUIHelper::addPlainPicture(engine::Node* holder, float scale) {
    if (!holder)
        return nullptr;
    const auto picture = ProfilePicSprite::create(1);
    picture->setGiftButtonVisible(false);
    picture->setMoneyInHandVisible(false);
    picture->setNameVisible(false);
    picture->setNormalizedPosition({0.5f, 0.5f});
    picture->setScale(scale);
    holder->addChild(picture);
    return picture.get();
}

void UserProfileUIHelper::showPicture(ProfilePicSprite* avatar, const std::string& socialId, int number) {
    if (socialId.size() >= shortestSocialId) {
        avatar->fallbackPicId = ProfilePicSprite::placeholderPicId;
        avatar->setFacebookProfilePicID(socialId);
    } else {
        avatar->setFacebookProfilePicID("");
        avatar->setBundledProfilePicID(number);
    }
}

void UserProfileUIHelper::showPointer(engine::Node*& pointer, bool wanted, engine::Node* ground,
                                      const engine::Node* target, engine::Vec2 place) {
    if (wanted && !pointer && ground && target) {
        const char* file = AppConfig::Ins().app_id == teenPattiEdition ? "csd_resources/hand_pointer_yellow.csb"
                                                                       : "csd_resources/hand_pointer_green.csb";
        if (const auto hand = ZvUI::getAnimatedNodeFromTessel(file, "animation0", true)) {
            const engine::Size size = target->size();
            hand->setPosition(ground->toLocal(target->toWorld({place.x * size.width, place.y * size.height})));
            ground->addChild(hand);
            pointer = hand.get();
        }
    }
    if (pointer)
        pointer->setVisible(wanted);
}
