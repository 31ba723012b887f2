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
              // A new player may have registered several times before the first answer came, and exists in the others.
              if (!std::exchange(userAnswerReceived, true))
                  existingUserOnNewDevice = requestedUserId <= 0 && existingUser;
              updateStateAfterServerResponse();
          })),
      configUpdated(SignalManager::onConfigUpdateFromServer.connect([this] {
          configReceived = true;
          updateStateAfterServerResponse();
      })) {}

// Who installs the game anew during a feast has had its bonus.
void FestiveBonusManager::updateStateAfterServerResponse() {
    if (!serverCallsComplete() || !existingUserOnNewDevice || !GameClock::isServerTimeKnown())
        return;
    setLastCollectedTimeToNow();
    // Later answers must not take away a feast that has begun since.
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
