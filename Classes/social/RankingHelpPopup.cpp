/*
 * Opens the help on rankings in a popup that a tap on the background or the back key closes, with
 * a layout chosen by the app's edition.
 */
#include "Classes/social/RankingHelpPopup.h"

#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"

engine::RefPtr<RankingHelpPopup> RankingHelpPopup::create() {
    const auto popup = engine::makeAndInit<RankingHelpPopup>();
    if (popup)
        popup->closeOnBackgroundTouch = popup->closeOnBack = true;
    return popup;
}

engine::RefPtr<RankingHelpPopup> RankingHelpPopup::show() {
    return PopupManager::open(create(), PopupIDs::UNKNOWN);
}

std::string RankingHelpPopup::getCSBFilePath() {
    // Teen Patti has its own layout, and every other edition gets the one for poker.
    return AppConfig::Ins().app_id == Editions::teenPatti ? "csd_resources/RankingHelpPopup.csb"
                                                          : "csd_resources/RankingHelpPopup_poker.csb";
}
