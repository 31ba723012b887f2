/*
 * Builds a profile panel for one player, shows what is already known and adds the rest as server
 * answers arrive. Both show() overloads store the type, the player's id and optional data; open()
 * then runs init(), subscribes to the signals and hands the popup to PopupManager. Later signals
 * lead back to the refresh methods, which read the stored fields and the shared managers again.
 * Statistics for the table come separately, through onUserInfoFromServer(). click() looks up the
 * tapped button by name, runs its action and closes the panel if the action says so.
 */
#include "Classes/social/unused/SocialUserInfoPopup.h"

#include "Classes/cards/VADHandClass.h"
#include "Classes/platform/FacebookHelper.h"
#include "Classes/server/ClientInfo.h"
#include "Classes/server/UsersRoomStats.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/EditUserNamePopupV2.h"
#include "Classes/social/ProfilePicSelectionPopup.h"
#include "Classes/social/ReportAbuseData.h"
#include "Classes/social/UserFriendTile.h"
#include "Classes/social/unused/PokerUserPublicStatsPopup.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "app_core/account/User.h"
#include "app_core/account/UserConnectionStatus.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/DbCurrencyLevel.h"
#include "engine/actions/Actions.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

namespace {

using enum EUserProfilePopupType;

constexpr float avatarScale = 0.7f;
// Time for one full turn of a spinner, so it moves 120 degrees per second.
constexpr float spinnerSeconds = 3;
// Opacities of buttons that are shown but can't be used, out of 255: 150 is about 59%, 55 about
// 22% and 100 about 39%.
constexpr uint8_t usedOpacity = 150;
constexpr uint8_t reportedOpacity = 55;
constexpr uint8_t signedInOpacity = 100;

// Names of the button nodes in the layouts. extractElementsFromCSB() attaches the buttons listed
// here and refreshButtons() shows or hides them, so a new button needs an entry here as well as an
// action in click().
constexpr const char* buttons[] = {
    "accept_button", "decline_button",        "join_button",        "unfriend_button",    "facebook_login",
    "edit_name",     "friend_request_button", "change_profile_pic", "reportabuse_button", "stats_button"};

} // namespace

// Opening

engine::RefPtr<SocialUserInfoPopup> SocialUserInfoPopup::show(EUserProfilePopupType type,
                                                              const std::shared_ptr<User>& user,
                                                              const std::shared_ptr<UserConnectionStatus>& status) {
    // The fields are set before open() runs init(), because the choice of layout depends on the
    // type, and the social statistics are requested for the id while the elements are being
    // extracted.
    const auto popup = engine::make<SocialUserInfoPopup>();
    popup->type = type;
    popup->user = user;
    popup->userId = user ? user->getUserId() : 0;
    popup->status = status;
    return open(popup);
}

engine::RefPtr<SocialUserInfoPopup> SocialUserInfoPopup::show(EUserProfilePopupType type,
                                                              const std::shared_ptr<ClientInfo>& client,
                                                              const std::shared_ptr<UserConnectionStatus>& status,
                                                              const std::shared_ptr<VADHandClass>& hand) {
    const auto popup = engine::make<SocialUserInfoPopup>();
    popup->type = type;
    popup->client = client;
    // 0 means that the player is unknown. For the type SELF, open() replaces the id anyway.
    popup->userId = client ? client->userId : 0;
    popup->status = status;
    popup->hand = hand;
    return open(popup);
}

// Shared end of both show() overloads. For SELF the id comes from the local account, so the caller
// may pass no user. Returns null if init() fails, and in that case nothing is subscribed or handed
// to PopupManager.
engine::RefPtr<SocialUserInfoPopup> SocialUserInfoPopup::open(const engine::RefPtr<SocialUserInfoPopup>& popup) {
    if (popup->type == SELF)
        popup->userId = UserDetailManager::localUserId();
    if (!popup->init())
        return nullptr;
    popup->closeOnBackgroundTouch = true;
    popup->closeOnBack = true;
    popup->listenToNews();
    return PopupManager::open(popup, PopupIDs::UNKNOWN);
}

