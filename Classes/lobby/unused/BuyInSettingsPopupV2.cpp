/*
 * Offers a range of buy-ins that can reach beyond the player's balance, and turns the OK button
 * into a way to the shop when the chosen amount exceeds it. The first show() derives the range
 * from the balance and passes it through the second show() and create() to build(). There,
 * positionPercentageLabels() works out where the balance lies on the slider. onSlider() needs that
 * position for snapping, and getSelectedAmount() needs it to return the exact balance.
 */
#include "Classes/lobby/unused/BuyInSettingsPopupV2.h"

#include "Classes/store/ShopMainPopup.h"
#include "app_core/settings/AppConfig.h"
#include "app_core/text/LocalizationManager.h"
#include "app_core/text/Utils.h"
#include "app_core/ui_core/PopupManager.h"
#include "app_core/ui_core/ZvUI.h"
#include "app_core/wallet/UserCurrencyManager.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

namespace {

constexpr const char* sceneFile = "csd_resources/BuyInSettingPopupV2.csb";
constexpr uint8_t dimmerOpacity = 220;
constexpr engine::Color beyondBalance{255, 121, 121, 255};

// If the minimum buy-in is 0, the slider can't go below this percentage.
constexpr int leastPercent = 10;
// If the player releases the slider within this many percent of their balance, it moves exactly there.
constexpr int snapDistance = 5;
// The mark for the player's balance is only shown from this fraction of the slider on. Further left, it would overlap
// the mark for the minimum.
constexpr double leastMarkShare = 0.4;

// If the slider's range would end below `fewChips`, it goes from `leastMinimum` to `leastMaximum` instead.
constexpr int64_t fewChips = 1000;
constexpr int64_t leastMinimum = 100;
constexpr int64_t leastMaximum = 5000;

} // namespace

// With 10,000 chips and a limit of 1,000,000, the range is 2,000 to 20,000. With a limit of 5,000,
// it's 1,000 to 5,000. With 400 chips, twice the balance is only 800, so the range becomes 100 to
// 5,000.
engine::RefPtr<BuyInSettingsPopupV2> BuyInSettingsPopupV2::show(EGameId game, EGameVariation variation,
                                                                EConnectionMode mode, OkFn onOk) {
    const int64_t balance = UserCurrencyManager::getInstance().getUserBalance(ECurrency::COIN);
    const int64_t most = AppConfig::Ins().max_buy_in_amount;
    const int64_t base = std::min(balance, most);
    int64_t top = balance > most ? most : balance * 2;
    auto bottom = static_cast<int64_t>(static_cast<double>(base) * 0.2);
    if (bottom < 1 || top < fewChips)
        bottom = leastMinimum;
    if (top < fewChips)
        top = leastMaximum;
    auto popup = show(game, variation, mode, balance, top, bottom);
    // If the popup can't be created, `onOk` is dropped without being called.
    if (popup)
        popup->setOKCallback(std::move(onOk));
    return popup;
}

engine::RefPtr<BuyInSettingsPopupV2> BuyInSettingsPopupV2::show(EGameId game, EGameVariation variation,
                                                                EConnectionMode mode, int64_t balance, int64_t maximum,
                                                                int64_t minimum) {
    auto popup = create(game, variation, mode, balance, maximum, minimum);
    if (popup)
        PopupManager::getInstance()->addPopup(popup);
    return popup;
}

engine::RefPtr<BuyInSettingsPopupV2> BuyInSettingsPopupV2::create(EGameId game, EGameVariation variation,
                                                                  EConnectionMode mode, int64_t balance,
                                                                  int64_t maximum, int64_t minimum) {
    const auto popup = engine::make<BuyInSettingsPopupV2>(game, variation, mode, balance, maximum, minimum);
    return popup->build() ? popup : nullptr;
}

