/*
 * Invites players without a social session to log in, and pays them chips once they have.
 * checkAndShowLoginPopup() decides by the XP balance whether an invitation is due, and the
 * invitation stays open until the login signal closes it. The reward popup doesn't follow from
 * that signal: it opens when checkAndShowRewardPopup() is called and finds a session with an
 * uncollected reward. Both popups show `prizeAmount`, which depends on the edition until the
 * setter replaces it.
 */
#include "Classes/platform/FacebookLoginPromotionHelper.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/ui/popups/GenericRewardPopupWithTiles.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "zvui/GenericTwoButtonPopupV2.h"

namespace {

constexpr int64_t teenPattiPrize = 50000;
constexpr int64_t usualPrize = 200000;

// After an invitation to log in, the player must gain more than `xpBetween` XP before the next one. Above `lastXP`,
// there are no more invitations.
constexpr int64_t xpBetween = 40;
constexpr int64_t lastXP = 110;

constexpr uint8_t invitationDimmer = 200;
constexpr uint8_t rewardDimmer = 150;
constexpr const char* chipTile = "csd_resources/layer_reward_tile_coin_1_1.csb";

} // namespace

FacebookLoginPromotionHelper& FacebookLoginPromotionHelper::getInstance() {
    static FacebookLoginPromotionHelper instance;
    return instance;
}

FacebookLoginPromotionHelper::FacebookLoginPromotionHelper()
    : prizeAmount(isTeenPattiEdition() ? teenPattiPrize : usualPrize),
      login(SignalManager::onFacebookLogin.connect([this] {
          // The member is emptied first, so the popup is released whatever happens next. The
          // signal also comes for logins without an invitation, when the pointer is null, and
          // after the player has closed the popup, when it no longer has a parent and must not
          // slide out.
          if (const auto popup = std::exchange(invitation, nullptr); popup && popup->parent())
              popup->slideOut();
      })) {}

void FacebookLoginPromotionHelper::checkAndShowLoginPopup() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Clearing the data rules out the invitation here and the reward in
    // isLoginRewardReadyToCollect(), so nobody is invited for a reward that they can't get.
    if (!AppConfig::Ins().isFacebookEnabled() || preferences.didClearData() || FacebookHelper::Ins().isLoggedIn() ||
        PopupManager::getInstance()->getNumOfActivePopups() > 0 || preferences.getIsFacebookLoginRewardCollected())
        return;
    const int64_t xp = UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP);
    const int64_t last = preferences.getLastXPFacebookPromoShown();
    // After an invitation at 20 XP, 60 XP is too early because the gain is exactly 40, and 61 is
    // enough. After one at 61, the next may come from 102 to 110 XP, and from 111 on there is
    // none. A negative `last` lifts that upper limit: with -1 and 500 XP, the gain of 501 still
    // opens the invitation.
    if ((xp > lastXP && last >= 0) || xp - last <= xpBetween)
        return;
    // Stored before the popup opens, so the next gain is measured from this attempt even if the
    // scene can't be loaded.
    preferences.setLastXPFacebookPromoShown(xp);
    doShowLoginPopup();
}

void FacebookLoginPromotionHelper::doShowLoginPopup() {
    using zvui::GenericTwoButtonPopupV2;
    // Kept in a member so that the login handler from the constructor can find it.
    invitation = GenericTwoButtonPopupV2::showSceneFile("csd_resources/FacebookLoginPoromotionPopup.csb", "OK");
    if (!invitation)
        return;
    invitation->setButtonZoomScale(ZvUI::buttonZoom);
    invitation->setBGLayerOpacity(invitationDimmer);
    // Keep the popup open until the player has logged in.
    invitation->setCloseOnButtonClick(false);
    ZvUI::setuiTextRecursive(invitation->getBgNode(), "text_chip_amount",
                             shortAmount(prizeAmount) + translated(" CHIPS"));
    LocalizationManager::getInstance().translateNodeRecursive(invitation);
    invitation->setClaimCallbackType2([](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            FacebookHelper::Ins().doLoginAndFetchUserInfo();
    });
}

bool FacebookLoginPromotionHelper::isLoginRewardReadyToCollect() const {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // There is no XP limit here. A player who has logged in without the invitation gets the reward
    // too.
    return !preferences.didClearData() && FacebookHelper::Ins().isLoggedIn() &&
           !preferences.getIsFacebookLoginRewardCollected();
}

void FacebookLoginPromotionHelper::checkAndShowRewardPopup() {
    if (!isLoginRewardReadyToCollect())
        return;
    const auto popup = GenericRewardPopupWithTiles::show(
        GenericRewardPopupWithTiles::EPopupType::SPIN_WHEEL, "csd_resources/GenericRewardPopup_with_header.csb",
        {{static_cast<int>(GenericPrize::EType::CURRENCY), chipTile},
         {static_cast<int>(GenericPrize::EType::COLLECTABLE_V2), chipTile}},
        {}, {GenericPrize::of(ECurrency::COIN, prizeAmount)},
        GenericRewardPopupWithTiles::ETileAlignment::ALIGN_HORIZONTAL);
    if (!popup)
        return;
    ZvUI::setuiTextRecursive(popup, "text_title", translated("Thank you for logging in with Facebook"));
    popup->tilePadding = 0;
    // The padding was changed after show() had created the popup, so the tiles have to be laid out
    // again.
    popup->refreshTiles();
    const engine::Size screen = AppConfig::Ins().screenSize;
    const engine::Vec2 middle{screen.width / 2, screen.height / 2};
    // The popup enters and leaves at the same point, so it has no distance to slide.
    popup->setInOutPosition(middle, middle);
    popup->setBGLayerOpacity(rewardDimmer);
    GameSoundManager::getInstance().playEffect("sounds/claps.mp3");
    // The amount is copied, because setFacebookConnectPrizeAmount() may change it while the popup
    // is open. The player gets what the tile has shown.
    popup->setClaimCallbackType2([chips = prizeAmount](GenericRewardPopupWithTiles*) {
        using GameUserPreferencesKeys::KEY_FACEBOOK_LOGIN_PRIZE_RECEIVED;
        // The flag ties the payment to a single claim, and the sound is played if the claim
        // succeeded.
        if (GenericPrizeClaimHelper::claimOnce(GenericPrizeClaimHelper::flag(KEY_FACEBOOK_LOGIN_PRIZE_RECEIVED),
                                               {GenericPrize::of(ECurrency::COIN, chips)},
                                               ECurrencySource::FACEBOOK_LOGIN_REWARD))
            GameSoundManager::getInstance().playEffect("sounds/positive2.mp3");
    });
}
