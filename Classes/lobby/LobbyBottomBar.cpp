/*
 * Places the icons at the bottom of the lobby, connects their taps and keeps their look in step
 * with the player's state. The constructor finds the icons in one scene and registers their
 * actions with LobbyButtons. Each update() decides anew which icons are wanted, and then arranges
 * the visible ones. The countdown of the secret gift also switches that icon's animation when it
 * ends, without waiting for an update. The rotation of the wheel isn't part of update() and needs
 * its own call.
 */
#include "Classes/lobby/LobbyBottomBar.h"

#include "Classes/platform/FacebookHelper.h"
#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/platform/RateAppPopup.h"
#include "Classes/platform/RateAppPromptPopup.h"
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/SecretGiftData.h"
#include "Classes/rewards/SecretGiftPopupV2.h"
#include "Classes/social/ClientRankingsManager.h"
#include "Classes/social/ClientSocialDataManager.h"
#include "Classes/social/RankingsPopup.h"
#include "Classes/social/ReferralPopupHelper.h"
#include "Classes/social/SocialPopupMain.h"
#include "Classes/social/TelegramHelper.h"
#include "Classes/ui/Destinations.h"
#include "app_core/account/ReferralDataManager.h"
#include "app_core/account/UserDetailManager.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/ZvTimerControllerNode.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Text.h"
#include "zvui/GenericTwoButtonPopupV2.h"

using namespace GameUserPreferencesKeys;
using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr const char* sceneFile = "csd_resources/MainMenuBottomButtons.csb";
constexpr const char* giftFile = "csd_resources/secret_gift_node.csb";
constexpr const char* dailyBonusFile = "csd_resources/MainMenu_DailyBonus_0.csb";
constexpr const char* wheelFile = "csd_resources/MainMenu_SpinWheel.csb";

// On narrower screens, the left group of icons is smaller.
constexpr float leftGroupWidth = 1100;
constexpr float leftGroupScale = 0.9f;
constexpr float leftIconStep = 60;
constexpr float rightIconY = 5;
// Scales of the icons, whose image files are larger.
constexpr float loginScale = 0.7f;
constexpr float socialScale = 0.4f;
constexpr float rightIconScale = 0.7f;

// After this many visits, the social button draws attention if the player has never tapped it.
constexpr int experiencedVisits = 4;
// Seconds for which the wheel stands still after a spin.
constexpr int64_t wheelRestSecs = 300;
constexpr uint8_t waitDimmer = 200;

// Starts the icon's animation `wanted`, unless it's already running. `current` stores the name of the running one.
void changeAnimation(const LobbyIcon& icon, const char* file, bool jumps, const std::string& wanted,
                     std::string& current) {
    if (!icon.node || !icon.button || current == wanted)
        return;
    current = wanted;
    ZvUI::findAndSetNodeVisible(icon.button->parent(), "particle", jumps);
    // End the old loop first, or both animations would move the same node.
    icon.node->stopAll();
    LobbyIcon::loop(icon.node, file, wanted.c_str());
}

// Reads the remaining time at each call, so that the open popup can count down by asking for the
// text again.
std::string textOfWait() {
    return Utils::fillPlaceholders(translated("Come back after %s \n to collect Free chips!"),
                                   {Utils::intSecondsToTimerString(SecretGiftData::getRemainingTime(), false)});
}

