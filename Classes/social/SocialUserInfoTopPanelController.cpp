/*
 * Fills the upper half of a profile and keeps it up to date while it is shown. create only stores
 * the player; initUIElements, which needs a parent, finds the widgets, asks the server for data,
 * subscribes to news and draws everything for the first time. Afterwards, signals and clicks call
 * either a single update method or refreshUIAndTranslations, which first takes over a profile that
 * has arrived and then runs the update methods. These read their values afresh from the player's
 * data and the managers, so they can be repeated at will.
 */
#include "Classes/social/SocialUserInfoTopPanelController.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/EditUserNamePopupV2.h"
#include "Classes/social/FUEHelper.h"
#include "Classes/social/ReportAbuseData.h"
#include "Classes/social/UserProfileEditPopup.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "Classes/world_tour/FameSystemUIHelper.h"
#include "Classes/world_tour/SagaMapManager.h"
#include "Classes/world_tour/SagamapAlbumPopup.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserFullProfileDataManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/account/UserSelectionDataManager.h"
#include "app_core/collectables/CollectableIDHelper.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/CollectablePicture.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "zvui/ToastUtils.h"

namespace {

using enum EUserProfilePopupType;

constexpr float avatarScale = 0.57f;

// Distance from the right edge to the first button. The row of buttons starts there.
constexpr float firstButtonInset = 40;
constexpr float buttonStep = 70;
constexpr uint8_t usedOpacity = 55;

constexpr const char* sampleBanner = "csd_resources/feature_pofile_banner/images/collectables/sample_banner1.png";
constexpr const char* sampleTag = "csd_resources/feature_pofile_banner/images/collectables/sample_header1.png";
constexpr const char* sampleCharacter = "csd_resources/feature_pofile_banner/images/collectables/sample_character1.png";

// With an opacity of 0, an unusable button can't be seen, though visible() still returns true. The
// row of buttons relies on this for the Facebook button.
void setUsable(engine::Button* button, bool usable, uint8_t opacityOtherwise = usedOpacity) {
    if (!button)
        return;
    button->setEnabled(usable);
    button->setOpacity(usable ? 255 : opacityOtherwise);
}

void showOrHide(engine::Node* node, bool shown) {
    if (node)
        node->setVisible(shown);
}

} // namespace

engine::RefPtr<SocialUserInfoTopPanelController>
SocialUserInfoTopPanelController::create(EUserProfilePopupType type, int64_t userId, const std::shared_ptr<User>& user,
                                         const std::shared_ptr<ClientInfo>& client) {
    const auto controller = engine::makeAndInit<SocialUserInfoTopPanelController>();
    if (controller) {
        // The fields are set after init, so nothing that depends on the player may move into init.
        // initUIElements reads them and must come later.
        controller->type = type;
        controller->userId = userId;
        controller->user = user;
        controller->client = client;
    }
    return controller;
}

// Setup

void SocialUserInfoTopPanelController::initUIElements() {
    // Forgets the widgets of an earlier parent before looking for new ones. Without a parent they
    // all stay null, which setUsable, showOrHide and updateProfilePic accept.
    avatar = nullptr;
    pointer = nullptr;
    editNameButton = changePicButton = addFriendButton = removeFriendButton = facebookButton = reportButton = nullptr;
    if (!parent())
        return;

    avatar = UserProfileUIHelper::addPlainPicture(ZvUI::findNodeWithName(parent(), "profile_pic_node"), avatarScale);
    // The buttons must be found before refreshUIAndTranslations shows some of them and before
    // checkAndAddFUEPointer points at one.
    attachButtons();
    trimForEditor();
    if (needToShowSocialStats(userId, type))
        UserFullProfileDataManager::getInstance().checkAndRefreshData(userId);
    // Needed to disable the "add friend" button for people who are already friends.
    if (type == AT_THE_TABLE && !isOfflineOpponent())
        ClientSocialDataManager::getInstance().refreshFriendListIfNeeded();
    listenToNews();
    refreshUIAndTranslations();
    checkAndAddFUEPointer();
}

