/*
 * Holds the shared user object and reads the user's id from the preference store.
 * initSharedInstance must run before inst is useful. The remaining getters return fixed values and
 * the setters store nothing.
 */
#include "app_core/UserDetailManager.h"

#include "engine/store/Store.h"

// Missing: the name, the picture and the registration.

std::unique_ptr<UserDetailManager> UserDetailManager::instance;

void UserDetailManager::initSharedInstance(IFacebookHelper* helper) {
    // A second call replaces the object and deletes the first, so pointers obtained earlier from
    // inst become invalid.
    instance.reset(new UserDetailManager(helper));
}

UserDetailManager* UserDetailManager::inst() {
    // Null until initSharedInstance has run. The object stays owned by this class, so callers must
    // not delete it.
    return instance.get();
}

UserDetailManager::UserDetailManager(IFacebookHelper* helper) : facebookHelper(helper) {}

int64_t UserDetailManager::getUserId() const {
    // Read from the store on every call, so a new id is seen at once. Without a stored id the
    // result is -1.
    return std::strtoll(engine::store().getString("KEY_USER_ID_V2", "-1").c_str(), nullptr, 10);
}

void UserDetailManager::setUserIdInPreferences(int64_t) {}

std::string UserDetailManager::getName() {
    return "";
}

void UserDetailManager::setNameInPreferences(const std::string&) {}

void UserDetailManager::setGuestName() {}

std::string UserDetailManager::getPreviousGuestName() const {
    return "";
}

void UserDetailManager::setPreviousGuestName(const std::string&) {}

void UserDetailManager::setNameFromAppleSignInInfo() {}

int32_t UserDetailManager::getProfilePicId() const {
    return -1;
}

std::string UserDetailManager::getFacebookIdForProfilePic() const {
    return "";
}

std::string UserDetailManager::getReferralCodeFromPlaystore() const {
    return "";
}

void UserDetailManager::checkAndSetReferralCodeFromPlaystore() {}

void UserDetailManager::createOrUpdateUserInfoOnRestServer() {}

void UserDetailManager::createNewUserOnGameStartIfNeeded() {}