// Has three outcomes. A gift that is ready opens its popup. If it isn't ready although less than a
// second remains, the player is asked to connect to the internet. Otherwise a popup shows the
// countdown.
void openSecretGift() {
    SignalManager::onAssetDownloadApportunity();
    if (SecretGiftData::isSecretGiftReadyToClaim()) {
        SecretGiftPopupV2::show();
        // Set this before the pointer is refreshed, so that the refresh already knows of the tap.
        SessionVariables::getInstance().secretGiftTapped = true;
        SignalManager::refreshFUEPointer();
        return;
    }
    if (SecretGiftData::getRemainingTime() < 1) {
        LobbyButtons::showError("Please connect to the internet for secret gift!");
        return;
    }
    const auto popup = GenericTwoButtonPopupV2::show({.title = translated("FREE CHIPS!"),
                                                      .text = textOfWait(),
                                                      .sceneFile = "csd_resources/GenericPopup_SecretGiftWait.csb"});
    if (!popup)
        return;
    popup->setBGLayerOpacity(waitDimmer);
    // The callback holds a plain pointer. A counted one, stored in the popup's own timer, would
    // keep the popup alive for good.
    popup->every(1, "wait", [popup = popup.get()](float) {
        popup->setCenterLabelText(textOfWait());
        popup->refreshUIAndTranslations();
    });
    // This function is its own follow-up: once the gift is ready, the new call takes the first
    // branch and opens the gift.
    popup->closeWhenOutdated(&SecretGiftData::isSecretGiftReadyToClaim, &openSecretGift);
}

void openWheel() {
    SignalManager::onAssetDownloadApportunity();
    Destinations::open(EDestination::SPIN_WHEEL);
}

void openRankings() {
    if (!AppConfig::Ins().serverConfigReceived) {
        LobbyButtons::showError("Please connect to the internet and try again!");
        return;
    }
    ClientRankingsManager::getInstance().refreshDataIfNeeded();
    RankingsPopup::show();
}

void openRating() {
    SignalManager::onAssetDownloadApportunity();
    if (isTeenPattiEdition())
        RateAppPromptPopup::show();
    else
        RateAppPopup::show();
}

} // namespace

// `sale` is built from `bar`, which works because the class declares `bar` first; keep that order.
// Several actions given to `buttons` capture this object, so it must stay at its address for as
// long as they can be called.
LobbyBottomBar::LobbyBottomBar(engine::Node* lobby, LobbyButtons& buttons)
    : bar(ZvUI::createNodeFromTessel(sceneFile)), sale(bar, buttons) {
    if (!bar)
        return;
    lobby->addChild(bar);
    const float width = AppConfig::Ins().screenSize.width;
    const auto moveTo = [this](const char* group, float x) {
        engine::Node* node = ZvUI::findNodeWithName(bar, group, false);
        if (node)
            node->setPositionX(x);
        return node;
    };
    // The groups are pinned to the left edge, the middle and the right edge: on a screen 1280
    // wide, at x = 0, 640 and 1280. Positions inside the right group therefore count from the
    // right edge and are negative on the screen. A screen 1000 wide also gets the smaller left
    // group.
    engine::Node* left = moveTo("left_node", 0);
    moveTo("center_node", width / 2);
    moveTo("right_node", width);
    if (left && width < leftGroupWidth)
        left->setScale(leftGroupScale);

    social = buttons.attachIcon(bar, "social_node", [this] { openSocial(); });
    referral = buttons.attachIcon(bar, "referral_node", [] { ReferralPopupHelper::show(); });
    // Only the node is kept, without an action, because this class needs it just for the spacing.
    quest = ZvUI::findNodeWithName(bar, "quest_node");
    login = buttons.attachIcon(bar, "facebook_login_node", [this] { startSocialLogin(); });
    // The bar has no room for the leaderboard's icon at the moment.
    if (const LobbyIcon leaderboard = buttons.attachIcon(bar, "leaderboard_node", &openRankings); leaderboard.node)
        leaderboard.node->setVisible(false);

    wheel = buttons.attachIcon(bar, "wheel_node", &openWheel);
    ZvUI::findAndSetNodeVisible(wheel.node, "particle", false);
    secretGift = buttons.attachIcon(bar, "secret_gift_node", &openSecretGift);
    // Needs `secretGift`, in whose node it looks for the label.
    addSecretGiftTimer();
    dailyBonus = buttons.attachIcon(bar, "daily_bonus_node", [] { Destinations::open(EDestination::DAILY_BONUS); });

    rateApp = buttons.attachIcon(bar, "rate_app_node", &openRating);
    channel = buttons.attachIcon(bar, "telegram_node", [] { TelegramHelper::getInstance().showPopup(); });
}