// Only a panel at a table has a layout of its own, and the game being played chooses between two
// of them. The layouts needn't contain the same nodes, which is why much of this class looks nodes
// up with findOptional().
std::string SocialUserInfoPopup::getCSBFilePath() {
    if (type != AT_THE_TABLE)
        return "csd_resources/SocialUserInfoPopup_selfdashboard.csb";
    return BaseSceneManager::getInst()->getCurrentGameId() == EGameId::CHAADAR
               ? "csd_resources/SocialUserInfoPopup_ingame_match3.csb"
               : "csd_resources/SocialUserInfoPopup_ingameopponent.csb";
}

void SocialUserInfoPopup::extractElementsFromCSB() {
    for (const char* name : buttons)
        if (ZvUI::findOptional(bgNode, name))
            attachButton(name);
    for (const char* name : {"spinner", "social_spinner"})
        if (engine::Node* spinner = ZvUI::findOptional(bgNode, name))
            spinner->run(engine::forever(engine::rotateBy(spinnerSeconds, 360)));
    // The avatar has to exist before refreshUIAndTranslations() can put a picture on it; that
    // method skips the picture while the pointer is null.
    avatar = UserProfileUIHelper::addPlainPicture(ZvUI::findNodeWithName(bgNode, "profile_pic_node"), avatarScale);
    checkSocialStatsAndRefreshUI();
}

// Subscribes the panel to the signals that can change what it shows. open() calls this after
// init(), so the handlers find the nodes already extracted.
void SocialUserInfoPopup::listenToNews() {
    using Signals = ZvSignalConnectionControllerNode;
    Signals::listen(this, SignalManager::onRestServerDataChange, [this](const RestAPIDataState& state) {
        const bool isProfile = state.dataType == RestAPIDataState::USER_FULL_PROFILE;
        // Failed answers and unrelated kinds of data leave the panel as it is. Friends and
        // connection status affect the buttons and the live dot, for example whether "join" is
        // usable. A full profile also brings the numbers of likes and friends, hence the second
        // call below.
        if (state.didErrorOccur() || (!isProfile && state.dataType != RestAPIDataState::FRIENDS &&
                                      state.dataType != RestAPIDataState::CONNECTION_STATUS))
            return;
        refreshUIAndTranslations();
        if (isProfile)
            checkSocialStatsAndRefreshUI();
    });
    Signals::listen(this, SignalManager::onUserSocialStatsFromServer,
                    [this](const std::shared_ptr<UserSocialStats>&, bool) { checkSocialStatsAndRefreshUI(); });
    // If a request has failed, the player can send it again.
    Signals::listen(this, SignalManager::onFriendRequestSubmittedToRestServer,
                    [this](int64_t, bool) { refreshButtons(); });
}

// Updating the content

void SocialUserInfoPopup::refreshUIAndTranslations() {
    takeProfile();
    refreshButtons();
    refreshTexts();
    if (avatar)
        showPicture(avatar);
    SlideInPopup::refreshUIAndTranslations();
}

// Chooses the buttons by the panel's type. SELF is handled first, because the check for the
// player's own id after it would leave their own profile without buttons. A player who isn't
// signed in to Facebook gets the login, name and picture buttons; one who is signed in gets just
// the login button, which refreshButtons() then disables.
std::set<std::string> SocialUserInfoPopup::buttonsToShow() const {
    const bool isSignedIn = FacebookHelper::Ins().isLoggedIn();
    if (type == SELF) {
        std::set<std::string> own{"facebook_login"};
        if (!isSignedIn)
            own.insert({"edit_name", "change_profile_pic"});
        return own;
    }
    if (isMyUserId() || isOfflineOpponent())
        return {};
    switch (type) {
    case AT_THE_TABLE:
        // Reporting is offered only if the client's data is known; a friend request needs no more
        // than the id.
        return client ? std::set<std::string>{"friend_request_button", "reportabuse_button"}
                      : std::set<std::string>{"friend_request_button"};
    case FRIEND_REQUEST:
        return {"accept_button", "decline_button"};
    case FRIEND:
        return {"unfriend_button", "join_button"};
    default:
        return {};
    }
}

