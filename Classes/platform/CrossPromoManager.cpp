/*
 * Holds the list of partner games and offers the prize for one that the player has tapped and
 * installed. The list is filled on construction and depends on the edition: the poker app gets one
 * game, the others none. The tap is read from the preferences, where a flag and a game id must
 * both be present. The popup then waits for its turn before it opens.
 */
#include "Classes/platform/CrossPromoManager.h"

#include "Classes/platform/CrossPromoGameDetails.h"
#include "Classes/platform/CrossPromoPrizePopup.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "engine/core/Core.h"

using namespace GameUserPreferencesKeys;

namespace {

constexpr int64_t blackjackPrize = 20000;

} // namespace

CrossPromoManager& CrossPromoManager::getInstance() {
    static CrossPromoManager instance;
    return instance;
}

void CrossPromoManager::initData() {
    // Lets initData() run again without adding the game twice.
    games.clear();
    if (AppConfig::Ins().app_id == Editions::poker) {
        const auto game = std::make_shared<CrossPromoGameDetails>(Editions::blackjack, "Marigold Blackjack",
                                                                  "Get closer to 21 than the dealer.",
                                                                  "csd_resources/ui/lobby/blackjack.png");
        game->packageId = game->bundleIdIOS = "com.marigold.blackjack";
        game->deepLink = "commarigoldblackjack://test";
        // Uses packageId, so that has to be assigned first.
        game->storeLink = "market://details?id=" + game->packageId;
        game->prize = blackjackPrize;
        games.push_back(game);
        engine::log("CrossPromoManager :: Added game to crosspromo");
    }
    engine::log("CrossPromoManager :: number of games %zu ", games.size());
}

std::shared_ptr<CrossPromoGameDetails> CrossPromoManager::getGameById(int32_t gameId) const {
    const auto found = std::ranges::find_if(games, [gameId](const auto& game) { return game->gameId == gameId; });
    return found == games.end() ? nullptr : *found;
}

std::shared_ptr<CrossPromoGameDetails> CrossPromoManager::getGameToPayFor() const {
    GameUserPreferences& preferences = GameUserPreferences::Inst();
    if (!preferences.getBoolForKey(KEY_PREFIX_CROSSPROMO_CLICKED, false))
        return nullptr;
    const int gameId = preferences.getIntegerForKey(KEY_CROSSPROMO_CLICKED_GAMEID, -1);
    // A missing id reads as -1 and is rejected here. An id that is not in the list also gives
    // null, as in editions where the list is empty.
    const auto game = gameId < 1 ? nullptr : getGameById(gameId);
    return game && game->isInstalled() ? game : nullptr;
}

// Opens the popup with the player's prize, if there is one. Does nothing outside the lobby, which calls it again when
// the player enters.
void CrossPromoManager::checkAndShowPrizePopup() {
    if (!getGameToPayFor())
        return;
    turn.wait([this] {
        // Checked again because the game may have been removed or the preferences changed during
        // the wait. The first check avoids waiting for a turn when there is nothing to show.
        if (const auto game = getGameToPayFor())
            CrossPromoPrizePopup::show(game);
    });
}
