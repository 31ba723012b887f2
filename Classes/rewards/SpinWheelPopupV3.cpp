#include "Classes/rewards/SpinWheelPopupV3.h"

#include "Classes/platform/FirebaseHelper.h"
#include "Classes/quests/BattlePassDataManager.h"
#include "Classes/rewards/PendingChips.h"
#include "Classes/rewards/SpinWheelParts.h"
#include "Classes/rewards/SpinWheelRules.h"
#include "Classes/store/AdaptivePurchasePopupHelper.h"
#include "Classes/store/EInAppType.h"
#include "Classes/store/InAppItemV2.h"
#include "Classes/store/InAppItemsManagerV2.h"
#include "Classes/store/PurchaseHelper.h"
#include "Classes/world_tour/FameSystemController.h"
#include "app_core/events/GameClock.h"
#include "app_core/events/SignalManager.h"
#include "app_core/settings/EGameId.h"
#include "app_core/settings/Editions.h"
#include "app_core/settings/GameUserPreferences.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/ui_core/PopupID.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/wallet/EBattlePassLevelBenefits.h"
#include "app_core/wallet/GenericPrize.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "zvui/ToastUtils.h"
#include "zvui/ZvSpinWheelControllerNode.h"

using namespace GameUserPreferencesKeys;
using namespace SpinWheelRules;