void LobbyBottomBar::update() {
    // Offer the login only to players who aren't logged in and have no stored Facebook ID. This
    // comes before updateAttention(), which skips a hidden login button.
    if (login.button)
        login.button->setVisible(!FacebookHelper::Ins().isLoggedIn() &&
                                 UserDetailManager::inst()->getFacebookIdForProfilePic().empty());
    updateAttention();
    social.setNotification(ClientSocialDataManager::getInstance().shouldShowNotificationOnDashboard());
    referral.setNotification(ReferralDataManager::getInstance().hasChipsToClaim());
    // Must run before the arranging, which hides the icons that find the corner taken. Here the
    // rating and channel icons get their own visibility back; otherwise one that was hidden once
    // would never return when the corner becomes free.
    showOrHideBottomRightButtons();
    arrangeBottomButons();
    addOrRemoveSecretGiftEmitter();
    setSecretGiftTimer();
    addOrRemoveDailyBonusEmitter();
}

const engine::Button* LobbyBottomBar::iconOf(ECurrencySource source) const {
    switch (source) {
    case ECurrencySource::SALE_INAPP:
        return sale.icon().button;
    case ECurrencySource::SECRET_GIFT:
        return secretGift.button;
    case ECurrencySource::DAILY_BONUS:
        return dailyBonus.button;
    default:
        return nullptr;
    }
}

void LobbyBottomBar::arrangeBottomButons() {
    // Hidden icons leave no gap: if the referral icon is hidden, the social icon is at 60 and the
    // quests at 120. What counts is the visibility of the node. The login hides just its button,
    // but as it comes last, its empty place isn't noticed.
    float x = leftIconStep;
    for (engine::Node* icon : {social.node, referral.node, quest, login.node})
        if (icon && icon->visible()) {
            icon->setPositionX(x);
            x += leftIconStep;
        }

    // The corner has room for one icon, so show only the first that is needed.
    const float width = AppConfig::Ins().screenSize.width;
    // Converted to world coordinates, because the daily bonus and the corner icons are in
    // different groups.
    const float dailyBonusX =
        dailyBonus.button ? dailyBonus.button->parent()->toWorld(dailyBonus.button->position()).x : 0;
    bool taken = false;
    for (engine::Node* icon : {sale.icon().node, rateApp.node, channel.node}) {
        if (!icon || !icon->visible())
            continue;
        icon->setVisible(!taken);
        // std::exchange returns the old value: the first visible icon gets false and is placed
        // below, while later ones get true and stay hidden.
        if (std::exchange(taken, true))
            continue;
        icon->setScale(rightIconScale);
        icon->setAnchor({0.5f, 0});
        // Halfway between the daily bonus and the right edge, plus 40. Subtracting the width
        // converts this to the right group, whose origin is at that edge. With a width of 1280 and
        // the daily bonus at 880, the middle is 1080, which becomes -200 and finally -160.
        icon->setPosition((width + dailyBonusX) / 2 - width + 40, rightIconY);
    }
}

void LobbyBottomBar::showOrHideBottomRightButtons() {
    sale.update();
    if (rateApp.node)
        rateApp.node->setVisible(RateAppInternalPopup::shouldShowButtonOnMainMenu());
    // Once shown, the channel icon stays wanted for the life of this object, even if the helper
    // would now say no.
    channelIconShown = channelIconShown || TelegramHelper::getInstance().shouldShowDashboardIcon();
    if (channel.node)
        channel.node->setVisible(channelIconShown);
}

// Social buttons

void LobbyBottomBar::updateAttention() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int visits = preferences.getNumberOfMainMenuVisits();
    // The login beats until its first tap. After that, it beats only on visit 2 and on multiples
    // of four, so on visits 2, 4, 8 and 12, but not on 3 or 5.
    if (login.shows())
        LobbyIcon::drawAttention(login.button,
                                 !preferences.getBoolForKey(GUI_MAINMENU_FB_LOGIN_CLIC, false) || visits == 2 ||
                                     visits % 4 == 0,
                                 loginScale);
    LobbyIcon::drawAttention(social.button,
                             visits >= experiencedVisits && !preferences.getBoolForKey(KEY_SOCIAL_CLICK_TIMES, false),
                             socialScale);
}

