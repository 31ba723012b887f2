#include "Classes/rewards/FestiveBonusManager.h"

#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/GameUserPreferences.h"

using namespace GameUserPreferencesKeys;

namespace {

bool isTimeKnown() {
    return AppConfig::Ins().getCurrentServerTimeMs() > 0;
}

int64_t nowSecs() {
    return AppConfig::Ins().getCurrentServerTimeMs() / 1000;
}

} // namespace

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
    if (!serverCallsComplete() || !existingUserOnNewDevice || !isTimeKnown())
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
    return isTimeKnown() && config.festive_bonus_time_start_secs < nowSecs() &&
           nowSecs() < config.festive_bonus_time_end_secs;
}

bool FestiveBonusManager::hasUserAlreadyCollectedThisFestiveTime() const {
    return !isTimeKnown() || getLastCollectedTime() > AppConfig::Ins().festive_bonus_time_start_secs;
}

int64_t FestiveBonusManager::getLastCollectedTime() const {
    return GameUserPreferences::Inst().getInt64ForKey(FESTIVE_BONUS_COLLECTED_SERVERTIMESTAMPSECS, -1);
}

void FestiveBonusManager::setLastCollectedTimeToNow() {
    if (isTimeKnown())
        GameUserPreferences::Inst().setInt64ForKey(FESTIVE_BONUS_COLLECTED_SERVERTIMESTAMPSECS, nowSecs());
}
