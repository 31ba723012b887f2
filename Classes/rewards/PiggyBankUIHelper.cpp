/*
 * Turns the purchase of a piggy bank pack into pending chips and a collect popup, and opens the
 * bank's other popups. The constructor connects the purchase listener, so getInstance() has to run
 * before a purchase is reported. The chips are recorded as pending before the collect popup
 * appears, and its button pays what is already recorded. Level, amount and pack are read from
 * PiggyBankDataManager on each call, so nothing has to be kept in step here.
 */
#include "Classes/rewards/PiggyBankUIHelper.h"

#include "Classes/rewards/PendingChips.h"
#include "Classes/rewards/PiggyBankDataManager.h"
#include "Classes/rewards/PiggyBankPopup.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/BaseSceneManager.h"
#include "app_core/ui_core/SceneEnum.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/ECurrencySource.h"
#include "zvui/PopupButton.h"

using zvui::GenericTwoButtonPopupV2;

namespace {

// Above this percentage, the player is reminded to fill the bank.
constexpr int64_t remindAbovePercent = 60;

// Minimum seconds between two reminders of a full bank in the lobby.
constexpr int64_t fullPopupPause = 14401;

} // namespace

PiggyBankUIHelper& PiggyBankUIHelper::getInstance() {
    static PiggyBankUIHelper instance;
    return instance;
}

PiggyBankUIHelper::PiggyBankUIHelper()
    : purchased(SignalManager::onPurchaseSuccess.connect(
          [this](const std::string& productId) { showPiggyBankCollectPopup(productId); })) {}

void PiggyBankUIHelper::showPiggyBankPopup() {
    PiggyBankPopup::showTextOnlyPopup("csd_resources/piggybank_popup_main.csb");
}

void PiggyBankUIHelper::checkAndShowPiggyBankFullPopup() {
    using GameUserPreferencesKeys::LAST_PIGGY_BANK_FULL_POPUP_SEEN;
    // The moment of the last reminder is stored in the preferences, so the pause also spans
    // restarts. After a reminder at 10:00:00, the next one can come at 14:00:01 at the earliest.
    if (AppConfig::isPurchaseBannedInLocale() ||
        GameClock::secondsSince(LAST_PIGGY_BANK_FULL_POPUP_SEEN) < fullPopupPause ||
        !PiggyBankDataManager::getInstance().isPiggyBankFull())
        return;
    getInstance().showPiggyBankPopup();
    // The pause starts here and not in showPiggyBankPopup(), so a popup that is opened directly
    // doesn't delay the next reminder.
    GameClock::setMomentToNow(LAST_PIGGY_BANK_FULL_POPUP_SEEN);
}

void PiggyBankUIHelper::showPiggyBankInfoPopup() {
    const auto popup =
        GenericTwoButtonPopupV2::showSceneFile("csd_resources/piggybank_popup_info.csb", "MY PIGGY BANK");
    if (!popup)
        return;
    popup->closeOnBack = false;
    // The layout holds a panel for each edition, and the one that belongs to the other edition is
    // hidden.
    ZvUI::findAndSetNodeVisible(popup, isTeenPattiEdition() ? "Panel_6" : "Panel_6_teenpatti", false);
}

void PiggyBankUIHelper::showPiggyBankCollectPopup(const std::string& productId) {
    // The listener passes on purchases of every type. Other packs end here, as does an ID for
    // which the store has no item.
    const InAppItemV2* pack = InAppItemsManagerV2::getInstance().getItemWithId(productId);
    if (!pack || pack->getType() != EInAppType::PIGGY_BANK)
        return;
    PiggyBankDataManager& bank = PiggyBankDataManager::getInstance();
    // After a reinstallation or on a new phone, the bank may have another level than the one that the player paid for.
    // It isn't emptied then.
    const bool isOfThisBank = pack == bank.getInAppItemForCurrentPiggyLevel();
    // Read before the update below, which changes the bank's level and amount. With 1,200 chips
    // saved and a pack of 1,000, a match gives 1,200. Another level, or a bank without a pack,
    // gives 1,000.
    const int64_t saved = isOfThisBank ? bank.getSavedAmountInPiggyBank() : pack->getCurrency1Amount();
    {
        // Both changes belong to one write, so that the game can't stop with the chips pending and
        // the bank still filled. The block ends the write before a popup opens.
        const GameUserPreferences::OneWrite together;
        PendingChips::add(saved);
        if (isOfThisBank)
            bank.updatePiggyBankLevelandCurrencyAfterPurchase();
    }
    // If the purchase is reported late, at a table, don't cover the game with a popup. The lobby pays the chips.
    if (BaseSceneManager::getInst()->getCurrentScene() != SceneEnum::MAIN_MENU)
        return;
    const auto popup = GenericTwoButtonPopupV2::showSceneFile("csd_resources/piggybank_popup_reward.csb", "COLLECT");
    if (!popup)
        return;
    popup->closeOnBack = false;
    showPiggyBankChips(popup, saved);
    // The callback holds its own copy of the amount, since the bank may have been emptied by now.
    // A tap on another button pays nothing here, and the chips stay pending.
    popup->setClaimCallbackType2([saved](engine::Widget* button) {
        if (button && button->tag() == zvui::PopupButton::CENTER)
            PendingChips::pay(saved, ECurrencySource::PIGGYBANK_PURCHASE);
    });
}

std::string PiggyBankUIHelper::getPiggyBankRelatedLocalNotification() const {
    const PiggyBankDataManager& bank = PiggyBankDataManager::getInstance();
    if (bank.isPiggyBankFull())
        return "Your Piggy Bank is full, break it and fill again.";
    const int64_t storage = bank.getMaxStorageForCurrentPiggyLevel();
    // A limit of 0 can't be a divisor, and without a pack the player would have nothing to buy.
    if (storage <= 0 || !bank.getInAppItemForCurrentPiggyLevel())
        return "";
    // Rounded down, so the reminder begins at 61 percent. With a limit of 1,000, 609 chips give 60
    // and no text, and 610 give 61.
    const int64_t percent = bank.getSavedAmountInPiggyBank() * 100 / storage;
    return percent > remindAbovePercent
               ? Utils::fillPlaceholders(translated("Your PiggyBank is %s%% full, play and fill it"),
                                         {std::to_string(percent)})
               : "";
}
