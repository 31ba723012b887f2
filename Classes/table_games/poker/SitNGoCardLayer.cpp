#include "Classes/table_games/poker/SitNGoCardLayer.h"

#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/table/GameManager.h"
#include "Classes/table/TableLedger.h"
#include "Classes/table/TableToast.h"
#include "app_core/events/FutureEvent.h"
#include "app_core/events/FutureEventKeys.h"
#include "app_core/events/FutureEventTypes.h"
#include "app_core/events/FutureEventsManager.h"
#include "app_core/text/ENumericSystem.h"
#include "app_core/text/LocalizationManager.h"

namespace {

constexpr float toastSeconds = 4;
constexpr float toastDelay = 0.5f;

// Returns the chosen tournament if it belongs to a running event with streaks, otherwise null.
std::shared_ptr<SitNGoConfig> getStreakTournament() {
    const auto tournaments = SitNGoConfigManager::getInstance();
    const auto config = tournaments ? tournaments->currentConfig : nullptr;
    const bool isOn = SitNGoEventDataManager::getInstance().eventConfig != nullptr;
    return isOn && config && config->eventType == SitNGoConfig::streakEvent ? config : nullptr;
}

} // namespace

void SitNGoCardLayer::updateMoneyInPreferences() {
    if (!tellEntry(ENumericSystem::INTERNATIONAL) || !getStreakTournament())
        return;
    gameManager->showToPlayer([] {
        showTableToast(translated("Your streak progress will be reset if you exit the game before completing it!"),
                       toastSeconds, toastDelay, EToastStyle::WHITE_RIBBON);
    });
    addFutureEventForIncompleteSitngoGame();
}

void SitNGoCardLayer::checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() {
    if (const StatePtr state = currentState(); state && state->phase == PokerPhase::betweenHands)
        addFutureEventForIncompleteSitngoGame();
}

void SitNGoCardLayer::addFutureEventForIncompleteSitngoGame() {
    const auto tournament = getStreakTournament();
    // The table may still show states after the player got their final place, or after the server has ended the game.
    // They may leave then without losing the streak.
    if (!tournament || (gameManager && (gameManager->ledger().isOver() || gameManager->ledger().hasServerEnded())))
        return;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const int64_t trophy = tournament->collectableID;
    if (!events
             .getFutureEventsByFilter(FutureEventTypes::unfinishedSitNGo, {{FutureEventKeys::COLLECTABLE_ID, trophy}},
                                      {})
             .empty())
        return;
    const auto event = events.createFutureEvent(FutureEventTypes::unfinishedSitNGo);
    event->addIntegerToMap(FutureEventKeys::COLLECTABLE_ID, trophy);
    event->expiryTime = SitNGoEventDataManager::getInstance().eventConfig->getEndTime();
    events.addFutureEvent(event);
    events.saveToFile();
}
