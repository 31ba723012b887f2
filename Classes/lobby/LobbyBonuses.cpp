#include "Classes/lobby/LobbyBonuses.h"

#include "Classes/platform/RateAppInternalPopup.h"
#include "Classes/rewards/DailyBonusData.h"
#include "Classes/rewards/DailyBonusPopup.h"
#include "Classes/rewards/EntryBonusManagerV2.h"
#include "Classes/rewards/EntryBonusPopupHelper.h"
#include "Classes/rewards/FestiveBonusManager.h"
#include "Classes/ui/Destinations.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/SessionVariables.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/GameSoundManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/wallet/ECurrencySource.h"
#include "app_core/wallet/GenericPrizeClaimHelper.h"
#include "engine/widgets/Widget.h"
#include "zvui/GenericTwoButtonPopupV2.h"
#include "zvui/PopupButton.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

constexpr const char* bonusSound = "sounds/positive2.mp3";
constexpr uint8_t festiveDimmer = 155;
constexpr int64_t sessionBeforeFestiveBonus = 16;

// The daily bonus waits for the battle pass until the session is this long.
constexpr int64_t longestWaitForPass = 15;

// The player may be asked for a rating from `ratePromptFrom` to `ratePromptTo` seconds after collecting an entry bonus.
// The bonus chips take four seconds to arrive.
constexpr float ratePromptFrom = 2;
constexpr float ratePromptTo = 6;

bool isCenter(const engine::Widget* button) {
    return button && button->tag() == zvui::PopupButton::CENTER;
}

// Pays the entry bonus for this day. Returns false if it isn't available any more.
bool giveEntryBonus(int day) {
    const int64_t amount = EntryBonusManagerV2::getInstance().getBonusAmountForIndex(day);
    const auto takeDay = [day] {
        EntryBonusManagerV2& bonus = EntryBonusManagerV2::getInstance();
        if (!bonus.isBonusClaimable(day))
            return false;
        bonus.onBonusClaimed(day);
        return true;
    };
    return amount > 0 && GenericPrizeClaimHelper::claimOnce(takeDay, {GenericPrize::of(ECurrency::COIN, amount)},
                                                            ECurrencySource::ENTRY_BONUS_V2);
}

// Pays the festive bonus once, and returns whether it did. `lastCollected` is the time at which the previous one was
// collected.
bool giveFestiveBonus(int64_t chips, int64_t lastCollected) {
    const auto takeBonus = [lastCollected] {
        FestiveBonusManager& bonus = FestiveBonusManager::getInstance();
        if (bonus.getLastCollectedTime() != lastCollected)
            return false;
        bonus.onBonusGiven();
        return true;
    };
    return GenericPrizeClaimHelper::claimOnce(takeBonus, {GenericPrize::of(ECurrency::COIN, chips)},
                                              ECurrencySource::FESTIVE_BONUS)
        .has_value();
}

} // namespace

void LobbyBonuses::update(float dt) {
    if (ratePromptTimer >= 0)
        ratePromptTimer += dt;
}

int LobbyBonuses::stillToCome() const {
    return (!dailyBonusChecked && DailyBonusData::getIns().getTodaysBonus().second > 0 ? 1 : 0) +
           (!entryBonusShown && EntryBonusPopupHelper::mayComeLater() ? 1 : 0) +
           (!festiveBonusChecked && FestiveBonusManager::getInstance().shouldGiveBonus() ? 1 : 0);
}

void LobbyBonuses::checkAndShowDailyBonusPopup() {
    if (dailyBonusChecked ||
        (DailyBonusPopup::isPassAwaited() && SessionVariables::getInstance().getSessionLength() < longestWaitForPass))
        return;
    dailyBonusChecked = true;
    if (DailyBonusData::getIns().getTodaysBonus().second > 0)
        Destinations::open(EDestination::DAILY_BONUS);
}

void LobbyBonuses::checkAndShowEntryBonusV2() {
    if (entryBonusShown || !EntryBonusPopupHelper::shouldShowPopup())
        return;
    entryBonusShown = true;
    // Remember the day, because the next one may begin while the popup is open.
    const int day = EntryBonusManagerV2::getInstance().getNextBonusIndex();
    if (const auto popup = EntryBonusPopupHelper::showPopup(day))
        popup->setClaimCallbackType2([this, day](const engine::Widget* button) {
            if (!isCenter(button) || !giveEntryBonus(day))
                return;
            ratePromptTimer = 0;
            GameSoundManager::getInstance().playEffect(bonusSound);
        });
}

void LobbyBonuses::checkAndPromptRating() {
    if (ratePromptTimer <= ratePromptFrom || ratePromptTimer >= ratePromptTo)
        return;
    ratePromptTimer = -1;
    RateAppInternalPopup::checkAndPromptRateAppAfterEntryBonus();
}

void LobbyBonuses::checkAndGiveFestiveBonus() {
    if (festiveBonusChecked || SessionVariables::getInstance().getSessionLength() < sessionBeforeFestiveBonus)
        return;
    // Wait until the popup of the entry bonus was shown, even if that takes long because of the login.
    if (!entryBonusShown && EntryBonusPopupHelper::shouldShowPopup())
        return;
    festiveBonusChecked = true;
    const FestiveBonusManager& bonus = FestiveBonusManager::getInstance();
    if (!bonus.shouldGiveBonus())
        return;
    const auto popup = GenericTwoButtonPopupV2::showTextOnlyPopup("csd_resources/GenericPopupTextOnly_FestiveBonus.csb",
                                                                  PopupIDs::FESTIVE_REWARD_POPUP);
    if (!popup)
        return;
    const AppConfig& config = AppConfig::Ins();
    popup->setCenterLabelText(config.festive_bonus_subtitle);
    popup->setTitleLabelText(config.festive_bonus_title);
    popup->setPopupMode(GenericTwoButtonPopupV2::MODE::MODE_CENTER_BUTTON);
    popup->setCenterButtonText(translated("CLAIM"));
    popup->centerHorizonallyOnScreen();
    popup->setBGLayerOpacity(festiveDimmer);
    popup->closeOnBack = false;
    popup->setClaimCallbackType2(
        [chips = config.festive_bonus_chip_amount, last = bonus.getLastCollectedTime()](const engine::Widget* button) {
            if (isCenter(button) && giveFestiveBonus(chips, last))
                GameSoundManager::getInstance().playEffect(bonusSound);
        });
}