void SocialUserInfoTopPanelController::attachButtons() {
    // A button attached this way starts hidden. Later updates show those that fit the type of
    // popup, so none appears while nothing is known about another player.
    const auto attach = [this](const char* name, engine::Widget::ClickFn onClick) {
        engine::Button* button = ZvUI::findAndAttachTesselButton(parent(), name, std::move(onClick));
        showOrHide(button, false);
        return button;
    };
    editNameButton = attach("edit_name_button", [](engine::Widget*) { EditUserNamePopupV2::show(); });
    changePicButton = attach("change_pic_button", [this](engine::Widget*) {
        // The helper must hear about the click before checkAndAddFUEPointer asks it whether the
        // pointer is still needed.
        FUEHelper::getInstance().onEditProfileButtonClicked();
        checkAndAddFUEPointer();
        UserProfileEditPopup::show();
    });
    addFriendButton = attach("add_friend_button", [this](engine::Widget*) {
        // The refresh disables the button once updateBottomRightButtons finds the request among
        // those sent. If nothing was sent, the button stays as it is, so the player can try again.
        if (askForFriendship())
            refreshUIAndTranslations();
    });
    removeFriendButton = attach("remove_friend_button", [this](engine::Widget*) { removeFriend(); });
    facebookButton =
        attach("facebook_login_button", [](engine::Widget*) { FacebookHelper::Ins().doLoginAndFetchUserInfo(); });
    reportButton = attach("report_abuse_button", [this](engine::Widget*) {
        if (reportAbuse())
            refreshUIAndTranslations();
    });
    if (engine::Node* album = ZvUI::findOptional(parent(), "album_panel")) {
        ZvUI::findAndAttachTesselButton(album, "album_button", [](engine::Widget*) {
            if (SagaMapManager::getInstance().canShowWorldTourPopup())
                SagamapAlbumPopup::show();
        });
        album->setVisible(type == SELF && SagaMapManager::getInstance().shouldShowTileOnDashboard());
    }
}

// In the profile editor, hides everything that can't be chosen there.
void SocialUserInfoTopPanelController::trimForEditor() {
    if (type != SELF_IN_EDITOR)
        return;
    for (const char* name : {"bg2", "panel_fame_badge", "panel_2", "bottom_button_holder"})
        ZvUI::findAndSetNodeVisible(parent(), name, false);
}

void SocialUserInfoTopPanelController::listenToNews() {
    // initUIElements can run more than once for the same node. exchange returns the old value, so
    // the first call gets false and subscribes, and later ones get true and leave. Otherwise each
    // signal would be handled several times.
    if (std::exchange(listens, true))
        return;
    const auto listen = [this](auto& signal, auto fn) {
        ZvSignalConnectionControllerNode::listen(this, signal, std::move(fn));
    };
    const auto login = [this] {
        updateProfilePic();
        refreshUIAndTranslations();
    };
    listen(SignalManager::onNameChanged, [this] { updateNameLabelAndAdjustEditButton(); });
    listen(SignalManager::onProfilePicChanged, [this] { updateProfilePic(); });
    listen(SignalManager::onFacebookLogin, login);
    listen(SignalManager::onFacebookLogout, login);
    // A failed request for the connection status is ignored. For the profile and the friends, even
    // a failure leads to a refresh.
    listen(SignalManager::onRestServerDataChange, [this](const RestAPIDataState& state) {
        if (state.dataType == RestAPIDataState::USER_FULL_PROFILE || state.dataType == RestAPIDataState::FRIENDS ||
            (state.dataType == RestAPIDataState::CONNECTION_STATUS && !state.didErrorOccur()))
            refreshUIAndTranslations();
    });
    // The numbers in the signal are ignored: checkSocialStatsAndRefreshUI reads them from the
    // profile manager.
    listen(SignalManager::onUserSocialStatsFromServer,
           [this](const std::shared_ptr<UserSocialStats>&, bool) { checkSocialStatsAndRefreshUI(); });
    // If a request has failed, the player can send it again.
    listen(SignalManager::onFriendRequestSubmittedToRestServer, [this](int64_t, bool) { updateBottomRightButtons(); });
    listen(SignalManager::OnSelectionByUser, [this](int, int) { updateBannerTagEtc(); });
    listen(SignalManager::OnFutureEventChanged, [this](int event) {
        if (event == FutureEventTypes::newCollectable)
            updateNotificationIconOnEditButton();
    });
}

// Updating the content

void SocialUserInfoTopPanelController::setUserFullProfileAndRefreshUI(
    const std::shared_ptr<UserFullProfileInfoResponse>& newProfile) {
    profile = newProfile;
    refreshUIAndTranslations();
}