namespace {

// The chips of each slice. Slice 0 is the jackpot.
constexpr int64_t usualSlices[slices] = {100'000, 2'500, 10'000, 2'500, 10'000, 20'000, 5'000, 45'000, 5'000, 20'000};
constexpr int64_t teenPattiSlices[slices] = {50'000, 5'000,  10'000, 15'000, 5'000,
                                             10'000, 15'000, 10'000, 5'000,  10'000};

constexpr float firstSpinSeconds = 7;
constexpr float spinSeconds = 2;
constexpr int64_t xpForASpin = 1;

UserCurrencyManager& wallet() {
    return UserCurrencyManager::getInstance();
}

bool isSuperSpin(const std::string& productId) {
    const InAppItemV2* item = SpinWheelPopupV3::getSuperSpinInAppItem();
    return item && item->getProductId() == productId;
}

// Stored in place of the start of the super spin's hour, from the purchase until the player opens the wheel. The
// purchase may be delivered days later, when the app starts.
constexpr int64_t notBegun = 4'000'000'000;

void creditSuperSpin(const std::string& productId) {
    if (!isSuperSpin(productId))
        return;
    const GameUserPreferences::OneWrite together;
    SpinWheelPopupV3::setSuperSpinPurchaseTimeStampInSecs(notBegun);
    wallet().changeUserBalance(ECurrency::GEMS, superSpinPurchaseGems, ECurrencySource::SPIN_WHEEL_UPGRADE);
}

} // namespace

SpinWheelPopupV3::~SpinWheelPopupV3() = default;

engine::RefPtr<SpinWheelPopupV3> SpinWheelPopupV3::show() {
    return PopupManager::open(create(), PopupIDs::SPIN_WHEEL_POPUP);
}

engine::RefPtr<SpinWheelPopupV3> SpinWheelPopupV3::create() {
    return engine::makeAndInit<SpinWheelPopupV3>();
}

void SpinWheelPopupV3::listenForSuperSpin() {
    static ScopedConnection connection;
    connection = SignalManager::onPurchaseSuccess.connect(&creditSuperSpin);
    // Don't grant a super spin until the server's time is known. If the device's clock is behind, its hour would be
    // over immediately.
    PurchaseHelper::askBeforeGrant(EInAppType::SPIN_WHEEL_UPGRADE,
                                   [](const std::string&) { return GameClock::isServerTimeKnown(); });
}

bool SpinWheelPopupV3::init() {
    isSuperSpinMode = isSuperSpinActive();
    if (GameClock::isSurelyOver(getSuperSpinPurchaseTimeStampInSecs() + superSpinDurationInSecs))
        setSuperSpinPurchaseTimeStampInSecs(-1);
    const auto& values = isTeenPattiEdition() ? teenPattiSlices : usualSlices;
    sliceValues.assign(std::begin(values), std::end(values));
    fameExtraPercent = FameSystemController::getInstance().getExtraPercentForFameLevel(
        FameSystemController::ECurrencyLevelBenefits::EXTRA_PERCENT_SPIN_WHEEL);
    battlePassExtraPercent = BattlePassDataManager::getInstance().getBattlePassExtraPercenetForUser(
        EBattlePassLevelBenefits::wheelExtraPercent, 0);
    if (!SlideInPopup::init())
        return false;
    balanceChanged = SpinWheelParts::showGemBalance(this);
    purchased = SignalManager::onPurchaseSuccess.connect([this](const std::string& id) { onPurchase(id); });
    closeOnBack = false;
    return true;
}

bool SpinWheelPopupV3::isSuperSpinActive() {
    return GameClock::secondsSince(getSuperSpinPurchaseTimeStampInSecs()) < superSpinDurationInSecs;
}

int64_t SpinWheelPopupV3::getSuperSpinPurchaseTimeStampInSecs() {
    if (GameUserPreferences::Inst().getInt64ForKey(SPIN_WHEEL_UPDATION_TIMESTAMP, -1) == notBegun)
        GameClock::setMomentToNow(SPIN_WHEEL_UPDATION_TIMESTAMP);
    return GameClock::getMoment(SPIN_WHEEL_UPDATION_TIMESTAMP);
}

void SpinWheelPopupV3::setSuperSpinPurchaseTimeStampInSecs(int64_t seconds) {
    GameUserPreferences::Inst().setInt64ForKey(SPIN_WHEEL_UPDATION_TIMESTAMP, seconds);
}

int64_t SpinWheelPopupV3::getNumOfTimesSpinTheWheel() {
    return GameUserPreferences::Inst().getInt64ForKey(NUM_TIMES_SPIN_WHEEL, 0);
}

void SpinWheelPopupV3::incrementNumOfTimesSpinTheWheel(int64_t count) {
    GameUserPreferences::Inst().setInt64ForKey(NUM_TIMES_SPIN_WHEEL, getNumOfTimesSpinTheWheel() + count);
}

void SpinWheelPopupV3::updateLastTimeSpinWheelRotated() {
    GameClock::setMomentToNow(LAST_TIME_SPIN_WHEEL_ROTATED);
}

float SpinWheelPopupV3::getRotationTimesInSecs() {
    return getNumOfTimesSpinTheWheel() <= 0 ? firstSpinSeconds : spinSeconds;
}

InAppItemV2* SpinWheelPopupV3::getSuperSpinInAppItem() {
    const auto items = InAppItemsManagerV2::getInstance().getAllItems(EInAppType::SPIN_WHEEL_UPGRADE);
    return items.empty() ? nullptr : items.front();
}

int32_t SpinWheelPopupV3::getBetMultiplier() const {
    return betMultipliers[betMultiplierIndex];
}

void SpinWheelPopupV3::incrementBetMultiplierIndex() {
    betMultiplierIndex = std::min(betMultiplierIndex + 1, std::size(betMultipliers) - 1);
}

void SpinWheelPopupV3::decrementBetMultiplierIndex() {
    if (betMultiplierIndex > 0)
        --betMultiplierIndex;
}

void SpinWheelPopupV3::changeBet(bool up) {
    if (up)
        incrementBetMultiplierIndex();
    else
        decrementBetMultiplierIndex();
    checkAndSetDisableBetMultiplierButtons();
    updateStartSpinButtonText();
    zvui::ToastUtils::show(translated("All Win X " + std::to_string(getBetMultiplier())));
}

int64_t SpinWheelPopupV3::spinCost() const {
    return (isSuperSpinMode ? superSpinCostInGems : spinCostInGems) * getBetMultiplier();
}

SpinWheelPopupV3::Win SpinWheelPopupV3::winAt(int64_t slice) const {
    if (slice < 0 || slice >= static_cast<int64_t>(sliceValues.size()))
        return {};
    const int64_t value = sliceValues[static_cast<size_t>(slice)];
    const int64_t reward = (isSuperSpinMode ? superSpinRewardMultiplier : 1) * getBetMultiplier() * value;
    const int64_t bonus = reward * fameExtraPercent / 100 + reward * battlePassExtraPercent / 100;
    return {reward + bonus, bonus, isSuperSpinMode || value == sliceValues.front()};
}

void SpinWheelPopupV3::startSpin() {
    if (!wheel)
        return;
    if (wallet().getUserBalance(ECurrency::GEMS) < spinCost()) {
        showAddGems();
        return;
    }
    const GameUserPreferences::OneWrite together;
    setButtonsEnabled(false);
    wheel->setFullTurns(getNumOfFullCircleRotation());
    wheel->setSpinDuration(getRotationTimesInSecs());
    wheel->startRotation();
    incrementNumOfTimesSpinTheWheel(1);
    updateLastTimeSpinWheelRotated();
    FirebaseHelper::getInstance().setLastGamePlayed(EGameId::SPIN_WHEEL);
}

// Offers enough gems for two spins.
void SpinWheelPopupV3::showAddGems() const {
    const int64_t missing = 2 * spinCost() - std::max<int64_t>(wallet().getUserBalance(ECurrency::GEMS), 0);
    const auto need = GenericPrize::of(ECurrency::GEMS, missing);
    if (!AdaptivePurchasePopupHelper::getInstance().showAdaptivePurchasePopup(
            need, AdaptivePurchasePopupHelper::EAdaptivePurchasePopupSource::SPIN_WHEEL))
        zvui::ToastUtils::show(translated("Not Enough Gems, Purchase Gems from Store!"));
}

void SpinWheelPopupV3::onSpinStart() {
    {
        // Reserve the win now, so that the player gets it even if the app is killed before the wheel stops.
        const GameUserPreferences::OneWrite together;
        PendingChips::add(winAt(wheel->getDrawnSlice()).chips);
        wallet().changeUserBalance(ECurrency::GEMS, -spinCost(), ECurrencySource::SPIN_WHEEL_TICKET);
    }
    SignalManager::onAssetDownloadApportunity();
}

void SpinWheelPopupV3::onSpinComplete(int64_t slice) {
    setButtonsEnabled(true);
    const Win win = winAt(slice);
    if (win.chips == 0)
        return;
    {
        const GameUserPreferences::OneWrite together;
        if (win.isLarge) {
            showRewardPopupForSuperSpin(win);
        } else {
            showRewardCollectAnimation(win.chips);
            PendingChips::pay(win.chips, ECurrencySource::SPIN_WHEEL, win.bonus);
        }
        wallet().changeUserBalance(ECurrency::XP, xpForASpin, ECurrencySource::SPIN_WHEEL);
    }
    FirebaseHelper::getInstance().logMiniGamePlayed(EGameId::SPIN_WHEEL, "spin_complete", win.chips - win.bonus, 0);
    if (!win.isLarge)
        reopenIfUpgraded();
}

void SpinWheelPopupV3::purchaseSuperSpin() {
    if (const InAppItemV2* item = getSuperSpinInAppItem())
        PurchaseHelper::getInstance().payForProductId(item->getProductId(), item->getValidatedByServer());
}

// Reopens the wheel for super spins. Their gems and time were already credited by creditSuperSpin().
void SpinWheelPopupV3::onPurchase(const std::string& productId) {
    if (!isSuperSpin(productId))
        return;
    upgraded = true;
    if (!isPrizeOpen && (!wheel || !wheel->isSpinning()))
        reopenIfUpgraded();
}

void SpinWheelPopupV3::reopenIfUpgraded() {
    if (!std::exchange(upgraded, false))
        return;
    close(true);
    show();
}
