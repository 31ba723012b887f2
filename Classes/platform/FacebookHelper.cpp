/*
 * Keeps the player's social session, name and id in step with the preferences.
 * doLoginAndFetchUserInfo() starts a login, whose answer arrives in onLogin() or onPermission().
 * These request the player's data, and onAPI() hands the response to takeUserInfo(), which stores
 * the id and announces the login. An empty `userName` means that the data still has to be fetched.
 * The stored id serves after a restart, until a new response has arrived.
 */
#include "Classes/platform/FacebookHelper.h"

#include "Classes/platform/FacebookNativeHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/content/DownloadManager.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/core/Core.h"
#include "engine/core/Json.h"
#include "engine/files/Files.h"

using GameUserPreferencesKeys::KEY_FACEBOOK_ID;

namespace {

constexpr const char* nameOfTheNameless = "Brisvale";

// Returns whether the id is safe to use in paths and URLs.
bool isPlainId(const std::string& id) {
    // The character is taken as unsigned because std::isalnum() is undefined for negative values,
    // and the limit of 0x80 keeps out letters that a locale might add. "ab_12" passes, while
    // "../ab" fails at its first dot.
    return !id.empty() && std::all_of(id.begin(), id.end(), [](unsigned char c) {
        return c < 0x80 && (std::isalnum(c) || c == '_' || c == '-');
    });
}

std::string storedId() {
    return GameUserPreferences::Inst().getStringForKey(KEY_FACEBOOK_ID, "");
}

} // namespace

FacebookHelper& FacebookHelper::Ins() {
    static FacebookHelper instance;
    return instance;
}

FacebookHelper::FacebookHelper() {
    // The listener is a plain pointer to this object, which is a static instance and so lives
    // until the program ends.
    FacebookNativeHelper::getInstance().setListener(this);
}

void FacebookHelper::doLoginAndFetchUserInfo() {
    if (isLoggedIn()) {
        fetchUserInfo();
        return;
    }
    // Forget who was logged in last, since somebody else may log in now. The last session may also have ended without a
    // logout, for instance because the player has changed their password.
    clearFacebookIDIfLoggedOut();
    // The empty name makes onLogin() fetch the data again. Otherwise it would announce the new
    // login with the name of the previous player.
    userName.clear();
    facebookId.clear();
    FacebookNativeHelper::getInstance().loginWithReadPermissions("public_profile");
}

void FacebookHelper::logout() {
    FacebookNativeHelper::getInstance().logout();
    // This must follow the native logout, since it does nothing while a session exists.
    // `facebookId` keeps its value, but getFacebookId() returns an empty string without a session,
    // and the next login clears it.
    clearFacebookIDIfLoggedOut();
    userName.clear();
    SignalManager::onFacebookLogout();
}

void FacebookHelper::clearFacebookIDIfLoggedOut() {
    // Without a stored id the player is a guest already, and their name is left alone.
    if (storedId().empty() || isLoggedIn())
        return;
    GameUserPreferences::Inst().setStringForKey(KEY_FACEBOOK_ID, "");
    UserDetailManager::inst()->setGuestName();
}

void FacebookHelper::fetchUserInfo() {
    FacebookNativeHelper::getInstance().callMyGraphAPI();
}

bool FacebookHelper::isLoggedIn() {
    return FacebookNativeHelper::getInstance().isLoggedIn();
}

std::string FacebookHelper::getFacebookId() {
    if (!isLoggedIn())
        return "";
    return facebookId.empty() ? storedId() : facebookId;
}

void FacebookHelper::onLogin(bool success, const std::string& message) {
    engine::log("FacebookHelper:onLogin() params : islogin=>%s msg=>%s", success ? "true" : "false", message.c_str());
    SignalManager::onFacebookLoginResponse(success, message);
    if (!success)
        return;
    // If the name is still unknown, the login is announced later, by takeUserInfo().
    if (userName.empty())
        fetchUserInfo();
    else
        SignalManager::onFacebookLogin();
}

void FacebookHelper::onPermission(bool granted, const std::string& message) {
    engine::log("FacebookHelper:onPermission : isLogin = %d, msg = %s", granted, message.c_str());
    // If a fetch is started, no signal is sent here.
    if (granted && userName.empty())
        fetchUserInfo();
    else
        SignalManager::onFacebookLoginResponse(granted, message);
}

void FacebookHelper::onAPI(const std::string& requestPath, const std::string& response) {
    engine::log("FacebookHelper:onAPI()");
    // The player may have logged out since the request was sent.
    if (requestPath != "/me" || !isLoggedIn())
        return;
    try {
        takeUserInfo(response);
    } catch (const std::exception&) {
        engine::log("FacebookHelper: the response to /me is malformed");
    }
}

void FacebookHelper::takeUserInfo(const std::string& response) {
    rapidjson::Document document;
    document.Parse(response.c_str());
    // A response without an id changes nothing: the name and id from before stay in place.
    if (!document.IsObject() || !document.HasMember("id"))
        return;
    const bool named = document.HasMember("name");
    userName = named ? document["name"].GetString() : nameOfTheNameless;
    facebookId = document["id"].GetString();
    // A repeated fetch for the same player refreshes the members, but doesn't announce a login
    // again. doLoginAndFetchUserInfo() clears the stored id first, so that the same player logging
    // in anew gets past this check.
    if (storedId() == facebookId)
        return;

    GameUserPreferences& preferences = GameUserPreferences::Inst();
    preferences.setStringForKey(KEY_FACEBOOK_ID, facebookId);
    // The substitute name is kept in memory but not stored, so it can't overwrite a name that the
    // preferences already have.
    if (named)
        preferences.setStringForKey(GameUserPreferencesKeys::KEY_USER_NAME, userName);
    SignalManager::onFacebookLogin();
    SignalManager::handleFacebookUserInfoResponse(true, response);
}

void FacebookHelper::downloadPicForUserId(const std::string& id) {
    if (isPlainId(id))
        DownloadManager::getinstance().downloadFileTakeURLFromPath("facebook/" + id + "/picture");
}

bool FacebookHelper::isProfilePicPresentForUserId(const std::string& id) {
    const std::string folder = engine::files::writablePath() + "facebook";
    engine::files::makeDirectory(folder);
    // A plain id has no slash or dot, so the path can't lead out of the folder.
    return isPlainId(id) && engine::files::exists(folder + "/" + id);
}