void SocialUserInfoTopPanelController::setClientInfoAndRefreshUI(const std::shared_ptr<ClientInfo>& info) {
    client = info;
    refreshUIAndTranslations();
}

void SocialUserInfoTopPanelController::refreshUIAndTranslations() {
    // Comes first, since a profile that has just arrived may be the only thing known about the
    // player. The check below leaves the panel unchanged while another player has neither `user`,
    // `client` nor `profile`; the local player's own popups don't need these.
    takeProfile();
    if (!parent() || (type != SELF && type != SELF_IN_EDITOR && !user && !client && !profile))
        return;
    updateNameLabelAndAdjustEditButton();
    updateProfilePic();
    updateFamePanel();
    updateBannerTagEtc();
    checkSocialStatsAndRefreshUI();
    updateUserIDInUI();
    updateBottomRightButtons();
    updateNotificationIconOnEditButton();
    showOrHide(editNameButton, type == SELF);
    showOrHide(changePicButton, type == SELF);
    ZvUI::setuiTextRecursive(parent(), "xp_level", std::to_string(getXPLevel()));
}

void SocialUserInfoTopPanelController::updateNameLabelAndAdjustEditButton() {
    auto* label = ZvUI::find<engine::Text>(parent(), "name_label");
    if (!label)
        return;
    // The text must be set before it is scaled, since the scale depends on its width.
    LocalizationManager::getInstance().setFontAndStringForUIText(label, UserNameUtil::shorten(getUserName(), false));
    ZvUI::scaleToFitUITextUsingComExtension(label, true);
}

void SocialUserInfoTopPanelController::updateProfilePic() {
    if (avatar)
        showPicture(avatar);
}

void SocialUserInfoTopPanelController::updateFamePanel() {
    engine::Node* badge = ZvUI::findNodeWithName(parent(), "FileNode_fame_shield");
    FameSystemUIHelper& fame = FameSystemUIHelper::getInstance();
    fame.updateBadgeImageInNode(badge, getFamePointsLevel(), true, false, false, true);
    fame.attachAllbenefitInfobutton(badge, getFamePointsLevel(), true);
}

void SocialUserInfoTopPanelController::updateBannerTagEtc() {
    const bool isKnown = needToShowSocialStats(userId, type);
    // The banner isn't in this list: for players unknown to the server it keeps the picture it
    // has, while the character and the tagline disappear.
    for (const char* name : {"character", "tagline"})
        ZvUI::findAndSetNodeVisible(parent(), name, isKnown);
    if (!isKnown)
        return;
    updateProfileElement(EUserSelectionType::SELECTION_TYPE_BANNER, "banner", sampleBanner);
    updateProfileElement(EUserSelectionType::SELECTION_TYPE_TAG, "tagline", sampleTag);
    updateProfileElement(EUserSelectionType::SELECTION_TYPE_CHARACTER, "character", sampleCharacter);
}

// The local player's choice comes from the selection manager, that of others from their profile.
// Until the profile has arrived, `worn` stays null and the default item is used. A `selectionId`
// of 0 counts as a choice; -1 doesn't and gives the default.
void SocialUserInfoTopPanelController::updateProfileElement(EUserSelectionType slot, const char* image,
                                                            const char* placeholder) {
    std::shared_ptr<UserSelection> worn;
    if (isMyUserId())
        worn = UserSelectionDataManager::getInstance().getUserSelectionByType(userId, slot);
    else if (profile)
        worn = profile->getUserSelection(slot);
    const int item = worn && worn->selectionId >= 0
                         ? worn->selectionId
                         : CollectableIDHelper::getInstance().getFirstComplementaryCollectableIDForSelectionType(slot);
    CollectablePicture::show(ZvUI::find<engine::ImageView>(parent(), image), item, placeholder);
}

void SocialUserInfoTopPanelController::checkSocialStatsAndRefreshUI() {
    // Hide unknown numbers.
    const bool isKnown = needToShowSocialStats(userId, type);
    ZvUI::findAndSetNodeVisible(parent(), "social_counts", isKnown);
    if (!isKnown)
        return;
    const UserFullProfileDataManager& profiles = UserFullProfileDataManager::getInstance();
    const auto write = [this](const char* name, int64_t count) {
        ZvUI::setuiTextRecursive(parent(), name, shortAmount(count));
    };
    write("likes", profiles.getNumLikes(userId));
    write("friends", profiles.getNumFriends(userId));
}