// The order matters. The steps after initWithFile() use the scene's nodes without checking them,
// and onSlider() reads `balancePercent` and `snaps`, which positionPercentageLabels() sets.
// Calling onSlider() as if the slider had been released also fills in the amount and the button
// before the player touches anything.
bool BuyInSettingsPopupV2::build() {
    if (!initWithFile(sceneFile, dimmerOpacity))
        return false;
    LocalizationManager& words = LocalizationManager::getInstance();
    words.setFontAndStringForUIText(userBalanceLabel,
                                    Utils::fillPlaceholders(translated("You have: %s"), {shortAmount(balance)}));
    positionPercentageLabels();
    onSlider(true);
    Popup::addPopAnimation(bgNode, 0);
    return true;
}

void BuyInSettingsPopupV2::positionPercentageLabels() {
    // The maximum must differ from the minimum, because their difference is the divisor. For a
    // balance of 10,000 between 2,000 and 20,000, the share is 8,000 / 18,000 = 0.444. This gives
    // 44 percent and is enough to show the mark.
    const double share = static_cast<double>(balance - minimum) / static_cast<double>(maximum - minimum);
    balancePercent = static_cast<int>(share * 100);
    snaps = balance <= maximum && share >= leastMarkShare;

    for (const char* mark : {"mark_bar2", "mark_label2"})
        if (engine::Node* node = ZvUI::findNodeWithName(bgNode, mark)) {
            node->setVisible(snaps);
            // The share counts from the slider's left end, but the offset counts from its middle.
            // A share of 0.444 puts the mark 0.056 of the width to the left of the middle.
            node->setPositionX(slider->position().x + slider->size().width * (static_cast<float>(share) - 0.5f));
        }
    if (!snaps)
        ZvUI::setuiTextRecursive(bgNode, "mark_label1", shortAmount(minimum));
    ZvUI::setuiTextRecursive(bgNode, "mark_label3", shortAmount(maximum));
}

int64_t BuyInSettingsPopupV2::getSelectedAmount() const {
    const int percent = slider->percent();
    // `balancePercent` is rounded down, so converting it back could miss the balance by some
    // chips. The position therefore stands for the exact balance, even when the mark is hidden.
    // The right end is left to amountAt(), because a balance slightly above the maximum is also
    // rounded down to 100 percent.
    return percent == balancePercent && percent != 100 ? balance : amountAt(percent, balance);
}

void BuyInSettingsPopupV2::onSlider(bool released) {
    const int percent = slider->percent();
    // The lower limit applies during dragging too, and takes precedence over snapping. Snapping
    // waits for the release, so that the player can still drag to amounts close to the balance.
    // With the balance at 44 percent, a release from 39 to 49 moves to 44.
    if (minimum == 0 && percent < leastPercent)
        slider->setPercent(leastPercent);
    else if (released && snaps && std::abs(percent - balancePercent) <= snapDistance)
        slider->setPercent(balancePercent);

    // needPurchase() reads the slider again, so this has to come after the corrections above.
    // `percent` may be outdated by now.
    const engine::Color color = needPurchase() ? beyondBalance : engine::Color::white;
    writeSelectedAmount(getSelectedAmount());
    if (selectedAmountLabel)
        selectedAmountLabel->setColor(color);
    if (auto* text = ZvUI::find<engine::Text>(okButton, "text", false)) {
        text->setString(translated(needPurchase() ? "BUY" : "PLAY"));
        text->setColor(color);
    }
}

// Returns true if the balance covers the amount, and false if the shop opens instead. The amount
// is still read from the slider after close().
bool BuyInSettingsPopupV2::confirm() {
    close(true);
    if (!needPurchase())
        return true;
    ShopMainPopup::showTab(ShopMainPopup::EShopMainPopupTab::CHIPS);
    return false;
}

void BuyInSettingsPopupV2::setOKCallback(OkFn callback) {
    // The wrapper passes this popup to the callback. An empty callback must leave `answer` empty,
    // because a wrapper around it would look callable but throw when called.
    answer = callback ? [this, callback = std::move(callback)] { callback(this); } : std::function<void()>();
}
