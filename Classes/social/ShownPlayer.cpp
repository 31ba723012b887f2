#include "Classes/social/ShownPlayer.h"

#include "Classes/server/ClientInfo.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/ReportAbuseData.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/account/User.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/http/ServerRestAPI.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/EConnectionMode.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "app_core/wallet/UserCurrency.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "zvui/ToastUtils.h"

namespace {

using enum EUserProfilePopupType;

// Levels that are shown for a player about whom nothing is known yet.
constexpr int unknownXPLevel = 13;
constexpr int unknownFameLevel = 1;
// Shown for a player who hasn't won any XP yet.
constexpr int firstXPLevel = 1;

void say(const char* text) {
    zvui::ToastUtils::show(translated(text));
}

} // namespace

void ShownPlayer::takeProfile() {
    const UserFullProfileDataManager& profiles = UserFullProfileDataManager::getInstance();
    if (const auto state = profiles.getDataState(userId); state && state->isDataReady())
        profile = profiles.getUserFullProfile(userId);
}

bool ShownPlayer::needToShowSocialStats(int64_t userId, EUserProfilePopupType type) {
    if (userId < 1)
        return false;
    return type != AT_THE_TABLE || userId == UserDetailManager::localUserId() ||
           BaseSceneManager::getInst()->getCurrentConnectionMode() != EConnectionMode::OFFLINE;
}

bool ShownPlayer::isSelf() const {
    return type == SELF || type == SELF_IN_EDITOR || type == SELF_IN_RANKING;
}

bool ShownPlayer::isMyUserId() const {
    return userId == UserDetailManager::localUserId();
}

bool ShownPlayer::isOfflineOpponent() const {
    return userId >= 1 && !needToShowSocialStats(userId, type);
}

std::string ShownPlayer::getUserName() const {
    if (isSelf())
        return UserDetailManager::inst()->getName();
    if (client)
        return client->nameV2.empty() ? client->name : client->nameV2;
    if (user)
        return user->getName();
    return profile && profile->user ? profile->user->getName() : "";
}

int ShownPlayer::getProfilePicId() const {
    if (isSelf())
        return UserDetailManager::inst()->getProfilePicId();
    if (client)
        return static_cast<int>(client->getFinalProfilePicIdToShow());
    if (user)
        return static_cast<int>(user->getFinalProfilePicIDToDisplay());
    return profile && profile->user ? static_cast<int>(profile->user->getFinalProfilePicIDToDisplay()) : 1;
}

std::string ShownPlayer::getCDNProfilePicID() const {
    return client && type != SELF && type != SELF_IN_RANKING ? client->getCDNProfilePicID() : "";
}

std::string ShownPlayer::getFacebookId() const {
    if (isSelf())
        return UserDetailManager::inst()->getFacebookIdForProfilePic();
    if (client)
        return client->fbId;
    if (profile && profile->user)
        return profile->user->getFacebookId();
    return user ? user->getFacebookId() : "";
}

int ShownPlayer::getLevelInProfile(ECurrency currency) const {
    const auto balance = profile ? profile->getUserCurrency(userId, currency) : nullptr;
    const auto level = balance ? DbCurrencyLevel::getLevelByAmount(currency, balance->balance) : nullptr;
    return level ? level->levelId : -1;
}

int ShownPlayer::getXPLevel() const {
    if (type == SELF || type == SELF_IN_RANKING) {
        const auto own = UserCurrencyManager::getInstance().getUserLevel(ECurrency::XP);
        return own ? own->levelId : unknownXPLevel;
    }
    if (client)
        return static_cast<int>(client->level);
    const int level = getLevelInProfile(ECurrency::XP);
    return level >= 0 ? level : profile ? firstXPLevel : unknownXPLevel;
}

int ShownPlayer::getFamePointsLevel() const {
    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    if (type == SELF)
        return wallet.getUserLevelInteger(ECurrency::FAMEPOINTS);
    if (!client) {
        const int level = getLevelInProfile(ECurrency::FAMEPOINTS);
        return level >= 0 ? level : unknownFameLevel;
    }
    const bool isOwn = client->userId > 0 && client->userId == UserDetailManager::localUserId();
    const int64_t points = isOwn ? wallet.getUserBalance(ECurrency::FAMEPOINTS)
                                 : FameSystemController::getInstance().getFamePointsToShowForOpponent(
                                       client->famePoints, static_cast<int>(client->level));
    const auto level = DbCurrencyLevel::getLevelByAmount(ECurrency::FAMEPOINTS, points);
    return level ? level->levelId : unknownFameLevel;
}

bool ShownPlayer::isVIPUser() const {
    if (isMyUserId())
        return GameUserPreferences::Inst().getBoolForKey(GameUserPreferencesKeys::HAS_VIP_MEMBERSHIP, false);
    return client && client->isVIP;
}

void ShownPlayer::showPicture(ProfilePicSprite* avatar) const {
    avatar->setVIP(isVIPUser());
    avatar->fallbackPicId = getProfilePicId();
    if (const std::string picture = getCDNProfilePicID(); !picture.empty()) {
        avatar->fallbackPicId = ProfilePicSprite::placeholderPicId;
        avatar->setCdnProfilePicID(picture);
        avatar->setFacebookProfilePicID("");
    } else {
        UserProfileUIHelper::showPicture(avatar, getFacebookId(), getProfilePicId());
    }
}

bool ShownPlayer::askForFriendship() const {
    SessionVariables& session = SessionVariables::getInstance();
    if (GameUserPreferences::Inst().getNumberOfFriends() >= AppConfig::Ins().maxFriends) {
        say("Error: Friends max limit reached, Please unfriend some players.");
        return false;
    }
    if (session.hasReachedFriendRequestLimit()) {
        say("Error: Too many requests");
        return false;
    }
    ClientSocialDataManager::getInstance().sendFriendRequest(userId);
    session.incrementFriendReuestsSent();
    return true;
}

bool ShownPlayer::reportAbuse() const {
    say("Thank you for reporting, We will investigate this matter!");
    ReportAbuseData& reports = ReportAbuseData::getInstance();
    BaseSceneManager* scenes = BaseSceneManager::getInst();
    if (!client || client->userId < 1 || client->sid < 1 || reports.isAlreadyReportedByMe(client->userId) ||
        !scenes->getGameManager())
        return false;
    scenes->reportAbuse(client->sid, client->userId);
    ServerRestAPI::getInstance().reportAbuse(client->userId, 1, 1);
    reports.addReportedByMe(client->userId);
    return true;
}