// Works in two steps: buttonsToShow() decides which buttons are visible, then setUsable() decides
// which of them react. A button that can't be used stays visible but faded, so a friend request
// that has been sent still shows as a dimmed button.
void SocialUserInfoPopup::refreshButtons() {
    const std::set<std::string> wanted = buttonsToShow();
    const auto setUsable = [this](const char* name, bool usable, uint8_t opacityOtherwise) {
        if (auto* button = ZvUI::findOptional<engine::Button>(bgNode, name)) {
            button->setEnabled(usable);
            button->setOpacity(usable ? 255 : opacityOtherwise);
        }
    };
    for (const char* name : buttons)
        if (engine::Node* button = ZvUI::findOptional(bgNode, name))
            button->setVisible(wanted.contains(name));
    const ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
    // Disabled both while a request is on record and once the two are friends, so neither case
    // leads to another request.
    setUsable("friend_request_button",
              !friends.isFriendRequestAlreadySentToUser(userId) && !friends.isFriendWithUserId(userId), usedOpacity);
    setUsable("reportabuse_button", !ReportAbuseData::getInstance().isAlreadyReportedByMe(userId), reportedOpacity);
    setUsable("join_button", isLive(), usedOpacity);
    setUsable("facebook_login", !FacebookHelper::Ins().isLoggedIn(), signedInOpacity);
    if (engine::Node* dot = ZvUI::findOptional(bgNode, "live_dot")) {
        dot->setVisible(type != AT_THE_TABLE && type != SELF);
        dot->setColor(isLive() ? engine::Color::white : engine::Color{0, 0, 0, 255});
    }
}

void SocialUserInfoPopup::refreshTexts() {
    for (const char* name : {"title_label", "name_label"}) {
        auto* label = ZvUI::findOptional<engine::Text>(bgNode, name);
        // A layout may have just one of the two labels, or neither.
        if (!label)
            continue;
        LocalizationManager::getInstance().setFontAndStringForUIText(label,
                                                                     UserNameUtil::shorten(getUserName(), false));
        // Has to follow the new font and text, because the fitting scale depends on how wide the
        // text is.
        ZvUI::scaleToFitUITextUsingComExtension(label, true);
    }
    // Skips labels that the current layout doesn't have.
    const auto write = [this](const char* name, const std::string& text) {
        if (ZvUI::findOptional(bgNode, name))
            ZvUI::setuiTextRecursive(bgNode, name, text);
    };
    write("level_label", std::to_string(getXPLevel()));
    write("money_label", getMoney());
    write("user_id_label", Utils::hashUserID(userId));
    // The id is written for any player, but the label and its caption are visible only on the
    // player's own profile.
    for (const char* name : {"user_id_label", "consttxt_user_id_label"})
        if (engine::Node* label = ZvUI::findOptional(bgNode, name))
            label->setVisible(type == SELF);

    const int fame = getFamePointsLevel();
    const auto level = DbCurrencyLevel::getLevelByLevelId(ECurrency::FAMEPOINTS, fame);
    // With no matching level, an empty text replaces whatever the label said before.
    write("fame_level_name_text", level ? level->name : "");
    engine::Node* badge = ZvUI::findNodeWithName(bgNode, "FileNode_fame_shield");
    FameSystemUIHelper& leagues = FameSystemUIHelper::getInstance();
    leagues.updateBadgeImageInNode(badge, fame, true, false, false, false);
    leagues.attachAllbenefitInfobutton(badge, fame, true);
}

// Without a status the player counts as not live, which also disables "join" and keeps
// joinFriend() from being offered without a target.
bool SocialUserInfoPopup::isLive() const {
    return status && status->connected && UserFriendTile::shouldShowLive(status);
}

// The chips at the table take precedence over the client's money. With a hand of 500 and client
// money of 20000, the panel shows 500. "$$" appears when neither is known.
std::string SocialUserInfoPopup::getMoney() const {
    if (hand)
        return shortAmount(hand->balance);
    return client ? shortAmount(client->money) : "$$";
}

