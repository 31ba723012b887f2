#include "Classes/rewards/FestiveBonusManager.h"

#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferencesKeys.h"

using namespace GameUserPreferencesKeys;

FestiveBonusManager& FestiveBonusManager::getInstance() {
    static FestiveBonusManager instance;
    return instance;
}

FestiveBonusManager::FestiveBonusManager()
    : userCreated(
          SignalManager::onUserCreateOnServer.connect([this](int64_t requestedUserId, int64_t, bool existingUser) {
              // A new player may have registered several times before the first response. The other responses call them
              // an existing user, so only the first one counts.
              if (!std::exchange(userAnswerReceived, true))
                  existingUserOnNewDevice = requestedUserId <= 0 && existingUser;
              updateStateAfterServerResponse();
          })),
      configUpdated(SignalManager::onConfigUpdateFromServer.connect([this] {
          configReceived = true;
          updateStateAfterServerResponse();
      })) {}

// If the player has reinstalled the game, marks the bonus of the current festival as collected, since they may have had
// it already.
void FestiveBonusManager::updateStateAfterServerResponse() {
    if (!serverCallsComplete() || !existingUserOnNewDevice || !GameClock::isServerTimeKnown())
        return;
    setLastCollectedTimeToNow();
    // Later responses must not take away the bonus of a festival that has begun since then.
    existingUserOnNewDevice = false;
}

bool FestiveBonusManager::shouldGiveBonus() const {
    const AppConfig& config = AppConfig::Ins();
    return serverCallsComplete() && config.festive_bonus_enabled && config.festive_bonus_chip_amount > 0 &&
           isItFestiveTime() && !hasUserAlreadyCollectedThisFestiveTime();
}

void FestiveBonusManager::onBonusGiven() {
    setLastCollectedTimeToNow();
}

bool FestiveBonusManager::isItFestiveTime() const {
    const AppConfig& config = AppConfig::Ins();
    return GameClock::isServerTimeKnown() && config.festive_bonus_time_start_secs < GameClock::now() &&
           !GameClock::isOver(config.festive_bonus_time_end_secs);
}

bool FestiveBonusManager::hasUserAlreadyCollectedThisFestiveTime() const {
    return !GameClock::isServerTimeKnown() || getLastCollectedTime() > AppConfig::Ins().festive_bonus_time_start_secs;
}

int64_t FestiveBonusManager::getLastCollectedTime() const {
    return GameClock::getMoment(FESTIVE_BONUS_COLLECTED_SERVERTIMESTAMPSECS);
}

void FestiveBonusManager::setLastCollectedTimeToNow() {
    if (GameClock::isServerTimeKnown())
        GameClock::setMomentToNow(FESTIVE_BONUS_COLLECTED_SERVERTIMESTAMPSECS);
}
