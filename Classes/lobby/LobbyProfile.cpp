/*
 * Fills the lobby's top left panel with the player's name and picture, and opens their own profile
 * on a tap. The constructor looks up the panel's nodes once and keeps plain pointers to them.
 * After that, update() copies the current account data, chip balance and notification count into
 * them. A tap on the picture or on the panel's button goes through profilePicClicked(), which
 * calls update() itself. Two signals also change the picture between updates.
 */
#include "Classes/lobby/LobbyProfile.h"

#include "Classes/lobby/LobbyButtons.h"
#include "Classes/social/EUserProfilePopupType.h"
#include "Classes/social/FUEHelper.h"
#include "Classes/social/SocialUserInfoPopupV2.h"
#include "Classes/ui/ProfilePicSprite.h"
#include "Classes/ui/UserProfileUIHelper.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/account/UserNameUtil.h"
#include "app_core/events/FutureEventHelper.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ZvSignalConnectionControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"

using namespace GameUserPreferencesKeys;

namespace {

// Scale of the player's picture, whose image file is larger.
constexpr float avatarScale = 0.4f;
// After this many visits, the picture draws attention if the player has never tapped it.
constexpr int experiencedVisits = 4;

} // namespace

// The touch and signal handlers capture this, so the object must stay at its address for as long
// as they can be called.
LobbyProfile::LobbyProfile(engine::Node* lobby) {
    engine::Node* panel = ZvUI::findNodeWithName(lobby, "top_left_panel");
    nameLabel = ZvUI::find<engine::Text>(panel, "name_label");
    engine::Node* holder = ZvUI::findNodeWithName(panel, "profile_pic_placeholder");
    // Without the placeholder, profilePicture and profileNotifIcon stay null, and update() sets
    // just the name.
    if (!holder)
        return;
    // A touch reports several phases. Reacting to ENDED alone opens the profile once, when the
    // finger is lifted.
    const auto clicked = [this](engine::Widget*, engine::ETouchPhase phase) {
        if (phase == engine::ETouchPhase::ENDED)
            profilePicClicked();
    };
    if (auto* button = ZvUI::find<engine::Button>(panel, "profile_panel_button"))
        button->onTouch(clicked);
    const auto avatar = UserProfileUIHelper::getInstance().createUserProfilePic();
    avatar->addTouchEventListener(clicked);
    holder->addChild(avatar);
    profilePicture = avatar;
    profileNotifIcon = ZvUI::findNodeWithName(panel, "FN_notif_icon_profile_pic");
    LobbyIcon::loop(profileNotifIcon, "csd_resources/notification_icon.csb", "bounce_anim");

    // The handlers below read profilePicture when their signal fires, so it must be set before
    // they are connected.
    const auto listen = [this](auto& signal, auto fn) {
        ZvSignalConnectionControllerNode::listen(profilePicture, signal, std::move(fn));
    };
    listen(SignalManager::onVIPMembershipGained, [this] { profilePicture->setVIP(true); });
    listen(SignalManager::onGalleryImagePathForProfilePic,
           [this](const std::string& path) { profilePicture->setLocalPicPath(path); });
}

void LobbyProfile::update() {
    UserDetailManager* player = UserDetailManager::inst();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const std::string name = UserNameUtil::shorten(player->getName(), true);
    // While the shortened name is unchanged, setting the font and fitting the text are skipped.
    if (nameLabel && nameLabel->string() != name) {
        LocalizationManager::getInstance().setFontAndStringForUIText(nameLabel, name);
        ZvUI::scaleToFitUITextUsingComExtension(nameLabel, true);
    }
    if (!profilePicture)
        return;
    UserProfileUIHelper::showPicture(profilePicture, player->getFacebookIdForProfilePic(), player->getProfilePicId());
    profilePicture->setMoneyInHand(UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN));
    // With 3 visits this is still false. From 4 visits on it is true, until a tap stores
    // GUI_MAINMENU_PIC_CLIC.
    LobbyIcon::drawAttention(profilePicture,
                             preferences.getNumberOfMainMenuVisits() >= experiencedVisits &&
                                 !preferences.getBoolForKey(GUI_MAINMENU_PIC_CLIC, false),
                             avatarScale);
    if (profileNotifIcon)
        profileNotifIcon->setVisible(FutureEventHelper::getInstance().getNotifCountOnDashboardProfile() > 0);
}

void LobbyProfile::profilePicClicked() {
    // Store the tap first, because update() reads this flag to decide whether the picture still
    // draws attention.
    GameUserPreferences::Inst().setBoolForKey(GUI_MAINMENU_PIC_CLIC, true);
    update();
    FUEHelper::getInstance().onDashboardProfilePicClicked();
    SocialUserInfoPopupV2::show(EUserProfilePopupType::SELF, UserDetailManager::localUserId(), nullptr, nullptr);
}
