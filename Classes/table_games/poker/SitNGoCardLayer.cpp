#include "Classes/table_games/poker/SitNGoCardLayer.h"

#include "Classes/platform/AnalyticsDataHelper.h"
#include "Classes/ring_feature/SitNGoEventConfig.h"
#include "Classes/ring_feature/SitNGoEventDataManager.h"
#include "Classes/rooms/PokerGameState.h"
#include "Classes/rooms/SitNGoConfigManager.h"
#include "Classes/shell/SceneManager.h"
#include "app_core/FutureEvent.h"
#include "app_core/FutureEventKeys.h"
#include "app_core/FutureEventsManager.h"
#include "app_core/LocalizationManager.h"
#include "app_core/SignalManager.h"
#include "app_core/UserCurrencyManager.h"
#include "app_core/Utils.h"

namespace {

// Of a tournament whose wins count in a row.
constexpr int32_t streakEvent = 5;
constexpr int incompleteGameEvent = 230;

constexpr float toastSeconds = 4;
constexpr float toastDelay = 0.5f;
constexpr int prizePoolDigits = 3;

// The chosen tournament while it belongs to a running event with streaks, else null.
std::shared_ptr<SitNGoConfig> getStreakTournament() {
    const auto tournaments = SitNGoConfigManager::getInstance();
    const auto config = tournaments ? tournaments->currentConfig : nullptr;
    const bool isOn = SitNGoEventDataManager::getInstance().eventConfig != nullptr;
    return isOn && config && config->eventType == streakEvent ? config : nullptr;
}

void showToast(const std::string& text, EToastStyle style) {
    SceneManager::getInst()->showToastMessage(text, toastSeconds, toastDelay, style);
}

} // namespace

void SitNGoCardLayer::updateMoneyInPreferences() {
    const StatePtr state = currentState();
    if (!state)
        return;
    if (state->phase != PokerPhase::locked) {
        prizePoolSubmitted = false;
        return;
    }
    if (std::exchange(prizePoolSubmitted, true))
        return;

    UserCurrencyManager& wallet = UserCurrencyManager::getInstance();
    LocalizationManager& language = LocalizationManager::getInstance();
    const int64_t entry = wallet.getInGameCurrency(ECurrency::COIN);
    showToast(Utils::fillPlaceholders(
                  language.getTranslationFor("%s chips submitted to prize pool."),
                  {Utils::getShortStringFromInt64(entry, prizePoolDigits, ENumericSystem::INTERNATIONAL)}),
              EToastStyle::TOP_STRIP);
    SceneManager& scenes = *SceneManager::getInst();
    const auto occasion = AnalyticsDataHelper::CurrencySource::forInGame(
        scenes.getCurrentGameId(), scenes.getCurrentGameVariation(), scenes.getCurrentConnectionMode());
    // A tournament may cost gems instead.
    for (const ECurrency currency : {ECurrency::COIN, ECurrency::GEMS})
        wallet.saveOnInGameAmountChange(currency, 0, occasion);
    SignalManager::onBuyIn(EGameId::SITNGO, entry);

    if (getStreakTournament()) {
        showToast(
            language.getTranslationFor("Your streak progress will be reset if you exit the game before completing it!"),
            EToastStyle::WHITE_RIBBON);
        addFutureEventForIncompleteSitngoGame();
    }
}

void SitNGoCardLayer::checkAndAddFutureEventForIncompleteSitngoGameInbetweenGame() {
    if (const StatePtr state = currentState(); state && state->phase == PokerPhase::betweenHands)
        addFutureEventForIncompleteSitngoGame();
}

void SitNGoCardLayer::addFutureEventForIncompleteSitngoGame() {
    const auto tournament = getStreakTournament();
    if (!tournament)
        return;
    FutureEventsManager& events = FutureEventsManager::getInstance();
    const int64_t trophy = tournament->collectableID;
    if (!events.getFutureEventsByFilter(incompleteGameEvent, {{FutureEventKeys::COLLECTABLE_ID, trophy}}, {}).empty())
        return;
    const auto event = events.createFutureEvent(incompleteGameEvent);
    event->addIntegerToMap(FutureEventKeys::COLLECTABLE_ID, trophy);
    event->expiryTime = SitNGoEventDataManager::getInstance().eventConfig->getEndTime();
    events.addFutureEvent(event);
    events.saveToFile();
}