void LobbyBottomBar::startSocialLogin() {
    GameSoundManager::getInstance().playEffect("sounds/tap3.mp3");
    FacebookHelper::Ins().doLoginAndFetchUserInfo();
    GameUserPreferences::Inst().setBoolForKey(GUI_MAINMENU_FB_LOGIN_CLIC, true);
    // Call this after the preference is stored, so that the beating stops at once unless the
    // number of the visit asks for it.
    updateAttention();
}

void LobbyBottomBar::openSocial() {
    SocialPopupMain::show({});
    GameUserPreferences::Inst().incrementIntegerForKey(KEY_SOCIAL_CLICK_TIMES, 0);
    updateAttention();
}

// Free chips

void LobbyBottomBar::addSecretGiftTimer() {
    auto* label = ZvUI::find<engine::Text>(secretGift.node, "timer_label");
    if (!label)
        return;
    // At the end of the countdown, the icon starts to jump if the gift is ready.
    const auto onEnd = [this](ZvTimerControllerNode*) {
        addOrRemoveSecretGiftEmitter();
        SignalManager::refreshFUEPointer();
    };
    const auto timer =
        ZvTimerControllerNode::create(std::max<int64_t>(SecretGiftData::getRemainingTime(), 0), onEnd, true);
    timer->setName("timer_controller");
    label->addChild(timer);
    // The label owns the timer as its child; this pointer is only for later corrections.
    secretGiftTimer = timer;
}

// Brings the countdown back in line with the time from SecretGiftData. Zero or less isn't passed
// on, so a countdown that has ended isn't set again.
void LobbyBottomBar::setSecretGiftTimer() {
    const int64_t left = SecretGiftData::getRemainingTime();
    if (secretGiftTimer && left > 0)
        secretGiftTimer->setRemainingTime(left, false);
}

void LobbyBottomBar::addOrRemoveSecretGiftEmitter() {
    const bool ready = SecretGiftData::isSecretGiftReadyToClaim();
    // If the gift is neither ready nor has time left, its state is unclear, so the icon keeps its
    // present animation.
    if (ready || SecretGiftData::getRemainingTime() > 0)
        changeAnimation(secretGift, giftFile, ready, ready ? "secret_gift_anim_jumping" : "secret_gift_anim_normal",
                        secretGiftAnimName);
}

void LobbyBottomBar::addOrRemoveDailyBonusEmitter() {
    const bool ready = DailyBonusData::getIns().getTodaysBonus().second > 0;
    changeAnimation(dailyBonus, dailyBonusFile, ready, ready ? "daily_bonus_anim_jumping" : "daily_bonus_anim_normal",
                    dailyBonusAnimName);
}

void LobbyBottomBar::checkAndShowSpinWheelRotationAnimation() {
    if (!wheel.node)
        return;
    // Stop the wheel in any case, so that it comes to rest when the player no longer qualifies,
    // and a repeated call doesn't add a second loop.
    wheel.node->stopAll();
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    const int64_t spins = preferences.getInt64ForKey(NUM_TIMES_SPIN_WHEEL, 0);
    const int64_t rested = GameClock::secondsSince(LAST_TIME_SPIN_WHEEL_ROTATED);
    // A player who has never spun is invited at once, others after the rest: 299 seconds after a
    // spin the wheel stands still, at 300 it may turn. In both cases the player also needs at
    // least one gem.
    const bool inviting = spins == 0 || (spins > 0 && rested >= wheelRestSecs);
    if (inviting && UserCurrencyManager::getInstance().getUserBalance(ECurrency::GEMS) >= 1)
        LobbyIcon::loop(wheel.node, wheelFile, "wheel_rotate_anim");
}
