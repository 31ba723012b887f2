#include "Classes/platform/RateAppPopup.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/ActivityIndicator.h"
#include "engine/actions/Actions.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

namespace {

constexpr float indicatorSeconds = 2.5F;

} // namespace

void RateAppPopup::show() {
    const auto translated = [](const char* text) { return LocalizationManager::getInstance().getTranslationFor(text); };
    zvui::GenericTwoButtonPopupV2::show({.title = translated("Rate us on Play Store?"),
                                         .text = translated("Write a review!"),
                                         .left = translated("Yes"),
                                         .right = translated("Later"),
                                         .id = PopupIDs::RATE_APP_POPUP},
                                        [](const engine::Widget* button) {
                                            if (button && button->tag() == zvui::PopupButton::LEFT)
                                                goToStore();
                                        });
}

void RateAppPopup::goToStore() {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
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
    if (engine::Scene* scene = engine::runningScene())
        scene->run(engine::sequence(engine::delay(indicatorSeconds), engine::call([] { ActivityIndicator::hide(); })));
}