// Requests the player's social statistics if the panel needs them and shows them once they are
// ready. On a first opening the data is usually not there yet: the spinner appears and the labels
// stay untouched. When the profile arrives, listenToNews() calls this again, the spinner
// disappears and the labels are filled. If the statistics aren't needed, nothing is requested and
// the spinner stays hidden.
void SocialUserInfoPopup::checkSocialStatsAndRefreshUI() {
    const bool isKnown = needToShowSocialStats(userId, type);
    UserFullProfileDataManager& profiles = UserFullProfileDataManager::getInstance();
    if (isKnown)
        profiles.checkAndRefreshData(userId);
    const auto state = profiles.getDataState(userId);
    const bool isReady = isKnown && state && state->isDataReady();
    ZvUI::findAndSetNodeVisible(bgNode, "social_spinner", isKnown && !isReady);
    if (!isReady)
        return;
    ZvUI::setuiTextRecursive(bgNode, "likes_label", shortAmount(profiles.getNumLikes(userId)));
    ZvUI::setuiTextRecursive(bgNode, "friends_label", std::to_string(profiles.getNumFriends(userId)));
}

// The spinner stops even if there are no statistics, since the wait is over either way. With 12
// wins in 40 rounds the label reads "12/40".
void SocialUserInfoPopup::onUserInfoFromServer(const std::shared_ptr<UsersRoomStats>& stats) {
    ZvUI::findAndSetNodeVisible(bgNode, "spinner", false);
    if (!showsBottomStats || !stats)
        return;
    ZvUI::setuiTextRecursive(bgNode, "hands_won_label",
                             std::to_string(stats->wins) + "/" + std::to_string(stats->roundsPlayed));
    ZvUI::setuiTextRecursive(bgNode, "money_won_label", shortAmount(stats->moneyWon));
}

// Clearing the flag matters as much as hiding the nodes: an answer that arrives later is then
// ignored by onUserInfoFromServer(). Nothing in this class sets the flag again.
void SocialUserInfoPopup::hideAllBottomStats() {
    showsBottomStats = false;
    for (const char* name :
         {"spinner", "hands_won_text", "money_won_text", "money_won_label", "hands_won_label", "table_stats_text"})
        if (engine::Node* part = ZvUI::findOptional(bgNode, name))
            part->setVisible(false);
}

// Actions

void SocialUserInfoPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    // Closing is left to the base class. The buttons below are handled here alone and don't reach
    // it.
    if (!sender || sender == closeButton)
        return SlideInPopup::click(sender, phase);
    // The actions capture by reference, which works because the map is used and destroyed within
    // this call. An action must not be stored for later. In "call(), true" the comma runs the call
    // first and then yields true as the result.
    ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
    // Each returns whether to close the panel.
    const std::map<std::string, std::function<bool()>> actions{
        {"accept_button", [&] { return friends.respondToFriendRequest(userId, true), true; }},
        {"decline_button", [&] { return friends.respondToFriendRequest(userId, false), true; }},
        {"unfriend_button", [&] { return friends.unFriend(userId), true; }},
        {"join_button", [&] { return UserFriendTile::joinFriend(status), true; }},
        {"friend_request_button", [&] { return askForFriendship(); }},
        {"facebook_login", [&] { return FacebookHelper::Ins().doLoginAndFetchUserInfo(), true; }},
        {"edit_name", [&] { return EditUserNamePopupV2::show(), true; }},
        {"change_profile_pic",
         [&] {
             ProfilePicSelectionPopup::show();
             GameUserPreferences::Inst().setBoolForKey(GameUserPreferencesKeys::GUI_SOC_CHANGE_PIC_CLIC, true);
             return true;
         }},
        {"stats_button", [&] { return PokerUserPublicStatsPopup::show(userId, getUserName()), false; }},
        {"reportabuse_button",
         [&] {
             // After a report the refresh lets refreshButtons() disable the report button, and the
             // panel stays open to show that.
             if (reportAbuse())
                 refreshUIAndTranslations();
             return false;
         }},
    };
    // A widget without an action is ignored, without a sound.
    const auto action = actions.find(sender->name());
    if (action == actions.end())
        return;
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    // Closing comes last, after the action has used the panel's id and status.
    if (action->second())
        slideOut();
}
