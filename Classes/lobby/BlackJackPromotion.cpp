#include "Classes/lobby/BlackJackPromotion.h"

#include "Classes/ui/Destinations.h"
#include "app_core/events/GameClock.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using GameUserPreferencesKeys::BLACKJACK_LAST_INTERACTION_TIME;

namespace {

// Seconds without Blackjack after which the player is invited, if the configuration has no value.
constexpr int64_t usualPause = 172800;

} // namespace

void checkAndShowBlackJackPromotionPopup() {
    const int64_t firstLaunch = GameUserPreferences::Inst().getFirstLaunchServerTimeStamp();
    if (isTeenPattiEdition() || firstLaunch < 0 || !GameClock::isServerTimeKnown())
        return;
    const int64_t configured = AppConfig::Ins().blackjack_promo_popup_interval;
    const int64_t last = GameClock::getMoment(BLACKJACK_LAST_INTERACTION_TIME);
    if (GameClock::secondsSince(last == -1 ? firstLaunch : last) <= (configured >= 1 ? configured : usualPause))
        return;
    GameClock::setMomentToNow(BLACKJACK_LAST_INTERACTION_TIME);
    zvui::GenericTwoButtonPopupV2::show({.title = "BLACK JACK PROMOTION",
                                         .left = "Give it a Shot!",
                                         .sceneFile = "csd_resources/blackjack_promotion_popup.csb"},
                                        [](const engine::Widget* button) {
                                            if (button && button->tag() == zvui::PopupButton::CENTER)
                                                Destinations::open(EDestination::BLACKJACK);
                                        });
}
