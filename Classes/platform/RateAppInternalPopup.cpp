#include "Classes/platform/RateAppInternalPopup.h"

#include "Classes/platform/RateAppPopup.h"
#include "Classes/platform/RateAppPromptPopup.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameSpecificUserPrefences.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"

using namespace GameUserPreferencesKeys;

namespace {

// Players with fewer chips, wins or XP aren't asked, because they're less likely to give a good rating.
constexpr int64_t leastChips = 200001;
constexpr int winsForButton = 4;
constexpr int winsForPrompt = 3;
constexpr int64_t leastXP = 21;
// Players who have lost many chips aren't asked. They must still have more than `leastShare` percent of their highest
// balance ever, unless that was less than `shareCountsFrom`.
constexpr float leastShare = 50;
constexpr int64_t shareCountsFrom = 10;

// Seconds that must have passed since the first launch, or since the player was last asked ("pause"), before the game
// asks for a rating or shows the button for it.
constexpr int64_t buttonAfterFirstLaunch = 90000;
constexpr int64_t teenPattiPause = 43200;
constexpr int64_t teenPattiAfterFirstLaunch = 1800;
constexpr int64_t usualPause = 432000;
constexpr int64_t usualAfterFirstLaunch = 7200;
constexpr int64_t pauseBeforeBonus = 21600;
constexpr int64_t bonusAfterFirstLaunch = 3600;

constexpr int liked = 1;

bool isRated() {
    return GameUserPreferences::Inst().getIntegerForKey(KEY_PLAYSTORE_RATING_DONE, 0) != 0;
}

// Returns the seconds since the first launch, or -1 if the server's time or the time of the first launch is unknown.
int64_t sinceFirstLaunch() {
    const int64_t first = GameUserPreferences::Inst().getFirstLaunchServerTimeStamp();
    return !GameClock::isServerTimeKnown() || first < 0 ? -1 : GameClock::secondsSince(first);
}

int64_t sinceLastPrompt() {
    return GameClock::secondsSince(GameUserPreferences::Inst().getLastRatingPromptTime());
}

bool isContent(int wins) {
    return GameSpecificUserPrefences::getNumberOfMainGameWins() >= wins &&
           UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN) >= leastChips && !isRated();
}

bool keptHisChips() {
    const int64_t most = GameUserPreferences::Inst().getLifeTimeMaxCoinBalance();
    const int64_t chips = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    return most < shareCountsFrom || static_cast<float>(chips) / static_cast<float>(most) * 100 > leastShare;
}

bool isAnyPopupOpen() {
    return PopupManager::getInstance()->getNumOfActivePopups() > 0;
}

} // namespace

bool RateAppInternalPopup::shouldShowButtonOnMainMenu() {
    const int64_t age = sinceFirstLaunch();
    return age >= 0 && isContent(winsForButton) && (!isTeenPattiEdition() || age > buttonAfterFirstLaunch);
}

bool RateAppInternalPopup::shouldPromptUserToRate() {
    const int64_t age = sinceFirstLaunch();
    if (age < 0 || BaseSceneManager::getInst()->getPreviousScene() != SceneEnum::IN_GAME || isAnyPopupOpen() ||
        UserCurrencyManager::getInstance().getUserBalance(ECurrency::XP) < leastXP || !isContent(winsForPrompt) ||
        !keptHisChips())
        return false;
    if (isTeenPattiEdition())
        return sinceLastPrompt() > teenPattiPause && age > teenPattiAfterFirstLaunch;
    const int64_t configured = AppConfig::Ins().rate_us_delay_since_first_launch;
    return sinceLastPrompt() > usualPause && age > (configured < 1 ? usualAfterFirstLaunch : configured);
}

void RateAppInternalPopup::checkAndPromptRateApp() {
    if (shouldPromptUserToRate())
        RateAppPromptPopup::show();
}

void RateAppInternalPopup::checkAndPromptRateAppAfterEntryBonus() {
    if (!isRated() && sinceLastPrompt() > pauseBeforeBonus && sinceFirstLaunch() > bonusAfterFirstLaunch &&
        !isAnyPopupOpen())
        RateAppPromptPopup::show();
}

engine::RefPtr<zvui::GenericTwoButtonPopupV2> RateAppInternalPopup::show() {
    if (GameUserPreferences::Inst().getIntegerForKey(INTERNAL_RATING_ANSWERE, -1) == liked && !isRated())
        return RateAppPopup::show();
    const auto popup = create("Are you enjoying?", "Did you like the game?", "Yes!", "No!");
    if (!popup)
        return nullptr;
    popup->setClaimCallbackType2([](engine::Widget* button) {
        const bool likes = button && button->tag() == zvui::PopupButton::LEFT;
        GameUserPreferences::Inst().setIntegerForKey(INTERNAL_RATING_ANSWERE, likes ? liked : 0);
        if (likes)
            RateAppPopup::show();
    });
    PopupManager::getInstance()->addPopup(popup);
    return popup;
}

engine::RefPtr<RateAppInternalPopup> RateAppInternalPopup::create(const std::string& text, const std::string& title,
                                                                  const std::string& left, const std::string& right) {
    const auto popup = engine::make<RateAppInternalPopup>();
    return popup->initWithText(text, title, left, right) ? popup : nullptr;
}
