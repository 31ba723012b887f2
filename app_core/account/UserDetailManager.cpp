#include "app_core/account/UserDetailManager.h"

#include "app_core/account/IFacebookHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/UnicodeUtil.h"
#include "app_core/text/Utils.h"
#include "engine/core/Core.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr int32_t firstProfilePic = 3;
constexpr int32_t numGuestNames = 10000;

} // namespace

std::unique_ptr<UserDetailManager> UserDetailManager::instance;

void UserDetailManager::initSharedInstance(IFacebookHelper* helper) {
    instance.reset(new UserDetailManager(helper));
}

UserDetailManager* UserDetailManager::inst() {
    return instance.get();
}

UserDetailManager::UserDetailManager(IFacebookHelper* helper) : facebookHelper(helper) {
    const auto on = [this](Signal<void()>& signal, const std::function<void()>& change) {
        connections.emplace_back(signal.connect([this, change] {
            change();
            createOrUpdateUserInfoOnRestServer();
        }));
    };
    const auto useFacebookPic = [](bool use) {
        GameUserPreferences::Inst().setBoolForKey(KEY_USE_FACEBOOK_PROFILE_PIC, use);
    };
    on(SignalManager::onFacebookLogin, [=] { useFacebookPic(true); });
    on(SignalManager::onFacebookLogout, [] {});
    on(SignalManager::onProfilePicChanged, [=] { useFacebookPic(false); });
    on(SignalManager::onNameChanged, [] {});
    on(SignalManager::onAppleSignInSuccess, [this] { setNameFromAppleSignInInfo(); });
    on(SignalManager::onAppleSignInLogout, [this] { setGuestName(); });
}

int64_t UserDetailManager::localUserId() {
    return instance ? instance->getUserId() : -1;
}

int64_t UserDetailManager::getUserId() const {
    return GameUserPreferences::Inst().getInt64ForKey(KEY_USER_ID_V2, -1);
}

void UserDetailManager::setUserIdInPreferences(int64_t userId) {
    GameUserPreferences::Inst().setInt64ForKey(KEY_USER_ID_V2, userId);
}

std::string UserDetailManager::getName() {
    const std::string name = GameUserPreferences::Inst().getStringForKey(KEY_USER_NAME, "");
    if (UnicodeUtil::utf8_isValidUserName(name))
        return name;
    // Names from a social login may contain characters that aren't allowed, such as in "Kevin O'Brien". Remove these.
    if (const std::string rest = UnicodeUtil::utf8_toUserName(name); UnicodeUtil::utf8_isValidUserName(rest))
        setNameInPreferences(rest);
    else
        setGuestName();
    return GameUserPreferences::Inst().getStringForKey(KEY_USER_NAME, "");
}

void UserDetailManager::setNameInPreferences(const std::string& name) {
    GameUserPreferences::Inst().setStringForKey(KEY_USER_NAME, name);
}

void UserDetailManager::setGuestName() {
    if (getPreviousGuestName().empty())
        setPreviousGuestName("Guest" + std::to_string(engine::random31() % numGuestNames));
    setNameInPreferences(getPreviousGuestName());
}

std::string UserDetailManager::getPreviousGuestName() const {
    return GameUserPreferences::Inst().getStringForKey(KEY_PREVIOUS_GUEST_USER_NAME, "");
}

void UserDetailManager::setPreviousGuestName(const std::string& name) {
    GameUserPreferences::Inst().setStringForKey(KEY_PREVIOUS_GUEST_USER_NAME, name);
}

void UserDetailManager::setNameFromAppleSignInInfo() {
    const std::string given = PlatformUtilities::getAppleSignInGivenNameInKeychain();
    const std::string family = PlatformUtilities::getAppleSignInFamilyNameInKeychain();
    const std::string name = given + (given.empty() || family.empty() ? "" : " ") + family;
    if (!name.empty())
        setNameInPreferences(name);
}

int32_t UserDetailManager::getProfilePicId() const {
    return GameUserPreferences::Inst().getIntegerForKey(KEY_PROFILE_PIC_ID, -1);
}

std::string UserDetailManager::getFacebookIdForProfilePic() const {
    const bool use = GameUserPreferences::Inst().getBoolForKey(KEY_USE_FACEBOOK_PROFILE_PIC, true);
    return use ? GameUserPreferences::Inst().getStringForKey(KEY_FACEBOOK_ID, "") : "";
}

std::string UserDetailManager::getReferralCodeFromPlaystore() const {
    return GameUserPreferences::Inst().getStringForKey(REFERRAL_CODE_FROM_PLAYSTORE, "");
}

void UserDetailManager::checkAndSetReferralCodeFromPlaystore() {
    const std::string code = PlatformUtilities::getReferralCodeFromPlaystore();
    if (Utils::isHashedUserIDStringValid(code))
        GameUserPreferences::Inst().setStringForKey(REFERRAL_CODE_FROM_PLAYSTORE, code);
}

void UserDetailManager::createOrUpdateUserInfoOnRestServer() {
    // If the social session has expired, report the guest's name together with the logout. The server takes a later new
    // name for a new owner of the phone.
    if (facebookHelper)
        facebookHelper->clearFacebookIDIfLoggedOut();
    ServerRestAPI::getInstance().createOrUpdateUser(
        PlatformUtilities::getDeviceId1(), "", "", facebookHelper ? facebookHelper->getFacebookId() : "", getName(),
        GameUserPreferences::Inst().getIntegerForKey(KEY_PROFILE_PIC_ID, firstProfilePic),
        GameUserPreferences::Inst().getBoolForKey(KEY_USE_FACEBOOK_PROFILE_PIC, true),
        [this, update = ++latestUpdate](bool isAnswered) {
            endedUpdate = update;
            if (isAnswered)
                answeredUpdate = update;
        });
}

void UserDetailManager::registerIfNeeded() {
    if (getUserId() < 1 && !isBeingUpdated())
        createOrUpdateUserInfoOnRestServer();
}

void UserDetailManager::createNewUserOnGameStartIfNeeded() {
    if (getName().empty())
        setGuestName();
    if (getProfilePicId() == -1)
        GameUserPreferences::Inst().setIntegerForKey(KEY_PROFILE_PIC_ID, firstProfilePic);
    createOrUpdateUserInfoOnRestServer();
}