void SocialUserInfoTopPanelController::updateUserIDInUI() {
    // Without the QA interface, the id appears hashed, and only in the player's own profile from
    // id 1 on; with id 0 it is hidden. Testers see the plain number in other profiles too, even a
    // 0.
    const bool forTesters = AppConfig::Ins().qaInterfaceEnabled();
    for (const char* name : {"user_id", "user_id_text"})
        ZvUI::findAndSetNodeVisible(parent(), name, (type == SELF && userId >= 1) || forTesters);
    ZvUI::setuiTextRecursive(parent(), "user_id", forTesters ? std::to_string(userId) : Utils::hashUserID(userId));
}

void SocialUserInfoTopPanelController::updateBottomRightButtons() {
    // For the local player and offline opponents, these three buttons keep their state from
    // attachButtons and stay hidden. Others at the table get the request and, if `client` is
    // known, the report; friends get the removal.
    if (type != SELF && !isOfflineOpponent() && !isMyUserId()) {
        showOrHide(addFriendButton, type == AT_THE_TABLE);
        showOrHide(reportButton, type == AT_THE_TABLE && client);
        showOrHide(removeFriendButton, type == FRIEND);
        setUsable(reportButton, client && !ReportAbuseData::getInstance().isAlreadyReportedByMe(userId));
    }
    // If the player is already signed in, the button is invisible but keeps its place in the row.
    showOrHide(facebookButton, type == SELF);
    FacebookHelper& social = FacebookHelper::Ins();
    setUsable(facebookButton, social.isFacebookSDKEnabled() && !social.isLoggedIn(), 0);
    const ClientSocialDataManager& friends = ClientSocialDataManager::getInstance();
    setUsable(addFriendButton,
              !friends.isFriendRequestAlreadySentToUser(userId) && !friends.isFriendWithUserId(userId));
    // Must come last, as the positions depend on which buttons are visible.
    arrangeBottomButtons();
}

void SocialUserInfoTopPanelController::arrangeBottomButtons() {
    const engine::Node* holder = ZvUI::findNodeWithName(parent(), "bottom_button_holder");
    if (!holder)
        return;
    // Goes from right to left and leaves no gap for hidden buttons. In a holder 600 wide, the
    // first visible button is placed at 560, the next at 490 and a third at 420.
    float x = holder->size().width - firstButtonInset;
    for (engine::Button* button : {reportButton, removeFriendButton, addFriendButton, facebookButton}) {
        if (!button || !button->visible())
            continue;
        button->setPositionX(x);
        x -= buttonStep;
    }
}

void SocialUserInfoTopPanelController::updateNotificationIconOnEditButton() {
    engine::Node* mark = ZvUI::findOptional(parent(), "FN_notif_icon_collectable");
    if (!mark)
        return;
    const bool hasNews = type == SELF && FutureEventHelper::getInstance().getNotifCountOnDashboardProfile() > 0;
    // The animation starts only when the mark goes from hidden to visible. This check must come
    // before setVisible, or it would find the mark visible already and start nothing. Without the
    // check, each refresh would start the animation again.
    if (hasNews && !mark->visible())
        ZvUI::runRepeatOrNonRepeatAnim(mark, "csd_resources/notification_icon.csb", false, true, "", "bounce_anim");
    mark->setVisible(hasNews);
}

// Shows new players where to change their profile.
void SocialUserInfoTopPanelController::checkAndAddFUEPointer() {
    if (type != SELF || !changePicButton)
        return;
    // The node for the pointer is looked up one level higher than the other widgets, from the
    // parent of the panel. If it isn't there, null is passed on.
    engine::Node* host = parent()->parent();
    UserProfileUIHelper::showPointer(pointer, FUEHelper::getInstance().shouldShowOnEditButtonForProfileEditing(),
                                     host ? ZvUI::findOptional(host, "fue_node") : nullptr, changePicButton, {1, 0.1f});
}

// Ending a friendship

void SocialUserInfoTopPanelController::removeFriend() {
    ClientSocialDataManager::getInstance().unFriend(userId);
    // updateBottomRightButtons shows or hides this button but doesn't enable it again, so it stays
    // disabled through later refreshes and a second tap can't repeat the removal.
    setUsable(removeFriendButton, false);
    zvui::ToastUtils::show(translated("Friend removed."));
}
