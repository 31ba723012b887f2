/*
 * Remembers for each game whether its prize was claimed, and checks through its package id whether
 * it is installed. The claim is a flag in the preferences under a shared prefix plus the game id,
 * so id 7 ends in "7". Saving the flag pays nothing.
 */
#include "Classes/platform/CrossPromoGameDetails.h"

#include "app_core/settings/GameUserPreferences.h"
#include "app_core/settings/PlatformUtilities.h"
#include "engine/core/Core.h"

namespace {

std::string prizeKey(int32_t gameId) {
    return GameUserPreferencesKeys::KEY_CROSSPROMO_PRIZE_CLAIMED_PREFIX + std::to_string(gameId);
}

} // namespace

bool CrossPromoGameDetails::isInstalled() const {
    return PlatformUtilities::isAppInstalled(packageId);
}

bool CrossPromoGameDetails::isPrizeAlreadyClaimed() const {
    const bool claimed = GameUserPreferences::Inst().getBoolForKey(prizeKey(gameId), false);
    engine::log("CrossPromoGameDetails :: for game id %d prize claimed: %s", gameId, claimed ? "YES" : "NO");
    return claimed;
}

void CrossPromoGameDetails::savePrizeClaimedToPreferences() const {
    GameUserPreferences::Inst().setBoolForKey(prizeKey(gameId), true);
}
