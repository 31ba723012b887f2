/*
 * Asks for a rating and leads the player to Google Play. Only the left button of the popup calls
 * goToStore(), which is static so that RateAppPromptPopup can use it without opening this popup.
 * It records the rating as done, logs the click, shows an indicator and then opens the in-app
 * review or the store page.
 */
#include "Classes/platform/RateAppPopup.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "app_core/ui_core/PopupManager.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/widgets/Widget.h"

namespace {

constexpr float indicatorSeconds = 2.5f;

} // namespace

engine::RefPtr<RateAppPopup> RateAppPopup::show() {
    const auto popup = create(translated("Write a review!"), translated("Rate us on Play Store?"), translated("Yes"),
                              translated("Later"));
    if (!popup)
        return nullptr;
    // "Later" doesn't record anything, so the question may come again.
    popup->setClaimCallbackType2([](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::LEFT)
            goToStore();
    });
    return PopupManager::open(popup, PopupIDs::RATE_APP_POPUP);
}

engine::RefPtr<RateAppPopup> RateAppPopup::create(const std::string& text, const std::string& title,
                                                  const std::string& left, const std::string& right) {
    const auto popup = engine::make<RateAppPopup>();
    return popup->initWithText(text, title, left, right) ? popup : nullptr;
}

void RateAppPopup::goToStore() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    // Set before the store opens, whether or not the player then rates the game: the in-app review
    // doesn't report the outcome. RateAppInternalPopup reads this key to stop asking.
    preferences.setIntegerForKey(GameUserPreferencesKeys::KEY_PLAYSTORE_RATING_DONE, 1);
    SignalManager::analytics_logEventOnAppRatingButtonClick();
    showActivityIndicationPopup();
    if (!AppConfig::Ins().google_in_app_review_enabled || preferences.didClearData())
        PlatformUtilities::openGooglePlayStoreReviewPage(false);
    else
        PlatformUtilities::showGooglePlayInAppReview();
}

void RateAppPopup::showActivityIndicationPopup() {
    ActivityIndicator::show("");
    // The indicator disappears after a fixed time, because nothing here reports that the store has
    // opened.
    if (engine::Scene* scene = engine::runningScene())
        scene->run(engine::sequence(engine::delay(indicatorSeconds), engine::call([] { ActivityIndicator::hide(); })));
}
