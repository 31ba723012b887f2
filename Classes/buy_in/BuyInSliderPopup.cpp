/*
 * Loads the scene of a slider popup, turns slider positions into chips and reports the player's
 * decision. initWithFile() must succeed before the other methods are used, since it finds the
 * widgets and connects their events. Slider events go to onSlider() of the derived class, while
 * taps and the back button end in giveAnswer(), which hands out `answer` at most once.
 */
#include "Classes/buy_in/BuyInSliderPopup.h"

#include "app_core/text/Utils.h"
#include "app_core/ui_core/ZvUI.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Text.h"

namespace {

// Distance between the chip icon and the amount next to it.
constexpr float coinGap = 8;

} // namespace

bool BuyInSliderPopup::initWithFile(const std::string& csbPath, uint8_t dimmerOpacity) {
    hasBackground = false;
    if (!initWithBG("csd_resources/ui/popup/background_small.png", false, ""))
        return false;
    setBGLayerOpacity(dimmerOpacity);

    const auto root = ZvUI::createNodeFromTessel(csbPath);
    bgNode = ZvUI::findNodeWithName(root, "bg", false);
    slider = ZvUI::find<engine::Slider>(bgNode, "slider");
    // The slider is required. The amount label may be missing, which writeSelectedAmount() checks
    // for itself.
    if (!slider)
        return false;
    root->setNormalizedPosition({0, 0});
    addChild(root);
    bgNode->setPosition(getPopUpPosition());

    const auto attach = [this](const char* buttonName) {
        return ZvUI::findAndAttachTesselButtonV2(
            bgNode, buttonName, [this](engine::Widget* sender, engine::ETouchPhase phase) { click(sender, phase); });
    };
    closeButton = attach("close_button");
    okButton = attach("ok");
    selectedAmountLabel = ZvUI::find<engine::Text>(bgNode, "selected_amount");
    userBalanceLabel = ZvUI::find<engine::Text>(bgNode, "user_balance_label");
    slider->onEvent([this](engine::Widget*, int event) {
        if (event == engine::Slider::CHANGED || event == engine::Slider::RELEASED)
            onSlider(event == engine::Slider::RELEASED);
    });
    return true;
}

int64_t BuyInSliderPopup::amountAt(int percent, int64_t keep) const {
    // `float` would miss large limits, and the table would refuse the player.
    if (percent <= 0 || percent >= 100)
        return percent <= 0 ? minimum : maximum;
    // For example, 25 percent between 1000 and 9000 is 0.25 * 8000 + 1000 = 3000.
    auto amount = static_cast<int64_t>(static_cast<float>(percent) / 100 * static_cast<float>(maximum - minimum) +
                                       static_cast<float>(minimum));
    // A `float` has 24 significant bits, so 16777217 turns into 16777216, and the sum can land
    // slightly outside the limits.
    amount = std::max(minimum, std::min(amount, maximum));
    // `keep` is compared before rounding. Its default of -1 matches nothing as long as the minimum
    // isn't negative.
    return amount == keep ? amount : Utils::roundOffChips(amount, minimum, maximum);
}

void BuyInSliderPopup::writeSelectedAmount(int64_t amount) {
    if (!selectedAmountLabel)
        return;
    selectedAmountLabel->setString(shortAmount(amount));
    ZvUI::scaleToFitUITextUsingComExtension(selectedAmountLabel, true);
    engine::Node* coin = ZvUI::findOptional(bgNode, "coin");
    if (!coin)
        return;
    // Sizes are read after the label was scaled. With a coin 40 wide, a label 100 wide and the
    // slider at 300, the total is 148 and `left` is 226. The coin's centre goes to 246 and the
    // label's left edge to 274.
    const float coinWidth = coin->size().width * coin->scaleX() + coinGap;
    const float width = coinWidth + selectedAmountLabel->size().width * selectedAmountLabel->scaleX();
    const float left = slider->position().x - width / 2;
    coin->setPositionX(left + (coinWidth - coinGap) / 2);
    selectedAmountLabel->setPositionX(left + coinWidth);
}

void BuyInSliderPopup::click(engine::Widget* sender, engine::ETouchPhase phase) {
    if (phase != engine::ETouchPhase::ENDED || markedToClose())
        return;
    // confirm() runs only for the OK button. If it returns false, the answer counts as not OK. The
    // null check keeps a missing sender from matching a missing button.
    giveAnswer(sender && sender == okButton && confirm());
    Popup::click(sender, phase);
}

void BuyInSliderPopup::closeOnBackButton() {
    if (closeOnBack && !markedToClose())
        giveAnswer(false);
    Popup::closeOnBackButton();
}

void BuyInSliderPopup::giveAnswer(bool ok) {
    // Set before the callback runs, because callbacks ask isOkChosen().
    okChosen = ok;
    // Empties `answer` before calling it, so a nested call finds nothing, and the callback may
    // clear `answer` while it runs.
    if (const auto give = std::exchange(answer, nullptr))
        give();
}

void BuyInSliderPopup::dropCallbacks() {
    Popup::dropCallbacks();
    answer = nullptr;
}
